/*
 * Draws one control for each field that a cheat describes. Toggles and plain numbers are written
 * straight into the field, while picked and typed values are gathered in `changes` as JSON to be
 * read into the cheat later. The names of open pickers live outside this object, so they outlast
 * it.
 */
#include "debug/cheats/CheatFields.h"

#include <fmt/format.h>

#include <algorithm>

#include "debug/editor/GameEditorUI.h"
#include "engine/files/Json.h"

namespace Velmora::Tools {
namespace {

/// A text that stands for itself in JSON, such as a number, is written without quotes.
bool IsQuoted(const FieldType& type)
{
    using Kind = FieldType::Kind;
    // These kinds need quotes to be valid JSON; other values are passed on exactly as typed.
    return type.kind == Kind::Text || type.kind == Kind::Asset || type.kind == Kind::Enum;
}

/// The value as the developer sees it.
std::string Shown(void* value, const FieldType& type)
{
    if (type.kind == FieldType::Kind::Text) {
        return *static_cast<std::string*>(value);
    }
    if (type.kind == FieldType::Kind::Asset) {
        const auto asset = type.asset->get(value);
        // An asset that is not set shows as an empty text.
        return asset ? asset->name : "";
    }
    if (type.kind == FieldType::Kind::Enum) {
        return EnumText(type.names(), *static_cast<int*>(value));
    }
    return WriteJson(value, type, JsonStyle::Compact);
}

} // namespace

void CheatFields::Field(const char* name, void* value, const FieldType& type)
{
    // The cheat's own choices come first and win over the kind of the field: a number with choices
    // gets a picker, not a number field.
    Cheat::Choices choices = _cheat.ChoicesFor(name);
    if (type.kind == FieldType::Kind::Enum) {
        for (const EnumName& member : type.names()) {
            choices.push_back({member.name, member.name});
        }
    }
    if (!choices.empty()) {
        Choose(name, value, type, choices);
    } else if (type.kind == FieldType::Kind::Bool) {
        auto& isOn = *static_cast<bool*>(value);
        isOn = _ui.Toggle(name, isOn);
    } else if (type.kind == FieldType::Kind::Int) {
        auto& number = *static_cast<int*>(value);
        number = _ui.IntField(name, number);
    } else {
        Type(name, value, type);
    }
}

void CheatFields::Choose(const char* name, void* value, const FieldType& type, const Cheat::Choices& choices)
{
    const std::string shown = Shown(value, type);
    // What is not among them, such as an empty text, stays until another one is picked.
    std::vector<std::string> captions{shown};
    const auto current = std::find_if(choices.begin(), choices.end(),
                                      [&](const Cheat::Choice& choice) { return choice.value == shown; });
    // The current value is already in the list, so the extra first entry is dropped.
    if (current != choices.end()) {
        captions.clear();
    }
    // Shifts picks back to choices. With A, B, C and an unlisted X the captions are X, A, B, C and
    // this is 1, so picking 2 gives choices[1], B. With B current it is 0, and picking 2 gives C.
    const std::size_t before = captions.size();
    for (const Cheat::Choice& choice : choices) {
        captions.push_back(choice.caption);
    }
    const int index = current == choices.end() ? 0 : static_cast<int>(current - choices.begin());
    bool isOpen = _openPickers.contains(name);
    const int picked = _ui.ListPicker(name, index, captions, isOpen);
    if (isOpen) {
        _openPickers.insert(name);
    } else {
        _openPickers.erase(name);
    }
    // An unlisted value sits at index 0, which is also the current index, so the subtraction below
    // can't go under zero.
    if (picked != index) {
        changes.push_back({name, choices[static_cast<std::size_t>(picked) - before].value, IsQuoted(type)});
    }
}

void CheatFields::Type(const char* name, void* value, const FieldType& type)
{
    const std::string shown = Shown(value, type);
    const std::string typed = _ui.TextField(name, shown);
    if (typed != shown) {
        changes.push_back({name, typed, IsQuoted(type)});
    }
}

std::string CheatFields::Change::Json() const
{
    // Doubled braces print as single ones. Field _level with 7 gives {"_level": 7}, or {"_level":
    // "7"} when quoted.
    return fmt::format("{{{}: {}}}", WriteJson(field), isQuoted ? WriteJson(value) : value);
}

} // namespace Velmora::Tools
