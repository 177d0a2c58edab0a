#pragma once

#include <vector>

#include "engine/tweens/Sequence.h"
#include "monetization/rewards/RewardWidgets.h"
#include "ui/framework/WidgetWithStates.h"

namespace Velmora {
class Animator;
class ScrollView;
} // namespace Velmora

namespace Velmora::Rewards {

/// What "REWARDS" shows at one opening.
struct RewardsMenuModel {
    eRewardsMenuType Type = eRewardsMenuType::BASIC;
    std::vector<RewardUIModel> Rewards;
    /// The chest that they come out of, or "DEFAULT".
    std::string SpinId;
    std::string Title;

    bool ShowSummary() const { return Rewards.size() > 1; }
};

/// What the rewards are shown on. Whatever it plays may be empty.
class RewardsBackgroundBaseState : public UI::StateWidget<eRewardsMenuType, const RewardsMenuModel*> {
public:
    /// Nothing is revealed before the player has touched it.
    virtual bool HasInitialTouch() const { return false; }
    virtual Sequence PlayStartAnimation() { return {}; }
    virtual Sequence PlayInitialTouchAnimation() { return {}; }
    virtual Sequence PlayEndAnimation() { return {}; }
};

class RewardsBackgroundBasicState : public RewardsBackgroundBaseState {
public:
    eRewardsMenuType State() const override { return eRewardsMenuType::BASIC; }
};

/// A chest that waits to be opened, and then stays open behind the rewards.
class RewardsBackgroundParallaxState : public RewardsBackgroundBaseState {
public:
    eRewardsMenuType State() const override { return _menuType; }
    bool HasInitialTouch() const override { return true; }
    /// Whether the chest has a look of its own.
    bool HasChest(const std::string& id) const;
    Sequence PlayStartAnimation() override;
    Sequence PlayInitialTouchAnimation() override;
    Sequence PlayEndAnimation() override;

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;
    void SetDataInternal(const RewardsMenuModel* const& model) override;

private:
    struct Chest {
        std::string id;
        /// Has a state "opening".
        Ref<Animator> chest;

        void Describe(Fields& fields);
    };

    eRewardsMenuType _menuType = eRewardsMenuType::CHEST_BACKGROUND;
    /// Title and hint, which leave with the first touch.
    Ref<UI::UIVisibilityAnimationBase> _animation;
    Ref<Label> _title;
    Ref<SceneObject> _chestsContent;
    /// The first one stands in for those that are missing.
    std::vector<Chest> _chests;
    Ref<Animator> _selectedChest;
};

class RewardsBackgroundWidget
    : public UI::WidgetWithStates<eRewardsMenuType, RewardsBackgroundBaseState, const RewardsMenuModel*> {
protected:
    eRewardsMenuType GetCurrentState() const override { return _model->Type; }
};

/// All rewards side by side.
class RewardsSummaryWidget : public UI::BaseWidget {
public:
    /// In place of those before. The models must live until `Clear`.
    void SetRewards(const std::vector<RewardUIModel>& rewards);
    void Clear();
    Sequence Show();
    bool IsVisible() const { return Object().IsActive(); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void DisposeInternal() override { Clear(); }

private:
    /// More of them don't fit on the screen.
    static constexpr std::size_t MIN_REWARDS_SCROLL_ACTIVE = 9;

    /// Cuts the last row that is seen in half, so that nobody overlooks what comes below.
    void EndAmidARow();
    bool IsLong() const { return _widgets.size() > MIN_REWARDS_SCROLL_ACTIVE; }

    Assets* _assets = nullptr;
    Ref<SceneObject> _container;
    Ref<ScrollView> _scrollRect;
    std::vector<Ref<RewardWidget>> _widgets;
};

} // namespace Velmora::Rewards
