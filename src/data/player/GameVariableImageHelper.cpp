/*
 * Gives each image variable its picture, from the data folder if it lies there and from the web
 * otherwise. DownloadAll picks the variables and awaits one Download after the other; each ends in
 * Keep, which hands the picture to the variable. Inject has to run first, as it fills the pointers
 * that the routines use.
 */
#include "data/player/GameVariableImageHelper.h"

#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/web/Web.h"

namespace Velmora::GameData {
namespace {

/// None when the bytes are no picture.
std::shared_ptr<Sprite> MakePicture(const std::string& bytes)
{
    // Bytes that the Sprite constructor refuses by throwing become a null pointer, so callers need
    // a single check.
    try {
        return std::make_shared<Sprite>(std::vector<std::uint8_t>(bytes.begin(), bytes.end()));
    } catch (const std::exception&) {
        return nullptr;
    }
}

std::shared_ptr<Sprite> ReadPicture(const std::filesystem::path& file)
{
    try {
        const std::optional<std::string> bytes = ReadFile(file);
        return bytes ? MakePicture(*bytes) : nullptr;
    } catch (const FileError& error) {
        Log::Warning("{}", error.what());
        return nullptr;
    }
}

void KeepPicture(const std::filesystem::path& file, const std::string& bytes)
{
    try {
        WriteFile(file, bytes, OldFile::Drop, Flush::Later);
    } catch (const FileError& error) {
        Log::Warning("{}", error.what());
    }
}

} // namespace

void GameVariableImageHelper::Inject(Container& container)
{
    container.Fill(_web, _dynamicData);
    container.FillNamed("DataFolder", _dataFolder);
}

Routine GameVariableImageHelper::DownloadAll(std::string address)
{
    // The names are copied before the first co_await, because a loop over the table itself could
    // be left with a dead iterator if the table changes during a download.
    std::vector<std::string> names;
    for (const auto& [name, variable] : _dynamicData->gameVariables) {
        // The mark may stand anywhere in the name and overrides the type that the server sent.
        if (name.find("+ImageSprite") != name.npos) {
            variable->Type = GameVariableModel::TYPE_IMAGE;
        }
        if (variable->Type == GameVariableModel::TYPE_IMAGE) {
            names.push_back(name);
        }
    }
    for (const std::string& name : names) {
        co_await Download(name, address);
    }
}

Routine GameVariableImageHelper::Download(std::string name, std::string address)
{
    const std::string path = _dynamicData->gameVariables.Make(name).Value;
    // Only the part after the last slash names the file: "img/shop/a.png" gives "a.png". Without a
    // slash, rfind gives npos, npos + 1 wraps to 0 and the whole path is taken.
    const std::optional<std::filesystem::path> file = PathIn(*_dataFolder, path.substr(path.rfind('/') + 1));
    if (!file) {
        Log::Error("Unable to download image {}: no file can have its name", path);
        co_return;
    }
    // A stored file that is missing, unreadable or no picture gives null here, and the download
    // goes ahead.
    if (const std::shared_ptr<Sprite> kept = ReadPicture(*file)) {
        Keep(name, kept);
        co_return;
    }
    const WebAnswer answer = co_await _web->Get(address + path);
    const std::shared_ptr<Sprite> picture = answer.IsGood() ? MakePicture(answer.body) : nullptr;
    if (!picture) {
        Log::Error("Unable to download image {}",
                   answer.IsGood() ? path + ": it is no picture" : answer.error);
        co_return;
    }
    // Only bytes that made a picture are stored. A failed write is just logged, and the picture is
    // still used for this run.
    KeepPicture(*file, answer.body);
    Keep(name, picture);
}

void GameVariableImageHelper::Keep(const std::string& name, const std::shared_ptr<Sprite>& picture)
{
    // Looked up anew by name, since a pointer taken before the download may no longer hold; if the
    // variable is gone, the picture is dropped.
    if (GameVariableModel* variable = _dynamicData->gameVariables.Find(name)) {
        variable->SetFinalImage(picture);
    }
}

} // namespace Velmora::GameData
