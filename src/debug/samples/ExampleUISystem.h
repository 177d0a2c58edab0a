#pragma once

#include "template/gacha/PrizeCalls.h"
#include "ui/older/UISystem.h"

namespace Velmora::Samples {

class ExampleGachaMenu;

/// Leads through a game of the older toolkit: a main menu, a bar of buttons over it, and what they open.
class ExampleUISystem : public Older::UISystem {
public:
    void ShowNavigationMenu();
    void ShowGachaMenu();
    void ShowSalesMenu();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnDestroyed() override;

protected:
    void InitializeInternal() override;
    void TickInternal(float deltaTime) override;

private:
    using Drawn = Server::Chests::EventGachaCallSuccessful;
    void Open();
    void OnPrizesDrawn(const Drawn& event);

    Ref<Older::Menu> _navigationMenu;
    Ref<ExampleGachaMenu> _gachaMenu;
    Ref<Older::Menu> _salesMenu;
    SequenceSlot _opening;
    Input* _keys = nullptr;
    IMessageBus* _messageBus = nullptr;
};

} // namespace Velmora::Samples
