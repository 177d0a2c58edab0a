#pragma once

#include <vector>

#include "ui/framework/TabButton.h"

namespace Velmora::UI {

/// A tab that shows some objects while it is selected and others while it is not. It stands for a section of
/// a page, and hides with it.
class BasicTabButton : public TabButton {
public:
    void SetSection(SceneObject& section) { _section = &section; }
    SceneObject* Section() const { return _section.Get(); }
    /// Whenever the section may have come or gone.
    void RefreshVisibility();

    void Describe(Fields& fields) override;

protected:
    /// It changes its looks instead of bouncing.
    Easing ReleaseEasing() const override { return EasingKind::OutQuad; }
    Sequence SelectInternal() override { return ShowAsSelected(true); }
    Sequence UnselectInternal() override { return ShowAsSelected(false); }

private:
    Sequence ShowAsSelected(bool isSelected);

    std::vector<Ref<SceneObject>> _selectedElements;
    std::vector<Ref<SceneObject>> _unselectedElements;
    Ref<SceneObject> _section;
};

} // namespace Velmora::UI
