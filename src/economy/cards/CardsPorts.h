#pragma once

#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "kernel/enums/Enums.h"
#include "kernel/utils/Levels.h"

namespace Velmora::UI {
struct IconLabelWidgetModel;
struct ResourceCost;
} // namespace Velmora::UI

namespace Velmora::Cards {

class CardWidgetModel;
struct CardsSystemPersistentData;

/// One kind of card, as the tables define it. The lists begin with level 1.
struct CardStaticModel {
    std::string Id;
    eBonus BonusId = eBonus::NONE;
    eCardRarity Rarity = eCardRarity::NONE;
    int MaxLevel = 0;
    /// The building from which on it can be found.
    int UnlockAtLevel = 0;
    /// What each level costs, and how much better it makes things.
    std::vector<int> FragmentsToLevelUp;
    std::vector<double> BlueprintsToLevelUp;
    std::vector<float> Bonuses;
    std::string Tag;
    /// "TENANT" for those who live in an apartment.
    std::string CardType;
    /// The name of its picture.
    std::string Icon;
};

// ---- what the cards offer

/// One card as it is.
struct CardModel {
    const CardStaticModel* StaticModel = nullptr;
    /// 0 until it has the fragments of its first level.
    int Level = 0;
    /// Towards the next level.
    int Fragments = 0;
    /// The player has looked at it.
    bool CardChecked = false;

    const std::string& Id() const { return StaticModel->Id; }
    bool IsFound() const { return Level > 0 || Fragments > 0; }
    bool IsAtMaxLevel() const { return Level >= StaticModel->MaxLevel; }
    float BonusValue() const { return GetByLevel(StaticModel->Bonuses, Level); }
    /// The price of the next level.
    int FragmentsToLevelUp() const { return GetFragmentsToLevelUp(Level + 1); }
    double BlueprintsToLevelUp() const { return GetBlueprintToLevelUp(Level + 1); }
    int GetFragmentsToLevelUp(int level) const { return GetByLevel(StaticModel->FragmentsToLevelUp, level); }
    double GetBlueprintToLevelUp(int level) const
    {
        return GetByLevel(StaticModel->BlueprintsToLevelUp, level);
    }
};

struct ICardController {
    virtual ~ICardController() = default;
    virtual const CardModel& Model() const = 0;
    /// Whether the fragments are enough. Blueprints are asked for by `CardsUseCases`.
    virtual bool CanLevelUp() const = 0;
    /// The player has looked at it.
    virtual void SetCardChecked() = 0;
};

/// The player's collection: every card there is, found or not. Each makes something better for good.
struct ICardsSystem {
    virtual ~ICardsSystem() = default;
    /// In the order of their table.
    virtual const std::vector<ICardController*>& Cards() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// None for an unknown id.
    virtual ICardController* Find(const std::string& cardId) const = 0;
    /// Grants the bonuses of all cards again, as a new level or checkpoint needs it.
    virtual void RefreshBonuses() = 0;
    /// Finds the card once they are enough for its first level.
    virtual void AddFragments(const std::string& cardId, int fragments) = 0;
    /// Takes fragments only: players go through `CardsUseCases`.
    virtual bool TryLevelUp(const std::string& cardId) = 0;
    virtual CardsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const CardsSystemPersistentData& data) = 0;
};

// Their menus are told what they are about before they open: `FindController<ICardInfoMenu>("CARD_INFO")`.

/// "CARD_INFO": one card, and its next level.
struct ICardInfoMenu {
    virtual ~ICardInfoMenu() = default;
    /// A card of an offer can only be looked at.
    virtual void SetData(const std::string& cardId, bool isOfferCard) = 0;
};

/// "TENANTS": who lives in an apartment, and who runs it.
struct ITenantsMenu {
    virtual ~ITenantsMenu() = default;
    virtual void SetData(const std::string& generatorId, bool onlyMainCard) = 0;
};

/// What "NEW_CARDS" shows.
struct INewCardsMenuModel {
    virtual ~INewCardsMenuModel() = default;
    virtual const std::string& NextFloor() const = 0;
    virtual CardWidgetModel& CardModel() const = 0;
};

/// "NEW_CARDS": who can be found from this building on. It ends the way to the building when it closes.
struct INewCardsMenu {
    virtual ~INewCardsMenu() = default;
    /// Whether the building has somebody to present.
    virtual bool ShouldShowMenu(int level) const = 0;
};

// ---- what the cards need

/// What "NOT_ENOUGHT_RESOURCES" shows and sells.
struct INotEnoughtResourcesMenuModel {
    virtual ~INotEnoughtResourcesMenuModel() = default;
    virtual const std::string& CardId() const = 0;
    /// What is missing, fragments first.
    virtual const std::vector<UI::IconLabelWidgetModel>& ResourcesModels() const = 0;
    virtual const std::vector<UI::ResourceCost>& BuyButtonModel() const = 0;
    virtual const OrderedMap<int>& CardFragments() const = 0;
    virtual const OrderedMap<int>& Resources() const = 0;
};

/// "NOT_ENOUGHT_RESOURCES": sells what a card's next level still lacks.
struct INotEnoughtResourcesMenu {
    virtual ~INotEnoughtResourcesMenu() = default;
    virtual void SetData(const std::string& cardId) = 0;
};

struct ICardsRepository {
    virtual ~ICardsRepository() = default;
    virtual std::vector<CardStaticModel> GetCardsStaticModels() = 0;
};

struct ICardsEventsEmitter {
    virtual ~ICardsEventsEmitter() = default;
    virtual void OnCardFragmentsAdded(const ICardController& card, int fragmentsAdded) = 0;
    virtual void OnCardLevelUp(const ICardController& card) = 0;
};

struct ICardsBonusesService {
    virtual ~ICardsBonusesService() = default;
    /// In place of what the card granted before.
    virtual void AddBonus(const ICardController& card) = 0;
};

} // namespace Velmora::Cards
