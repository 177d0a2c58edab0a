/*
 * Runs the loading picture: it writes the loading, player and version texts, follows the load
 * progress of the current scene and swaps tips on a timer. InitializeInternal can run more than
 * once, so it leaves a tip that already stands. OnUpdate counts the seconds, and ChangeTip swaps
 * the text between two scalings of the tip area. The methods that show and hide work on the
 * progress bar, the version and the whole group, but don't scale the tip area.
 */
#include "ui/splash/SplashScreen.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "engine/scene/Localization.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Splash {
namespace {

using Older::UIAnimations;

constexpr float bounciness = 1.7f;
// Seconds for one step of an animation: a change of tips has two steps and takes 0.4.
constexpr float duration = 0.2f;
/// Where the version stands, seen from the edge behind which it hides.
constexpr float versionX = -90;

} // namespace

void SplashScreen::Describe(Fields& fields)
{
    LoadingScreen::Describe(fields);
    fields.Required("progressBarArea", progressBarArea)
        .Required("tipArea", tipArea)
        .Required("versionArea", versionArea)
        .Required("downloadingText", downloadingText)
        .Required("versionLabel", versionLabel)
        .Required("userIdLabel", userIdLabel)
        .Required("tipLabel", tipLabel)("tipsCount", tipsCount)("secondsBetweenTips", secondsBetweenTips);
}

void SplashScreen::Inject(Container& container)
{
    LoadingScreen::Inject(container);
    container.Fill(_device, _localization, _random, userModel);
}

void SplashScreen::InitializeInternal()
{
    SetLoadingText();
    // The first call comes before the login, so the label has to be written again once the player
    // is known.
    userIdLabel->SetText(Server::PublicId(userModel->id_user));
    versionLabel->SetText(_device->Facts().version);
    // This happens once more at the login, when someone is reading.
    if (tipLabel->Text().empty()) {
        SetRandomTip();
    }
}

void SplashScreen::SetLoadingText()
{
    downloadingText->SetText(_localization->Text("UI_LOADING"));
}

void SplashScreen::OnUpdate(float deltaTime)
{
    if (Kernel->ChangingMainScene()) {
        SetProgress(Kernel->CurrentScene()->loadProgress);
    }
    _secondsSinceLastTip += deltaTime;
    // The count goes on during a transition, so a tip that is overdue changes in the first frame
    // after it.
    if (_secondsSinceLastTip >= secondsBetweenTips && !IsTransitioning()) {
        ChangeTip();
    }
}

// ---- tips

void SplashScreen::SetRandomTip()
{
    _secondsSinceLastTip = 0;
    // A tipsCount of 18 asks for Range(1, 19), and a draw of 7 shows UI_TIP_7. Nothing keeps the
    // same tip from coming twice in a row.
    tipLabel->SetText(_localization->Text("UI_TIP_" + std::to_string(_random->Range(1, tipsCount + 1))));
}

void SplashScreen::ChangeTip()
{
    // Reset here and not only in the callback: the text is swapped after the first scaling, and
    // until then OnUpdate would find the time still up and start another change.
    _secondsSinceLastTip = 0;
    _tipChange.Renew(GetTweens(), Previous::Complete)
        .Append(UIAnimations::BouncyScaleOut(*tipArea, bounciness, duration))
        .AppendCallback({this, [this] { SetRandomTip(); }})
        .Append(UIAnimations::BouncyScaleIn(*tipArea, bounciness, duration));
}

// ---- seen or not

// The tip takes no part in what comes and goes: it can be read from the first frame until the building is
// seen.

Sequence SplashScreen::ShowInternal()
{
    // The scaling without duration takes the bar away before the group fades in, so that it can
    // grow into view afterwards.
    return GetTweens()
        .Create()
        .Append(UIAnimations::BouncyScaleOut(*progressBarArea, bounciness, 0))
        .Append(UIAnimations::FadeIn(Group(), duration))
        .Append(UIAnimations::BouncyScaleIn(*progressBarArea, bounciness, duration))
        .Append(UIAnimations::AppearHorizontal(*versionArea, 0, versionX, duration));
}

Sequence SplashScreen::HideInternal()
{
    return GetTweens()
        .Create()
        .Append(UIAnimations::BouncyScaleOut(*progressBarArea, bounciness, duration))
        .AppendInterval(duration)
        .Append(UIAnimations::FadeOut(Group(), duration));
}

void SplashScreen::ShowInstantlyInternal()
{
    UIAnimations::FadeIn(Group(), 0).Complete();
    UIAnimations::BouncyScaleIn(*progressBarArea, bounciness, 0).Complete();
    UIAnimations::AppearHorizontal(*versionArea, versionX, versionX, 0).Complete();
    SetLoadingText(); // the player may have changed the language since
    SetRandomTip();
}

void SplashScreen::HideInstantlyInternal()
{
    // Its background stays: only what it says goes.
    UIAnimations::FadeIn(Group(), 0).Complete();
    UIAnimations::BouncyScaleOut(*progressBarArea, bounciness, 0).Complete();
    UIAnimations::DisappearHorizontal(*versionArea, versionX, 0, 0).Complete();
}

} // namespace Velmora::Splash
