#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora::Older {

class UISystem;

/// Lets the older menus begin anew with each start of the game.
class TaskInitializeUi : public Task {
public:
    void Describe(Fields& fields) override;

private:
    void DoStart() override;

    Ref<UISystem> _uiSystem;
};

} // namespace Velmora::Older
