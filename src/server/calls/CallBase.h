#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/files/JsonObject.h"
#include "server/calls/CallHandler.h"

namespace Velmora {
class Container;
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

struct CallServices;
class UserModel;

/// Where a call writes the session that the player is logged in with: before its own parameters, after them,
/// or nowhere.
enum class Session { None, First, Last };

/// What the whole game shares and the reply of a call changes: its "player", "dynamicData" and "gameData".
enum class Changes { Nothing = 0, Player = 1, DynamicData = 2, GameData = 4 };
constexpr Changes operator|(Changes a, Changes b)
{
    return static_cast<Changes>(static_cast<int>(a) | static_cast<int>(b));
}

class AnyParameter;

/// One request to the server and, later, its answer. Each command has a class of its own, which is little
/// more than a declaration; `CallEcho` shows it. Features get their calls from `CallFactory`, set the
/// parameters and say `Call`; the handlers find the reply in the call.
class CallBase : public std::enable_shared_from_this<CallBase> {
public:
    enum ePriority { PRIORITY_NORMAL, PRIORITY_URGENT, PRIORITY_NOW };
    enum eResult { RESULT_FATAL_ERROR, RESULT_OK, RESULT_CALL_ERROR };

    virtual ~CallBase() = default;
    CallBase(const CallBase&) = delete;
    CallBase& operator=(const CallBase&) = delete;

    virtual void Inject(Container& container);
    virtual void OnInjected();

    /// Once for each object. Exactly one of the handlers runs, unless the account is in use on another device
    /// or the engine is stopped.
    void Call(CallHandler actionOnOk = {}, CallHandler actionOnFail = {});

    std::int32_t result = RESULT_FATAL_ERROR;
    /// One of `ErrorCodes`; -1 until there is an answer.
    std::int32_t errorCode = -1;
    JsonObject callParameters;
    /// All that can be set.
    const std::vector<AnyParameter*>& Parameters() const { return _parameters; }

    // For the engine.
    const std::string& Command() const { return _command; }
    ePriority Priority() const { return _priority; }
    int LeftTries() const { return _leftTries; }
    void SetLeftTries(int tries) { _leftTries = tries; }
    /// Reads a whole reply into the call and into what it shares with the game. Throws JsonError; a text that
    /// is no JSON has then changed nothing.
    void ReadReply(const std::string& reply);
    /// Tells the handlers how it ended. Their exceptions come through.
    void ProcessResult();

protected:
    explicit CallBase(std::string command, Session session = Session::None,
                      Changes changes = Changes::Nothing);

    /// The members of the reply that the call itself keeps, besides `result` and `errorCode`.
    virtual void DescribeReply(Fields&) {}
    /// Adds what must be as new as the session.
    virtual void AddLastParameters() {}
    /// Whether reports of what the player did may ride along.
    virtual bool ShouldSendBiGameEvents() const { return true; }
    /// Overrides do their part first, then call these.
    virtual void OnTerminatedOk();
    virtual void OnTerminatedFail();

    CallServices& Services() const { return *_services; }
    UserModel& Player() const;
    GameData::GameDynamicModel& DynamicData() const;
    GameData::OstGameStaticModel& StaticData() const;

    ePriority _priority = PRIORITY_NORMAL;

private:
    friend class AnyParameter;
    struct Reply;

    void DescribeChanges(Fields& reply);
    void AddCommonParameters();
    void AddBiGameEventParameters();
    void ReportFailure(const std::string& name);

    const std::string _command;
    const Session _session;
    const Changes _changes;
    std::vector<AnyParameter*> _parameters;
    CallServices* _services = nullptr;
    int _leftTries = 0;
    /// Has taken records out of the queue, which wait for its end.
    bool _carriesEvents = false;
    CallHandler _actionOnOk;
    CallHandler _actionOnFail;
};

/// How a value gets into the request: as it is, as text (numbers in quotes), or as it is and only once.
enum class Sent { AsIs, AsText, Once };

/// What the parameters of all types have in common.
class AnyParameter {
public:
    AnyParameter(const AnyParameter&) = delete;

    const char* Name() const { return _name; }
    /// Sets some value of its type, to see whether the server knows the parameter.
    virtual void SetExample() = 0;

protected:
    AnyParameter(CallBase* call, const char* name, Sent sent)
        : _parameters(call->callParameters), _name(name), _sent(sent)
    {
        call->_parameters.push_back(this);
    }
    ~AnyParameter() = default;

    JsonObject& _parameters;
    const char* const _name;
    const Sent _sent;
};

/// A parameter of a call, which is set like a field: `call->voice = "hello"`.
template <class T>
class Parameter final : public AnyParameter {
public:
    Parameter(CallBase* call, const char* name, Sent sent = Sent::AsIs) : AnyParameter(call, name, sent) {}

    void operator=(const T& value)
    {
        if (_sent == Sent::Once && _parameters.Has(_name)) {
            throw std::logic_error(std::string("the parameter is already set: ") + _name);
        }
        if constexpr (std::is_arithmetic_v<T>) {
            if (_sent == Sent::AsText) {
                _parameters.Set(_name, WriteJson(value));
                return;
            }
        }
        _parameters.Set(_name, value);
    }
    void SetExample() override
    {
        if constexpr (std::is_same_v<T, std::string>) {
            *this = "1"; // a number as well, where the server wants one as text
        } else {
            *this = T();
        }
    }
};

} // namespace Velmora::Server
