/*
 * Loads sprites with their listed settings and has their pixels decoded ahead of need, one sprite
 * at a time on another thread. Load looks the settings up at once, so ReadSettings has to come
 * before it, and queues a weak reference. ReadAhead, called frame by frame, starts the next job
 * only when the last has ended.
 */
#include "engine/drawing/SpriteList.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/drawing/Sprite.h"
#include "engine/files/Json.h"

namespace Velmora {
namespace {

constexpr int largestReadAhead = 1080;

} // namespace

void SpriteList::ReadSettings(const std::string& json)
{
    ReadJson(json, _settings);
}

void SpriteList::ReadAhead()
{
    if (_reading.valid() && _reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        return;
    }
    // Remembers that a sprite was just read, so that the trim below runs once when the queue runs
    // dry, not in each frame after.
    const bool hasRead = std::exchange(_sprite, nullptr) != nullptr;
    // Sprites that died while they waited lock to null and are passed over.
    while (!_sprite && !_unread.empty()) {
        _sprite = _unread.front().lock();
        _unread.pop_front();
    }
    if (_sprite) {
        _reading = std::async(std::launch::async, [&sprite = *_sprite] { sprite.GetPixels(); });
    } else if (hasRead) {
        _reading = std::async(std::launch::async, [] { malloc_trim(0); }); // reading takes twice the room
    }
}

std::shared_ptr<Sprite> SpriteList::Load(const std::filesystem::path& file)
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
    // Larger ones are scenery, which is seen from the start or changes behind a curtain.
    if (std::max(sprite->Size().x, sprite->Size().y) <= largestReadAhead) {
        _unread.push_back(sprite);
    }
    return sprite;
}

} // namespace Velmora
