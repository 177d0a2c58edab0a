#pragma once

#include "ui/framework/MenuView.h"

namespace Velmora {
class Assets;
}

namespace Velmora::MenuStage {

/// Shows the widgets that menus are made of, each in the state that its name asks for.
class WidgetSheet : public UI::MenuView {
public:
    void Refresh() override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;

private:
    void RefreshButton(UI::BaseButton& button) const;

    Assets* _assets = nullptr;
};

} // namespace Velmora::MenuStage
