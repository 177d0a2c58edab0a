/*
 * Lists the content files once at the start, sorted by path, and reads them when they are first
 * asked for. Lookups by path or folder pick entries from that list, Load turns an entry into an
 * asset or a template object, and the entry keeps the result for later calls. Scenes are read
 * afresh by ReadScene and are not kept. Mistakes found while loading go through ReportFor, which
 * puts the file's path in front. The list must stay sorted, because FilesAt and Add use binary
 * searches.
 */
#include "engine/scene/Assets.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/scene/ContentReader.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"

namespace Velmora {
namespace {

std::string ReadWhole(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    // Asks the file stream, not the text: inserting nothing marks only the text as failed, so an
    // empty file gives an empty string, and one that can't be opened throws.
    if (!stream) {
        throw std::runtime_error(fmt::format("{} can't be read", file.string()));
    }
    return text.str();
}

// For the folder "scenes" or "scenes/", "scenes/Town" is below, while "scenes2/Town" and "scenes"
// itself are not. An empty folder holds everything.
bool IsBelow(std::string_view path, std::string_view folder)
{
    while (!folder.empty() && folder.back() == '/') {
        folder.remove_suffix(1);
    }
    return folder.empty() ||
           (path.size() > folder.size() && path.starts_with(folder) && path[folder.size()] == '/');
}

/// Finds the id among the fields of an asset.
class IdFinder : public Fields {
public:
    // Stays empty when the asset describes no text field named id; CheckIds then reports nothing
    // for it.
    std::string id;

protected:
    void Field(const char* name, void* value, const FieldType& type) override
    {
        if (std::string_view(name) == "id" && type.kind == FieldType::Kind::Text) {
            id = *static_cast<const std::string*>(value);
        }
    }
};

void CheckObject(const SceneObject& object, const Assets::Report& report)
{
    SceneEvent::Check(object, report);
    for (const auto& component : object.Components()) {
        component->Check(report);
    }
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        CheckObject(object.Child(i), report);
    }
}

} // namespace

Assets::Assets(Types& types, const std::vector<std::filesystem::path>& folders)
    : _types(types),
      _report([](const std::string& problem) { Log::Warning("{}", problem); }),
      _folders(folders)
{
    const auto loadText = [](const std::filesystem::path& file) {
        auto asset = std::make_shared<TextAsset>();
        asset->text = ReadWhole(file);
        return asset;
    };
    AddLoader<TextAsset>(".json", loadText);
    AddLoader<TextAsset>(".txt", loadText);
    std::set<std::string> known;
    for (const std::filesystem::path& folder : folders) {
        if (!std::filesystem::is_directory(folder)) {
            continue;
        }
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            std::filesystem::path path = entry.path().lexically_relative(folder);
            // The key keeps the ending, so "a.json" and "a.txt" both count, while the same file in
            // a later folder is dropped.
            if (entry.is_regular_file() && known.insert(path.generic_string()).second) {
                auto file = std::make_unique<File>();
                file->file = entry.path();
                file->path = path.replace_extension().generic_string();
                file->name = entry.path().stem().string();
                _files.push_back(std::move(file));
            }
        }
    }
    // Paths have no ending here, so several entries can share one; a stable sort leaves them in
    // the order found.
    std::stable_sort(_files.begin(), _files.end(),
                     [](const auto& a, const auto& b) { return a->path < b->path; });
}

Assets::~Assets() = default;

// The new entry goes before others of the same path, so it is the first to be found there. It has
// no file behind it, hence isLoaded is true from the start and ReleaseUnused passes it over.
void Assets::Add(std::string path, std::shared_ptr<Asset> asset)
{
    auto file = std::make_unique<File>();
    // Without a slash, rfind gives npos, and adding 1 wraps to 0: the whole path is the name. Has
    // to come before path is moved away.
    file->name = path.substr(path.rfind('/') + 1);
    file->path = std::move(path);
    asset->name = file->name;
    file->asset = std::move(asset);
    file->isLoaded = true;
    const auto place =
        std::lower_bound(_files.begin(), _files.end(), file->path,
                         [](const auto& other, const std::string& key) { return other->path < key; });
    _files.insert(place, std::move(file));
}

