/*
 * Builds the model that an obstacle's menu shows, and carries out the claim when its button is
 * pressed. GetMenuModel first derives the state from the obstacle, then lets the describe method
 * for its type fill in the title, chest and bonuses. OnClaimButtonClicked branches on the same
 * types and passes the claim to the generators, checkpoints or levels. Both look the obstacle up
 * by id each time, and no menu data is kept between calls.
 */
#include <algorithm>
#include <stdexcept>

#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Localization.h"
#include "kernel/enums/Enums.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/chests/ChestsPorts.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/elementmenus/ElementMenusInstaller.h"
#include "world/levels/EndLevelPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::ElementMenus {
namespace {

// The generator's tag completes the text key: a tag "BAKERY" would give "UI_APARTMENT_BAKERY".
constexpr const char* TITLE_PREFIX = "UI_APARTMENT_";

eObstacleType TypeOf(const Obstacles::IObstacleController& obstacle)
{
    return obstacle.Model().StaticModel->Type;
}

/// Knows what can be claimed of the building, and hands it over.
class ElementMenuService : public IElementMenuService {
public:
    void Inject(Container& container);
    std::unique_ptr<ElementMenuModel> GetMenuModel(const std::string& obstacleId) override;
    void OnClaimButtonClicked(const std::string& obstacleId) override;

private:
    /// Throws std::invalid_argument for an unknown id.
    Obstacles::IObstacleController& Find(const std::string& obstacleId) const;
    void DescribeApartment(ElementMenuModel& menu, Vec2Int position) const;
    void DescribeCheckpoint(ElementMenuModel& menu) const;
    void DescribeLift(ElementMenuModel& menu) const;
    void ShowChest(ElementMenuModel& menu, const std::string& ownerId, const std::string& chestId) const;
    void OpenApartment(const std::string& obstacleId, Vec2Int position);

    Checkpoints::CheckpointsUseCases* _checkpointsClaim = nullptr;
    Checkpoints::ICheckpointsRepository* _checkpointsRepository = nullptr;
    FormatUtils* _formatUtils = nullptr;
    EndLevel::IEndLevelSystem* _endLevelSystem = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    GachaChests::IGachaChestSystem* _gachaChestSystem = nullptr;
    GachaChests::IGachaChestsUIService* _gachaChestsUIService = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Levels::LevelsUseCases* _levelTransition = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Localization* _localization = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    TimeFormatter* _times = nullptr;
};

void ElementMenuService::Inject(Container& container)
{
    container.Fill(_endLevelSystem, _gachaChestSystem, _gachaChestsUIService);
    container.Fill(_checkpointsClaim, _checkpointsRepository, _formatUtils, _gachaChests, _generatorsUseCases,
                   _generatorsSystem, _levelTransition, _levelsSystem, _localization, _obstaclesSystem,
                   _times);
}

Obstacles::IObstacleController& ElementMenuService::Find(const std::string& obstacleId) const
{
    if (Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId)) {
        return *obstacle;
    }
    throw std::invalid_argument("there is no obstacle " + obstacleId);
}

std::unique_ptr<ElementMenuModel> ElementMenuService::GetMenuModel(const std::string& obstacleId)
{
    const Obstacles::IObstacleController& obstacle = Find(obstacleId);
    const eObstacleType type = TypeOf(obstacle);
    auto menu = std::make_unique<ElementMenuModel>();
    menu->ObstacleId = obstacleId;
    // The order matters: an active obstacle is locked, whatever the apartments below it are like.
    // Only for an inactive one that is not itself an apartment are those below checked.
    if (obstacle.Model().IsActive()) {
        menu->State = ElementMenuModel::eState::LOCKED;
    } else if (type != eObstacleType::APARTMENT && _checkpointsClaim->IsAnyApartmentBelowLocked(obstacle)) {
        menu->State = ElementMenuModel::eState::APARTMENTS_LEFT;
    } else {
        menu->State = ElementMenuModel::eState::CLAIMABLE;
    }
    // Has to come after the state is set, because DescribeLift reads it and may replace it. A type
    // that is neither apartment nor checkpoint is described as a lift, just as the claim treats
    // it.
    if (type == eObstacleType::APARTMENT) {
        DescribeApartment(*menu, obstacle.Model().GridPosition);
    } else if (type == eObstacleType::CHECKPOINT) {
        DescribeCheckpoint(*menu);
    } else {
        DescribeLift(*menu);
    }
    return menu;
}

void ElementMenuService::DescribeApartment(ElementMenuModel& menu, Vec2Int position) const
{
    // With no generator at this position the title stays empty and no chest is offered, but the
    // state already set remains.
    if (const Generators::IGeneratorController* generator = _generatorsSystem->Find(position)) {
        menu.Title = _localization->Text(TITLE_PREFIX + generator->Model().StaticModel->Tag);
        menu.OpensChest = !_gachaChests->IsOpened(generator->Model().Id);
        // An apartment's chest is recorded under the generator's id, whereas checkpoints and lifts
        // use the obstacle's id.
        ShowChest(menu, generator->Model().Id,
                  _generatorsUseCases->GetGeneratorGachaChest(generator->Model().StaticModel->Id));
    }
}

