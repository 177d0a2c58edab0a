#pragma once

#include <memory>

#include "economy/cards/CardsPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Cards {

struct CardPersistentModel;

/// What a card needs of the game around it.
struct CardNeighbours {
    ICardsEventsEmitter* eventsEmitter = nullptr;
    ICardsBonusesService* bonusesService = nullptr;
};

/// A card: gathers fragments, and grants more with each level.
class CardController : public ICardController {
public:
    CardController(CardStaticModel staticModel, const CardNeighbours& neighbours)
        : _staticModel(std::move(staticModel)), _neighbours(neighbours)
    {}
    CardController(const CardController&) = delete;

    const CardModel& Model() const override { return _model; }
    bool CanLevelUp() const override;
    void SetCardChecked() override { _model.CardChecked = true; }

    void LevelUp();
    void AddFragments(int amount);
    void RefreshBonus() const;
    CardPersistentModel Save() const;
    void Load(const CardPersistentModel& saved);

private:
    CardStaticModel _staticModel;
    CardModel _model{&_staticModel};
    /// May lie above what the tables allow now. It stays in the save for the day when they do again.
    int _savedLevel = 0;
    const CardNeighbours& _neighbours;
};

/// Keeps the player's cards. They outlive the buildings.
class CardsSystem : public ICardsSystem {
public:
    void Inject(Container& container);

    const std::vector<ICardController*>& Cards() const override { return _all; }
    void Initialize() override;
    void Dispose() override;
    ICardController* Find(const std::string& cardId) const override { return FindCard(cardId); }
    void RefreshBonuses() override;
    void AddFragments(const std::string& cardId, int fragments) override;
    bool TryLevelUp(const std::string& cardId) override;
    CardsSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const CardsSystemPersistentData& data) override;

private:
    CardController* FindCard(const std::string& cardId) const;

    std::vector<std::unique_ptr<CardController>> _cards;
    std::vector<ICardController*> _all; // the same ones
    CardNeighbours _neighbours;
    ICardsRepository* _repository = nullptr;
};

} // namespace Velmora::Cards
