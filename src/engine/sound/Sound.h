#pragma once

#include <memory>
#include <string>

#include "engine/files/Asset.h"

struct Mix_Chunk;

namespace Velmora {

/// A sound to play. Its length is known at once; the sound itself is read when it is first heard.
class Sound : public Asset {
public:
    /// From an Ogg Vorbis file. Throws when there is none.
    explicit Sound(const std::string& file);
    ~Sound() override;

    /// In seconds.
    float Length() const { return _length; }

private:
    friend class AudioDevice;
    std::string _file;
    float _length;
    mutable std::shared_ptr<Mix_Chunk> _samples;
    mutable bool _isBroken = false;
};

} // namespace Velmora
