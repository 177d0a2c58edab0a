/*
 * Lets the player step through the languages with two buttons and brings the texts on the screen
 * up to date after a switch. Both buttons end in ChangeLanguage, which finds the neighbour,
 * switches, and only then rewrites the label, the scene's texts and the open menus.
 */
#include "ui/shell/settings/LanguageSettingsWidget.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/TextLocalize.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {

void LanguageSettingsWidget::Describe(Fields& fields)
{
    fields.Required("_previousButton", _previousButton)
        .Required("_nextButton", _nextButton)
        .Required("_currentLanguageLabel", _currentLanguageLabel);
}

void LanguageSettingsWidget::Inject(Container& container)
{
    container.Fill(_uiSystem, _localization);
}

void LanguageSettingsWidget::InitializeInternal()
{
    UpdateCurrentLanguageLabel();
}

void LanguageSettingsWidget::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_previousButton, &BaseButton::onClick, {this, &LanguageSettingsWidget::OnPreviousClicked});
    on(_nextButton, &BaseButton::onClick, {this, &LanguageSettingsWidget::OnNextClicked});
}

void LanguageSettingsWidget::UpdateCurrentLanguageLabel()
{
    _currentLanguageLabel->SetText(_localization->Text("UI_" + _localization->Language() + "_LANGUAGE"));
}

void LanguageSettingsWidget::ChangeLanguage(bool next)
{
    const auto languages = Localization::Languages();
    const auto found = std::find(languages.begin(), languages.end(), _localization->Language());
    const int count = static_cast<int>(languages.size());
    // -1 stands for a current language that isn't in the list; the next line then leads to the
    // first one or the last one.
    const int current = found == languages.end() ? -1 : static_cast<int>(found - languages.begin());
    // Goes round at both ends. With 5 languages, next from 4 gives 5 % 5 = 0, previous from 3
    // gives 2, and previous from 0 gives 5 - 1 = 4. The list must hold at least one language.
    const int beside = next ? (current + 1) % count : (current > 0 ? current : count) - 1;
    // If the switch fails, the texts stay as they are, in the old language.
    if (!_localization->SwitchTo(languages[static_cast<std::size_t>(beside)])) {
        return;
    }
    UpdateCurrentLanguageLabel();
    TextLocalize::LocalizeAll(*Object().GetScene());
    // Texts that menus put together themselves. The others are put together when their menu opens.
    for (const MenuController* menu : _uiSystem->MenusInStack()) {
        menu->View().Refresh();
    }
}

} // namespace Velmora::UI
