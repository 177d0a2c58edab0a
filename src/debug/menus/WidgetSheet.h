#pragma once

#include "debug/menus/Placeholders.h"
#include "ui/framework/MenuView.h"

namespace Velmora {
class Cultures;
}

namespace Velmora::MenuStage {

/// Shows the widgets that menus are made of, each in the state that its name asks for.
class WidgetSheet : public UI::MenuView {
public:
    void Refresh() override;
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;

private:
    void RefreshButton(UI::BaseButton& button) const;

    TestProgressBarLabelWidgetModel _progress;
    std::vector<TestIconLabelWidgetModel> _iconLabels;
    TestBuyButtonModel _price, _highPrice;
    Cultures* _cultures = nullptr;
};

} // namespace Velmora::MenuStage
