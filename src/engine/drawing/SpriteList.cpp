#include "engine/drawing/SpriteList.h"

#include "engine/drawing/Sprite.h"
#include "engine/files/Json.h"

namespace Velmora {

SpriteList::SpriteList(const std::string& json)
{
    if (!json.empty()) {
        ReadJson(json, _settings);
    }
}

std::shared_ptr<Sprite> SpriteList::Load(const std::filesystem::path& file) const
{
    auto sprite = std::make_shared<Sprite>(file.string());
    const auto found = _settings.find(file.stem().string());
    if (found != _settings.end()) {
        const SpriteSettings& settings = found->second;
        if (settings.border.size() == 4) {
            sprite->border = {settings.border[0], settings.border[1], settings.border[2], settings.border[3]};
        }
        sprite->pivot = settings.pivot;
        sprite->pixelsPerUnit = settings.pixelsPerUnit;
    }
    return sprite;
}

} // namespace Velmora
