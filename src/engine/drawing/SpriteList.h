#pragma once

#include <deque>
#include <filesystem>
#include <future>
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

/// Loads the prepared pictures, each with what the list says about it. What a player opens for the first time
/// must not wait for a dozen files, so the pixels of all of them are read one after the other meanwhile.
class SpriteList {
public:
    /// The text of art/sprites.json. A game without pictures of its own has none.
    void ReadSettings(const std::string& json);
    std::shared_ptr<Sprite> Load(const std::filesystem::path& file);
    /// To be called in each frame that is drawn.
    void ReadAhead();

private:
    OrderedMap<SpriteSettings> _settings;
    std::deque<std::weak_ptr<Sprite>> _unread;
    std::shared_ptr<Sprite> _sprite; // held here, so that it never dies on the other thread
    std::future<void> _reading;
};

} // namespace Velmora
