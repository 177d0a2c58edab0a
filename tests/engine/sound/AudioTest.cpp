/*
 * Checks sounds, mixer, voices and audio devices by feeding time in steps of a sixtieth of a
 * second and asking what still plays. Most tests use a silent output, where a sound of one second
 * lasts exactly 60 updates, so they look after 59 and again after one more. The device tests
 * choose SDL's driver through the environment and count log lines, since a missing or lost device
 * must not change how long sounds play.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Audio.h"
#include "engine/sound/AudioDeviceInternal.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Voice.h"
#include "support/EngineTest.h"
#include "support/SoundFile.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

class AudioTest : public testing::Test {
    // Holds the process id, so test programs running at the same time do not write the same file.
    // It must be declared before the sounds, whose initialisers write to it.
    const std::string _file = testing::TempDir() + "velmora-sound-" + std::to_string(getpid()) + ".ogg";

protected:
    ~AudioTest() override { std::filesystem::remove(_file); }

    std::shared_ptr<Sound> MakeSound(const std::string& bytes)
    {
        // The stream is a temporary and closes at the end of this statement, so the bytes are on
        // disk before the sound reads them. Each call overwrites the file of the one before.
        std::ofstream(_file, std::ios::binary) << bytes;
        return std::make_shared<Sound>(_file);
    }
    void Frames(Audio& played, int count)
    {
        for (int i = 0; i < count; ++i) {
            played.Update(1.0f / 60);
        }
    }

    Audio audio{Audio::Output::Silence};
    std::shared_ptr<Sound> second = MakeSound(SoundFile(1));
    std::shared_ptr<Sound> half = MakeSound(SoundFile(0.5));
    int lines = 0;

private:
    // Declared last: the counter it changes must already exist, and what is logged while the
    // members above are made does not count.
    Log::Listening _listening{[this](LogLevel, const std::string&) { ++lines; }};
};

TEST_F(AudioTest, ASoundKnowsItsLengthFromItsFile)
{
    EXPECT_FLOAT_EQ(second->Length(), 1);
    EXPECT_FLOAT_EQ(half->Length(), 0.5f);
    EXPECT_THROW(MakeSound(""), std::runtime_error);
    EXPECT_THROW(MakeSound(std::string(100, 'x')), std::runtime_error);
}

TEST_F(AudioTest, NotesTakeTurnsAndBeginAnewAfterARestButNeverTheFirstTwice)
{
    const TemporaryFolder folder;
    // The three lengths differ so that a note can be recognised by its length alone.
    for (const auto& [file, seconds] : {std::pair("coin.ogg", 1), {"coin.1.ogg", 2}, {"coin.2.ogg", 3}}) {
        std::ofstream(folder.Path() / file, std::ios::binary) << SoundFile(seconds);
    }
    Sound coin((folder.Path() / "coin.ogg").string());
    // Two plays at time 0 get the same note, then the turns go on with 2 and 3. At 10 the rest
    // starts the row anew. At 20 there was a rest as well, but the first note was the last one
    // played, so the second follows. At 30 the row may begin anew.
    const std::pair<double, float> plays[] = {{0, 1},  {0, 1},  {0.1, 2}, {0.2, 3},
                                              {10, 1}, {20, 2}, {30, 1},  {30.1, 2}};
    for (const auto& [time, length] : plays) {
        const std::shared_ptr<Sound> note = coin.TakeNote(time);
        // A null note means the sound itself, which is the first of its row. A sound without
        // numbered files gives null as well.
        EXPECT_EQ(note ? note->Length() : coin.Length(), length) << time;
    }
    EXPECT_EQ(second->TakeNote(0), nullptr);
}

TEST_F(AudioTest, EachGroupHasAVolumeInDecibels)
{
    AudioMixer& mixer = audio.Mixer();
    for (const char* name : {"MusicVolume", "EffectsVolume", "SceneVolume"}) {
        EXPECT_EQ(mixer.Get(name), 0.0f);
        EXPECT_TRUE(mixer.Set(name, -20));
        EXPECT_EQ(mixer.Get(name), -20.0f);
    }
    // -20 decibels are a factor of 10^(-20/20) = 0.1. The scene group is multiplied by the effects
    // group, 0.1 * 0.1 = 0.01, and with -80 for the scene it is 0.0001 * 0.1.
    EXPECT_FLOAT_EQ(mixer.Gain(AudioGroup::Effects), 0.1f);
    EXPECT_FLOAT_EQ(mixer.Gain(AudioGroup::Scene), 0.01f) << "its sounds are effects, too";
    EXPECT_TRUE(mixer.Set("SceneVolume", -80));
    EXPECT_FLOAT_EQ(mixer.Gain(AudioGroup::Scene), 0.00001f);
    EXPECT_FLOAT_EQ(mixer.Gain(AudioGroup::Music), 0.1f);
    // Names must match completely, with their case. An unknown one gives no value, which differs
    // from a volume of 0.
    for (const char* name : {"", "Volume", "Scene", "SceneVolumes", "sceneVolume"}) {
        EXPECT_FALSE(mixer.Set(name, -20)) << name;
        EXPECT_FALSE(mixer.Get(name)) << name;
    }
    EXPECT_FALSE(mixer.Set("SceneVolume", NAN));
}

TEST_F(AudioTest, AClipPlaysForItsLengthAndAnewWhenPlayedAgain)
{
    Voice voice(audio, AudioGroup::Effects);
    voice.Play();
    EXPECT_FALSE(voice.IsPlaying()) << "without a clip";
    voice.clip = second;
    voice.Play();
    Frames(audio, 59);
    EXPECT_TRUE(voice.IsPlaying());
    // Starts from the beginning. Had it gone on instead, the clip would have ended one frame
    // later, not 60.
    voice.Play();
    Frames(audio, 59);
    EXPECT_TRUE(voice.IsPlaying());
    Frames(audio, 1);
    EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(AudioTest, ALoopPlaysUntilItIsStopped)
{
    Voice voice(audio, AudioGroup::Effects);
    voice.clip = half;
    voice.isLooping = true;
    voice.Play();
    // One huge step passes the end of the half second many times over, and the loop must survive
    // it.
    audio.Update(100000);
    EXPECT_TRUE(voice.IsPlaying());
    voice.Stop();
    EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(AudioTest, APausedVoiceKeepsItsPlace)
{
    Voice voice(audio, AudioGroup::Effects);
    voice.clip = second;
    voice.Play();
    Frames(audio, 30);
    voice.Pause();
    EXPECT_FALSE(voice.IsPlaying());
    // Far longer than the sound, yet none of it counts: 30 frames before the pause and 30 after it
    // make up the second.
    Frames(audio, 600);
    voice.Resume();
    Frames(audio, 29);
    EXPECT_TRUE(voice.IsPlaying());
    Frames(audio, 1);
    EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(AudioTest, OneShotsPlayBesideTheClip)
{
    Voice voice(audio, AudioGroup::Effects);
    voice.clip = half;
    voice.Play();
    // The clip ends after 30 frames, so from then on the one-shot alone keeps the voice playing. A
    // null sound is ignored, and Stop ends one-shots too.
    voice.PlayOneShot(second);
    voice.PlayOneShot(nullptr);
    Frames(audio, 59);
    EXPECT_TRUE(voice.IsPlaying());
    Frames(audio, 1);
    EXPECT_FALSE(voice.IsPlaying());
    voice.PlayOneShot(second);
    voice.Stop();
    EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(AudioTest, VoicesAndTheirAudioMayGoInAnyOrder)
{
    auto other = std::make_unique<Audio>(Audio::Output::Silence);
    Voice voice(*other, AudioGroup::Music);
    {
        Voice brief(*other, AudioGroup::Music);
        // This voice goes while its sound still plays, and the update below must cope with that.
        brief.PlayOneShot(second);
    }
    voice.PlayOneShot(second);
    other->Update(0.1f);
    // The other order: the voice outlives its audio. Its calls must then do nothing, and it plays
    // nothing.
    other = nullptr;
    voice.Pause();
    voice.Stop();
    voice.PlayOneShot(second);
    EXPECT_FALSE(voice.IsPlaying());
}

using AudioSourceTest = EngineTest;

TEST_F(AudioSourceTest, PlaysAsLongAsItsObjectIsOn)
{
    Write("sounds/half.ogg", SoundFile(0.5));
    AddTypes<AudioSource>();
    Scene& scene = Open(
        R"({ "name": "Bell", "AudioSource": { "clip": "half", "group": "Effects", "playsAtOnce": true } })");
    SceneObject& bell = *scene.Find("Bell");
    AudioSource& source = *bell.Get<AudioSource>();
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(source.group, AudioGroup::Effects);
    Seconds(0.6);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    GetEngine().Pause();
    // A full second passes while the engine is paused, twice the length of the sound, which must
    // still be playing afterwards.
    Frames(60);
    GetEngine().Resume();
    EXPECT_TRUE(source.IsPlaying());
    bell.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

/// The devices that SDL is told to use, and how many lines the log gets.
struct DeviceCase {
    const char* driver;
    bool isLost;
    int lines;
};

class AudioDeviceTest : public AudioTest, public testing::WithParamInterface<DeviceCase> {};

TEST_P(AudioDeviceTest, WhateverTheDeviceDoesOneLineIsLoggedAndTimeRunsOn)
{
    setenv("SDL_AUDIODRIVER", GetParam().driver, 1);
    Audio heard(Audio::Output::Device);
    // The variable is needed only while the device is opened, and is removed so that it does not
    // reach other tests.
    unsetenv("SDL_AUDIODRIVER");
    Voice voice(heard, AudioGroup::Effects);
    if (GetParam().isLost) {
        heard.LoseDevice();
    }
    Frames(heard, 1);
    voice.clip = second;
    voice.Play();
    heard.SetPaused(true);
    heard.SetPaused(false);
    Frames(heard, 59);
    EXPECT_TRUE(voice.IsPlaying());
    Frames(heard, 1);
    EXPECT_FALSE(voice.IsPlaying());
    // Plays the clip once more to show that a sound that cannot be heard is not logged a second
    // time.
    voice.Play();
    EXPECT_EQ(lines, GetParam().lines);
}

TEST_F(AudioTest, ADeviceThatComesBackIsFoundAndPlaysOn)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Audio heard(Audio::Output::Device);
    Voice voice(heard, AudioGroup::Effects);
    voice.clip = std::make_shared<Sound>(VELMORA_ASSETS "/sounds/cleanFx.ogg");
    voice.isLooping = true;
    voice.Play();
    heard.LoseDevice();
    Frames(heard, 60);
    // SDL_mixer returns 0 here while no device is open. A second after the loss it has not been
    // opened again.
    EXPECT_EQ(Mix_QuerySpec(nullptr, nullptr, nullptr), 0) << "nothing is open";
    Frames(heard, 600);
    // With -1 SDL_mixer counts all channels that play: the loop goes on by itself, on a single
    // channel.
    EXPECT_EQ(Mix_Playing(-1), 1);
    // Comes this late because the device is opened again during the frames above, which needs the
    // driver's name too.
    unsetenv("SDL_AUDIODRIVER");
    EXPECT_EQ(lines, 2) << "when it went and when it came";
}

TEST_F(AudioTest, AnEffectThatStartsSeveralTimesInAFrameIsHeardOnce)
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    AudioDevice device;
    unsetenv("SDL_AUDIODRIVER");
    const Sound effect(VELMORA_ASSETS "/sounds/cleanFx.ogg");
    for (int frame = 0; frame < 2; ++frame) {
        EXPECT_NE(device.Start(effect, false, 1), 0);
        // A second start in the same frame gives 0, no channel. BeginFrame forgets what was
        // started, so the next round may play it again.
        EXPECT_EQ(device.Start(effect, false, 1), 0);
        device.BeginFrame();
    }
}

// One line each: for the driver that does not exist, for the device lost before playing, and for
// the sound.
INSTANTIATE_TEST_SUITE_P(Devices, AudioDeviceTest,
                         testing::Values(DeviceCase{"missing", false, 1}, DeviceCase{"dummy", true, 1},
                                         // The sound itself is broken here, which is told once, too.
                                         DeviceCase{"dummy", false, 1}));

} // namespace
} // namespace Velmora
