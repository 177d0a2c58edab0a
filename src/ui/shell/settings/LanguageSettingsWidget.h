#pragma once

#include "ui/framework/BaseWidget.h"

namespace Velmora {
class Label;
class Localization;
} // namespace Velmora

namespace Velmora::UI {

class BaseButton;
class OstUISystem;

/// Steps through the languages of the game. Every text on the screen follows at once.
class LanguageSettingsWidget : public BaseWidget {
public:
    void ChangeLanguage(bool next);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;

private:
    void OnPreviousClicked() { ChangeLanguage(false); }
    void OnNextClicked() { ChangeLanguage(true); }
    void UpdateCurrentLanguageLabel();

    OstUISystem* _uiSystem = nullptr;
    Localization* _localization = nullptr;
    Ref<BaseButton> _previousButton;
    Ref<BaseButton> _nextButton;
    Ref<Label> _currentLanguageLabel;
};

} // namespace Velmora::UI
