/*
 * Turns script text into commands in a single pass and keeps the macros it meets on the way. Join
 * puts the macro text in front of the script, then ProcessLines lets SaveMacro store definitions,
 * RunMacro expand calls and AddCommand make and parse the commands. A macro must be defined before
 * it is called, in this text or an earlier one. Mistakes go to IScriptErrors with a line number of
 * the joined text, which PlaceOf converts to a file and its own line.
 */
#include "tutorial/textcommands/TextProcessor.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/scene/Assets.h"
#include "tutorial/textcommands/TxtCommandBase.h"

namespace Velmora::TextCommands {
namespace {

std::string Trim(const std::string& text)
{
    constexpr const char* blanks = " \t\r\n\v\f";
    const std::size_t begin = text.find_first_not_of(blanks);
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

void ReplaceAll(std::string& text, const std::string& part, const std::string& replacement)
{
    // Steps over the inserted text: a replacement that contains the part would otherwise be
    // replaced again without end.
    for (std::size_t at = 0; (at = text.find(part, at)) != text.npos; at += replacement.size()) {
        text.replace(at, part.size(), replacement);
    }
}

} // namespace

std::vector<std::string> TextProcessor::CutIntoLines(const std::string& text)
{
    std::string cleaned = text;
    // Tabs are dropped, not turned into blanks, so only spaces part the words of a line.
    std::erase_if(cleaned, [](char letter) { return letter == '\r' || letter == '\t'; });
    return SplitText(cleaned, '\n');
}

std::vector<std::string> TextProcessor::Join(const TextAsset* macros, const std::string& script)
{
    return CutIntoLines(macros ? macros->text + "\n" + script : script);
}

std::string TextProcessor::PlaceOf(int lineNumber, const TextAsset* macros, const std::string& id)
{
    const int before = macros ? static_cast<int>(CutIntoLines(macros->text).size()) : 0;
    return lineNumber <= before ? fmt::format("scripts/{}.txt:{}", macros->name, lineNumber)
                                : fmt::format("scripts/{}.txt:{}", id, lineNumber - before);
}

TextProcessor::Commands TextProcessor::ProcessLines(const std::vector<std::string>& lines,
                                                    IScriptErrors& errors)
{
    Commands commands;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const std::string line = Trim(lines[i]);
        const int number = static_cast<int>(i) + 1;
        if (line.empty() || line.starts_with("//")) {
            continue;
        }
        if (ToUpper(line).starts_with("MACRO")) {
            // Continues at END MACRO, which the loop's own step then passes. Without one, the rest
            // of the text is the body and the loop ends.
            i = SaveMacro(lines, i, errors);
        } else if (!RunMacro(line, commands, number, errors)) {
            AddCommand(line, commands, number, errors);
        }
    }
    return commands;
}

std::size_t TextProcessor::SaveMacro(const std::vector<std::string>& lines, std::size_t index,
                                     IScriptErrors& errors)
{
    const std::vector<std::string> words = SplitText(lines[index], ' ');
    if (words.size() < 2) {
        errors.OnUnreadable(static_cast<int>(index) + 1, "the macro has no name");
    }
    // A nameless macro is still read to its end, so that its body isn't taken for commands.
    std::vector<std::string> body;
    for (++index; index < lines.size(); ++index) {
        std::string line = Trim(lines[index]);
        if (ToUpper(line) == "END MACRO") {
            break;
        }
        body.push_back(std::move(line));
    }
    if (words.size() >= 2) {
        _macros.emplace(words[1], std::move(body)); // the first definition wins
    }
    return index;
}

const std::vector<std::string>* TextProcessor::FindMacro(const std::string& name) const
{
    const auto found = _macros.find(name);
    return found == _macros.end() ? nullptr : &found->second;
}

// The call's words replace $0, $1 and so on, $0 being the macro's name: the body line "CLICK $1"
// and the call "TAP Shop" give "CLICK Shop". The results go straight to AddCommand, so a macro
// can't call another macro. Names must match in case, unlike those of commands.
bool TextProcessor::RunMacro(const std::string& line, Commands& commands, int lineNumber,
                             IScriptErrors& errors)
{
    const std::vector<std::string> words = SplitText(line, ' ');
    const std::vector<std::string>* macro = FindMacro(words[0]);
    if (!macro) {
        return false;
    }
    for (const std::string& bodyLine : *macro) {
        std::string expanded = bodyLine;
        for (std::size_t i = 0; i < words.size(); ++i) {
            ReplaceAll(expanded, fmt::format("${}", i), words[i]);
        }
        if (_container) { // the content check lists mistakes alone
            Log::Info("#macro# Expanding {} to {}", bodyLine, expanded);
        }
        // Problems carry the line of the call, not that of the definition.
        AddCommand(expanded, commands, lineNumber, errors);
    }
    return true;
}

void TextProcessor::AddCommand(const std::string& line, Commands& commands, int lineNumber,
                               IScriptErrors& errors)
{
    const std::string word = line.substr(0, line.find(' '));
    std::unique_ptr<TxtCommandBase> command = _list.Make(ToUpper(word));
    if (!command) {
        errors.OnBadLine(
            lineNumber, "Not recognized command on dialog. Command " + line,
            fmt::format("there is no command \"{}\"{}", word, Suggestion(ToUpper(word), _list.Words())));
        return;
    }
    command->OnProblem = [&](const std::string& problem) { errors.OnBadLine(lineNumber, problem, problem); };
    command->LineNumber = lineNumber;
    command->Line = line;
    try {
        if (_container) {
            _container->Inject(*command);
        }
        command->Parse(line);
    } catch (const std::exception& exception) {
        // Where this returns instead of throwing, only this command is lost and reading goes on.
        errors.OnUnreadable(lineNumber, exception.what());
        return;
    }
    // The function refers to arguments of this call, so it must not stay in a command that
    // outlives it.
    command->OnProblem = nullptr;
    commands.push_back(std::move(command));
}

} // namespace Velmora::TextCommands
