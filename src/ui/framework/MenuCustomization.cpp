/*
 * Changes the looks of a menu's elements from variables that address them by name. CustomizeMenu
 * splits a variable's name into a way and a customizer, Follow walks the way down the scene tree,
 * and Customize picks the component and the kind of change. A way that leads nowhere is skipped
 * silently, while a missing component or an unknown customizer is logged.
 */
#include "ui/framework/MenuCustomization.h"

#include <charconv>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Log.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/TextLocalize.h"

namespace Velmora::UI {
namespace {

using GameData::GameVariableModel;

// Empty pieces are kept and text without the separator comes back whole, so there is at least one
// part: "a;;" gives "a" and an empty one. The parts are views into the given text, which has to
// outlive them.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string_view> parts;
    for (std::size_t end = 0; end != text.npos;) {
        end = text.find(separator);
        parts.push_back(text.substr(0, end));
        text.remove_prefix(end == text.npos ? text.size() : end + separator.size());
    }
    return parts;
}

std::optional<Color> ReadColor(std::string_view code)
{
    std::uint32_t value = 0;
    const auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), value, 16);
    // Eight hex digits are required. The check of the end refuses text where reading stops early,
    // such as "12G45678", which would otherwise pass as 0x12.
    if (code.size() != 8 || error != std::errc() || end != code.data() + code.size()) {
        return {};
    }
    // "FF8800FF" gives red 255/255 = 1, green 136/255 = 0.53, blue 0 and alpha 1.
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

/// The component to change; a line in the log when the element has none.
template <class T>
T* Find(const SceneObject& element, const char* component, const char* property)
{
    T* found = element.Get<T>();
    if (!found) {
        Log::Error("Unable to customize {} in {}, because I can't find the {} component", property,
                   element.Name(), component);
    }
    return found;
}

void SetColor(Graphic* graphic, const GameVariableModel& variable)
{
    // A null graphic has already been logged by Find. A code that can't be read leaves the colour
    // as it was.
    if (const std::optional<Color> color = graphic ? ReadColor(variable.GetAsString("")) : std::nullopt) {
        graphic->SetColor(*color);
    }
}

void SetText(SceneObject& element, const GameVariableModel& variable, std::string_view language)
{
    Label* label = Find<Label>(element, "Label", "Text");
    const std::string list = label ? variable.GetAsString("") : "";
    if (!label || list.empty()) {
        if (label) {
            Log::Error("Invalid text format for TMPText, format is LANG::TEXT;;LANG::TEXT etc..-");
        }
        return;
    }
    // The views point into the local list, so the map must not outlive it. The first entry for a
    // language wins, as emplace doesn't overwrite, and an entry without "::" is skipped.
    std::map<std::string_view, std::string_view> texts;
    for (const std::string_view entry : Split(list, ";;")) {
        if (const auto pieces = Split(entry, "::"); pieces.size() > 1) {
            texts.emplace(pieces[0], pieces[1]);
        }
    }
    auto text = texts.find(language);
    // With "EN::Play;;ES::Jugar", the language "FR" gets "Play". Without an "EN" entry either, the
    // label keeps its text.
    text = text == texts.end() ? texts.find("EN") : text;
    if (text != texts.end()) {
        label->SetText(text->second);
        if (TextLocalize* own = element.Get<TextLocalize>()) {
            own->SetEnabled(false); // else a change of language would bring the menu's own text back
        }
    }
}

void Customize(SceneObject& element, std::string_view customizer, const GameVariableModel& variable,
               std::string_view language)
{
    if (customizer == "ImageColor") {
        SetColor(Find<Image>(element, "Image", "Color"), variable);
    } else if (customizer == "TMPColor") {
        SetColor(Find<Label>(element, "Label", "Color"), variable);
    } else if (customizer == "TMPText") {
        SetText(element, variable, language);
    } else if (customizer == "ImageSprite") {
        if (Image* image = Find<Image>(element, "Image", "Sprite")) {
            image->SetSprite(variable.GetAsSprite(image->GetSprite()));
        }
    } else {
        Log::Error("I can't find customizer for {}", customizer);
    }
}

/// The element at the end of the way, which begins with the menu; none when it leads nowhere.
SceneObject* Follow(SceneObject& menu, const std::vector<std::string_view>& way)
{
    // The first step must be the menu's full name: choosing variables by prefix can also bring
    // "SettingsAudio" to a menu called "Settings". At least one step below the menu is needed, so
    // the menu itself is never the target.
    SceneObject* element = way.size() > 1 && way[0] == menu.Name() ? &menu : nullptr;
    for (std::size_t step = 1; element && step < way.size(); ++step) {
        SceneObject* next = nullptr;
        // Among children of the same name the first one wins. When none matches, the element
        // becomes null, which ends the walk.
        for (std::size_t i = 0; i < element->ChildCount() && !next; ++i) {
            next = element->Child(i).Name() == way[step] ? &element->Child(i) : nullptr;
        }
        element = next;
    }
    return element;
}

} // namespace

void CustomizeMenu(SceneObject& menu, const GameData::GameDynamicModel& variables,
                   std::string_view deviceLanguage)
{
    // Cut to two characters to match keys such as "EN" in the text lists.
    const std::string_view language = Localization::LanguageFor(deviceLanguage).substr(0, 2);
    for (const GameVariableModel* variable : variables.GetVariablesStartingWith(menu.Name())) {
        // "Settings.SafeArea.Panel+ImageColor" becomes the way "Settings.SafeArea.Panel" and the
        // customizer "ImageColor". A name without "+" is skipped.
        const std::vector<std::string_view> parts = Split(variable->Name, "+");
        SceneObject* element = parts.size() > 1 ? Follow(menu, Split(parts[0], ".")) : nullptr;
        if (element) {
            Customize(*element, parts[1], *variable, language);
        }
    }
}

} // namespace Velmora::UI
