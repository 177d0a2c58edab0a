#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Velmora {
class Container;
class TextAsset;
} // namespace Velmora

namespace Velmora::TextCommands {

class TxtCommandBase;
class TxtCommandList;

/// Hears of everything that is wrong with a script. Lines count in the text with the macros in front.
struct IScriptErrors {
    virtual ~IScriptErrors() = default;
    /// The line can't do what it should; the rest is read. The explanation says why, with the nearest right
    /// word.
    virtual void OnBadLine(int line, const std::string& message, const std::string& explanation) = 0;
    /// Nothing of the script can run. The game throws here; the content check lets the reader go on.
    virtual void OnUnreadable(int line, const std::string& explanation) = 0;
};

/// Makes commands of a script's lines. Macros stay known from one script to the next.
class TextProcessor {
public:
    using Commands = std::vector<std::unique_ptr<TxtCommandBase>>;

    /// Without a container commands are read but can't run.
    TextProcessor(const TxtCommandList& list, Container* container) : _list(list), _container(container) {}

    static std::vector<std::string> CutIntoLines(const std::string& text);
    /// The script's lines behind those of the macros, which may be none.
    static std::vector<std::string> Join(const TextAsset* macros, const std::string& script);
    /// The file and its line: `scripts/TUTORIAL_OPEN.txt:3`.
    static std::string PlaceOf(int lineNumber, const TextAsset* macros, const std::string& id);
    Commands ProcessLines(const std::vector<std::string>& lines, IScriptErrors& errors);
    /// None for a word that is no macro.
    const std::vector<std::string>* FindMacro(const std::string& name) const;

private:
    /// The index of the definition's last line.
    std::size_t SaveMacro(const std::vector<std::string>& lines, std::size_t index, IScriptErrors& errors);
    bool RunMacro(const std::string& line, Commands& commands, int lineNumber, IScriptErrors& errors);
    void AddCommand(const std::string& line, Commands& commands, int lineNumber, IScriptErrors& errors);

    const TxtCommandList& _list;
    Container* _container;
    std::map<std::string, std::vector<std::string>, std::less<>> _macros;
};

} // namespace Velmora::TextCommands
