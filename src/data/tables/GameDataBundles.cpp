/*
 * Chooses the text that fills the game's tables and checks it before use. UseBundleInCache tries
 * the shipped asset, then the text kept in the settings, and accepts either one only if its MD5
 * equals the announced digest. When it returns false, SetAndSave takes the fetched text and keeps
 * it for the next start. Both end in Set, which parses into the shared model. Inject has to come
 * first, as the pointers are used without a null check.
 */
#include "data/tables/GameDataBundles.h"

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"

namespace Velmora::GameData {
namespace {

constexpr const char* shippedFolder = "data_bundles";

constexpr const char* nameKey = "gdbn";
constexpr const char* digestKey = "gdc";
constexpr const char* contentKey = "gdf";

/// A newer server may send a field that this build does not know, in every row.
constexpr int reportedMistakes = 10;

struct Document {
    OstGameStaticModel& gameData;

    void Describe(Fields& fields) { fields("gameData", gameData); }
};

} // namespace

void GameDataBundles::Inject(Container& container)
{
    container.Fill(_assets, _settings, _gameData);
}

bool GameDataBundles::Set(const std::string& content)
{
    int mistakes = 0;
    const auto report = [&](const std::string& problem) {
        // Counting goes on past the limit: 25 mistakes give ten warnings and then "and 15 more".
        if (++mistakes <= reportedMistakes) {
            Log::Warning("#GameData# {}", problem);
        }
    };
    // Set judges success by the rows in this table, so rows of an earlier document must not be
    // left to count. They are gone even when reading fails.
    _gameData->resources.Clear();
    try {
        Document document{*_gameData};
        // A mistake in one row must not take all the others from the player.
        ReadJson(content, document, report);
    } catch (const std::exception& exception) {
        Log::Error("UNABLE TO DESERIALIZE GAME STATIC DATA CONTENT. FORCING RELOAD. {}", exception.what());
        return false;
    }
    if (mistakes > reportedMistakes) {
        Log::Warning("#GameData# and {} more", mistakes - reportedMistakes);
    }
    // Error pages can be JSON as well.
    return _gameData->resources.Size() > 0;
}

bool GameDataBundles::UseBundleInCache(const std::string& bundleName, const std::string& crc,
                                       const Decrypt& decrypt)
{
    const std::string shippedName = bundleName + (decrypt ? "-v2" : "");
    if (const auto shipped =
            _assets->Load<TextAsset>(std::string(shippedFolder) + '/' + shippedName + '-' + crc)) {
        // The digest belongs to the decrypted text, so decryption comes first. On a mismatch the
        // kept copy still gets its turn.
        const std::string text = decrypt ? decrypt(shipped->text) : shipped->text;
        if (Md5Hex(text) == crc) {
            Log::Info("Using GameData from file cache! {}", shippedName);
            return Set(text);
        }
    }
    if (_settings->GetText(nameKey) != bundleName || _settings->GetText(digestKey) != crc) {
        return false;
    }
    const std::string text = _settings->GetText(contentKey);
    // The kept digest is only a stored setting; hashing the text again shows whether the text
    // itself still fits it.
    const std::string digest = Md5Hex(text);
    if (digest != crc) {
        Log::Info("GameData cache file wrong CRC. Local={} Remote={} Requesting a new file.", digest, crc);
        return false;
    }
    Log::Info("Using GameData from cache! {}", shippedName);
    return Set(text);
}

bool GameDataBundles::SetAndSave(const std::string& bundleName, const std::string& content)
{
    // Parsing comes before saving, so a text without resources can't replace the kept one.
    if (!Set(content)) {
        return false;
    }
    _settings->SetText(nameKey, bundleName);
    _settings->SetText(digestKey, Md5Hex(content));
    _settings->SetText(contentKey, content);
    Log::Info("New game data used and saved for next boot ups {}", bundleName);
    return true;
}

} // namespace Velmora::GameData