// An exact path wins. Only when there is none, and the text has no slash, are names compared:
// "icon_shop" then finds "ui/icon_shop".
std::vector<Assets::File*> Assets::FilesAt(std::string_view path) const
{
    std::vector<File*> found;
    auto file = std::lower_bound(_files.begin(), _files.end(), path,
                                 [](const auto& other, std::string_view key) { return other->path < key; });
    for (; file != _files.end() && (*file)->path == path; ++file) {
        found.push_back(file->get());
    }
    if (found.empty() && path.find('/') == path.npos) {
        for (const auto& candidate : _files) {
            if (candidate->name == path) {
                found.push_back(candidate.get());
            }
        }
    }
    return found;
}

std::vector<Assets::File*> Assets::FilesBelow(std::string_view folder) const
{
    std::vector<File*> found;
    for (const auto& file : _files) {
        if (IsBelow(file->path, folder)) {
            found.push_back(file.get());
        }
    }
    return found;
}

std::string Assets::SuggestionFor(std::string_view path) const
{
    std::vector<std::string_view> known;
    for (const std::unique_ptr<File>& file : _files) {
        // Names for a name, paths for a path, as in FilesAt. The reference goes to the entry's own
        // string, so the views stay valid after the loop.
        const std::string& name = path.find('/') == path.npos ? file->name : file->path;
        if (name != path) { // that one is broken, or of another class
            known.push_back(name);
        }
    }
    return Suggestion(path, known);
}

bool Assets::Exists(std::string_view path) const
{
    return !FilesAt(path).empty();
}

std::vector<std::string> Assets::FilePathsBelow(std::string_view folder) const
{
    std::vector<std::string> paths;
    for (const File* file : FilesBelow(folder)) {
        std::string path = file->path + file->file.extension().string();
        if (paths.empty() || paths.back() != path) {
            paths.push_back(std::move(path));
        }
    }
    return paths;
}

std::string Assets::ReadText(std::string_view pathWithEnding) const
{
    // The same precedence as in the constructor: the earliest folder wins.
    for (const std::filesystem::path& folder : _folders) {
        if (std::filesystem::is_regular_file(folder / pathWithEnding)) {
            return ReadWhole(folder / pathWithEnding);
        }
    }
    throw std::runtime_error(fmt::format("there is no file {}", pathWithEnding));
}

void Assets::Load(File& file)
{
    // Set before reading, so a load that leads back to this file ends here instead of going round,
    // and a file that failed isn't read and reported again.
    if (std::exchange(file.isLoaded, true)) {
        return;
    }
    const std::string ending = file.file.extension().string();
    try {
        if (const auto loader = _loaders.find(ending); loader != _loaders.end()) {
            file.asset = loader->second.load(file.file);
        } else if (ending == ".jsonc" && !IsBelow(file.path, "scenes")) {
            const JsonNode node = ParseContent(ReadWhole(file.file), ReportFor(file.path + ending));
            ContentReader reader(*this, _types, ReportFor(file.path + ending));
            // A file that gives no asset is read as a template object. References are dealt with
            // last, once the object is complete.
            file.asset = reader.ReadAssetFile(node);
            if (!file.asset) {
                file.object = reader.ReadObject(node);
            }
            reader.LeadReferences(file.object ? std::vector{file.object.get()} : std::vector<SceneObject*>());
        }
    } catch (const std::exception& exception) {
        ReportFor(file.path + ending)(exception.what());
    }
    if (file.asset) {
        file.asset->name = file.name;
    }
}

Assets::Report Assets::ReportFor(std::string path) const
{
    // Looks up _report when called, so a later SetReport counts, too. The function must not
    // outlive this object.
    return [this, path = std::move(path)](const std::string& problem) {
        _report(fmt::format("{}: {}", path, problem));
    };
}

