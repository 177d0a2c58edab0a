#pragma once

namespace Velmora {
class AudioMixer;
class Container;
class StoredSettings;
} // namespace Velmora

namespace Velmora::Music {

/// A volume that the player can mute: the device remembers that, and the mixer lets it be heard.
class VolumeChannel {
public:
    /// The name of both the stored value and the mixer's parameter.
    explicit VolumeChannel(const char* attribute) : _attribute(attribute) {}
    void Inject(Container& container);

    /// As the player left it.
    void Restore() { SetVolume(SavedVolume()); }
    bool IsMuted() const { return SavedVolume() <= 0; }
    void SetMuted(bool isMuted);
    float Volume() const { return _volume; }
    void SetVolume(float volume);

private:
    float SavedVolume() const;

    const char* _attribute;
    AudioMixer* _mixer = nullptr;
    StoredSettings* _storedSettings = nullptr;
    float _volume = 1;
};

} // namespace Velmora::Music
