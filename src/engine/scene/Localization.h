#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>

namespace Velmora {

class Assets;
class StoredSettings;

/// Fills "{0}", "{1}" and so on with the values. What has no value stays as it stands.
std::string FillIn(std::string_view format, std::initializer_list<std::string_view> values);

/// The game's texts in the language that the player chose. They lie in content files, each sheet in a folder
/// of its own: `texts/UI/workers.json` holds `{ "UI_HIRE": { "EN": "Hire", "ES": "Contratar", ... } }`.
/// "ALL" instead of a language stands for all the others.
class Localization {
public:
    /// Starts in the language of the last time, else in the device's, given in English ("Spanish").
    Localization(Assets& assets, StoredSettings& settings, std::string_view deviceLanguage);

    /// The sheet "UI" where no other is named. A missing text shows its key and is logged once.
    std::string Text(std::string_view key, std::string_view sheet = {}) const;
    bool Has(std::string_view key, std::string_view sheet = {}) const;
    /// The text as a format with values for "{0}" and so on.
    std::string Format(std::string_view key, std::string_view sheet,
                       std::initializer_list<std::string_view> values) const;

    /// What the player can choose from, in this order: "ES", "EN", ..., "ZH_TW".
    static std::span<const std::string_view> Languages();
    /// The one that speaks best to a device in this language, which is given in English.
    static std::string_view LanguageFor(std::string_view deviceLanguage);
    const std::string& Language() const { return _language; }
    /// False, and nothing changed, when there is no such language. Else it is the one of the next start, too.
    bool SwitchTo(std::string_view language);
    /// The language last switched to, at an earlier start or this one; empty when there was none.
    std::string RememberedLanguage() const;

    using Report = std::function<void(const std::string& problem)>;
    /// Reports texts that lack a language or whose placeholders differ between languages.
    static void Check(Assets& assets, const Report& report);

private:
    using Sheet = std::map<std::string, std::string, std::less<>>;
    const std::string* Find(std::string_view key, std::string_view sheet) const;
    void Load();

    Assets& _assets;
    StoredSettings& _settings;
    std::string _language;
    std::map<std::string, Sheet, std::less<>> _sheets;
    mutable std::set<std::string> _missing;
};

} // namespace Velmora
