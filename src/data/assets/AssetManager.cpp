#include "data/assets/AssetManager.h"

#include "engine/Assets.h"
#include "engine/Container.h"
#include "engine/Sprite.h"

namespace Velmora {

void AssetManager::Inject(Container& container)
{
    container.Fill(_assets);
}

std::shared_ptr<Sprite> AssetManager::ProvideSpriteByName(std::string_view name)
{
    return _assets->Load<Sprite>(name);
}

} // namespace Velmora
