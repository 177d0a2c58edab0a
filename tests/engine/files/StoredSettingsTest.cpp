/*
 * Checks that settings survive in a document on disk, with large texts in a folder "texts" beside
 * it. Changes gather in memory and are written by Tick after a while, by Flush at once, or when
 * the object is destroyed. The tests look at the raw document or open a second StoredSettings on
 * the same folder to see what was really written. Damaged documents, lost texts and failing writes
 * must cost as little as possible.
 */
#include <gtest/gtest.h>

#include <thread>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/StoredSettings.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

class StoredSettingsTest : public ::testing::Test {
protected:
    // Gives "none" while there is no document, which tells whether anything was written.
    std::string Document() const { return ReadFile(_folder.Path() / "settings.json").value_or("none"); }

    TemporaryFolder _folder;
};

TEST_F(StoredSettingsTest, ValuesOutliveTheProcess)
{
    const std::string large(50000, 'x');
    {
        // Nothing flushes in this block, so the end of it must do the writing.
        StoredSettings settings(_folder.Path());
        settings.SetInt("count", -7);
        settings.SetFloat("volume", 0.1f);
        // A whole number must still come back as a float and not turn into an int.
        settings.SetFloat("whole", 1);
        settings.SetText("empty", "");
        settings.SetText("text", "ñ \"\n");
        settings.SetText("large", large);
        settings.SetText("gone", "x");
        settings.Delete("gone");
    }
    StoredSettings settings(_folder.Path());
    EXPECT_EQ(settings.GetInt("count"), -7);
    EXPECT_EQ(settings.GetFloat("volume"), 0.1f);
    EXPECT_EQ(settings.GetFloat("whole"), 1);
    EXPECT_TRUE(settings.Has("empty"));
    EXPECT_EQ(settings.GetText("empty", "fallback"), "");
    EXPECT_EQ(settings.GetText("text"), "ñ \"\n");
    EXPECT_EQ(settings.GetText("large"), large);
    EXPECT_FALSE(settings.Has("gone"));
    EXPECT_EQ(settings.GetInt("gone", 3), 3);
    EXPECT_EQ(settings.GetInt("volume", 3), 3) << "a value of another kind counts as none";
    settings.DeleteAll();
    // The object lives on, so without this the second one might still read the old document.
    settings.Flush();
    EXPECT_FALSE(StoredSettings(_folder.Path()).Has("count"));
}

TEST_F(StoredSettingsTest, ManyChangesAreWrittenTogetherSoonAfterTheFirst)
{
    StoredSettings settings(_folder.Path());
    // Time counts from the first change, and later ones don't start it again: nine ticks make 0.9
    // seconds, too few, and the next 0.2 make 1.1, enough.
    for (int i = 0; i < 9; ++i) {
        settings.SetInt("count", i);
        settings.Tick(0.1f);
    }
    EXPECT_EQ(Document(), "none");
    settings.Tick(0.2f);
    settings.SetInt("count", 9); // while the other value is on its way
    // The write happens in the background, so its end has to be awaited. The document then holds
    // 8, the value when the write began; the 9 needs the Flush.
    while (Document() == "none") {
        std::this_thread::yield();
    }
    EXPECT_EQ(Document(), "{\n \"count\": 8\n}");
    settings.Flush();
    EXPECT_EQ(Document(), "{\n \"count\": 9\n}");
}

TEST_F(StoredSettingsTest, AllIsWrittenBeforeTheGameSleeps)
{
    EngineSettings engineSettings;
    engineSettings.screen = {.size = {54, 96}, .isHeadless = true, .title = ""};
    engineSettings.dataFolder = _folder.Path();
    Engine engine(engineSettings);
    engine.GetContainer().Get<StoredSettings>().SetInt("count", 1);
    engine.Pause();
    // The engine is still alive, so only Pause can have written this. Its settings live in a
    // folder of their own below the data folder.
    EXPECT_EQ(StoredSettings(_folder.Path() / "settings").GetInt("count"), 1);
}

TEST_F(StoredSettingsTest, AnEqualValueIsNoChange)
{
    StoredSettings settings(_folder.Path());
    settings.SetInt("count", 9);
    settings.Flush();
    // With the document gone, a needless write would bring it back and show itself.
    RemoveFile(_folder.Path() / "settings.json");
    settings.SetInt("count", 9);
    settings.Flush();
    EXPECT_EQ(Document(), "none");
}

TEST_F(StoredSettingsTest, AWriteThatFailsIsToldOnceAndTriedAgain)
{
    std::vector<std::string> errors;
    const Log::Listening listening([&](LogLevel, const std::string& line) { errors.push_back(line); });
    StoredSettings settings(_folder.Path());
    settings.SetText("large", std::string(20000, 'a'));
    // A file of this name keeps the folder for large texts from being made, so each Flush fails
    // until it is removed.
    WriteFile(_folder.Path() / "texts", "a file where the folder should be");
    settings.Flush();
    // Tries again and fails again, but adds no second line to the log.
    settings.Flush();
    EXPECT_EQ(errors.size(), 1u);
    RemoveFile(_folder.Path() / "texts");
    // No value was set since, so the failed change must still be waiting to be written.
    settings.Flush();
    EXPECT_EQ(StoredSettings(_folder.Path()).GetText("large"), std::string(20000, 'a'));
}

TEST_F(StoredSettingsTest, ADamagedDocumentGivesWayToTheOneBeforeItWithItsLargeTexts)
{
    {
        StoredSettings settings(_folder.Path());
        for (const char letter : {'a', 'b', 'c', 'd'}) {
            settings.SetText("large", std::string(20000, letter));
            settings.Flush();
        }
    }
    // Four texts were written; those of "d", the current document, and "c", the one before, are
    // still needed.
    EXPECT_EQ(ListFiles(_folder.Path() / "texts").size(), 2u) << "older texts are removed";
    WriteFile(_folder.Path() / "settings.json", "{ \"large");
    const StoredSettings settings(_folder.Path());
    // The previous document refers to the text of "c", which is why that text could not be removed
    // with the older ones.
    EXPECT_EQ(settings.GetText("large"), std::string(20000, 'c'));
    EXPECT_EQ(ReadFile(_folder.Path() / "settings.json.unreadable-1"), "{ \"large");
}

TEST_F(StoredSettingsTest, ALostTextLeavesTheOtherSettingsAlone)
{
    {
        StoredSettings settings(_folder.Path());
        settings.SetText("large", std::string(20000, 'a'));
        settings.SetInt("count", 1);
    }
    // The document is whole but refers to a text that is gone, so only that setting may be
    // missing.
    std::filesystem::remove_all(_folder.Path() / "texts");
    const StoredSettings settings(_folder.Path());
    EXPECT_FALSE(settings.Has("large"));
    EXPECT_EQ(settings.GetInt("count"), 1);
}

} // namespace
} // namespace Velmora
