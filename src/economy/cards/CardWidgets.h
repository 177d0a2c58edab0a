#pragma once

#include "economy/cards/CardWidgetModel.h"
#include "engine/base/Math.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/WidgetPool.h"

namespace Velmora {
class Animator;
class Image;
class Label;
class Slider;
class Types;
} // namespace Velmora
namespace Velmora::UI {
class UISystem;
}

namespace Velmora::Cards {

/// Notices that the card has reached a new level under the player's eyes.
class LevelWatch {
public:
    bool HasRisen(const CardWidgetModel& model);
    void Forget() { _level = unknown; }

private:
    static constexpr int unknown = -1;
    int _level = unknown;
};

/// How many fragments there are on the way to the next level.
class FragmentsBarWidget : public UI::ModelWidget<const CardWidgetModel*> {
public:
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    /// Not where the card has only one number.
    Ref<Label> _fragmentsAmount;
    Ref<Slider> _fragmentsSlider;
    Ref<SceneObject> _fragmentsIcon;
    Ref<SceneObject> _upgradeIcon;
    /// Has a state "active", for a level that can be paid.
    Ref<Animator> _upgradeAnimator;
    Ref<Image> _sliderFill;
    Color _fullColor;
    Color _regularColor;
};

struct ICardWidgetEventsListener {
    virtual ~ICardWidgetEventsListener() = default;
    virtual void OnCardClicked(const std::string& cardId) = 0;
};

/// One look of a card; each has what it shows.
class CardBaseState
    : public UI::StateWidget<CardWidgetModel::eState, const CardWidgetModel*, ICardWidgetEventsListener> {
public:
    CardWidgetModel::eState State() const override { return _state; }
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    CardWidgetModel::eState _state = CardWidgetModel::eState::AVAILABLE;
    Ref<Image> _background;
    Ref<Image> _icon;
    Ref<SceneObject> _tagIcon;
    Ref<Label> _tagLabel;
    Ref<Label> _cardNameLabel;
    Ref<Label> _levelLabel;
    Ref<FragmentsBarWidget> _fragmentsBarwidget;
    /// The player hasn't looked at it yet.
    Ref<SceneObject> _newTab;
    /// Counted by the button that leads to the cards.
    Ref<SceneObject> _upgradeBadge;
    Ref<Label> _unlockLevel;
};

/// A card as it lies on the table. It can be touched where somebody listens.
class CardWidget : public UI::WidgetWithStates<CardWidgetModel::eState, CardBaseState, const CardWidgetModel*,
                                               ICardWidgetEventsListener> {
public:
    void Describe(Fields& fields) override;

protected:
    CardWidgetModel::eState GetCurrentState() const override { return _model->State(); }
    void SetDataInternal(const CardWidgetModel* const& model) override;
    void RefreshInternal() override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;

private:
    void OnClicked() { _listener->OnCardClicked(_model->Id()); }

    Ref<UI::BaseButton> _button;
    /// Hears "levelUp".
    Ref<Animator> _animator;
    LevelWatch _levels;
};

class CardWidgetPool : public UI::WidgetPool<CardWidget, const CardWidgetModel*, ICardWidgetEventsListener> {
};

/// The look of a small card, with or without a level.
class CardMiniBaseState : public UI::StateWidget<CardWidgetModel::eMiniState, const CardWidgetModel*> {
public:
    CardWidgetModel::eMiniState State() const override { return _state; }
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    CardWidgetModel::eMiniState _state = CardWidgetModel::eMiniState::AVAILABLE;
    Ref<Image> _icon;
    Ref<Label> _levelLabel;
};

/// A face with a number, for places without room.
class CardMiniWidget
    : public UI::WidgetWithStates<CardWidgetModel::eMiniState, CardMiniBaseState, const CardWidgetModel*> {
protected:
    CardWidgetModel::eMiniState GetCurrentState() const override { return _model->MiniState(); }
};

class CardMiniWidgetPool : public UI::WidgetPool<CardMiniWidget, const CardWidgetModel*> {};

/// What a card makes better, now and with its next level.
class CardBonusWidget : public UI::ModelWidget<const CardWidgetModel*> {
public:
    void Describe(Fields& fields) override;

protected:
    void SetDataInternal(const CardWidgetModel* const&) override { _levels.Forget(); }
    void RefreshInternal() override;

private:
    Ref<Label> _bonusLabel;
    std::vector<Ref<Image>> _bonusIcons;
    Ref<SceneObject> _currentTab;
    Ref<Label> _currentLabel;
    Ref<SceneObject> _nextTab;
    Ref<Label> _nextLabel;
    Ref<SceneObject> _arrow;
    /// Hears "levelUp".
    Ref<Animator> _animator;
    LevelWatch _levels;
};

/// Buys a card's next level for fragments and blueprints.
class CardUpgradeButton : public UI::BuyButton {
public:
    void SetData(const CardWidgetModel* model);
    /// Nothing without a card.
    void Refresh();
    bool HasEnoughResources() const override;

    void Describe(Fields& fields) override;

private:
    const CardWidgetModel* _upgradeModel = nullptr;
    /// Hidden while only fragments are needed.
    Ref<UI::ResourceWidget> _resourceWidget;
    Ref<Label> _fragmentsLabel;
    Ref<Image> _fragmentsIcon;
    Color _enoughFragmentsLabelColor;
    Color _notEnoughFragmentsLabelColor;
    std::shared_ptr<Material> _notEnoughFragmentsMaterial;
};

/// Offers the player to buy what the card's next level lacks. Nothing while that can't be bought.
void ShowPurchaseResourcesMenu(UI::UISystem& menus, const std::string& cardId);

} // namespace Velmora::Cards
