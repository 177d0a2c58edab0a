#pragma once

#include <string>

#include "economy/cards/CardWidgets.h"

namespace Velmora::Cards {

/// The great moment of a card's new level: it leaps up and shows what it gives now. It comes when a refresh
/// finds the new level, and goes by itself or at a touch.
class CardLevelStage : public UI::ModelWidget<const CardWidgetModel*> {
public:
    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;

protected:
    void SetDataInternal(const CardWidgetModel* const& model) override;
    void RefreshInternal() override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;

private:
    void Present(const std::string& formerBonus);
    /// Also called by the clip's end.
    void Leave();

    Ref<UI::BaseButton> _button;
    Ref<CardWidget> _card;
    Ref<Label> _level;
    Ref<Label> _bonus;
    Ref<Label> _before;
    Ref<Label> _after;
    LevelWatch _levels;
    std::string _shownBonus;
};

} // namespace Velmora::Cards
