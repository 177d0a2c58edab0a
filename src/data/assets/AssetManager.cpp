/*
 * Turns names into pictures and templates. `Inject` gathers the atlases once, and the lookups
 * depend on that list, so it must run first. A lookup falls through from one source to the next
 * until something is found. Only the bundles count what they hand out, so `UnloadResource`
 * concerns them alone.
 */
#include "data/assets/AssetManager.h"

#include "data/assets/Atlas.h"
#include "data/assets/FromBundleProvider.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"

namespace Velmora {

void AssetManager::Inject(Container& container)
{
    container.Fill(_assets);
    container.FillOptional(_bundles);
    if (const auto settings = CustomAtlasSettings::GetSettings(*_assets)) {
        _atlases = settings->BuildAtlases;
    }
    _spriteAtlas = _assets->Load<Atlas>("SpriteAtlas");
    if (_spriteAtlas) {
        // Goes behind the atlases of the settings, so a name that both have is answered by theirs:
        // A and B become A, B, `SpriteAtlas`.
        _atlases.push_back(_spriteAtlas);
    } else {
        Log::Error("#AssetManager# Atlas is not created!");
    }
}

std::shared_ptr<Sprite> AssetManager::ProvideSpriteFromAtlasByName(std::string_view name) const
{
    if (!_spriteAtlas) {
        Log::Error("#AssetManager# Atlas is not created!");
        return nullptr;
    }
    return _spriteAtlas->GetSprite(name);
}

std::shared_ptr<Sprite> AssetManager::FindInAtlases(std::string_view name) const
{
    for (const std::shared_ptr<Atlas>& atlas : _atlases) {
        // An entry without a picture counts as a miss, and the next atlas is asked.
        if (auto sprite = atlas->GetSprite(name)) {
            return sprite;
        }
    }
    return nullptr;
}

std::shared_ptr<Sprite> AssetManager::ProvideSprite(std::string_view name, bool closeBundle,
                                                    CleanType cleanType)
{
    if (auto fetched = _bundles ? _bundles->ProvideSprite(name, closeBundle, cleanType) : nullptr) {
        return fetched;
    }
    const auto sprite = FindInAtlases(name);
    return sprite ? sprite : _assets->Load<Sprite>(name);
}

SceneObject* AssetManager::ProvideTemplate(std::string_view name, CleanType cleanType)
{
    if (SceneObject* fetched = _bundles ? _bundles->ProvideTemplate(name, cleanType) : nullptr) {
        return fetched;
    }
    // A template from a bundle has been returned before this test, so a picture hides only the
    // templates that the game ships.
    return FindInAtlases(name) ? nullptr : _assets->LoadTemplate(name);
}

bool AssetManager::UnloadResource(std::string_view name)
{
    return _bundles && _bundles->UnloadResource(name);
}

} // namespace Velmora