std::vector<std::unique_ptr<SceneObject>> Assets::ReadScene(std::string_view path)
{
    const JsonNode node =
        ParseContent(ReadText(fmt::format("{}.jsonc", path)), ReportFor(fmt::format("{}.jsonc", path)));
    if (!node.is_object() || !node.contains("objects") || !node["objects"].is_array()) {
        throw JsonError(fmt::format("{} is no scene: it has no list of objects", path));
    }
    ContentReader reader(*this, _types, ReportFor(fmt::format("{}.jsonc", path)));
    std::vector<std::unique_ptr<SceneObject>> objects;
    std::vector<SceneObject*> tops;
    for (const JsonNode& object : node["objects"]) {
        tops.push_back(objects.emplace_back(reader.ReadObject(object)).get());
    }
    reader.LeadReferences(tops);
    return objects;
}

void Assets::CheckIds()
{
    // Looks just at assets already loaded, so Check calls it after its loop. Files come in path
    // order: the first to use an id is its owner, and two classes may share one.
    std::map<std::pair<std::type_index, std::string>, const File*> owners;
    for (const File* file : FilesBelow("")) {
        if (Asset* asset = file->asset.get()) {
            IdFinder finder;
            asset->Describe(finder);
            const auto [owner, isNew] =
                owners.emplace(std::pair(std::type_index(typeid(*asset)), finder.id), file);
            if (!isNew && !finder.id.empty()) {
                ReportFor(file->path + ".jsonc")(
                    fmt::format("the id \"{}\" belongs to {} already", finder.id, owner->second->path));
            }
        }
    }
}

void Assets::Check()
{
    for (File* file : FilesBelow("")) {
        Load(*file);
        const Report report = ReportFor(file->path + ".jsonc");
        if (file->object) {
            CheckObject(*file->object, report);
        }
        // Load leaves scenes alone, so they are built here just for the check and dropped.
        if (IsBelow(file->path, "scenes")) {
            try {
                for (const auto& object : ReadScene(file->path)) {
                    CheckObject(*object, report);
                }
            } catch (const std::exception& exception) {
                report(exception.what());
            }
        }
    }
    CheckIds();
}

void Assets::ForEach(std::string_view path, const std::function<bool(const std::shared_ptr<Asset>&)>& visit)
{
    for (File* file : FilesAt(path)) {
        Load(*file);
        if (file->asset && !visit(file->asset)) {
            return;
        }
    }
}

void Assets::ForEachBelow(std::string_view folder, std::type_index type,
                          const std::function<void(const std::shared_ptr<Asset>&)>& visit)
{
    for (File* file : FilesBelow(folder)) {
        const auto kind = _loaders.find(file->file.extension().string());
        // An ending with a loader tells the class without reading, so files of other classes
        // aren't loaded. One without, such as ".jsonc" by default, shows its class only once
        // loaded.
        if (kind == _loaders.end() || kind->second.type == type) {
            Load(*file);
        }
        if (file->asset) {
            visit(file->asset);
        }
    }
}

// The entry keeps the object; the caller gets a pointer to copy from, not to delete.
SceneObject* Assets::LoadTemplate(std::string_view path)
{
    for (File* file : FilesAt(path)) {
        Load(*file);
        if (file->object) {
            return file->object.get();
        }
    }
    return nullptr;
}

std::vector<SceneObject*> Assets::LoadTemplates(std::string_view folder)
{
    std::vector<SceneObject*> found;
    for (File* file : FilesBelow(folder)) {
        Load(*file);
        if (file->object) {
            found.push_back(file->object.get());
        }
    }
    return found;
}

void Assets::ReleaseUnused()
{
    for (const auto& file : _files) {
        // A count of 1 means that only this entry holds it. With isLoaded reset, the next request
        // reads the file again. An asset held by one that is released later in this pass stays
        // until the next call.
        if (file->asset && !file->file.empty() && file->asset.use_count() == 1) {
            file->asset = nullptr;
            file->isLoaded = false;
        }
    }
}

} // namespace Velmora
