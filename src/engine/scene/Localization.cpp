/*
 * Keeps the game's texts for one language in memory, grouped by sheet, and looks them up by key.
 * Load walks the content files through ForEachText and keeps for each key the text of the current
 * language, else the one that stands for all languages. It runs at construction and again when
 * SwitchTo changes the language. Lookups go through Find, and Text falls back to the key itself.
 * Check takes the same walk but stores no texts: it reports what is wrong with them.
 */
#include "engine/scene/Localization.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "engine/files/OrderedMap.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"

namespace Velmora {
namespace {

using Translations = OrderedMap<std::string>;

constexpr std::string_view folder = "texts/";
constexpr std::string_view defaultSheet = "UI";
constexpr std::string_view rememberedKey = "language";
/// Stands for what reads the same in all languages, such as the name of a language itself.
constexpr std::string_view everyLanguage = "ALL";
constexpr std::array<std::string_view, 10> languages{"ES", "EN", "DE", "PT",    "RU",
                                                     "IT", "FR", "ZH", "ZH_TW", "JA"};

bool IsLanguage(std::string_view language)
{
    return std::find(languages.begin(), languages.end(), language) != languages.end();
}

// The first folder below "texts/" names the sheet: "texts/UI/workers.json" gives "UI". The path
// must begin with that folder, as its length is cut off unseen. A file directly in it becomes a
// sheet under its whole file name.
std::string SheetOf(std::string_view path)
{
    const std::string_view below = path.substr(folder.size());
    return std::string(below.substr(0, below.find('/')));
}

// Each file is parsed whole before its first visit, so one that fails to parse contributes
// nothing. An exception, also one from the visitor, costs only the rest of its file: it is
// reported with the path and the walk goes on.
void ForEachText(Assets& assets, const Localization::Report& report,
                 const std::function<void(const std::string& path, const std::string& key,
                                          const Translations& translations)>& visit)
{
    for (const std::string& path : assets.FilePathsBelow(folder)) {
        try {
            OrderedMap<Translations> texts;
            ReadJson(assets.ReadText(path), texts);
            for (const auto& [key, translations] : texts) {
                visit(path, key, translations);
            }
        } catch (const std::exception& exception) {
            report(fmt::format("{}: {}", path, exception.what()));
        }
    }
}

/// "{0}{2}" of a text, in order and each once.
std::string Placeholders(std::string_view text)
{
    // The set sorts and drops repeats, so translations may reorder their placeholders: "{1} of
    // {0}" and "{0}: {1}, {0}" both give "{0}{1}".
    std::set<std::string_view> found;
    for (std::size_t start = text.find('{'); start != text.npos; start = text.find('{', start + 1)) {
        found.insert(text.substr(start, text.find('}', start) - start + 1));
    }
    return fmt::format("{}", fmt::join(found, ""));
}

// The problems begin with a space because Check puts the file and key in front of them.
void CheckText(const Translations& translations, const Localization::Report& report)
{
    for (const auto& [language, text] : translations) {
        if (!IsLanguage(language) && language != everyLanguage) {
            // The first translation is the yardstick for the others, whichever language it is in.
            report(fmt::format(" is in {}, which is no language of the game", language));
        } else if (Placeholders(text) != Placeholders(translations.front().second)) {
            report(fmt::format(" has other placeholders in {}", language));
        }
    }
    std::vector<std::string_view> missing(languages.begin(), languages.end());
    std::erase_if(missing, [&](std::string_view language) {
        // One text for all languages fills every gap, so its presence empties the list.
        return translations.contains(std::string(language)) ||
               translations.contains(std::string(everyLanguage));
    });
    if (!missing.empty()) {
        report(fmt::format(" is missing in {}", fmt::join(missing, ", ")));
    }
}

} // namespace

std::string FillIn(std::string_view format, std::initializer_list<std::string_view> values)
{
    std::string text;
    while (!format.empty()) {
        // Only a single character between braces counts as an index. One below '0' wraps to a huge
        // number and so fails the range check, like an index without a value: "{0} of {1}" with
        // the one value "3" becomes "3 of {1}".
        const std::size_t index = format.size() > 2 && format[0] == '{' && format[2] == '}'
                                      ? static_cast<std::size_t>(format[1] - '0')
                                      : values.size();
        if (index < values.size()) {
            // A value goes straight to the result and is not scanned again, so braces inside it
            // stay as they are.
            text += values.begin()[index];
            format.remove_prefix(3);
        } else {
            text += format.front();
            format.remove_prefix(1);
        }
    }
    return text;
}

// The language is read through _settings in the initializer list, which works only because
// _settings is declared before _language.
Localization::Localization(Assets& assets, StoredSettings& settings, std::string_view deviceLanguage)
    : _assets(assets), _settings(settings), _language(RememberedLanguage())
{
    // Covers both an empty setting, as before the first choice, and a stored code that is not in
    // the list. The device's language is not stored, so it is asked again at the next start.
    if (!IsLanguage(_language)) {
        _language = LanguageFor(deviceLanguage);
    }
    Load();
}

std::string Localization::Text(std::string_view key, std::string_view sheet) const
{
    if (const std::string* text = Find(key, sheet)) {
        return *text;
    }
    const std::string name = fmt::format("{}/{}", sheet.empty() ? defaultSheet : sheet, key);
    // Only the first insertion succeeds, which keeps a text asked for in every frame from flooding
    // the log.
    if (_missing.insert(name).second) {
        Log::Warning("There is no text {} in {}", name, _language);
    }
    return std::string(key);
}

bool Localization::Has(std::string_view key, std::string_view sheet) const
{
    return Find(key, sheet) != nullptr;
}

std::string Localization::Format(std::string_view key, std::string_view sheet,
                                 std::initializer_list<std::string_view> values) const
{
    // A missing text arrives here as its key, so the values are then filled into the key.
    return FillIn(Text(key, sheet), values);
}

std::span<const std::string_view> Localization::Languages()
{
    return languages;
}

std::string_view Localization::LanguageFor(std::string_view deviceLanguage)
{
    // Names must match exactly. Several may lead to one language, as Basque and Catalan do to
    // Spanish.
    static constexpr std::pair<std::string_view, std::string_view> byName[] = {
        {"Spanish", "ES"},
        {"Basque", "ES"},
        {"Catalan", "ES"},
        {"Chinese", "ZH_TW"},
        {"ChineseTraditional", "ZH_TW"},
        {"ChineseSimplified", "ZH"},
        {"French", "FR"},
        {"German", "DE"},
        {"Italian", "IT"},
        {"Portuguese", "PT"},
        {"Russian", "RU"}};
    for (const auto& [name, language] : byName) {
        if (name == deviceLanguage) {
            return language;
        }
    }
    // English has no row of its own and ends here with all names that the table lacks.
    return "EN";
}

bool Localization::SwitchTo(std::string_view language)
{
    if (!IsLanguage(language)) {
        return false;
    }
    // Stored even when the language is already in use: a player who confirms the device's language
    // thereby fixes it for later starts.
    _settings.SetText(rememberedKey, std::string(language));
    if (_language != language) {
        _language = language;
        Load();
    }
    return true;
}

std::string Localization::RememberedLanguage() const
{
    return _settings.GetText(rememberedKey);
}

// The pointer leads into _sheets and holds only until the next Load, which is why Text returns a
// copy.
const std::string* Localization::Find(std::string_view key, std::string_view sheet) const
{
    const auto texts = _sheets.find(sheet.empty() ? defaultSheet : sheet);
    if (texts == _sheets.end()) {
        return nullptr;
    }
    const auto text = texts->second.find(key);
    return text == texts->second.end() ? nullptr : &text->second;
}

void Localization::Load()
{
    _sheets.clear();
    // What is missing depends on the language, so each one gets its own warnings.
    _missing.clear();
    const auto report = [](const std::string& problem) { Log::Error("{}", problem); };
    ForEachText(_assets, report, [this](const auto& path, const auto& key, const Translations& translations) {
        auto text = translations.find(_language);
        if (text == translations.end()) {
            text = translations.find(std::string(everyLanguage));
        }
        if (text != translations.end()) {
            // Files of one folder merge into one sheet. With a key that occurs twice, emplace
            // keeps the text that was visited first. A key with neither translation is left out
            // and counts as missing.
            _sheets[SheetOf(path)].emplace(key, text->second);
        }
    });
}

void Localization::Check(Assets& assets, const Report& report)
{
    std::set<std::string> known;
    ForEachText(assets, report, [&](const auto& path, const auto& key, const Translations& translations) {
        const std::string name = fmt::format("{}: {}", path, key);
        // The sheet is part of the name, so the same key may occur in two sheets, but not in two
        // files of one sheet.
        if (!known.insert(SheetOf(path) + '/' + key).second) {
            report(name + " is there twice");
        }
        CheckText(translations, [&](const std::string& problem) { report(name + problem); });
    });
}

} // namespace Velmora
