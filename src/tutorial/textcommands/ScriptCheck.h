#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "tutorial/textcommands/TextProcessor.h"
#include "tutorial/textcommands/TxtCommandBase.h"

namespace Velmora::TextCommands {

/// Finds every mistake of scripts without running them. It reads them as the game does, and asks each command
/// what it needs.
class ScriptCheck : public ITxtScriptCheck, private IScriptErrors {
public:
    using Report = std::function<void(const std::string& problem)>;

    ScriptCheck(Assets& content, const Fonts& letters, const TxtCommandList& commands, Report report);

    /// In the building of that level; 0 for any.
    void Run(const std::string& id, int level);
    /// Whether the script that ran last touches or waits for something whose name begins so.
    bool Uses(std::string_view name) const;

    void Complain(const std::string& problem) override { ComplainAt(_line, problem); }
    void NeedOneOf(const std::string& kind, const std::string& word,
                   const std::vector<std::string_view>& known) override;
    void NeedTarget(const std::string& name) override;
    void NeedEvent(const std::string& name) override;
    void AtMost(std::size_t words) override;
    void SetLeftOn(const std::string& what, bool isOn) override;
    Assets& Content() const override { return _content; }
    const Fonts& Letters() const override { return _letters; }

private:
    void OnBadLine(int line, const std::string& message, const std::string& explanation) override;
    void OnUnreadable(int line, const std::string& explanation) override { ComplainAt(line, explanation); }
    void ComplainAt(int line, const std::string& problem);

    void CollectObjects();
    void CollectCells(int level);
    void CheckWords(const std::vector<std::string>& lines, const TextProcessor& reader);
    void CheckCommand(const TxtCommandBase& command);

    Assets& _content;
    const Fonts& _letters;
    const TxtCommandList& _commands;
    Report _report;
    std::shared_ptr<TextAsset> _macros;
    /// What scripts may name, and wait for; sets, for templates share many names.
    std::set<std::string> _objects, _events, _cells, _cellEvents;

    // Of the script that is checked
    std::string _id;
    int _line = 0;
    const TxtCommandBase* _command = nullptr;
    std::set<std::string> _leftOn, _used;
    /// Macros are read again with each script, and their mistakes are reported once.
    std::set<std::string> _reported;
};

} // namespace Velmora::TextCommands
