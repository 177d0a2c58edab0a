/*
 * Runs the locale task against a table of forced, remembered and device languages and checks which
 * language the game ends up in. Each case builds its own settings, device, localization and
 * container, injects the task and starts it twice. One log listener spans all cases, so the text
 * compared at the end also shows which cases asked the device.
 */
#include <gtest/gtest.h>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/tasks/TaskInitLocale.h"

namespace Velmora {
namespace {

// The remembered and expected languages are codes such as "DE", while the device gives a name such
// as "French".
struct Case {
    const char* rule;
    LANGUAGE_CODE forced;
    bool isDebugBuild;
    const char* remembered;
    const char* device;
    const char* expected;
};

TEST(TaskInitLocale, ChoosesTheForcedLanguageElseTheRememberedOneElseTheDevices)
{
    const Case cases[]{
        {"forced", LANGUAGE_CODE::JA, true, "DE", "French", "JA"},
        {"players can't be forced", LANGUAGE_CODE::JA, false, "DE", "French", "DE"},
        {"remembered", LANGUAGE_CODE::DISABLED, true, "ZH_TW", "French", "ZH_TW"},
        {"first start", LANGUAGE_CODE::DISABLED, true, "", "Catalan", "ES"},
        {"a language that is gone", LANGUAGE_CODE::DISABLED, true, "XX", "French", "FR"},
        {"a device that speaks none of ours", LANGUAGE_CODE::DISABLED, true, "", "Finnish", "EN"}};
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line + '\n'; });
    for (const Case& test : cases) {
        Types types;
        Assets assets(types, {});
        StoredSettings stored;
        // This short-lived localization only leaves the remembered language in the store, where
        // the one built below finds it.
        Localization(assets, stored, "English").SwitchTo(test.remembered);
        KernelSettings settings;
        settings.forcedLanguage = test.forced;
        DeviceFacts facts;
        facts.isDebugBuild = test.isDebugBuild;
        facts.language = test.device;
        Device device(facts);
        Localization localization(assets, stored, "English");
        // Starts as Turkish, so the "en-US" expected below can only come from the task.
        Cultures cultures("tr-TR", "Turkish");
        Container container;
        container.Instance(settings);
        container.Instance(device);
        container.Instance(localization);
        container.Instance(cultures);
        SceneObject object("Locale");
        TaskInitLocale& task = object.Add<TaskInitLocale>();
        container.Inject(task);

        task.TryStart();
        EXPECT_TRUE(task.IsCompleted());
        EXPECT_EQ(localization.Language(), test.expected) << test.rule;
        EXPECT_EQ(cultures.Current().Name(), "en-US");

        // A task that ran again would switch back from "IT" to the expected language.
        localization.SwitchTo("IT");
        task.TryStart();
        EXPECT_EQ(localization.Language(), "IT") << "a restart changes nothing";
    }
    // The first three cases leave no line, because a forced or remembered language settles them
    // before the device is asked. Finnish leaves two: the detection and the fallback to English.
    EXPECT_EQ(log,
              "Android locale detected: Catalan\nAndroid locale detected: French\n"
              "Android locale detected: Finnish\n"
              "No language code stands for Finnish, so the game begins in English\n");
}

} // namespace
} // namespace Velmora
