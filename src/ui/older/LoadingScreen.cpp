/*
 * Puts a progress bar on a `Menu` and tells the kernel once the screen is shown. The slider itself
 * holds the progress, so `AddProgress` reads it back from there.
 */
#include "ui/older/LoadingScreen.h"

#include "engine/base/Container.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"
#include "kernel/scenes/Kernel.h"

namespace Velmora::Older {

void LoadingScreen::Describe(Fields& fields)
{
    Menu::Describe(fields);
    fields.Required("_progressBar", _progressBar);
}

void LoadingScreen::Inject(Container& container)
{
    Menu::Inject(container);
    container.Fill(Kernel);
}

float LoadingScreen::Progress() const
{
    return _progressBar->Value();
}

void LoadingScreen::SetProgress(float progress)
{
    _progressBar->SetValue(progress);
}

// Both `Show` and `ShowInstantly` end here, so the kernel hears of either.
void LoadingScreen::PostShow()
{
    Kernel->MarksLoadingScreenAsShown();
}

// Empty, so it adds no time; `Menu::Show` still puts its first and last step around it.
Sequence LoadingScreen::ShowInternal()
{
    return GetTweens().Create();
}

Sequence LoadingScreen::HideInternal()
{
    return GetTweens().Create();
}

void LoadingScreen::ShowInstantlyInternal()
{
    Group().SetAlpha(1);
}

void LoadingScreen::HideInstantlyInternal()
{
    Group().SetAlpha(0);
}

} // namespace Velmora::Older
