#include "debug/menus/WidgetSheet.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/ProgressBarWidget.h"
#include "ui/framework/TabButton.h"
#include "ui/framework/TabButtonsGroup.h"
#include "ui/framework/ToggleButton.h"
#include "ui/shell/widgets/IconLabelWidget.h"

namespace Velmora::MenuStage {

void WidgetSheet::Inject(Container& container)
{
    container.Fill(_assets);
}

void WidgetSheet::InitializeInternal()
{
    for (UI::BaseWidget* widget : Object().GetAllBelow<UI::BaseWidget>(Include::Inactive)) {
        _owned.Add(*widget);
    }
    Object().GetBelow<UI::TabButtonsGroup>(Include::Inactive)->SelectInstantly(1);
    auto& list = *Object().GetBelow<UI::IconLabelWidgetPool>(Include::Inactive);
    for (const auto& [icon, amount] : {std::pair("icon_money", "1.25 M"), std::pair("icon_gem", "250")}) {
        list.SpawnWidget({_assets->Load<Sprite>(icon), amount});
    }
}

void WidgetSheet::RefreshButton(UI::BaseButton& button) const
{
    const std::string& name = button.Object().Name();
    if (auto* buy = dynamic_cast<UI::BuyButton*>(&button)) {
        buy->SetData({{"money", name.starts_with("Poor") ? 1e9 : 250}});
    } else if (auto* toggle = dynamic_cast<UI::ToggleButton*>(&button)) {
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
        bar->SetData({40, 100, [](double amount) { return fmt::format("{:.0f}", amount); }});
        bar->Refresh();
    }
}

} // namespace Velmora::MenuStage
