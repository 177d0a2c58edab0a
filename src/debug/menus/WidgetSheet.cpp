/*
 * Prepares the widgets laid out below one object and puts them into states read from their names.
 * Initialization covers inactive widgets too and fills the list of icon labels; Refresh then sets
 * the data of buttons and progress bars. Inject has to come first, because the bars need the
 * current culture.
 */
#include "debug/menus/WidgetSheet.h"

#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/ProgressBarWidget.h"
#include "ui/framework/TabButton.h"
#include "ui/framework/TabButtonsGroup.h"
#include "ui/framework/ToggleButton.h"
#include "ui/shell/widgets/IconLabelWidget.h"

namespace Velmora::MenuStage {

void WidgetSheet::Describe(Fields& fields)
{
    MenuView::Describe(fields);
    fields("progress", _progress)("iconLabels", _iconLabels)("price", _price)("highPrice", _highPrice);
}

void WidgetSheet::Inject(Container& container)
{
    MenuView::Inject(container);
    container.Fill(_cultures);
}

void WidgetSheet::InitializeInternal()
{
    for (UI::BaseWidget* widget : Object().GetAllBelow<UI::BaseWidget>(Include::Inactive)) {
        _owned.Add(*widget);
    }
    // Index 1 is selected at once, so the group must have that tab.
    Object().GetBelow<UI::TabButtonsGroup>(Include::Inactive)->SelectInstantly(1);
    auto& list = *Object().GetBelow<UI::IconLabelWidgetPool>(Include::Inactive);
    for (const TestIconLabelWidgetModel& model : _iconLabels) {
        list.SpawnWidget(model);
    }
}

void WidgetSheet::RefreshButton(UI::BaseButton& button) const
{
    const std::string& name = button.Object().Name();
    if (auto* buy = dynamic_cast<UI::BuyButton*>(&button)) {
        // A name starting with Poor gets the high price, any other the normal one.
        buy->SetData((name.starts_with("Poor") ? _highPrice : _price).ResourcesCost());
    } else if (auto* toggle = dynamic_cast<UI::ToggleButton*>(&button)) {
        // The order of cases matters: buy, toggle and tab buttons do not reach the Off prefix,
        // which applies to the remaining kinds.
        toggle->Refresh();
    } else if (!dynamic_cast<UI::TabButton*>(&button)) {
        button.SetInteractable(!name.starts_with("Off"));
    }
    if (name.starts_with("Pressed")) {
        button.Object().SetLocalScale({0.95f, 0.95f, 0.95f});
    }
}

void WidgetSheet::Refresh()
{
    for (UI::BaseButton* button : Object().GetAllBelow<UI::BaseButton>()) {
        RefreshButton(*button);
    }
    for (UI::ProgressBarWidget* bar : Object().GetAllBelow<UI::ProgressBarWidget>()) {
        // Set before each SetData, so numbers follow the current culture.
        _progress.numberToText = TestProgressBarLabelWidgetModel::NumberToTextMethod(_cultures->Current());
        bar->SetData(_progress);
        bar->Refresh();
    }
}

} // namespace Velmora::MenuStage
