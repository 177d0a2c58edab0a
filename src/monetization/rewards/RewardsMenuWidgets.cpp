/*
 * Builds what the rewards menu shows around the rewards: a chest backdrop that is opened by touch,
 * and a summary of the rewards side by side. The backdrop picks its chest when it gets its data,
 * and the start, touch and end animations then work on that choice. The summary makes one widget
 * per reward that has a template, and `Show` strings their animations together. Both hand back
 * sequences, so whoever asks for them decides when they run. `SetRewards` has to come before
 * `Show`, which reads the widgets it made.
 */
#include "monetization/rewards/RewardsMenuWidgets.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora::Rewards {

EnumNames NamesOf(eRewardsMenuType)
{
    static constexpr EnumName names[] = {{"BASIC", 0}, {"CHEST_BACKGROUND", 1}, {"CHEST_NO_BACKGROUND", 2}};
    return names;
}

// ---- the chest

void RewardsBackgroundParallaxState::Chest::Describe(Fields& fields)
{
    fields("id", id)("chest", chest);
}

// `State` reports `_menuType`, so this one class can serve both chest types, each through an
// object of its own.
void RewardsBackgroundParallaxState::Describe(Fields& fields)
{
    fields("_menuType", _menuType).Required("_animation", _animation).Required("_title", _title);
    fields.Required("_chestsContent", _chestsContent).Required("_chests", _chests);
}

bool RewardsBackgroundParallaxState::HasChest(const std::string& id) const
{
    return std::ranges::find(_chests, id, &Chest::id) != _chests.end();
}

void RewardsBackgroundParallaxState::InitializeInternal()
{
    _animation->Initialize();
}

void RewardsBackgroundParallaxState::DisposeInternal()
{
    _animation->Dispose();
}

void RewardsBackgroundParallaxState::SetDataInternal(const RewardsMenuModel* const& model)
{
    const auto own = std::ranges::find(_chests, model->SpinId, &Chest::id);
    // An id without a chest of its own, such as "DEFAULT" where none is listed, gets the first
    // one, so the list must not be empty.
    _selectedChest = own == _chests.end() ? _chests.front().chest : own->chest;
    for (const Chest& chest : _chests) {
        chest.chest->Object().SetActive(false); // it starts afresh
    }
    _selectedChest->Object().SetActive(true);
    // `PlayEndAnimation` leaves the content shrunk to almost nothing, so a second opening would
    // show no chest without this.
    _chestsContent->SetLocalScale({1, 1, 1});
    _title->SetText(model->Title);
    _animation->HideInstantly();
}

Sequence RewardsBackgroundParallaxState::PlayStartAnimation()
{
    return _animation->Show();
}

Sequence RewardsBackgroundParallaxState::PlayInitialTouchAnimation()
{
    constexpr float untilTheLidFlies = 0.15f;
    // The title and hint begin to leave 0.15 after the chest starts to open, not when it has
    // finished.
    return GetTweens()
        .Create()
        .AppendCallback({this, [this] { _selectedChest->Play("opening"); }})
        .AppendInterval(untilTheLidFlies)
        .Append(_animation->Hide());
}

Sequence RewardsBackgroundParallaxState::PlayEndAnimation()
{
    constexpr Vec3 nearlyNothing{0.0001f, 0.0001f, 0.0001f};
    return GetTweens()
        .Create()
        .Append(TweenTo(*_chestsContent, &SceneObject::LocalScale, &SceneObject::SetLocalScale, nearlyNothing,
                        0.1f))
        // What is left of it would still be a speck.
        .AppendCallback({this, [this] { _selectedChest->Object().SetActive(false); }});
}

// ---- summary

void RewardsSummaryWidget::Describe(Fields& fields)
{
    fields.Required("_container", _container).Required("_scrollRect", _scrollRect);
}

void RewardsSummaryWidget::Inject(Container& container)
{
    container.Fill(_assets);
}

