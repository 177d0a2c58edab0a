/*
 * Leads from an asset's name to its bundle: the settings give the bundle's id, the table gives
 * that record's hash, and the source opens the bundle by the hash. `openedBundles` counts the uses
 * of each open bundle, and `toCleanOnExitSceneBundles` lists the names whose use ends with the
 * scene. Leaving the scene releases those through `UnloadResource`, the same way as a release by
 * hand.
 */
#include "data/assets/FromBundleProvider.h"

#include <algorithm>
#include <utility>

#include "data/bundles/BundleRepositories.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/InvariantText.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/StoredSettings.h"
#include "kernel/tasks/LoadingEvents.h"

namespace Velmora {

void FromBundleProvider::Inject(Container& container)
{
    container.Fill(_bus, _gameStaticModel, _settings, _source);
    _bus->Subscribe<ExitSceneEvent>({this, &FromBundleProvider::OnExitScene});
}

void FromBundleProvider::Dispose()
{
    _bus->UnSubscribe<ExitSceneEvent>({this, &FromBundleProvider::OnExitScene});
    openedBundles.clear();
}

std::shared_ptr<Assets> FromBundleProvider::OpenBundle(const std::string& id) const
{
    // Not every setting that is called like an asset names a bundle, so a missing one is no mistake.
    const GameData::BundleModel* record = _gameStaticModel->bundles.Find(id);
    // None for an unknown id as well as for a listed bundle that was not downloaded yet.
    return record ? _source->Open(record->hash) : nullptr;
}

template <class Load>
auto FromBundleProvider::Provide(std::string_view resourceName, bool closeBundle, CleanType cleanType,
                                 Load load)
{
    // `UnloadResource` lowers the name too, so both reach the same setting and the same entry in
    // the list.
    const std::string name = ToLower(resourceName);
    const std::string id = _settings->GetText(name);
    const auto opened = openedBundles.find(id);
    const bool isOpen = opened != openedBundles.end();
    const std::shared_ptr<Assets> bundle = isOpen ? opened->second.bundle : OpenBundle(id);
    auto found = bundle ? load(*bundle, name) : nullptr;
    // A bundle opened just for this call with `closeBundle` is not counted and is let go of on
    // return. If it was open already, the use counts in spite of `closeBundle`: a count of 1
    // becomes 2 and needs its own release.
    if (found && (isOpen || !closeBundle)) {
        BundleData& data = openedBundles[id];
        data.bundle = bundle;
        ++data.assetsCount;
        if (cleanType == CleanType::ON_EXIT_SCENE) {
            // Listed once for each time it is provided, so that leaving the scene takes back as
            // many uses as were counted.
            toCleanOnExitSceneBundles.push_back(name);
        }
    }
    return found;
}

std::shared_ptr<Sprite> FromBundleProvider::ProvideSprite(std::string_view name, bool closeBundle,
                                                          CleanType cleanType)
{
    return Provide(name, closeBundle, cleanType,
                   [](Assets& bundle, const std::string& path) { return bundle.Load<Sprite>(path); });
}

SceneObject* FromBundleProvider::ProvideTemplate(std::string_view name, CleanType cleanType)
{
    // Never closes at once, because the result is a bare pointer to a template that the bundle
    // owns.
    return Provide(name, false, cleanType,
                   [](Assets& bundle, const std::string& path) { return bundle.LoadTemplate(path); });
}

bool FromBundleProvider::UnloadResource(std::string_view resourceName)
{
    std::string name = ToLower(resourceName);
    // "Hero(Clone)" was lowered to "hero(clone)" and becomes "hero". Without the ending, `find`
    // gives `npos` and the name stays whole.
    name = name.substr(0, name.find("(clone)"));
    auto opened = openedBundles.find(_settings->GetText(name));
    if (opened == openedBundles.end()) {
        return false;
    }
    // What was let go of by hand must not count again when the scene is left.
    if (const auto listed = std::ranges::find(toCleanOnExitSceneBundles, name);
        listed != toCleanOnExitSceneBundles.end()) {
        toCleanOnExitSceneBundles.erase(listed);
    }
    // Dropping the entry lets go of this provider's hold on the bundle, which happens with the
    // last counted use.
    if (--opened.value().assetsCount <= 0) {
        openedBundles.erase(opened);
    }
    return true;
}

void FromBundleProvider::OnExitScene(const ExitSceneEvent&)
{
    // The list is emptied before the loop, since `UnloadResource` erases from it and would
    // otherwise invalidate the iteration.
    for (const std::string& name : std::exchange(toCleanOnExitSceneBundles, {})) {
        UnloadResource(name);
    }
}

} // namespace Velmora
