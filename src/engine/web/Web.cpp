#include "engine/web/Web.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/web/WebWorkerInternal.h"

namespace Velmora {
namespace {

std::string Encoded(std::string_view text)
{
    std::string encoded;
    encoded.reserve(text.size() * 3 / 2);
    for (const char character : text) {
        const auto byte = static_cast<unsigned char>(character);
        const bool isPlain = (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z') ||
                             (byte >= '0' && byte <= '9') || byte == '-' || byte == '_' || byte == '.' ||
                             byte == '~';
        if (isPlain) {
            encoded += character;
        } else {
            fmt::format_to(std::back_inserter(encoded), "%{:02X}", byte);
        }
    }
    return encoded;
}

std::string Encoded(const WebForm& form)
{
    std::string body;
    for (const auto& [name, value] : form) {
        body += (body.empty() ? "" : "&") + Encoded(name) + '=' + Encoded(value);
    }
    return body;
}

} // namespace

Web::Web(const WebLimits& limits) : _limits(limits) {}

Web::~Web() = default;

Web::RequestId Web::Get(const std::string& address, Answered answered)
{
    return Send(address, std::nullopt, std::move(answered));
}

Web::RequestId Web::Post(const std::string& address, const WebForm& form, Answered answered)
{
    return Send(address, Encoded(form), std::move(answered));
}

Web::RequestId Web::Send(const std::string& address, std::optional<std::string> body, Answered answered)
{
    if (!_worker) {
        _worker = std::make_unique<WebWorker>(_limits);
    }
    if (!answered) {
        answered = Answered([](const WebAnswer&) {});
    }
    _waiting.emplace(++_lastRequest, std::move(answered));
    _worker->Start(_lastRequest, address, std::move(body));
    return _lastRequest;
}

RoutineOf<WebAnswer> Web::Get(std::string address)
{
    return Ask(std::move(address), std::nullopt);
}

RoutineOf<WebAnswer> Web::Post(std::string address, WebForm form)
{
    return Ask(std::move(address), Encoded(form));
}

RoutineOf<WebAnswer> Web::Ask(std::string address, std::optional<std::string> body)
{
    /// Takes the request back when the routine ends before the answer.
    struct Request {
        ~Request() { web.Cancel(id); }
        Web& web;
        RequestId id;
    };
    std::optional<WebAnswer> received;
    Answered keep([&received](const WebAnswer& answer) { received = answer; });
    const Request request{*this, Send(address, std::move(body), std::move(keep))};
    const Until hasAnswer{[&received] { return received.has_value(); }};
    co_await hasAnswer;
    co_return std::move(*received);
}

void Web::Cancel(RequestId request)
{
    if (_waiting.erase(request) > 0) {
        _worker->Cancel(request);
    }
}

float Web::Progress(const std::string& address) const
{
    return _worker ? _worker->Progress(address) : 0;
}

bool Web::IsBusy() const
{
    for (const auto& [id, answered] : _waiting) {
        if (answered) {
            return true;
        }
    }
    return false;
}

void Web::Deliver()
{
    if (_waiting.empty()) {
        return;
    }
    for (auto& [id, answer] : _worker->TakeAnswers()) {
        const auto waiting = _waiting.extract(id);
        try {
            if (waiting) {
                waiting.mapped()(answer);
            }
        } catch (const std::exception& exception) {
            Log::Exception("What follows a web answer", exception);
        }
    }
    DropOrphans();
}

void Web::DropOrphans()
{
    std::erase_if(_waiting, [this](const auto& waiting) {
        const bool isOrphan = !waiting.second;
        if (isOrphan) {
            _worker->Cancel(waiting.first);
        }
        return isOrphan;
    });
}

void Web::Finish(std::chrono::milliseconds patience)
{
    const auto end = std::chrono::steady_clock::now() + patience;
    while (IsBusy() && std::chrono::steady_clock::now() < end) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Deliver();
    }
}

void Web::WaitForAnswers()
{
    DropOrphans();
    if (!_waiting.empty()) {
        _worker->WaitForAnswers();
    }
}

} // namespace Velmora
