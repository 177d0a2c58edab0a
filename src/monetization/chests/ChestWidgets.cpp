/*
 * Fills the widgets that show what a chest contains and how the free chest stands. The states of
 * the free chest share name and icon through a common base, and each adds what its situation
 * needs: a claim button, a countdown, or a countdown with a video. Texts are pulled from the model
 * on refresh, and countdowns again on each tick. Clicks and watched videos go to the listener,
 * which decides what happens.
 */
#include "monetization/chests/ChestWidgets.h"

#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "monetization/videos/OstVideoWidget.h"
#include "ui/framework/BaseButton.h"

namespace Velmora::GachaChests {

EnumNames NamesOf(IFreeChestWidgetModel::eState)
{
    // Ties names to the numbers of eState, so a new state or another order there has to be
    // repeated here.
    static constexpr EnumName names[] = {{"FREE", 0}, {"VIDEO", 1}, {"COOLDOWN", 2}};
    return names;
}

// ---- what is in a chest

void ChestInfoWidget::Describe(Fields& fields)
{
    fields("_chestName", _chestName).Required("_chestIcon", _chestIcon);
    fields.Required("_blueprintsTab", _blueprintsTab).Required("_blueprintsLabel", _blueprintsLabel);
    fields.Required("_fragmentsLabel", _fragmentsLabel);
}

void ChestInfoWidget::RefreshInternal()
{
    // The name is the one part that a layout may leave out, so it alone is checked.
    if (_chestName) {
        _chestName->SetText(_model.ChestName);
    }
    _chestIcon->SetSprite(_model.Icon);
    // An empty text means that there are no blueprints to show, and the whole tab goes with it.
    _blueprintsTab->SetActive(!_model.Blueprints.empty());
    _blueprintsLabel->SetText(_model.Blueprints);
    _fragmentsLabel->SetText(_model.Fragments);
}

// ---- free chest

void FreeChestBaseState::Describe(Fields& fields)
{
    fields("_name", _name)("_icon", _icon);
}

void FreeChestBaseState::RefreshInternal()
{
    // Neither field is required, so a state can be laid out without a name or an icon.
    if (_name) {
        _name->SetText(_model->Name());
    }
    if (_icon) {
        _icon->SetSprite(_model->Icon());
    }
}

void FreeChestWidget::Describe(Fields& fields)
{
    fields("_button", _button);
}

void FreeChestWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_button, &UI::BaseButton::onClick, {_listener, &IFreeChestWidgetEventsListener::OnMainButtonClicked});
}

namespace {

using eState = IFreeChestWidgetModel::eState;

/// One waits, or as many as can.
class FreeChestFreeState : public FreeChestBaseState {
public:
    eState State() const override { return eState::FREE; }
    void Describe(Fields& fields) override
    {
        FreeChestBaseState::Describe(fields);
        fields.Required("_freeAmount", _freeAmount).Required("_claimButton", _claimButton);
        fields.Required("_nextTab", _nextTab).Required("_nextLabel", _nextLabel);
    }

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_claimButton, &UI::BaseButton::onClick,
           {_listener, &IFreeChestWidgetEventsListener::OnClaimFreeClicked});
    }
    void RefreshInternal() override
    {
        FreeChestBaseState::RefreshInternal();
        // A full stack shows the amount, and one that still grows shows the countdown instead: 3
        // of 3 gives the amount, 2 of 3 the time to the next chest.
        _freeAmount->Object().SetActive(!_model->HasCooldown());
        _freeAmount->SetText(_model->FreeAmount());
        _nextTab->SetActive(_model->HasCooldown());
        // Writes the countdown at once, so that the label is not stale until the next tick.
        TickInternal(0);
    }
    void TickInternal(float) override { _nextLabel->SetText(_model->Cooldown()); }

private:
    Ref<Label> _freeAmount;
    Ref<UI::BaseButton> _claimButton;
    Ref<SceneObject> _nextTab;
    Ref<Label> _nextLabel;
};

class FreeChestCooldownState : public FreeChestBaseState {
public:
    eState State() const override { return eState::COOLDOWN; }
    void Describe(Fields& fields) override
    {
        FreeChestBaseState::Describe(fields);
        fields.Required("_cooldownLabel", _cooldownLabel);
    }

protected:
    void RefreshInternal() override
    {
        FreeChestBaseState::RefreshInternal();
        TickInternal(0);
    }
    void TickInternal(float) override { _cooldownLabel->SetText(_model->Cooldown()); }

private:
    Ref<Label> _cooldownLabel;
};

/// Who watches a video need not wait.
class FreeChestVideoState : public FreeChestCooldownState {
public:
    // Replaces the inherited COOLDOWN, so the two states can be told apart although one derives
    // from the other.
    eState State() const override { return eState::VIDEO; }
    void Describe(Fields& fields) override
    {
        FreeChestCooldownState::Describe(fields);
        fields.Required("_videoWidget", _videoWidget)("_noAdsWidget", _noAdsWidget);
    }

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_videoWidget, &Videos::OstVideoWidget::onVideoWatched,
           {_listener, &IFreeChestWidgetEventsListener::OnVideoWatched});
    }
    void RefreshInternal() override
    {
        // The base still draws the countdown, because the player may also wait instead of
        // watching.
        FreeChestCooldownState::RefreshInternal();
        _videoWidget->Refresh();
    }

private:
    Ref<Videos::OstVideoWidget> _videoWidget;
    /// Some menus also lead to the removal of adverts.
    Ref<UI::BaseWidget> _noAdsWidget;
};

} // namespace

void AddChestWidgetTypes(Types& types)
{
    types.Add<ChestInfoWidget, FreeChestCooldownState, FreeChestFreeState, FreeChestVideoState,
              FreeChestWidget>();
}

} // namespace Velmora::GachaChests
