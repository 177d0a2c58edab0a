#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/files/OrderedMap.h"

namespace Velmora {

class Sprite;

/// What the list of pictures says about one, beside how it is prepared.
struct SpriteSettings {
    /// Left, bottom, right, top.
    std::vector<float> border;
    Vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;

    void Describe(Fields& fields)
    {
        fields("border", border)("pivot", pivot)("pixelsPerUnit", pixelsPerUnit);
    }
};

/// Loads the prepared pictures, each with what the list says about it.
class SpriteList {
public:
    /// The text of art/sprites.json; empty for a game without pictures of its own.
    explicit SpriteList(const std::string& json);
    std::shared_ptr<Sprite> Load(const std::filesystem::path& file) const;

private:
    OrderedMap<SpriteSettings> _settings;
};

} // namespace Velmora
