/*
 * Checks how texts are found by sheet and key, filled in, and chosen by language. The fixture
 * writes small sheets before a Localization reads them; the folder below "texts" is the sheet's
 * name, and several files can share one. The remembered language lives in settings that outlast
 * the single Localization. The last test spoils the files and looks at what Check reports.
 */
#include <regex>

#include "engine/files/StoredSettings.h"
#include "engine/scene/Localization.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class LocalizationTest : public EngineTest {
protected:
    LocalizationTest()
    {
        Write("texts/UI/workers.json",
              R"({ "UI_HIRE": { "EN": "Hire {0} of {1}", "ES": "Contrata {0} de {1}" } })");
        Write("texts/UI/shop.json", R"({ "UI_SHOP": { "EN": "Shop", "ES": "Tienda" } })");
        // ALL stands for every language, so CM_X is found in Spanish as well.
        Write("texts/COMMON/time.json",
              R"({ "CM_DAY": { "EN": "day", "ES": "día" }, "CM_X": { "ALL": "×" } })");
    }

    StoredSettings _settings;
};

TEST_F(LocalizationTest, FindsTextsBySheetAndFillsThemIn)
{
    // There are no Catalan texts; this system language leads to Spanish.
    Localization texts(GetEngine().GetAssets(), _settings, "Catalan");
    EXPECT_EQ(texts.Text("UI_SHOP"), "Tienda");
    EXPECT_EQ(texts.Text("CM_DAY", "COMMON"), "día");
    EXPECT_EQ(texts.Text("CM_X", "COMMON"), "×");
    // A value that looks like a placeholder is put in as it is and not filled in again.
    EXPECT_EQ(texts.Format("UI_HIRE", "UI", {"{1}", "5"}), "Contrata {1} de 5");
    // A number without a value, a name in braces and a lone brace stay as they are.
    EXPECT_EQ(FillIn("{0}{2} {x} {", {"a", "b"}), "a{2} {x} {");
    EXPECT_TRUE(texts.Has("UI_SHOP", "UI"));
    EXPECT_FALSE(texts.Has("UI_SHOP", "COMMON"));
}

TEST_F(LocalizationTest, ShowsTheKeyOfAMissingTextAndLogsItOnce)
{
    const Localization texts(GetEngine().GetAssets(), _settings, "English");
    EXPECT_EQ(texts.Text("UI_NOPE"), "UI_NOPE");
    // UI is the sheet used when none is named, so both calls miss the same text and log one line.
    EXPECT_EQ(texts.Text("UI_NOPE", "UI"), "UI_NOPE");
    EXPECT_EQ(TakeLog(), "There is no text UI/UI_NOPE in EN\n");
}

TEST_F(LocalizationTest, RemembersTheLanguageThatWasChosen)
{
    {
        Localization texts(GetEngine().GetAssets(), _settings, "Japanese");
        EXPECT_EQ(texts.Language(), "EN");
        // English was only the fallback here, and what nobody chose is not remembered.
        EXPECT_EQ(texts.RememberedLanguage(), "");
        EXPECT_FALSE(texts.SwitchTo("XX"));
        EXPECT_TRUE(texts.SwitchTo("ES"));
        EXPECT_EQ(texts.Text("UI_SHOP"), "Tienda");
    }
    EXPECT_EQ(Localization(GetEngine().GetAssets(), _settings, "German").Language(), "ES");
    // A remembered language that isn't offered is passed over, and the system's language decides
    // again.
    _settings.SetText("language", "no longer offered");
    EXPECT_EQ(Localization(GetEngine().GetAssets(), _settings, "German").Language(), "DE");
}

TEST_F(LocalizationTest, ReportsWhatTranslatorsForgot)
{
    // ES has another placeholder than EN, XX is no known language and JA is absent, so this one
    // key brings out three kinds of problem.
    Write("texts/UI/shop.json",
          R"({ "UI_SHOP": { "EN": "{0}", "ES": "{1}", "DE": "{0}", "PT": "{0}", "RU": "{0}", "IT": "{0}",
                            "FR": "{0}", "ZH": "{0}", "ZH_TW": "{0}", "XX": "{0}" } })");
    Write("texts/UI/workers.json", R"({ "UI_SHOP": {} })");
    Write("texts/COMMON/time.json", "[]");
    Assets& assets = GetEngine().GetAssets();
    // Only the sheet that can't be read as a map is logged here; the translators' slips come out
    // through Check.
    EXPECT_EQ(TakeLog(), "texts/COMMON/time.json: [] is no map\n") << "the running game leaves the sheet out";
    std::string problems;
    Localization::Check(assets, [&](const std::string& problem) { problems += problem + '\n'; });
    EXPECT_NE(problems.find("texts/UI/shop.json: UI_SHOP has other placeholders in ES"), problems.npos);
    EXPECT_NE(problems.find("texts/UI/shop.json: UI_SHOP is in XX"), problems.npos);
    const auto lacks = [&](const std::string& language) {
        // The dot does not match a line break, so the language has to stand in the same report
        // line.
        return std::regex_search(problems, std::regex("shop.json: UI_SHOP is missing in .*" + language));
    };
    EXPECT_TRUE(lacks("JA") && !lacks("ES")) << problems;
    EXPECT_NE(problems.find("texts/UI/workers.json: UI_SHOP is there twice"), problems.npos);
    EXPECT_NE(problems.find("texts/COMMON/time.json: "), problems.npos);
}

} // namespace
} // namespace Velmora
