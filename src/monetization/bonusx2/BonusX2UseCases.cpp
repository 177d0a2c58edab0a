/*
 * Runs the profit boost as one global bonus under a fixed id, so a further video updates that
 * entry. The time left is read from the bonus system's list and not stored here, and an addition
 * is saved right away. Having no adverts overrides the timed side: it counts as permanent, reports
 * 0 seconds and turns further timed additions away.
 */
#include <algorithm>

#include "data/globals/GlobalsPorts.h"
#include "data/save/SavePorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "engine/base/Container.h"
#include "monetization/bonusx2/BonusX2Installer.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/videos/VideosPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::BonusX2 {
namespace {

constexpr const char* BONUS_X2_ID = "BONUS_X2";
constexpr float BONUS_VALUE = 2;
constexpr float TIME_VALUE = 10800;

/// The boost is one bonus of the game, which counts it down and saves it.
class BonusX2UseCases : public IBonusX2UseCases {
public:
    void Inject(Container& container)
    {
        container.Fill(_bonusesSystem, _videoSystem, _globalsSystem, _levelsSystem, _saveService,
                       _tutorialsSystem);
    }
    void AddTimedBonus() override;
    // A duration of 0 marks a bonus without an end.
    void AddPermanentBonus() override { Add(0); }
    int GetTimeLeft() const override
    {
        // Fractions of a second are cut off, so 0.9 seconds left already read as 0.
        return _videoSystem->HasNoAds() ? 0 : static_cast<int>(TimeRemaining());
    }
    bool IsX2Available() const override
    {
        return _tutorialsSystem->AreTutorialsEditorDisabled() ||
               _levelsSystem->Model().CurrentLevel >= _globalsSystem->GetInt("BONUS_X2_UNLOCK_LEVEL");
    }

private:
    double TimeRemaining() const;
    void Add(double duration)
    {
        _bonusesSystem->AddOrUpdateGlobalBonus("PROFITS", BONUS_X2_ID, BONUS_VALUE, duration);
        _saveService->Save(nullptr);
    }

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

void BonusX2UseCases::AddTimedBonus()
{
    if (_videoSystem->HasNoAds()) {
        return; // it is there for good, and would end with the time of a video
    }
    // Only the room below the cap is added: with 36000 seconds left it is min(10800, 7200) = 7200,
    // and at the full 43200 it is 0.
    const double duration = std::min<double>(TIME_VALUE, MAX_TIME_VALUE - TimeRemaining());
    // Without a duration it would stay for good.
    if (duration > 0) {
        Add(duration);
    }
}

double BonusX2UseCases::TimeRemaining() const
{
    const auto& bonuses = _bonusesSystem->GlobalTimedBonuses();
    // A boost that is not in the list counts as 0 seconds, so the first video gives its full
    // 10800.
    const auto running = std::ranges::find(bonuses, BONUS_X2_ID, &Bonuses::TimedBonusData::sourceId);
    return running == bonuses.end() ? 0 : running->timeRemaining;
}

} // namespace

void BonusX2ModuleInstaller::InstallBindings(Container& container)
{
    container.Single<BonusX2UseCases, IBonusX2UseCases>();
}

} // namespace Velmora::BonusX2
