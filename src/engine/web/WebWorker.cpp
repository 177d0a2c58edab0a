#include <fmt/format.h>

#include <algorithm>

#include "engine/web/WebWorkerInternal.h"

namespace Velmora {
namespace {

/// Milliseconds. Who can be reached at all answers sooner, and the caller can try again.
constexpr long longestConnecting = 5000;

/// A computer that reaches the world through a proxy still talks to itself directly.
bool IsOnThisDevice(const std::string& address)
{
    return address.starts_with("http://127.0.0.1") || address.starts_with("http://localhost");
}

} // namespace

struct WebWorker::Transfer {
    Transfer(RequestId requestId, const std::string& itsAddress, std::optional<std::string> form,
             const WebLimits& limits)
        : id(requestId), address(itsAddress), sent(std::move(form)), largestBody(limits.largestBody)
    {
        curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
        curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, longestConnecting);
        curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, errorText);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::Receive);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
        if (IsOnThisDevice(address)) {
            curl_easy_setopt(handle, CURLOPT_PROXY, "");
        }
        if (sent) {
            curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(limits.longestPost.count()));
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(sent->size()));
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, sent->data());
        }
    }
    ~Transfer() { curl_easy_cleanup(handle); }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    static std::size_t Receive(char* data, std::size_t, std::size_t size, void* user)
    {
        Transfer& transfer = *static_cast<Transfer*>(user);
        transfer.isTooLarge = transfer.body.size() + size > transfer.largestBody;
        if (transfer.isTooLarge) {
            return CURL_WRITEFUNC_ERROR;
        }
        transfer.body.append(data, size);
        return size;
    }

    bool HasMoved()
    {
        curl_off_t up = 0;
        curl_off_t down = 0;
        curl_easy_getinfo(handle, CURLINFO_SIZE_UPLOAD_T, &up);
        curl_easy_getinfo(handle, CURLINFO_SIZE_DOWNLOAD_T, &down);
        return std::exchange(moved, up + down) != moved;
    }

    float Progress() const
    {
        curl_off_t all = 0;
        curl_off_t down = 0;
        curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &all);
        curl_easy_getinfo(handle, CURLINFO_SIZE_DOWNLOAD_T, &down);
        return all > 0 ? static_cast<float>(down) / static_cast<float>(all) : 0;
    }

    WebAnswer Answer(CURLcode result)
    {
        WebAnswer answer;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        answer.status = static_cast<int>(status);
        answer.wasReached = result == CURLE_OK;
        if (answer.wasReached) {
            answer.body = std::move(body);
            answer.error = status < 400 ? "" : fmt::format("the server answered with status {}", status);
        } else if (isTooLarge) {
            answer.error = fmt::format("the answer is larger than {} bytes", largestBody);
        } else {
            answer.error = *errorText ? errorText : curl_easy_strerror(result);
        }
        return answer;
    }

    RequestId id;
    std::string address;
    std::optional<std::string> sent;
    std::size_t largestBody;
    CURL* handle = curl_easy_init();
    char errorText[CURL_ERROR_SIZE] = "";
    std::string body;
    bool isTooLarge = false;
    curl_off_t moved = 0;
    std::chrono::steady_clock::duration silence{0};
};

WebWorker::WebWorker(const WebLimits& limits) : _limits(limits)
{
    curl_global_init(CURL_GLOBAL_DEFAULT);
    _multi = curl_multi_init();
    _thread = std::thread([this] { Run(); });
}

WebWorker::~WebWorker()
{
    {
        const std::scoped_lock guard(_lock);
        _isEnding = true;
    }
    curl_multi_wakeup(_multi);
    _thread.join();
    curl_multi_cleanup(_multi);
    curl_global_cleanup();
}

void WebWorker::Start(RequestId id, const std::string& address, std::optional<std::string> body)
{
    auto transfer = std::make_unique<Transfer>(id, address, std::move(body), _limits);
    {
        const std::scoped_lock guard(_lock);
        _open.insert(id);
        _ordered.push_back(std::move(transfer));
    }
    curl_multi_wakeup(_multi);
}

void WebWorker::Cancel(RequestId id)
{
    {
        const std::scoped_lock guard(_lock);
        _open.erase(id);
    }
    curl_multi_wakeup(_multi);
}

std::vector<std::pair<WebWorker::RequestId, WebAnswer>> WebWorker::TakeAnswers()
{
    const std::scoped_lock guard(_lock);
    return std::exchange(_answers, {});
}

void WebWorker::WaitForAnswers()
{
    std::unique_lock guard(_lock);
    _hasFinished.wait(guard, [this] { return _open.empty(); });
}

void WebWorker::Run()
{
    using Clock = std::chrono::steady_clock;
    // Short enough to notice silence in time.
    const auto longestWait = std::min(_limits.patience, std::chrono::milliseconds(250));
    while (TakeOrders()) {
        int running = 0;
        curl_multi_perform(_multi, &running);
        FinishEnded();
        TellProgress();
        const Clock::time_point start = Clock::now();
        const int wait = _transfers.empty() ? 3'600'000 : static_cast<int>(longestWait.count());
        curl_multi_poll(_multi, nullptr, 0, wait, nullptr);
        // A device that slept meanwhile heard nothing, which is not the server's silence.
        EndSilent(std::min<Clock::duration>(Clock::now() - start, 2 * longestWait));
    }
}

float WebWorker::Progress(const std::string& address)
{
    const std::scoped_lock guard(_lock);
    const auto found = _progress.find(address);
    return found == _progress.end() ? 0 : found->second;
}

void WebWorker::TellProgress()
{
    const std::scoped_lock guard(_lock);
    _progress.clear();
    for (const auto& transfer : _transfers) {
        _progress[transfer->address] = transfer->Progress();
    }
}

bool WebWorker::TakeOrders()
{
    const std::scoped_lock guard(_lock);
    for (auto& transfer : std::exchange(_ordered, {})) {
        curl_multi_add_handle(_multi, transfer->handle);
        _transfers.push_back(std::move(transfer));
    }
    std::erase_if(_transfers, [this](const auto& transfer) {
        const bool isDropped = _isEnding || !_open.contains(transfer->id);
        if (isDropped) {
            curl_multi_remove_handle(_multi, transfer->handle);
        }
        return isDropped;
    });
    return !_isEnding;
}

void WebWorker::FinishEnded()
{
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        if (message->msg == CURLMSG_DONE) {
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            Finish(*transfer, message->data.result);
        }
    }
}

void WebWorker::EndSilent(std::chrono::steady_clock::duration elapsed)
{
    for (std::size_t i = _transfers.size(); i-- > 0;) {
        Transfer& transfer = *_transfers[i];
        transfer.silence = transfer.HasMoved() ? elapsed.zero() : transfer.silence + elapsed;
        if (transfer.silence >= _limits.patience) {
            Finish(transfer, CURLE_OPERATION_TIMEDOUT);
        }
    }
}

void WebWorker::Finish(Transfer& transfer, CURLcode result)
{
    WebAnswer answer = transfer.Answer(result);
    curl_multi_remove_handle(_multi, transfer.handle);
    {
        const std::scoped_lock guard(_lock);
        if (_open.erase(transfer.id) > 0) {
            _answers.emplace_back(transfer.id, std::move(answer));
        }
    }
    _hasFinished.notify_all();
    std::erase_if(_transfers, [&](const auto& other) { return other.get() == &transfer; });
}

} // namespace Velmora
