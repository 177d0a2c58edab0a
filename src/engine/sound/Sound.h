#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/files/Asset.h"

struct Mix_Chunk;

namespace Velmora {

/// A sound to play. Its length is known at once; the sound itself is read when it is first heard. What is
/// heard many times in a row may have further notes, in files beside its own: coin.ogg, coin.1.ogg and so on.
class Sound : public Asset {
public:
    /// From an Ogg Vorbis file. Throws when there is none.
    explicit Sound(const std::string& file);
    ~Sound() override;

    /// In seconds.
    float Length() const { return _length; }
    /// Whose turn it is among its notes at this time, in seconds: the next one's each time, and the first
    /// one's again after a rest. None when it is the sound itself.
    std::shared_ptr<Sound> TakeNote(double time);

private:
    friend class AudioDevice;
    std::string _file;
    float _length;
    std::vector<std::shared_ptr<Sound>> _notes;
    std::size_t _turn = 0;
    double _lastTime = -10; // before the first frame
    mutable std::shared_ptr<Mix_Chunk> _samples;
    mutable bool _isBroken = false;
};

} // namespace Velmora