void ElementMenuService::DescribeCheckpoint(ElementMenuModel& menu) const
{
    menu.Title = _localization->Text("UI_CHECKPOINT");
    menu.OpensChest = !_gachaChests->IsOpened(menu.ObstacleId);
    // The title and OpensChest are set before this, so they hold even when the current level has
    // no checkpoint data. The chest and the bonuses then stay empty.
    const auto checkpoint = _checkpointsRepository->GetCheckpoint(_levelsSystem->Model().CurrentLevel);
    if (!checkpoint) {
        return;
    }
    ShowChest(menu, menu.ObstacleId, checkpoint->ChestId);
    // Gives the text of one bonus, or an empty string when the checkpoint does not have it; the
    // view then shows an empty label. If an id is listed twice, the first entry counts.
    const auto textOf = [&](eBonus bonusId) -> std::string {
        const auto bonus =
            std::ranges::find(checkpoint->Bonuses, bonusId, &Checkpoints::CheckpointBonusData::BonusId);
        if (bonus == checkpoint->Bonuses.end()) {
            return {};
        }
        if (bonusId == eBonus::WORKER_SPAWN_TIME) { // there is room for all of it
            // The minus is added here, so a positive value reads as time taken off. The other
            // bonuses get their whole text from FormatUtils.
            return '-' +
                   _times->ToShortReadableTime(bonus->Value, -1, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
        }
        return _formatUtils->ToBonusValue(bonus->Value, bonusId);
    };
    menu.BonusProfits = textOf(eBonus::APARTMENT_PROFITS);
    menu.BonusWorkerPrice = textOf(eBonus::WORKER_PRICE);
    menu.BonusWorkerSpawn = textOf(eBonus::WORKER_SPAWN_TIME);
    menu.BonusWorkerLimit = textOf(eBonus::MAX_WORKERS);
}

// The owner id tells whether the chest has been opened, the chest id which chest to show. Chest
// stays empty when it has been opened or when the chest has no icon, and the view then hides the
// widget.
void ElementMenuService::ShowChest(ElementMenuModel& menu, const std::string& ownerId,
                                   const std::string& chestId) const
{
    if (!_gachaChests->IsOpened(ownerId) && !_gachaChestSystem->GetIcon(chestId).empty()) {
        menu.Chest = _gachaChestsUIService->GetChestInfoWidgetModel(chestId);
    }
}

void ElementMenuService::DescribeLift(ElementMenuModel& menu) const
{
    ShowChest(menu, menu.ObstacleId, _endLevelSystem->GetChest(_levelsSystem->Model().CurrentLevel));
    // On level 3 the floor text is made with "3". A claimable lift puts that text into the
    // "complete" format, any other shows it alone.
    const std::string floor =
        _localization->Format("UI_FLOOR_X", "UI", {std::to_string(_levelsSystem->Model().CurrentLevel)});
    // Nothing is complete while something is in the way.
    menu.Title = menu.State == ElementMenuModel::eState::CLAIMABLE
                     ? _localization->Format("UI_COMPLETE_FORMAT", "UI", {floor})
                     : floor;
    // Comes after the title on purpose: the last lift is still titled as complete, and only then
    // does its state change to COMING_SOON. A lift that is locked or has apartments left keeps its
    // state, even on the last level.
    if (menu.State == ElementMenuModel::eState::CLAIMABLE && !_levelsSystem->ExistNextLevel()) {
        menu.State = ElementMenuModel::eState::COMING_SOON;
    }
}

void ElementMenuService::OnClaimButtonClicked(const std::string& obstacleId)
{
    const Obstacles::IObstacleController& obstacle = Find(obstacleId);
    // A destroyed obstacle counts as claimed, so a late call ends here with a warning and gives
    // nothing out again.
    if (obstacle.Model().IsDestroyed()) {
        Log::Warning("'{}' has been claimed already.", obstacleId);
        return;
    }
    switch (TypeOf(obstacle)) {
        case eObstacleType::APARTMENT:
            OpenApartment(obstacleId, obstacle.Model().GridPosition);
            break;
        case eObstacleType::CHECKPOINT:
            _checkpointsClaim->ClaimCheckpoint(obstacleId);
            break;
        default:
            _levelTransition->GoToNextLevel(obstacleId);
            break;
    }
}

void ElementMenuService::OpenApartment(const std::string& obstacleId, Vec2Int position)
{
    // The obstacle is marked as destroyed only when the unlocking reports back. The callback holds
    // a copy of the id and looks the obstacle up again instead of keeping a reference; if it is no
    // longer found, nothing is marked.
    const Callback<void()> onOpened([this, obstacleId] {
        if (Obstacles::IObstacleController* opened = _obstaclesSystem->Find(obstacleId)) {
            opened->MarkAsDestroyed();
        }
    });
    _generatorsUseCases->UnlockGeneratorAtPosition(position, onOpened);
}

} // namespace

void ElementMenusInstaller::InstallBindings(Container& container)
{
    // Bound under the interface, since the class is local to this source file and the menus ask
    // for IElementMenuService.
    container.Single<ElementMenuService, IElementMenuService>();
}

} // namespace Velmora::ElementMenus
