/*
 * Runs the wait between two mystery boxes, picks the kind of the next one and hands it to the
 * spawn service. Tick counts _elapsedTime up to _timeUntilNextSpawn and then creates a box; the
 * timer stands still while that box exists. Claim passes it to the rewards service, whose
 * callbacks report the outcome and draw a new wait. Initialize has to come before
 * LoadPersistentData, which works on the wait that was drawn there.
 */
#include "monetization/mysteryboxes/MysteryBoxesSystem.h"

#include <algorithm>
#include <utility>

#include "data/tables/FeatureRecords.h"
#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "kernel/utils/Texts.h"
#include "monetization/mysteryboxes/MysteryBoxesPersistence.h"

namespace Velmora::MysteryBoxes {
namespace {

class MysteryBoxController : public IMysteryBoxController {
public:
    explicit MysteryBoxController(MysteryBoxModel model) : _model(std::move(model)) {}
    const MysteryBoxModel& Model() const override { return _model; }
    void SetGridPosition(Vec2Int position) override { _model.GridPosition = position; }

private:
    MysteryBoxModel _model;
};

} // namespace

void MysteryBoxesSystem::Inject(Container& container)
{
    container.Fill(_dataService, _eventsEmitter, _repository, _rewardsService, _spawnService, _random);
}

void MysteryBoxesSystem::Initialize()
{
    _boxesOpenedThisSession = 0;
    _consolationCooldownRemaining = 0;
    _data = _repository->GetMysteryBoxesGroupStaticModel();
    ScheduleNextSpawn();
}

void MysteryBoxesSystem::ScheduleNextSpawn()
{
    _mysteryBox = nullptr;
    _elapsedTime = _timeUntilNextSpawn = 0;
    if (_data) {
        const int shortest = std::max(0, _data->min_spawn_time);
        _timeUntilNextSpawn = static_cast<float>(_random->Range(shortest, _data->max_spawn_time + 1));
    }
}

void MysteryBoxesSystem::SetCurrentLevel(int)
{
    ScheduleNextSpawn();
    // The wait is drawn first and then taken back: with 0, Tick spawns nothing until a new wait is
    // set.
    if (!_dataService->IsSystemActive()) {
        _timeUntilNextSpawn = 0;
    }
}

void MysteryBoxesSystem::Tick(float deltaTime, bool isTimeSkip)
{
    if (!_data || !_dataService->IsSystemActive()) {
        return;
    }
    // Skipped time shortens the wait for a box, but not the consolation phase.
    if (!isTimeSkip) {
        TickConsolation(deltaTime);
    }
    if (_mysteryBox || _timeUntilNextSpawn <= 0) {
        return;
    }
    _elapsedTime += deltaTime;
    // If there is no room or no kind can be had, _elapsedTime stays past the limit and the next
    // tick tries again.
    if (_elapsedTime >= _timeUntilNextSpawn && _spawnService->CanSpawn()) {
        if (const Kind* kind = DrawKind()) {
            // Only here: a lesson gets the box that it names.
            const Kind* consolation = FindConsolation();
            CreateMysteryBox(consolation ? *consolation : *kind);
        }
    }
}

void MysteryBoxesSystem::TickConsolation(float deltaTime)
{
    if (_consolationCooldownRemaining > 0) {
        _consolationCooldownRemaining = std::max(0.0f, _consolationCooldownRemaining - deltaTime);
        // The count has to go with the cooldown: left at max_boxes, it would start another
        // consolation phase with the next box.
        if (_consolationCooldownRemaining <= 0) {
            _boxesOpenedThisSession = 0;
        }
    }
}

const MysteryBoxesSystem::Kind* MysteryBoxesSystem::DrawKind() const
{
    // The step is the number of thresholds already reached: with spin_steps 3 and 6 and four boxes
    // opened it is 1.
    const auto step = static_cast<int>(std::ranges::count_if(
        _data->spin_steps, [this](int boxes) { return boxes <= _boxesOpenedThisSession; }));
    std::vector<std::pair<const Kind*, float>> candidates;
    float total = 0;
    for (const Kind* kind : _repository->GetMysteryBoxesStaticModels()) {
        if (_rewardsService->IsRewardAvailable(kind->reward)) {
            // A candidate keeps the running total up to itself. Weights of 50, 30 and 20 give 50,
            // 80 and 100, so a draw of 60 takes the second. A weight of 0 or less adds nothing, so
            // the search below passes it by.
            total += std::max(0.0f, _dataService->GetProbability(*kind, step));
            candidates.emplace_back(kind, total);
        }
    }
    if (candidates.empty()) {
        return nullptr;
    }
    const float drawn = _random->Range(0.0f, total);
    const auto found =
        std::ranges::find_if(candidates, [drawn](const auto& candidate) { return drawn < candidate.second; });
    // The search finds nothing when the draw is not below the total, as when the weights are all
    // 0. The last candidate is taken then.
    return found == candidates.end() ? candidates.back().first : found->first;
}

// With max_boxes 5, five boxes come by chance and the sixth starts the cooldown here. It changes
// state, so it is called just before a box is made. A max_boxes of 0 or less turns consolations
// off.
const MysteryBoxesSystem::Kind* MysteryBoxesSystem::FindConsolation()
{
    if (_data->max_boxes <= 0 ||
        (_boxesOpenedThisSession < _data->max_boxes && _consolationCooldownRemaining <= 0)) {
        return nullptr;
    }
    if (_consolationCooldownRemaining <= 0) {
        _consolationCooldownRemaining = static_cast<float>(std::max(0, _data->consolation_cooldown));
        // Without a cooldown a single consolation is due, and the count starts anew at once.
        if (_consolationCooldownRemaining <= 0) {
            _boxesOpenedThisSession = 0;
        }
    }
    const Kind* consolation = FindKind(_data->consolation_reward);
    // Null during the phase, too, if the kind is unknown or its reward cannot be had; Tick then
    // uses the kind drawn by chance.
    return consolation && _rewardsService->IsRewardAvailable(consolation->reward) ? consolation : nullptr;
}

const MysteryBoxesSystem::Kind* MysteryBoxesSystem::FindKind(const std::string& id) const
{
    const auto kinds = _repository->GetMysteryBoxesStaticModels();
    const auto found = std::ranges::find_if(kinds, [&id](const Kind* kind) { return kind->id == id; });
    return found == kinds.end() ? nullptr : *found;
}

void MysteryBoxesSystem::CreateMysteryBox(const Kind& staticModel)
{
    if (!_data) {
        return;
    }
    MysteryBoxModel model{"MYSTERYBOX-" + NewGuid(), &staticModel, 0, {}};
    // Calculated from the model, so the kind must be in it by now. The model keeps the address of
    // staticModel, which has to outlive the box.
    model.Amount = _rewardsService->CalculateRewardAmount(model);
    _mysteryBox = std::make_unique<MysteryBoxController>(std::move(model));
    _elapsedTime = _timeUntilNextSpawn = 0;
    // Consolations count, too, and so do boxes that are created from outside.
    ++_boxesOpenedThisSession;
    _spawnService->SpawnMysteryBox(*_mysteryBox);
}

void MysteryBoxesSystem::ResetMysteryBox(const Kind& staticModel)
{
    if (!_mysteryBox) {
        return;
    }
    // A copy, as the controller that holds the model is replaced below. Id and grid position carry
    // over, but pointers taken from MysteryBox() before do not stay valid.
    MysteryBoxModel model = _mysteryBox->Model();
    _eventsEmitter->OnMysteryBoxCanceled(model); // or the place of its worker would stay taken
    model.StaticModel = &staticModel;
    model.Amount = _rewardsService->CalculateRewardAmount(model);
    _mysteryBox = std::make_unique<MysteryBoxController>(std::move(model));
}

bool MysteryBoxesSystem::Claim(const std::string& mysteryBoxId)
{
    if (!_mysteryBox || _mysteryBox->Model().Id != mysteryBoxId) {
        return false;
    }
    // The callbacks hold copies, since ScheduleNextSpawn destroys the controller. The result true
    // says that the claim was passed on, not that it succeeded.
    const MysteryBoxModel box = _mysteryBox->Model();
    const Callback<void()> onComplete([this, box] {
        _eventsEmitter->OnMysteryBoxClaimed(box);
        ScheduleNextSpawn();
    });
    const Callback<void()> onCancel([this, box] {
        _eventsEmitter->OnMysteryBoxCanceled(box);
        ScheduleNextSpawn();
    });
    _rewardsService->Claim(box, onComplete, onCancel);
    return true;
}

MysteryBoxesSystemPersistentData MysteryBoxesSystem::GeneratePersistentData() const
{
    MysteryBoxesSystemPersistentData data{{}, _elapsedTime, _timeUntilNextSpawn};
    if (_mysteryBox) {
        const MysteryBoxModel& box = _mysteryBox->Model();
        data.currentMysteryBox = {box.Id, box.StaticModel->id, box.Amount, box.GridPosition.x,
                                  box.GridPosition.y};
    }
    return data;
}

void MysteryBoxesSystem::LoadPersistentData(const MysteryBoxesSystemPersistentData& data)
{
    _elapsedTime = std::max(0.0f, data.elapsedTime);
    // The longer wait wins: 120 drawn and 200 saved with 50 elapsed leave 150. After
    // CreateMysteryBox the saved wait is 0, so the drawn one stays.
    _timeUntilNextSpawn = std::max(_timeUntilNextSpawn, data.timeUntilNextSpawn);
    const auto& saved = data.currentMysteryBox;
    // A saved box whose kind is no longer in the tables is dropped, and the wait set above goes
    // on.
    if (const Kind* kind = saved ? FindKind(saved->staticModelId) : nullptr) {
        _mysteryBox = std::make_unique<MysteryBoxController>(
            MysteryBoxModel{saved->id, kind, saved->amount, {saved->gridX, saved->gridY}});
        _spawnService->RestoreMysteryBox(*_mysteryBox);
    }
}

} // namespace Velmora::MysteryBoxes
