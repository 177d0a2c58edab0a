#pragma once

#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/scene/Routine.h"

namespace Velmora {
class Assets;
class Container;
class Fonts;
class Scene;
class SceneObject;
class Scenes;
} // namespace Velmora

namespace Velmora::TextCommands {

struct ITargetableService;

/// Two separators in a row have an empty part between them.
std::vector<std::string> SplitText(const std::string& text, char separator);

/// A line that can't be read: nothing of its script runs.
class ScriptError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Why a script is given up: an error if it is wrong, a warning if only the moment is.
struct ScriptComplaint {
    LogLevel level = LogLevel::Error;
    std::string reason;
};

/// Hears from each command of a script what the content check has to find for it.
struct ITxtScriptCheck {
    virtual ~ITxtScriptCheck() = default;
    virtual void Complain(const std::string& problem) = 0;
    /// Complains unless the word is a known one: `there is no KIND "WORD" (did you mean …?)`.
    virtual void NeedOneOf(const std::string& kind, const std::string& word,
                           const std::vector<std::string_view>& known) = 0;
    /// An object's name or a key.
    virtual void NeedTarget(const std::string& name) = 0;
    virtual void NeedEvent(const std::string& name) = 0;
    /// The line has no more words than these, the command's own included.
    virtual void AtMost(std::size_t words) = 0;
    /// What a script has to take back before it ends, such as "the dialog".
    virtual void SetLeftOn(const std::string& what, bool isOn) = 0;
    /// The box of the dialog that an earlier line has chosen.
    int box = 0;
    virtual Assets& Content() const = 0;
    virtual const Fonts& Letters() const = 0;
};

/// One line of a script: reads its words, then does what they say, over as many frames as it needs. It is
/// tracked, so that callbacks can be tied to it: pointers and dialogs may answer when it is gone.
class TxtCommandBase : public Tracked {
public:
    /// Who takes clicks when the command begins.
    enum class eLockType { Lock, Background, None };

    /// In the text with the macros in front, from 1.
    int LineNumber = 0;
    /// As it was read, with the words that a macro put in.
    std::string Line;
    /// Hears what is wrong with a line that can be read nevertheless; by default it is an error in the log.
    std::function<void(const std::string& problem)> OnProblem;

    /// Before `Parse`; the content check reads lines without it.
    virtual void Inject(Container&) {}
    virtual eLockType BlockType() const { return eLockType::Lock; }
    /// The command has ended when the routine has.
    virtual Routine Process() = 0;
    /// Throws when the line can't be read.
    virtual void Parse(const std::string&) {}
    virtual std::vector<std::string> GetParsedLine(const std::string& line) const;
    /// Once, when the script's commands are discarded, also for those that never ran.
    virtual void OnFinish() {}
    /// The script is given up after this command has begun: switches off what it left on, such as the dialog.
    virtual void TakeBack() {}

    /// After `Parse`.
    virtual void Check(ITxtScriptCheck&) const {}
    /// It can't go on, or the player can't, until an object is there again.
    virtual bool IsMissingSomething() const { return false; }
    virtual ScriptComplaint ComplainOfMissing() const { return {}; }
    /// Pointers stay on after some commands: the script needs their object until the next of this kind.
    virtual bool ChangesPointer() const { return false; }
    /// What it points at is no longer for the player to do: the script ends as if he had done all of it.
    virtual bool IsDoneByOthers() const { return false; }
    /// The name of what it lets the player touch, if it does.
    virtual std::string Touchable() const { return {}; }
    /// The player has yet to do something for it.
    virtual bool AwaitsDeed() const { return false; }
    /// False for a command that only lets time pass: touches never make it end early.
    virtual bool WaitsForPlayer() const { return true; }

    /// "1.5", "-2" or "3e2"; leaves the value as it is when the text is none.
    static bool TryParseFloat(const std::string& text, float& value);
    static std::vector<std::string> GetVectorNumbers(const std::string& word);
    Vec2 ParseToVector2(const std::string& word) const;
    Vec3 ParseToVector3(const std::string& word) const;

protected:
    /// Throws when the line is shorter.
    static const std::string& NeedWord(const std::vector<std::string>& words, std::size_t index);
    static int NeedWhole(const std::string& word);
    static double NeedNumber(const std::string& word);
    /// "True" or "false".
    static bool NeedBoolean(const std::string& word);
    static bool HasWord(const std::vector<std::string>& words, std::string_view keyword);

    /// Something to hand to whoever calls back, then to wait for with `co_await Answer()`. Only the answer to
    /// the last one counts: some call back twice.
    Callback<void()> Ask();
    Until Answer() const;

private:
    int _asked = 0;
    int _answered = 0;
};

/// A command that needs an object of the scene, found by a key, by its name or by its path.
class TxtCommandTargetable : public TxtCommandBase {
public:
    void Inject(Container& container) override;
    void Parse(const std::string& line) override;
    std::vector<std::string> GetParsedLine(const std::string& line) const override;
    bool IsMissingSomething() const override;
    ScriptComplaint ComplainOfMissing() const override;

protected:
    /// Looks for the object at once and complains when there is none.
    void ParseTarget(const std::string& name);
    /// Things need a moment: waits for the object as long as the engine lets it.
    Routine AwaitTarget(std::string name);
    /// From now on it may go.
    void LetTargetGo() { _isAwaited = false; }
    /// The name that counts: a quoted one stands for every target of its line.
    std::string TargetName(const std::string& name) const;
    SceneObject* FindTarget(const std::string& name) const;

    Ref<SceneObject> Target;

private:
    ITargetableService* _targetableService = nullptr;
    Scenes* _scenes = nullptr;
    Scene* _scene = nullptr;
    std::string _quotedName;
    std::string _awaited;
    bool _isAwaited = false;
    bool _wasThere = false;
};

/// The names of an object and of all below it.
void AddNames(const SceneObject& object, std::vector<std::string_view>& names);
/// `nothing in the game is called "ShopButon" (did you mean "ShopButton"?)`
std::string ComplainOfName(const std::string& name, const std::vector<std::string_view>& known);

/// The words that scripts may begin a line with, and who carries them out. Each feature adds its own ones in
/// a function beside its installer, `AddDialogCommands(TxtCommandList&)`: the app calls them for the game and
/// for the check of the content.
class TxtCommandList {
public:
    template <class T>
    void Add(std::string word)
    {
        _makers.insert_or_assign(std::move(word),
                                 []() -> std::unique_ptr<TxtCommandBase> { return std::make_unique<T>(); });
    }
    /// None for an unknown word.
    std::unique_ptr<TxtCommandBase> Make(std::string_view word) const;
    std::vector<std::string_view> Words() const;

private:
    std::map<std::string, std::unique_ptr<TxtCommandBase> (*)(), std::less<>> _makers;
};

} // namespace Velmora::TextCommands
