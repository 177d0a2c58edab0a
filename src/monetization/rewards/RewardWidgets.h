#pragma once

#include <string>
#include <vector>

#include "data/looks/VisualSettings.h"
#include "engine/tweens/Sequence.h"
#include "monetization/rewards/RewardsPorts.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora {
class Image;
class Label;
} // namespace Velmora
namespace Velmora::Cards {
class CardWidget;
}
namespace Velmora::UI {
class BaseButton;
class UIVisibilityAnimationBase;
struct ISoundService;
} // namespace Velmora::UI

namespace Velmora::Rewards {

/// Shows one reward. It is hidden until `Show` plays. Each kind of reward has templates of its own in
/// `RewardsUISettings`; those that need more than picture, name and amount have a class of their own.
class RewardWidget : public UI::ListenedWidget<const RewardUIModel*, IRewardWidgetEventListener> {
public:
    Sequence Show();
    Sequence Hide();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void RefreshInternal() override;

    /// A template without it shows none.
    Ref<Label> _amount;

private:
    void OnInfoClicked() { _listener->OnButtonClicked(_model->Type, _model->Id); }

    UI::ISoundService* _soundService = nullptr;
    Ref<Image> _icon;
    Ref<Label> _name;
    Ref<UI::UIVisibilityAnimationBase> _uiVisibilityAnimation;
    Ref<UI::BaseButton> _infoButton;
    bool _playSoundFX = true;
    std::string _showSoundFX = "getReward";
};

class CardRewardWidget : public RewardWidget {
public:
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    Ref<Cards::CardWidget> _card;
    Ref<SceneObject> _newTab;
};

/// On a ground in the colour of its currency.
class ResourceRewardWidget : public RewardWidget {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void RefreshInternal() override;

private:
    Ref<Image> _background;
    Assets* _assets = nullptr;
};

/// May show what the leap would pay in place of how many there are.
class TimeTravelRewardWidget : public RewardWidget {
public:
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    Ref<SceneObject> _earnedTab;
    Ref<Label> _earnedLabel;
};

/// What a kind of reward is revealed with; none when the settings name nothing that can do it.
const RewardWidget* FindRewardTemplate(Assets& assets, eRewardType type);

/// One widget of each kind, made when the first such reward is revealed. Rewards of a kind share it, one
/// after the other.
class RewardWidgetCache {
public:
    /// The widgets lie below the parent and belong to the owner.
    void Initialize(Assets& assets, SceneObject& parent, UI::OwnedWidgets& owner);
    /// For a kind that has a template.
    RewardWidget& Get(eRewardType type);
    void HideAll();

private:
    struct Entry {
        eRewardType type;
        Ref<RewardWidget> widget;
    };

    Assets* _assets = nullptr;
    SceneObject* _parent = nullptr;
    UI::OwnedWidgets* _owner = nullptr;
    std::vector<Entry> _widgets;
};

} // namespace Velmora::Rewards
