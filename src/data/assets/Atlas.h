#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

/// Gives pictures further names, such as those of the currencies that they show.
class Atlas : public Asset {
public:
    struct SpriteData {
        void Describe(Fields& fields);

        std::string name;
        std::shared_ptr<Sprite> sprite;
    };

    void Describe(Fields& fields) override;
    /// The first one of the name; none for an unknown one.
    std::shared_ptr<Sprite> GetSprite(std::string_view spriteName) const;

    std::vector<SpriteData> spritesData;
};

/// The atlases that are asked before all others, in this order.
class CustomAtlasSettings : public ProjectWideSettings<CustomAtlasSettings> {
public:
    void Describe(Fields& fields) override;

    std::vector<std::shared_ptr<Atlas>> BuildAtlases;
};

} // namespace Velmora
