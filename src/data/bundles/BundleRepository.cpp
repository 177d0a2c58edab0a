/*
 * Fetches a bundle through two callbacks, of which one stores the bundle and the other reports the
 * failure; both end the downloading state.
 */
#include "data/bundles/BundleRepository.h"

#include <fmt/format.h>

#include "engine/base/Callback.h"

namespace Velmora {

void BundleRepository::Download()
{
    // Set before the source is called: a callback that ran at once would clear it, and setting it
    // afterwards would leave it true.
    _isDownloading = true;
    const Callback<void(std::unique_ptr<Assets>)> onBundle(this, [this](std::unique_ptr<Assets> bundle) {
        _bundle = std::move(bundle);
        _isInitialized = true;
        _isDownloading = false;
    });
    const Callback<void(const std::string&)> onError(this, [this](const std::string& reason) {
        // An earlier bundle is kept; only the flags change, and they do so before the handler is
        // told.
        _isInitialized = false;
        _isDownloading = false;
        if (_config.taskOnError) {
            _config.taskOnError(fmt::format("WWW download had an error:{} (url:{})", reason, _config.url));
        }
    });
    _source.Download(_config, onBundle, onError);
}

std::vector<std::string> BundleRepository::GetAssetNames() const
{
    return _bundle ? _bundle->FilePathsBelow("") : std::vector<std::string>();
}

} // namespace Velmora
