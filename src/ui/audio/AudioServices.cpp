#include <algorithm>
#include <cmath>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/Voice.h"
#include "engine/tweens/Tweens.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "ui/audio/AudioInstaller.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/AudioSettings.h"

namespace Velmora::Music {
namespace {

/// In decibels. The natural logarithm makes half the volume sound like half of it.
float Attenuation(float volume)
{
    return 20 * std::log(std::lerp(0.001f, 1.0f, std::clamp(volume, 0.0f, 1.0f)));
}

/// A volume that the player can mute: the device remembers that, and the mixer lets it be heard.
class VolumeChannel {
public:
    /// The name of both the stored value and the mixer's parameter.
    explicit VolumeChannel(const char* attribute) : _attribute(attribute) {}
    void Inject(Container& container) { container.Fill(_mixer, _storedSettings); }

    /// As the player left it.
    void Restore() { SetVolume(SavedVolume()); }
    bool IsMuted() const { return SavedVolume() <= 0; }
    void SetMuted(bool isMuted);
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    void LetHear(float volume) { _mixer->Set(_attribute, Attenuation(volume)); }

private:
    float SavedVolume() const { return _storedSettings->GetFloat(_attribute, 1); }

    const char* _attribute;
    AudioMixer* _mixer = nullptr;
    StoredSettings* _storedSettings = nullptr;
    float _volume = 1;
};

void VolumeChannel::SetMuted(bool isMuted)
{
    const float volume = isMuted ? 0 : 1;
    _storedSettings->SetFloat(_attribute, volume);
    SetVolume(volume);
}

void VolumeChannel::SetVolume(float volume)
{
    _volume = IsMuted() ? 0 : volume;
    LetHear(_volume);
}

/// Something to hear, as loud as the player wants it.
template <class Service>
class AudibleService : public Service, public IInitializable {
public:
    void Initialize() override { _channel.Restore(); }

    bool IsMuted() const override { return _channel.IsMuted(); }
    void SetMuted(bool isMuted) override { _channel.SetMuted(isMuted); }
    float Volume() const override { return _channel.Volume(); }
    void SetVolume(float volume) override { _channel.SetVolume(volume); }

protected:
    AudibleService(const char* volumeAttribute, AudioGroup group) : _channel(volumeAttribute)
    {
        _player.group = group;
    }
    void Inject(Container& container)
    {
        _channel.Inject(container);
        _player.Connect(container.Get<Audio>());
    }

    VolumeChannel _channel;
    Voice _player;
};

// ---- songs

constexpr float fadeDuration = 1;

/// Plays the list of songs round and round. Each begins when the one before it has rung out; only a song that
/// is thrown in fades the present one out.
class MusicService : public Tracked, public AudibleService<IMusicService> {
public:
    MusicService() : AudibleService("MusicVolume", AudioGroup::Music) {}
    void Inject(Container& container);
    void PlayMusic() override;
    void PlayMusicOneShot(const std::shared_ptr<Sound>& song) override;
    void PauseMusic() override;
    void ResumeMusic() override;
    void StopMusic() override;

private:
    void Play(const std::shared_ptr<Sound>& song);
    Tween FadeTo(float volume);

    Tweens* _tweens = nullptr;
    std::vector<std::shared_ptr<Sound>> _songs;
    int _songIndex = 0;
    /// What comes next: the song that a fade makes way for, or the one after the present song.
    SequenceSlot _next;
};

void MusicService::Inject(Container& container)
{
    container.Fill(_tweens);
    AudibleService::Inject(container);
    _songs = container.Get<MusicSettings>().songs;
    std::erase(_songs, nullptr);
    _songIndex = container.Get<Random>().Range(0, static_cast<int>(_songs.size()));
}

void MusicService::PlayMusic()
{
    if (!_songs.empty()) {
        _songIndex = (_songIndex + 1) % static_cast<int>(_songs.size());
        PlayMusicOneShot(_songs[static_cast<std::size_t>(_songIndex)]);
    }
}

void MusicService::PlayMusicOneShot(const std::shared_ptr<Sound>& song)
{
    if (!song) {
        return;
    }
    if (!_player.IsPlaying()) {
        SetVolume(1);
        Play(song);
        return;
    }
    Log::Info("#Audio# Music is already playing. Crossfading to play {}", song->name);
    _next.Renew(*_tweens, Previous::Kill).Append(FadeTo(0)).AppendCallback({this, [this, song] {
                                                                                Play(song);
                                                                            }});
}

void MusicService::Play(const std::shared_ptr<Sound>& song)
{
    Log::Info("#Audio# Playing {}", song->name);
    _player.clip = song;
    _player.Play();
    const auto playNext = [this] {
        _player.Stop();
        PlayMusic();
    };
    _next.Renew(*_tweens, Previous::Kill).Append(FadeTo(1)).InsertCallback(song->Length(), {this, playNext});
}

Tween MusicService::FadeTo(float volume)
{
    return TweenTo(*this, &MusicService::Volume, &MusicService::SetVolume, volume, fadeDuration)
        .Ease(EasingKind::Linear);
}

void MusicService::PauseMusic()
{
    _player.Pause();
    _next->Pause();
}

void MusicService::ResumeMusic()
{
    _player.Resume();
    _next->Resume();
}

void MusicService::StopMusic()
{
    _player.Stop();
    _next->Kill();
}

// ---- effects

/// Plays each effect once, beside all others.
class SoundService : public AudibleService<ISoundService> {
public:
    SoundService() : AudibleService("EffectsVolume", AudioGroup::Effects) {}
    void Inject(Container& container);
    void PlaySound(std::string_view soundName) override;
    void SetSoundsVolume(float volume) override { _channel.LetHear(volume); }

private:
    std::vector<std::shared_ptr<Sound>> _clips;
};

void SoundService::Inject(Container& container)
{
    AudibleService::Inject(container);
    _clips = container.Get<SoundSettings>().clips;
    std::erase(_clips, nullptr);
}

void SoundService::PlaySound(std::string_view soundName)
{
    const auto clip = std::find_if(_clips.begin(), _clips.end(), [&](const std::shared_ptr<Sound>& sound) {
        return sound->name == soundName;
    });
    if (clip == _clips.end()) {
        Log::Error("#Audio# No audio clip with name {} found in sound settings. Ignoring play operation.",
                   soundName);
        return;
    }
    _player.PlayOneShot(*clip);
}

/// Binds music and effects for the whole game.
class AudioInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields("_musicSettings", _musicSettings)("_soundSettings", _soundSettings);
    }
    void InstallBindings(Container& container) override
    {
        BindSettings(container, _musicSettings);
        BindSettings(container, _soundSettings);
        // At once: whoever muted the game wants silence from the first click on.
        container.SingleAtOnce<MusicService, IMusicService>();
        container.SingleAtOnce<SoundService, ISoundService>();
    }

private:
    std::shared_ptr<MusicSettings> _musicSettings;
    std::shared_ptr<SoundSettings> _soundSettings;
};

} // namespace

void AddAudioTypes(Types& types)
{
    types.Add<AudioInstaller, MusicSettings, SoundSettings>();
    AddSceneSoundTypes(types);
}

} // namespace Velmora::Music