// Rewards without settings, a template or a `RewardWidget` on it are skipped, so `_widgets` can be
// shorter than the given list. Everything below counts widgets, not rewards.
void RewardsSummaryWidget::SetRewards(const std::vector<RewardUIModel>& rewards)
{
    Clear();
    Object().SetActive(false);
    const auto settings = RewardsUISettings::GetSettings(*_assets);
    for (const RewardUIModel& reward : rewards) {
        const Ref<SceneObject> original = settings ? settings->GetSummaryTemplate(reward.Type) : nullptr;
        // Extra gems are told together with those that they belong to.
        if (reward.Type == eRewardType::EXTRA_GEMS || !original || !original->Get<RewardWidget>()) {
            continue;
        }
        // Each has a place from the start, so that nothing moves when the next one appears.
        SceneObject& place = _container->AddChild("Place");
        place.AddRect();
        RewardWidget& widget = *place.AddCopy(*original).Get<RewardWidget>();
        _owned.Add(widget);
        widget.SetData(&reward);
        widget.Refresh();
        _widgets.emplace_back(&widget);
    }
    _scrollRect->SetEnabled(false);
    RectSettings settled;
    settled.anchor = IsLong() ? "stretchTop" : "stretchX";
    settled.ApplyTo(*_container->Rect());
    EndAmidARow();
}

// The height is taken from the parent because the list's own is changed here. With room 1000,
// cells of 200 and spacing 20, fmod(900, 220) is 20. A list stretched over its parent then becomes
// 980 high: four rows of 220 and half a cell.
void RewardsSummaryWidget::EndAmidARow()
{
    SceneObject& list = _scrollRect->Object();
    const float room = list.Parent()->Rect()->Size().y;
    const GridLayout& grid = *_container->Get<GridLayout>();
    const float cell = grid.CellSize().y, row = cell + grid.Spacing().y;
    const bool isCut = IsLong() && grid.BlockSize(static_cast<int>(_widgets.size())).y > room;
    list.Rect()->SetSizeDelta({0, isCut ? -std::fmod(room - cell / 2, row) : 0});
}

void RewardsSummaryWidget::Clear()
{
    // The widgets are disposed of while their objects still exist; then each place goes, and its
    // widget with it. A widget whose object is already gone is passed over.
    _owned.Dispose();
    for (const Ref<RewardWidget>& widget : std::exchange(_widgets, {})) {
        if (widget) {
            widget->Object().Parent()->Destroy();
        }
    }
}

Sequence RewardsSummaryWidget::Show()
{
    const Sequence sequence =
        GetTweens().Create().AppendCallback({this, [this] { Object().SetActive(true); }});
    // Widgets from the tenth on get a sequence of their own, so that the scrolling below can run
    // alongside just that part.
    const Sequence belowTheCut = GetTweens().Create();
    for (std::size_t i = 0; i < _widgets.size(); ++i) {
        (i < MIN_REWARDS_SCROLL_ACTIVE ? sequence : belowTheCut).Append(_widgets[i]->Show());
    }
    sequence.Append(belowTheCut);
    if (IsLong()) { // it follows them to its end: the best come last
        // `IsLong` guarantees more than nine widgets, so the unsigned subtraction can't wrap.
        // Twelve give 0.1 * (12 - 9 + 2) = 0.5.
        const float duration = 0.1f * static_cast<float>(_widgets.size() - MIN_REWARDS_SCROLL_ACTIVE + 2);
        sequence.Join(TweenTo(
            *_scrollRect, [](ScrollView& list) { return list.Position().y; },
            [](ScrollView& list, float y) {
                list.SetPosition({0, y});
            },
            0.0f, duration));
    }
    // Dragging stays off until the end, as it would fight with the scroll tween, and comes on only
    // if there is something to scroll.
    return sequence.AppendCallback({this, [this] { _scrollRect->SetEnabled(IsLong()); }});
}

} // namespace Velmora::Rewards
