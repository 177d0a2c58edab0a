#include "engine/base/Log.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace Velmora {
namespace {

struct Listeners {
    std::mutex lock;
    std::map<int, Log::Listener> byId;
    int lastId = 0;
};

Listeners& AllListeners()
{
    static Listeners listeners;
    return listeners;
}

thread_local bool isTellingListeners = false;

const char* Prefix(LogLevel level)
{
    switch (level) {
        case LogLevel::Error:
            return "ERROR ";
        case LogLevel::Assert:
            return "ASSERT ";
        case LogLevel::Warning:
            return "warning ";
        case LogLevel::Exception:
            return "EXCEPTION ";
        case LogLevel::Log:
            break;
    }
    return "";
}

} // namespace

void Log::Exception(std::string_view where, const std::exception& exception)
{
    Write(LogLevel::Exception, fmt::format("{}: {}", where, exception.what()));
}

void Log::Write(LogLevel level, const std::string& message)
{
    std::fprintf(level == LogLevel::Log ? stdout : stderr, "%s%s\n", Prefix(level), message.c_str());
    if (isTellingListeners) {
        return;
    }
    std::map<int, Listener> listeners;
    {
        std::scoped_lock guard(AllListeners().lock);
        listeners = AllListeners().byId;
    }
    isTellingListeners = true;
    for (const auto& [id, listener] : listeners) {
        listener(level, message);
    }
    isTellingListeners = false;
}

Log::Listening::Listening(Listener listener)
{
    std::scoped_lock guard(AllListeners().lock);
    _id = ++AllListeners().lastId;
    AllListeners().byId.emplace(_id, std::move(listener));
}

Log::Listening::~Listening()
{
    std::scoped_lock guard(AllListeners().lock);
    AllListeners().byId.erase(_id);
}

} // namespace Velmora
