#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Web;
}

namespace Velmora::Server {

/// Fetches texts from the web and tries again when the line breaks. Whatever comes counts as the text, also
/// the page of an error.
class GenericDownloader : public Component {
public:
    void Inject(Container& container) override;

    /// One of the callbacks runs at the end; a failure tells the last status, 0 when nothing came at all.
    void DownloadText(const std::string& url, int retries, Callback<void(const std::string&)> onOk,
                      Callback<void(int)> onFail);
    /// Nobody hears of what was under way.
    void StopEngine() { StopRoutines(); }

private:
    Routine Download(std::string url, int retries, Callback<void(const std::string&)> onOk,
                     Callback<void(int)> onFail);

    Web* _web = nullptr;
};

} // namespace Velmora::Server
