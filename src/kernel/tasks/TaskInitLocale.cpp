/*
 * Settles the language before the tasks that depend on this one go on. DoStart asks ChooseLanguage
 * for a code, switches the localization if it differs from the current one, then adjusts the
 * culture. Errors are logged, and the task completes all the same.
 */
#include "kernel/tasks/TaskInitLocale.h"

#include <algorithm>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/scene/Localization.h"
#include "kernel/scenes/KernelSettings.h"

namespace Velmora {
namespace {

constexpr const char* TURKISH_ID = "tr-TR";
constexpr const char* ENGLISH_AMERICAN_ID = "en-US";

} // namespace

void TaskInitLocale::Inject(Container& container)
{
    container.Fill(_kernelSettings, _device, _localization, _cultures);
}

void TaskInitLocale::DoStart()
{
    // Set before the work, so a failed attempt is not repeated at a later start either.
    dontRunAgain = true;
    try {
        const std::string language = ChooseLanguage();
        // A switch is remembered as the player's choice, also after the device has learned another language.
        if (language != _localization->Language() && !_localization->SwitchTo(language)) {
            Log::Error("Local localization loading failed");
        }
        // Its capital letters would not match the names that tables and scripts use.
        if (_cultures->Current().Name() == TURKISH_ID) {
            _cultures->SetCurrent(Culture(ENGLISH_AMERICAN_ID));
        }
    } catch (const std::exception& exception) {
        Log::Error("Local localization loading exception: {}", exception.what());
    }
    // Stands outside the try block, so that dependents are released even after an exception.
    Complete();
}

std::string TaskInitLocale::ChooseLanguage() const
{
    const LANGUAGE_CODE forced = _kernelSettings->forcedLanguage;
    if (forced != LANGUAGE_CODE::DISABLED && _device->Facts().isDebugBuild) {
        return EnumText(forced);
    }
    const std::string remembered = _localization->RememberedLanguage();
    const auto languages = Localization::Languages();
    // A remembered code that is empty or no longer among the languages falls through to the
    // device's language.
    if (std::find(languages.begin(), languages.end(), remembered) != languages.end()) {
        return remembered;
    }
    const std::string& spoken = _device->Facts().language;
    Log::Info("Android locale detected: {}", spoken);
    const std::string language(Localization::LanguageFor(spoken));
    // "EN" is the right answer for "English"; for another device language it means that no match
    // was found.
    if (language == "EN" && spoken != "English") {
        Log::Info("No language code stands for {}, so the game begins in English", spoken);
    }
    return language;
}

} // namespace Velmora
