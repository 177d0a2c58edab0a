#include "ui/older/TabButtonsGroup.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/older/TabButton.h"

namespace Velmora::Older {
namespace {

constexpr float groupDuration = 0.2f;

} // namespace

void TabButtonsGroup::Initialize()
{
    _buttons = Object().GetAllBelow<TabButton>(Include::Inactive);
    for (TabButton* button : _buttons) {
        button->Initialize();
        button->onSelected.Add({this, &TabButtonsGroup::OnTabSelected});
    }
    Select(0);
}

void TabButtonsGroup::Dispose()
{
    _sequence->Kill();
    for (TabButton* button : _buttons) {
        button->Dispose();
    }
    _buttons.clear();
}

void TabButtonsGroup::Select(int index)
{
    if (index >= 0 && index < static_cast<int>(_buttons.size())) {
        _buttons[static_cast<std::size_t>(index)]->Select();
    }
}

void TabButtonsGroup::OnTabSelected(TabButton& selected)
{
    const auto found = std::find(_buttons.begin(), _buttons.end(), &selected);
    _selectedTabButtonIndex = found == _buttons.end() ? -1 : static_cast<int>(found - _buttons.begin());
    // Whoever was selected last counts, also when the ones before had not finished.
    _sequence.Renew(GetTweens(), Previous::Kill)
        .AppendCallback({this, [this] { DeselectOthers(); }})
        .AppendInterval(groupDuration)
        .AppendCallback({this, [this] { SetInteractable(true); }});
    onTabSelected(_selectedTabButtonIndex);
}

void TabButtonsGroup::DeselectOthers()
{
    for (std::size_t i = 0; i < _buttons.size(); ++i) {
        if (static_cast<int>(i) != _selectedTabButtonIndex) {
            _buttons[i]->SetInteractable(false);
            if (_buttons[i]->IsSelected()) {
                _buttons[i]->Deselect();
            }
        }
    }
}

void TabButtonsGroup::SetInteractable(bool isInteractable)
{
    for (TabButton* button : _buttons) {
        button->SetInteractable(isInteractable);
    }
}

} // namespace Velmora::Older
