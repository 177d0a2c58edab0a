/*
 * Plays a list of songs in a loop, with one sequence slot deciding what happens next. PlayMusic
 * picks a song and hands it to PlayMusicOneShot, which starts it directly or first fades out the
 * present one. Play then puts a callback into the same slot that calls PlayMusic again, which
 * closes the loop.
 */
#include "ui/audio/MusicService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/sound/Sound.h"
#include "engine/tweens/Tweens.h"
#include "ui/audio/AudioSettings.h"

namespace Velmora::Music {
namespace {

constexpr float fadeDuration = 1;

} // namespace

void MusicService::Inject(Container& container)
{
    container.Fill(_tweens);
    _channel.Inject(container);
    _player.Connect(container.Get<Audio>());
    _player.group = AudioGroup::Music;
    _songs = container.Get<MusicSettings>().songs;
    // Empty entries go before the index is drawn, so that it counts real songs only.
    std::erase(_songs, nullptr);
    _songIndex = container.Get<Random>().Range(0, static_cast<int>(_songs.size()));
}

void MusicService::PlayMusic()
{
    if (!_songs.empty()) {
        // The index advances before it is used: with three songs and a drawn index of 2, the first
        // to play is 0.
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
        // An interrupted fade can leave the volume low, so a start from silence resets it.
        SetVolume(1);
        Play(song);
        return;
    }
    Log::Info("#Audio# Music is already playing. Crossfading to play {}", song->name);
    // Renewing the slot also drops the callback that was waiting to start the list's next song.
    // The lambda holds its own shared_ptr, which keeps the song alive through the fade.
    _next.Renew(*_tweens, Previous::Kill).Append(FadeTo(0)).AppendCallback({this, [this, song] {
                                                                                Play(song);
                                                                            }});
}

// A song of 180 seconds calls PlayMusic at 179; one of half a second calls it at 0, not at -0.5.
void MusicService::Play(const std::shared_ptr<Sound>& song)
{
    Log::Info("#Audio# Playing {}", song->name);
    _player.clip = song;
    _player.Play();
    // The next song asks for its turn a fade before this one ends, so that it begins right at the end.
    _next.Renew(*_tweens, Previous::Kill)
        .Append(FadeTo(1))
        .InsertCallback(std::max(0.0f, song->Length() - fadeDuration), {this, [this] { PlayMusic(); }});
}

Tween MusicService::FadeTo(float volume)
{
    return TweenTo(*this, &MusicService::Volume, &MusicService::SetVolume, volume, fadeDuration)
        .Ease(EasingKind::Linear);
}

void MusicService::PauseMusic()
{
    _player.Pause();
    // The sequence has to halt with the player, or its callback would come too early in the song.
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
    // Otherwise the waiting callback would start another song after the stop.
    _next->Kill();
}

} // namespace Velmora::Music
