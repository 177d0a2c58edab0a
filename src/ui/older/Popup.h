#pragma once

#include "ui/older/Menu.h"

namespace Velmora::Older {

/// A message over everything else. What it says and its one button stand in its scene file.
class Popup : public Menu {
public:
    void Describe(Fields& fields) override;

protected:
    /// The player may have chosen another language since the start.
    void PreShow() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

private:
    /// The panel, which bounces in and out.
    Ref<CanvasGroup> contentArea;
};

} // namespace Velmora::Older
