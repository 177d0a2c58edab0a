/*
 * Fetches a text by URL in a coroutine that asks again until an answer arrives or the attempts run
 * out; DownloadText starts it and Download runs the callbacks.
 */
#include "server/account/GenericDownloader.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/web/Web.h"

namespace Velmora::Server {

void GenericDownloader::Inject(Container& container)
{
    container.Fill(_web);
}

void GenericDownloader::DownloadText(const std::string& url, int retries,
                                     Callback<void(const std::string&)> onOk, Callback<void(int)> onFail)
{
    StartRoutine(Download(url, retries, std::move(onOk), std::move(onFail)));
}

// Takes its arguments by value, since the coroutine outlives the caller's string across co_await.
// retries counts all attempts and must be at least 1: 3 means three requests, not four.
Routine GenericDownloader::Download(std::string url, int retries, Callback<void(const std::string&)> onOk,
                                    Callback<void(int)> onFail)
{
    while (retries > 0) {
        const WebAnswer answer = co_await _web->Get(url);
        if (answer.wasReached) {
            onOk(answer.body);
            co_return;
        }
        Log::Error("ERROR DOWNLOADING {} Pending retries: {}", url, retries);
        if (--retries == 0) {
            onFail(answer.status);
        }
    }
}

} // namespace Velmora::Server
