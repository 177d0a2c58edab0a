#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Container;
class StoredSettings;
} // namespace Velmora

namespace Velmora::GameData {

class OstGameStaticModel;

/// Fills the tables from one document: the one that the game ships, the one kept from an earlier start, or a
/// fetched one. The server announces a document by its name and the MD5 digest of its text.
class GameDataBundles {
public:
    void Inject(Container& container);

    /// Makes text of an encrypted document, an empty one when it can't; none when documents are plain.
    using Decrypt = std::function<std::string(const std::string& document)>;
    /// False when the document has to be fetched.
    bool UseBundleInCache(const std::string& bundleName, const std::string& crc, const Decrypt& decrypt = {});
    /// Keeps the text for the next start under its own digest, whatever was announced. False, and nothing
    /// kept, when it makes no sense.
    bool SetAndSave(const std::string& bundleName, const std::string& content);

private:
    bool Set(const std::string& content);

    Assets* _assets = nullptr;
    StoredSettings* _settings = nullptr;
    OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::GameData
