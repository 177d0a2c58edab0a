#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>

#include "debug/editor/GameEditor.h"
#include "engine/base/Container.h"

namespace Velmora {
class Clock;
class IMessageBusGlobalSubscriber;
} // namespace Velmora
namespace Velmora::Server {
class CallBase;
class CoreServerSettings;
struct CallClientErrorEvent;
struct CallProxyErrorEvent;
struct CallServerErrorEvent;
struct CallStartedEvent;
struct CallSuccessEvent;
} // namespace Velmora::Server

namespace Velmora::Tools {

/// One call to the server, as developers may see it.
struct ServerCallDebugEntry {
    /// Marks a code that no reply has set.
    static constexpr int noCode = -99;

    std::string url;
    std::string route;
    /// Seconds since the start.
    float time = 0;
    std::string call;
    /// How the game took the reply: a `CallBase::eResult`.
    std::int32_t response_code = 0;
    std::int32_t errorCode = noCode;
    std::int32_t resultCode = noCode;

    const std::string& response() const { return _response; }
    /// Also reads the codes out of it. Keeps no more than the given length.
    void setResponse(const std::string& response, std::size_t mostText = std::string::npos);

private:
    std::string _response;
};

/// The calls of this run, the newest last.
struct ServerCallDebugModel {
    std::deque<std::shared_ptr<ServerCallDebugEntry>> calls;
    void Clear() { calls.clear(); }
};

/// Notes every call, without what would let somebody else play as this player. The record never takes more
/// than 5 MB: it has no more than 100 calls, with 24,000 letters of each request and reply.
class ServerCallRecorder : public IInitializable, public IDisposable {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

private:
    static constexpr std::size_t mostCalls = 100;
    static constexpr std::size_t mostText = 24'000;

    void OnStarted(const Server::CallStartedEvent& event);
    void OnSuccess(const Server::CallSuccessEvent& event);
    void OnServerError(const Server::CallServerErrorEvent& event);
    void OnClientError(const Server::CallClientErrorEvent& event);
    void OnProxyError(const Server::CallProxyErrorEvent& event);
    void Finish(const Server::CallBase& call, const std::string& reply, int errorCode);
    /// An entry for a call that is sent now.
    std::shared_ptr<ServerCallDebugEntry> Begin(const Server::CallBase& call);
    std::string RequestOf(const Server::CallBase& call) const;
    std::string WithoutSecrets(const std::string& text) const;

    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Server::CoreServerSettings* _settings = nullptr;
    Clock* _clock = nullptr;
    ServerCallDebugModel* _model = nullptr;
    /// Those that have no answer yet.
    std::map<const Server::CallBase*, std::weak_ptr<ServerCallDebugEntry>> _waiting;
};

/// "Calls": the newest first. A touch shows what was said.
class CallsMenu : public IGameEditorMenu {
public:
    void Inject(Container& container) { container.Fill(_model); }
    std::string name() const override { return "Calls"; }
    bool showInMenuBar() const override { return true; }
    void Enable(Container&) override { _open.reset(); }
    void Disable() override {}
    void DrawEditor(GameEditorUI& ui) override;
    void DrawGizmos() override {}

private:
    ServerCallDebugModel* _model = nullptr;
    std::weak_ptr<ServerCallDebugEntry> _open;
};

} // namespace Velmora::Tools
