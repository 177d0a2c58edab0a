#pragma once

#include "world/persistence/SavePersistentModel.h"

namespace Velmora {
class Container;
class Device;
} // namespace Velmora
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cards {
struct ICardsSystem;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::GachaChests {
struct IFreeGachaChestsSystem;
struct IGachaChestsOpening;
} // namespace Velmora::GachaChests
namespace Velmora::Generators {
struct IGeneratorsSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::MysteryBoxes {
struct IMysteryBoxesSystem;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::Offers {
struct IOffersSystem;
}
namespace Velmora::Pickups {
struct IPickupsSystem;
}
namespace Velmora::ProgressGoals {
struct IOstProgressGoalsSystem;
}
namespace Velmora::Purchases {
struct IPaidContents;
}
namespace Velmora::Server {
struct ITimeProvider;
}
namespace Velmora::SpinningWheel {
struct ISpinningWheelSystem;
}
namespace Velmora::TimeTravels {
struct ITimeTravelsSystem;
}
namespace Velmora::Tutorials {
struct ITutorialProgressService;
}
namespace Velmora::Videos {
struct IVideoSystem;
}
namespace Velmora::Wheelbarrows {
struct IWheelbarrowsSystem;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Save {

/// Knows which system keeps which part of the progress, in the order in which they are handed over.
class SavedParts : public IPersistentModelGeneratorService {
public:
    void Inject(Container& container);

    std::shared_ptr<GamePersistentModelBase> GeneratePersistentModel() override;
    std::shared_ptr<GamePersistentModelBase> CreateNewPersistentModel() override;
    /// Gives every system its part. Throws, with the part's name, at the first that can't take it.
    void Load(SavePersistentModel& savedData);

private:
    template <class Visit>
    void ForEach(SavePersistentModel& model, Visit&& visit);
    /// Finds what no system has taken, for want of its row in the tables.
    void KeepUnknown(const SavePersistentModel& savedData);
    void AddUnknown(SavePersistentModel& model) const;

    /// Goes back into each save as it came, until the tables know it again.
    SavePersistentModel _unknown;

    Device* _device = nullptr;
    Bonuses::IBonusesSystem* _bonuses = nullptr;
    Cards::ICardsSystem* _cards = nullptr;
    GachaChests::IGachaChestsOpening* _chests = nullptr;
    Currencies::ICurrenciesSystem* _currencies = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeChests = nullptr;
    Generators::IGeneratorsSystem* _generators = nullptr;
    Levels::ILevelsSystem* _levels = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxes = nullptr;
    Obstacles::IObstaclesSystem* _obstacles = nullptr;
    Offers::IOffersSystem* _offers = nullptr;
    Pickups::IPickupsSystem* _pickups = nullptr;
    ProgressGoals::IOstProgressGoalsSystem* _progressGoals = nullptr;
    Purchases::IPaidContents* _purchases = nullptr;
    Server::ITimeProvider* _serverTime = nullptr;
    SpinningWheel::ISpinningWheelSystem* _spinningWheel = nullptr;
    TimeTravels::ITimeTravelsSystem* _timeTravels = nullptr;
    Tutorials::ITutorialProgressService* _tutorials = nullptr;
    Videos::IVideoSystem* _videos = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrows = nullptr;
    Workers::IWorkersSystem* _workers = nullptr;
};

} // namespace Velmora::Save
