/*
 * Gives script commands their common tools: cutting lines into words, reading values, finding
 * scene objects and waiting for callbacks. A command that needs an object takes its services in
 * Inject and the quoted name in Parse; GetParsedLine and the target lookups build on these, so
 * they come later. The Need methods throw ScriptError when a word is missing or unfit, while
 * softer problems are reported and reading continues. TxtCommandList makes a new command for a
 * word.
 */
#include "tutorial/textcommands/TxtCommandBase.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "tutorial/textcommands/TextCommandPorts.h"

namespace Velmora::TextCommands {

// Depth first, each parent before its children. The views own no text, so the list is for use
// while the objects exist.
void AddNames(const SceneObject& object, std::vector<std::string_view>& names)
{
    names.push_back(object.Name());
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        AddNames(object.Child(i), names);
    }
}

std::vector<std::string> SplitText(const std::string& text, char separator)
{
    // Starts with one empty part, so even an empty text gives one and callers may read the first
    // without a check.
    std::vector<std::string> parts(1);
    for (const char letter : text) {
        if (letter == separator) {
            parts.emplace_back();
        } else {
            parts.back() += letter;
        }
    }
    return parts;
}

std::vector<std::string> TxtCommandBase::GetParsedLine(const std::string& line) const
{
    return SplitText(line, ' ');
}

// A comma is refused before ParseNumber sees it, so "1,5" is no number here.
bool TxtCommandBase::TryParseFloat(const std::string& text, float& value)
{
    const std::optional<double> number =
        text.find(',') == std::string::npos ? ParseNumber(text) : std::nullopt;
    if (number) {
        value = static_cast<float>(*number);
    }
    return number.has_value();
}

std::vector<std::string> TxtCommandBase::GetVectorNumbers(const std::string& word)
{
    std::string numbers = word;
    std::erase_if(numbers, [](char letter) { return letter == '(' || letter == ')'; });
    return SplitText(numbers, ',');
}

Vec2 TxtCommandBase::ParseToVector2(const std::string& word) const
{
    const std::vector<std::string> numbers = GetVectorNumbers(word);
    Vec2 vector;
    // A lone "5" throws, because the second part is missing; "x,2" has both parts and is only
    // reported.
    if (TryParseFloat(numbers[0], vector.x) && TryParseFloat(NeedWord(numbers, 1), vector.y)) {
        return vector;
    }
    const std::string problem = "Invalid Vector2 parse from field: " + word;
    if (OnProblem) {
        OnProblem(problem);
    } else {
        Log::Error("{}", problem);
    }
    // Not the local vector, whose x may already be filled from a half-read word.
    return {};
}

Vec3 TxtCommandBase::ParseToVector3(const std::string& word) const
{
    const std::vector<std::string> numbers = GetVectorNumbers(word);
    Vec3 vector;
    if (TryParseFloat(numbers[0], vector.x) && TryParseFloat(NeedWord(numbers, 1), vector.y) &&
        TryParseFloat(NeedWord(numbers, 2), vector.z)) {
        return vector;
    }
    return {};
}

const std::string& TxtCommandBase::NeedWord(const std::vector<std::string>& words, std::size_t index)
{
    if (index >= words.size()) {
        throw ScriptError("a word is missing");
    }
    return words[index];
}

int TxtCommandBase::NeedWhole(const std::string& word)
{
    const std::optional<std::int64_t> number = ParseWhole(word);
    // The cast back finds values that don't fit an int: 3000000000 would become -1294967296, which
    // differs, so it throws.
    if (!number || *number != static_cast<int>(*number)) {
        throw ScriptError("\"" + word + "\" is no whole number");
    }
    return static_cast<int>(*number);
}

double TxtCommandBase::NeedNumber(const std::string& word)
{
    const std::optional<double> number = ParseNumber(word);
    if (!number) {
        throw ScriptError("\"" + word + "\" is no number");
    }
    return *number;
}

bool TxtCommandBase::NeedBoolean(const std::string& word)
{
    const std::string lower = ToLower(word);
    if (lower != "true" && lower != "false") {
        throw ScriptError("\"" + word + "\" is neither True nor False");
    }
    return lower == "true";
}

bool TxtCommandBase::HasWord(const std::vector<std::string>& words, std::string_view keyword)
{
    return std::find(words.begin(), words.end(), keyword) != words.end();
}

// Numbers each question, and the callback answers with the number it was made with. After two
// calls, a late answer to question 1 leaves Answer waiting for 2. The maximum keeps such a
// latecomer from undoing a newer answer.
Callback<void()> TxtCommandBase::Ask()
{
    return {this, [this, question = ++_asked] { _answered = std::max(_answered, question); }};
}

