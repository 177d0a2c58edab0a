/*
 * Brings content bundles from the web into the data folder and opens them as assets of their own.
 * A download is held in memory as one string, checked against the announced checksums, unpacked
 * beside its final place and renamed to its hash. From there it is opened the same way as one that
 * came earlier. The folder's name is the sole record of what is present, so no list has to be kept
 * in step with the disk. `Inject` must run before the other methods, which work through the
 * pointers that it fills.
 */
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "data/assets/FromBundleProvider.h"
#include "data/bundles/BundleRepositories.h"
#include "engine/base/Compression.h"
#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteList.h"
#include "engine/files/Files.h"
#include "engine/sound/Sound.h"
#include "engine/web/Web.h"

namespace Velmora {
namespace {

using Path = std::filesystem::path;

/// Throws for a name that leads out of the folder.
Path PathBelow(const Path& folder, const std::string& name)
{
    Path path = folder;
    for (const Path& part : Path(name)) {
        if (part == "." || part.empty()) {
            continue;
        }
        // Goes one part at a time, so that each step is checked against the folder reached so far
        // and "a/b/c.png" passes through `PathIn` three times.
        const std::optional<Path> next = PathIn(path, part.string());
        if (!next) {
            throw std::runtime_error("no file can have the name " + name);
        }
        path = *next;
    }
    return path;
}

/// Writes the files of a tar archive. Whatever else it holds, such as links, is left out.
void Unpack(const std::string& archive, const Path& folder)
{
    constexpr std::size_t block = 512;
    // Header fields have a fixed width and are padded with zero bytes; going through `c_str()`
    // cuts the text at the first of them. A field that fills its whole width is kept entire.
    const auto text = [&](std::size_t place, std::size_t size) {
        return std::string(archive.substr(place, size).c_str());
    };
    // An archive ends with zeroed blocks, so a header whose first byte is zero stops the loop, as
    // does a rest shorter than one header.
    for (std::size_t place = 0; place + block <= archive.size() && archive[place] != 0;) {
        // Long paths are split in the header: the front part stands at 345 and is joined to the
        // name with a slash.
        const std::string before = text(place + 345, 155);
        const std::string name = (before.empty() ? "" : before + '/') + text(place, 100);
        // Sizes are written as octal digits: "00000001274" is 700 bytes.
        const std::size_t size = std::strtoul(text(place + 124, 12).c_str(), nullptr, 8);
        const char kind = archive[place + 156];
        place += block;
        // `place` is already behind the header and at most the archive's size, so the subtraction
        // can't wrap around.
        if (size > archive.size() - place) {
            throw std::runtime_error("it ends within " + name);
        }
        // Plain files are marked with the digit 0, or with a zero byte in older archives.
        if (kind == '0' || kind == 0) {
            WriteFile(PathBelow(folder, name), std::string_view(archive).substr(place, size), OldFile::Drop,
                      Flush::Later);
        }
        // Content is padded to whole blocks: 700 bytes take (700 + 511) / 512 * 512 = 1024, and an
        // empty file takes none.
        place += (size + block - 1) / block * block;
    }
}

/// Of addresses of files, which are looked for among the content.
constexpr std::string_view fileScheme = "file:///";

/// Fetches bundles from the web, each once: afterwards it lies in the data folder. A bundle is a tar archive
/// of a content folder.
class WebBundles : public IBundleSource {
public:
    void Inject(Container& container)
    {
        container.Fill(_assets, _types, _web);
        container.FillNamed("DataFolder", _dataFolder);
    }
    RoutineOf<std::shared_ptr<Assets>> Download(RepositoryConfig config) override;
    std::shared_ptr<Assets> Open(const std::string& hash) const override;
    float Progress(const std::string& url) const override { return _web->Progress(url); }

private:
    /// Throws when it can't be had.
    RoutineOf<std::string> Fetch(std::string address);
    std::optional<Path> FolderOf(const std::string& hash) const
    {
        return PathIn(*_dataFolder / "Bundles", hash);
    }

    Assets* _assets = nullptr;
    Types* _types = nullptr;
    Web* _web = nullptr;
    Path* _dataFolder = nullptr;
};

} // namespace

// Takes the address by value, since the coroutine still needs it after the caller's own string may
// be gone.
RoutineOf<std::string> WebBundles::Fetch(std::string address)
{
    if (address.starts_with(fileScheme)) {
        co_return _assets->ReadText(address.substr(fileScheme.size()));
    }
    WebAnswer answer = co_await _web->Get(address);
    if (!answer.IsGood()) {
        throw std::runtime_error(answer.error);
    }
    // A member of a local is not moved by itself on return; without the move the whole archive
    // would be copied.
    co_return std::move(answer.body);
}

RoutineOf<std::shared_ptr<Assets>> WebBundles::Download(RepositoryConfig config)
{
    const std::optional<Path> folder = FolderOf(config.hash);
    if (!folder) {
        throw std::runtime_error("no bundle can have this hash");
    }
    // A folder with this name is a finished download, so neither the web nor the checksums are
    // needed again.
    if (!std::filesystem::is_directory(*folder)) {
        const std::string archive = co_await Fetch(config.url);
        // The hash is that of the archive, not of the unpacked files. A `crc` of 0 means that none
        // was announced, and then the hash alone decides.
        if (Md5Hex(archive) != config.hash || (config.crc != 0 && Crc32(archive) != config.crc)) {
            throw std::runtime_error("it is not the bundle that was announced");
        }
        // Under its own name only when it is whole.
        const Path unfinished = folder->string() + ".part";
        // An attempt that broke off may have left files here, which would otherwise end up in the
        // bundle.
        std::filesystem::remove_all(unfinished);
        MakeFolder(unfinished);
        Unpack(archive, unfinished);
        std::filesystem::rename(unfinished, *folder);
    }
    co_return Open(config.hash);
}

std::shared_ptr<Assets> WebBundles::Open(const std::string& hash) const
{
    const std::optional<Path> folder = FolderOf(hash);
    if (!folder || !std::filesystem::is_directory(*folder)) {
        return nullptr;
    }
    // These assets look in the bundle's folder alone and get loaders of their own, apart from
    // `_assets`.
    auto content = std::make_shared<Assets>(*_types, std::vector<Path>{*folder});
    auto sprites = std::make_shared<SpriteList>();
    if (content->Exists("art/sprites")) {
        sprites->ReadSettings(content->ReadText("art/sprites.json"));
    }
    // The lambda shares ownership of the sprite list, which therefore lives as long as the loader
    // does, beyond this call.
    content->AddLoader<Sprite>(".png", [sprites](const Path& file) { return sprites->Load(file); });
    content->AddLoader<Sound>(".ogg",
                              [](const Path& file) { return std::make_shared<Sound>(file.string()); });
    return content;
}

// `WebBundles` is local to this file, so others can reach it only as the `IBundleSource` bound
// here.
void BindBundles(Container& container)
{
    container.Single<WebBundles, IBundleSource>();
    container.Single<BundleRepositories>();
    container.Single<FromBundleProvider>();
}

} // namespace Velmora
