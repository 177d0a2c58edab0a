#pragma once

#include <memory>
#include <vector>

#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::UI {

/// The rule behind a badge: whether something waits for the player, and how much.
struct IAlertIndicatorCondition {
    virtual ~IAlertIndicatorCondition() = default;
    virtual bool ShouldIndicatorBeVisible() const = 0;
    virtual int GetAlertAmount() const { return 0; }
};

struct IAlertIndicatorWidget {
    virtual ~IAlertIndicatorWidget() = default;
    virtual void Initialize() = 0;
    virtual void Refresh() = 0;
};

/// A badge that is seen while its condition holds. A new one needs a condition, a class of its own name for
/// content files, and an object below the menu's `AlertIndicatorsControllerWidget`.
template <class CONDITION>
class AlertIndicatorWidget : public Component, public IAlertIndicatorWidget {
public:
    static constexpr bool isFlat = true;

    void Inject(Container& container) override { _container = &container; }
    void Initialize() override { _condition = _container->Make<CONDITION>(); }
    void Refresh() override { Object().SetActive(_condition->ShouldIndicatorBeVisible()); }

protected:
    const CONDITION& Condition() const { return *_condition; }

private:
    Container* _container = nullptr;
    std::unique_ptr<CONDITION> _condition;
};

/// Keeps all badges below it up to date, hidden ones included.
class AlertIndicatorsControllerWidget : public Component {
public:
    static constexpr bool isFlat = true;

    void Initialize();
    void Refresh();

private:
    std::vector<IAlertIndicatorWidget*> _alertIndicators;
};

} // namespace Velmora::UI
