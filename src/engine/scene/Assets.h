#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/files/Asset.h"

namespace Velmora {

class SceneObject;
class Types;

/// A text that the content holds as a file of its own, such as a level.
class TextAsset : public Asset {
public:
    std::string text;
};

/// Finds everything that content files provide. An asset's path is its file's path below the content folder,
/// without the ending: "Settings/KernelSettings". The file's name alone ("icon_shop") finds it, too.
class Assets {
public:
    /// Where several folders hold the same file, only that of the earliest counts.
    Assets(Types& types, const std::vector<std::filesystem::path>& folders);
    ~Assets();

    /// None when nothing lies at the path or what lies there is no T.
    template <class T>
    std::shared_ptr<T> Load(std::string_view path)
    {
        std::shared_ptr<T> found;
        ForEach(path, [&](const std::shared_ptr<Asset>& asset) {
            found = std::dynamic_pointer_cast<T>(asset);
            return !found;
        });
        return found;
    }
    /// Every asset of the class below a folder ("" for all), in the order of their paths.
    template <class T>
    std::vector<std::shared_ptr<T>> LoadAll(std::string_view folder = {})
    {
        std::vector<std::shared_ptr<T>> found;
        ForEachBelow(folder, typeid(T), [&](const std::shared_ptr<Asset>& asset) {
            if (auto match = std::dynamic_pointer_cast<T>(asset)) {
                found.push_back(std::move(match));
            }
        });
        return found;
    }
    /// An object to copy, described by a file like one of a scene. None when there is no such file. Templates
    /// stay.
    SceneObject* LoadTemplate(std::string_view path);
    std::vector<SceneObject*> LoadTemplates(std::string_view folder);

    /// The objects at the top of a scene file. Throws when there is no such file or it is no scene.
    std::vector<std::unique_ptr<SceneObject>> ReadScene(std::string_view path);

    /// Lets go of the assets that nobody else holds.
    void ReleaseUnused();

    /// Hears of every mistake in a content file; by default they are warnings in the log.
    using Report = std::function<void(const std::string& problem)>;
    void SetReport(Report report) { _report = std::move(report); }
    /// Reads every content file, scenes included, so that all mistakes are reported.
    void Check();

    /// Whole text of a content file, by its path with the ending. Throws when it can't be read.
    std::string ReadText(std::string_view pathWithEnding) const;
    bool Exists(std::string_view path) const;
    /// " (did you mean "icon_shop"?)" or nothing, for a complaint about a path at which nothing lies.
    std::string SuggestionFor(std::string_view path) const;
    /// Every file below a folder, with its ending.
    std::vector<std::string> FilePathsBelow(std::string_view folder) const;

    using Loader = std::function<std::shared_ptr<Asset>(const std::filesystem::path& file)>;
    /// How files with the ending become assets of class T.
    template <class T>
    void AddLoader(std::string ending, Loader loader)
    {
        _loaders.insert_or_assign(std::move(ending), FileKind{typeid(T), std::move(loader)});
    }
    /// For what is made at run time: found like a file from then on.
    void Add(std::string path, std::shared_ptr<Asset> asset);

private:
    friend class ContentReader;
    struct File {
        std::string path;
        std::string name;
        std::filesystem::path file;
        std::shared_ptr<Asset> asset;
        std::unique_ptr<SceneObject> object;
        bool isLoaded = false;
    };

    struct FileKind {
        std::type_index type;
        Loader load;
    };

    void ForEach(std::string_view path, const std::function<bool(const std::shared_ptr<Asset>&)>& visit);
    void ForEachBelow(std::string_view folder, std::type_index type,
                      const std::function<void(const std::shared_ptr<Asset>&)>& visit);
    std::vector<File*> FilesAt(std::string_view path) const;
    std::vector<File*> FilesBelow(std::string_view folder) const;
    void Load(File& file);
    /// Reports ids that two assets of one class share: only the first would ever be found.
    void CheckIds();
    Report ReportFor(std::string path) const;

    Types& _types;
    Report _report;
    std::vector<std::filesystem::path> _folders;
    std::vector<std::unique_ptr<File>> _files; // sorted by path
    std::map<std::string, FileKind, std::less<>> _loaders;
};

} // namespace Velmora
