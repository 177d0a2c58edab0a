#include "ui/older/Popup.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/TextLocalize.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Older {
namespace {

constexpr float bounciness = 1.7f;
constexpr float popupDuration = 0.2f;

} // namespace

void Popup::Describe(Fields& fields)
{
    Menu::Describe(fields);
    fields.Required("contentArea", contentArea);
}

void Popup::PreShow()
{
    for (UI::TextLocalize* text : Object().GetAllBelow<UI::TextLocalize>(Include::Inactive)) {
        text->Localize();
    }
}

Sequence Popup::ShowInternal()
{
    return UIAnimations::FadeIn(Group(), popupDuration)
        .Join(UIAnimations::BouncyScaleIn(*contentArea, bounciness, popupDuration));
}

Sequence Popup::HideInternal()
{
    return UIAnimations::FadeOut(Group(), popupDuration)
        .Join(UIAnimations::BouncyScaleOut(*contentArea, bounciness, popupDuration));
}

} // namespace Velmora::Older