Until TxtCommandBase::Answer() const
{
    // Fixes the number at this moment, so Ask has to come first; with nothing asked, 0 >= 0 holds
    // and the wait ends at once.
    return {[this, question = _asked] { return _answered >= question; }};
}

void TxtCommandTargetable::Inject(Container& container)
{
    container.Fill(_targetableService, _scenes);
    container.FillOptional(_scene);
}

void TxtCommandTargetable::Parse(const std::string& line)
{
    const std::size_t begin = line.find('"');
    const std::size_t end = begin == std::string::npos ? begin : line.find('"', begin + 1);
    // Keeps the quotes, so that GetParsedLine can find the name in the line exactly as written.
    // Without a closing quote there is no quoted name.
    _quotedName = end == std::string::npos ? "" : line.substr(begin, end + 1 - begin);
}

std::vector<std::string> TxtCommandTargetable::GetParsedLine(const std::string& line) const
{
    std::string unquoted = line;
    // One "_" stands in for the quoted name, whose blanks would otherwise split it: CLICK "Shop
    // Button" 2 gives CLICK, _ and 2. The check for an empty name matters, since an empty text is
    // found everywhere and the loop would insert "_" for ever.
    for (std::size_t at = 0;
         !_quotedName.empty() && (at = unquoted.find(_quotedName, at)) != std::string::npos; ++at) {
        unquoted.replace(at, _quotedName.size(), 1, '_');
    }
    return TxtCommandBase::GetParsedLine(unquoted);
}

bool TxtCommandTargetable::IsMissingSomething() const
{
    // An object that is there but inactive counts as missing too, even after AwaitTarget has found
    // it.
    return _isAwaited && !(Target && Target->IsActive());
}

ScriptComplaint TxtCommandTargetable::ComplainOfMissing() const
{
    std::vector<std::string_view> names;
    for (std::size_t i = 0; _scene && i < _scene->RootCount(); ++i) {
        AddNames(_scene->Root(i), names);
    }
    // A name that was found once, or that the scene holds now, is a matter of timing and only a
    // warning. Without a scene, only the earlier find counts.
    const bool isKnown = _wasThere || std::ranges::find(names, _awaited) != names.end();
    const LogLevel level = isKnown ? LogLevel::Warning : LogLevel::Error;
    Log::Write(level, "Command targetable: target not found " + _awaited);
    return {level, ComplainOfName(_awaited, names)};
}

// Needs Inject first. It doesn't mark the target as awaited, so IsMissingSomething stays false for
// it.
void TxtCommandTargetable::ParseTarget(const std::string& name)
{
    if (SceneObject* found = FindTarget(TargetName(name))) {
        Target = found;
    } else {
        Log::Error("Command targetable: target not found {}", TargetName(name));
    }
}

Routine TxtCommandTargetable::AwaitTarget(std::string name)
{
    // Set before the search, so that IsMissingSomething is true while the routine still looks. It
    // stays set after the find, until LetTargetGo.
    _isAwaited = true;
    _awaited = TargetName(name);
    while (!(Target = FindTarget(_awaited))) {
        co_await NextFrame{};
    }
    _wasThere = true;
}

std::string TxtCommandTargetable::TargetName(const std::string& name) const
{
    // Cuts off the two quotes; the word passed in, usually the "_" of GetParsedLine, is ignored
    // then.
    return _quotedName.empty() ? name : _quotedName.substr(1, _quotedName.size() - 2);
}

// Keys come first, so a registered key hides an object of the same name.
SceneObject* TxtCommandTargetable::FindTarget(const std::string& name) const
{
    ITargetable* targetable = _targetableService->GetTarget(name);
    return targetable ? &targetable->Transform() : _scenes->Find(name);
}

std::string ComplainOfName(const std::string& name, const std::vector<std::string_view>& known)
{
    // A known name means that the object exists but can't be used now, so no other spelling is
    // suggested.
    return std::find(known.begin(), known.end(), name) == known.end()
               ? "nothing in the game is called \"" + name + "\"" + Suggestion(name, known)
               : "\"" + name + "\" can't be seen";
}

std::unique_ptr<TxtCommandBase> TxtCommandList::Make(std::string_view word) const
{
    // Looks for the exact word. TextProcessor asks in capitals, so a word added in small letters
    // would not be found by it.
    const auto found = _makers.find(word);
    return found == _makers.end() ? nullptr : found->second();
}

std::vector<std::string_view> TxtCommandList::Words() const
{
    std::vector<std::string_view> words;
    for (const auto& [word, make] : _makers) {
        // The views point at the map's keys, so they must not outlive the list.
        words.push_back(word);
    }
    return words;
}

} // namespace Velmora::TextCommands
