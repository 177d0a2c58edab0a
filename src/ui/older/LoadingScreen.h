#pragma once

#include "ui/older/LoadingScreenPorts.h"
#include "ui/older/Menu.h"

namespace Velmora {
class Kernel;
class Slider;
} // namespace Velmora

namespace Velmora::Older {

/// Covers the change from one scene to another and shows how far it is. The kernel shows and hides it.
class LoadingScreen : public Menu, public ILoadingScreen {
public:
    bool IsVisible() const override { return Menu::IsVisible(); }
    Sequence Show() override { return Menu::Show(); }
    Sequence Hide() override { return Menu::Hide(); }
    float Progress() const;
    void SetProgress(float progress) override;
    void AddProgress(float progressDelta) { SetProgress(Progress() + progressDelta); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void PreShow() override { SetProgress(0); }
    /// The kernel leaves the old scene only now.
    void PostShow() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;
    void ShowInstantlyInternal() override;
    void HideInstantlyInternal() override;

    Velmora::Kernel* Kernel = nullptr;

private:
    Ref<Slider> _progressBar;
};

/// For games that need no more than that.
class DefaultLoadingScreen : public LoadingScreen {};

} // namespace Velmora::Older
