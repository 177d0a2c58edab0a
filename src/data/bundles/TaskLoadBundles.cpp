/*
 * Downloads bundles one after another and writes two kinds of notes into the stored settings:
 * asset name to bundle name, and bundle name to hash. `FromBundleProvider` follows the first kind
 * to find an asset's bundle, and `LoadAll` compares the second to skip what is up to date. While
 * `Load` waits for a download, `ShowProgress` runs beside it and writes to the same label, so it
 * must be stopped before the final words.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "data/bundles/BundleRepositories.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "kernel/tasks/Task.h"

namespace Velmora {
namespace {

using GameData::BundleModel;

/// Fetches the bundles that the tables list for this platform, and notes what lies in which. A start of this
/// game waits for none: they come when `LoadBundles` is called.
class TaskLoadBundles : public Task {
public:
    void Describe(Fields& fields) override
    {
        Task::Describe(fields);
        fields("platform", platform)("downloadingText", downloadingText);
    }
    void Offer(Operations& operations) override
    {
        operations("LoadBundles", this, &TaskLoadBundles::LoadBundles);
    }
    void Inject(Container& container) override { container.Fill(_gameStaticModel, _settings, _source); }

private:
    void LoadBundles()
    {
        // A call during a running download does nothing; a later one goes through the list again
        // and loads only what is out of date or gone.
        if (!_loading.IsRunning()) {
            _loading = StartRoutine(LoadAll());
        }
    }
    std::vector<std::shared_ptr<BundleModel>> ListedBundles() const;
    Routine LoadAll();
    Routine Load(std::shared_ptr<const BundleModel> record);
    Routine ShowProgress(std::shared_ptr<const BundleModel> record, std::string url);
    void Say(const std::string& words)
    {
        if (downloadingText) {
            downloadingText->SetText(words);
        }
    }

    /// How the ids of its bundles end.
    std::string platform = "android";
    // May be empty; the downloads then run without showing anything.
    Ref<Label> downloadingText;

    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    StoredSettings* _settings = nullptr;
    IBundleSource* _source = nullptr;
    RoutineHandle _loading;
};

std::vector<std::shared_ptr<BundleModel>> TaskLoadBundles::ListedBundles() const
{
    std::vector<std::shared_ptr<BundleModel>> listed;
    for (const auto& [id, record] : _gameStaticModel->bundles) {
        // Only the id is lowered, so `platform` must be written in small letters: "ui_Android"
        // matches "android".
        if (ToLower(id).ends_with(platform)) {
            listed.push_back(record);
        }
    }
    // The smallest number comes first, and equal ones keep the table's order: priorities 2, 1, 1
    // load as second, third, first.
    std::ranges::stable_sort(listed, {}, &BundleModel::priority);
    return listed;
}

Routine TaskLoadBundles::LoadAll()
{
    for (const std::shared_ptr<BundleModel>& record : ListedBundles()) {
        // A bundle that somebody deleted is fetched again.
        if (_settings->GetText(record->name) != record->hash || !_source->Open(record->hash)) {
            co_await Load(record);
        }
    }
    // Reached even after failures, since `Load` catches them. A bundle that failed has no matching
    // hash noted, so the next call tries it again.
    Complete();
}

// Holds the record by a shared pointer of its own, so that it stays valid while the routine waits.
Routine TaskLoadBundles::Load(std::shared_ptr<const BundleModel> record)
{
    RepositoryConfig config;
    config.bundleName = record->name;
    // An address with "local" anywhere in it, in any case, is replaced by a path on this device
    // that ends in the bundle's name.
    config.url = ToLower(record->URL()).find("local") == std::string::npos
                     ? record->URL()
                     : "file:///Bundles/Build/Android/" + record->name;
    config.hash = record->hash;
    // Text that does not begin with a number gives 0, which `RepositoryConfig` takes as not
    // reckoned.
    config.crc = static_cast<std::uint32_t>(std::strtoul(record->crc.c_str(), nullptr, 10));
    // The label's text from before the download, put back on success; an error takes its place.
    std::string lastWords = downloadingText ? downloadingText->Text() : "";
    RoutineHandle progress = StartRoutine(ShowProgress(record, config.url));
    try {
        RoutineOf<std::shared_ptr<Assets>> download = _source->Download(config);
        const std::shared_ptr<Assets> bundle = co_await std::move(download);
        for (const std::string& path : bundle->FilePathsBelow("")) {
            // "UI/Coin.png" becomes "Coin.png" here and "Coin" below. Without a slash, `npos + 1`
            // is 0 and the path stays whole. As folders are dropped, files of the same name share
            // one setting, and the bundle loaded last has it.
            const std::string file = path.substr(path.rfind('/') + 1);
            _settings->SetText(file.substr(0, file.rfind('.')), record->name);
        }
        // Noted last: if anything above throws, the bundle does not count as loaded and is fetched
        // again.
        _settings->SetText(record->name, record->hash);
    } catch (const std::exception& exception) {
        lastWords = fmt::format("Error {}", exception.what());
    }
    // The progress routine never ends by itself and would write over the last words in the next
    // frame.
    progress.Stop();
    Say(lastWords);
}

Routine TaskLoadBundles::ShowProgress(std::shared_ptr<const BundleModel> record, std::string url)
{
    while (true) {
        // The share from 0 to 1 times the size in the table: 0.5 of 1000 shows as 500.
        const auto bytes = static_cast<long>(_source->Progress(url) * static_cast<float>(record->size));
        Say(fmt::format("Downloading: {} : {}", record->name, bytes));
        co_await NextFrame{};
    }
}

} // namespace

void AddBundleTypes(Types& types)
{
    types.Add<TaskLoadBundles>();
}

} // namespace Velmora
