/*
 * Checks music, sound effects and mixer levels on short generated sound files, and then that the
 * real content has the sounds the game asks for. Listen moves the audio and the tweens by hand,
 * without scene frames, and keeps a clock of its own. A log listener turns each line about a song
 * being played into an entry with its name, time and volume, and most music tests judge by these
 * entries. The services come from the container of the scene opened in the constructor.
 */
#include "app/Game.h"
#include "engine/sound/Audio.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"
#include "engine/tweens/Tweens.h"
#include "support/EngineTest.h"
#include "support/GameTest.h"
#include "support/SoundFile.h"
#include "ui/audio/AudioInstaller.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/AudioSettings.h"
#include "ui/audio/OstSounds.h"
#include "ui/audio/SceneSounds.h"
#include "ui/shell/SoundService.h"

namespace Velmora::Music {
namespace {

class GameAudioTest : public EngineTest {
protected:
    GameAudioTest()
    {
        // Songs last 10 seconds and the jingle 4, and the times in the tests are built on that.
        // The jingle is not among the songs of the list, so its name in the log means that
        // somebody asked for it.
        for (const char* song : {"a", "b", "c"}) {
            Write(fmt::format("sounds/{}.ogg", song), SoundFile(10));
        }
        Write("sounds/jingle.ogg", SoundFile(4));
        Write("Settings/MusicSettings.jsonc", R"({ "MusicSettings": { "songs": ["a", "b", "c"] } })");
        Write("Settings/SoundSettings.jsonc", R"({ "SoundSettings": { "clips": ["jingle"] } })");
        AddAudioTypes(GetEngine().GetTypes());
        Open(R"({ "AudioInstaller": {} })");
        GetEngine().GetContainer().Fill(music, sounds, mixer);
    }

    /// Frames of nothing but sound.
    void Listen(double seconds)
    {
        constexpr float frame = 1.0f / 60;
        // The millisecond keeps rounding from adding a frame. Listen(1) runs 60 frames: after 59
        // the clock shows about 0.983, still below 0.999, and after 60 about 1.
        for (const double end = time + seconds - 0.001; time < end; time += frame) {
            GetEngine().GetAudio().Update(frame);
            GetEngine().GetTweens().BeginFrame();
            GetEngine().GetTweens().Update(frame);
        }
    }
    // The list runs a, b, c and then a again. Only songs of the list make sense here, since any
    // other name also gives "a".
    static std::string After(const std::string& song) { return song == "a" ? "b" : song == "b" ? "c" : "a"; }
    std::shared_ptr<Sound> Jingle() { return GetEngine().GetAssets().Load<Sound>("jingle"); }

    struct Start {
        std::string song;
        double time;
        float volume;
    };
    std::vector<Start> starts;
    double time = 0;
    IMusicService* music = nullptr;
    ISoundService* sounds = nullptr;
    AudioMixer* mixer = nullptr;

private:
    // Declared last and so destroyed first: the listening ends before the entries and the clock it
    // writes to are gone. The volume is read at the moment of the log line, which shows whether a
    // song began in the middle of a fade.
    Log::Listening _listening{[this](LogLevel, const std::string& line) {
        const std::string head = "#Audio# Playing ";
        if (line.starts_with(head)) {
            starts.push_back({line.substr(head.size()), time, music->Volume()});
        }
    }};
};

TEST_F(GameAudioTest, EachSongBeginsAtFullVolumeWhenTheOneBeforeItIsOver)
{
    music->PlayMusic();
    Listen(45);
    // Starts at about 0, 10, 20, 30 and 40 seconds make five. The first song is not taken for
    // granted; the others are checked against the one before them.
    ASSERT_EQ(starts.size(), 5u);
    EXPECT_EQ(starts[0].volume, 1);
    for (std::size_t i = 1; i < starts.size(); ++i) {
        EXPECT_EQ(starts[i].song, After(starts[i - 1].song));
        // The tolerance is three frames of a sixtieth of a second.
        EXPECT_NEAR(starts[i].time - starts[i - 1].time, 10, 0.05);
        EXPECT_EQ(starts[i].volume, 1);
    }
    EXPECT_EQ(music->Volume(), 1);
}

TEST_F(GameAudioTest, TheListGoesOnAfterASongThatWasThrownIn)
{
    music->PlayMusic();
    Listen(5);
    music->PlayMusicOneShot(Jingle());
    // A null song is ignored and does not displace the jingle that is waiting for the fade to end.
    music->PlayMusicOneShot(nullptr);
    Listen(6);
    // The jingle starts about a second after it was asked for, at 6, and ends near 10, within the
    // 11 seconds heard. The list then goes on with the next song rather than returning to the
    // interrupted one.
    ASSERT_EQ(starts.size(), 3u);
    EXPECT_EQ(starts[1].song, "jingle");
    EXPECT_EQ(starts[2].song, After(starts[0].song));
}

TEST_F(GameAudioTest, ASceneStartsTheListOrASongOfItsOwn)
{
    Open(R"({ "PlayMusic": { "useCustomSong": true, "song": "jingle" } })");
    Frames(1);
    ASSERT_EQ(starts.size(), 1u);
    EXPECT_EQ(starts[0].song, "jingle");
    Open(R"({ "PlayMusic": {} })");
    Frames(1);
    // Two seconds leave room for the jingle to fade out, yet are too short for its 4 seconds to
    // run out, so it is the new scene that brings the change.
    Listen(2);
    ASSERT_EQ(starts.size(), 2u);
    EXPECT_NE(starts[1].song, "jingle");
}

TEST_F(GameAudioTest, AnObjectThrowsItsSoundsIntoASource)
{
    GetEngine().GetTypes().Add<AudioSource>();
    // The path "." means the object itself, so both managers share the one source beside them.
    Open(
        R"({ "name": "Player", "AudioSource": {}, "PlayerAudioManager": { "_audioSource": ".", "_clip": "jingle" },
              "PlayerMultiAudioManager": { "_audioSource": ".", "_clips": ["a", "jingle"] } })");
    const AudioSource& source = Find<AudioSource>("Player");
    auto& one = Find<PlayerAudioManager>("Player");
    auto& several = Find<PlayerMultiAudioManager>("Player");
    one.PlaySound();
    EXPECT_TRUE(source.IsPlaying());
    one.StopSound();
    EXPECT_FALSE(source.IsPlaying());
    several.PlaySelectedSound(1);
    EXPECT_TRUE(source.IsPlaying());
    several.StopSelectedSound();
    EXPECT_FALSE(source.IsPlaying());
    // Indices count from 0, so with two clips 2 is the first that does not exist. It is reported
    // in the log.
    several.PlaySelectedSound(2);
    EXPECT_EQ(TakeLog(), "Player has no sound 2\n");
}

TEST_F(GameAudioTest, StartedAgainThereIsStillOneList)
{
    music->PlayMusic();
    Listen(8.5);
    music->PlayMusic();
    Listen(0.3);
    music->PlayMusic();
    Listen(10);
    // The clock stands at 18.8 seconds, with repeated calls at 8.5 and 8.8. A second list running
    // beside the first would have added starts of its own.
    EXPECT_EQ(starts.size(), 2u);
}

TEST_F(GameAudioTest, APauseHoldsSongAndFadeAndAStopEndsThem)
{
    music->PlayMusic();
    Listen(5);
    music->PlayMusicOneShot(Jingle());
    Listen(0.5);
    music->PauseMusic();
    const float volume = music->Volume();
    // Half a second into the fade the volume is near one half, so the whole fade takes about a
    // second. The pause has to freeze it there, and the jingle may not start.
    EXPECT_NEAR(volume, 0.5f, 0.05f);
    Listen(60);
    EXPECT_EQ(music->Volume(), volume);
    EXPECT_EQ(starts.size(), 1u);
    music->ResumeMusic();
    // The remaining half of the fade fits into 0.6 seconds, after which the jingle starts.
    Listen(0.6);
    EXPECT_EQ(starts.size(), 2u);
    music->StopMusic();
    // Resuming after a stop must not bring anything back, neither the jingle nor the list.
    music->ResumeMusic();
    Listen(60);
    EXPECT_EQ(starts.size(), 2u);
    music->PlayMusic();
    // The song after a stop begins at full volume, with nothing left of an earlier fade.
    EXPECT_EQ(starts.back().volume, 1);
}

TEST_F(GameAudioTest, AMuteLastsThroughFadesAndStarts)
{
    const auto heard = [this](const char* parameter) {
        return fmt::format("{:.1f}", *mixer->Get(parameter));
    };
    music->SetVolume(0.5f);
    // The expected levels fit 20 * ln(volume + 0.001): 0.5 gives -13.8, silence gives -138.2, and
    // 1 gives 0.02, shown as 0.0.
    EXPECT_EQ(heard("MusicVolume"), "-13.8");
    music->SetMuted(true);
    music->PlayMusic();
    // The second call comes while a song is already playing. For three seconds the level is read
    // every tenth, so that a fade or a start that lifted the mute even briefly would be caught.
    music->PlayMusic();
    for (int i = 0; i < 30; ++i) {
        Listen(0.1);
        ASSERT_EQ(heard("MusicVolume"), "-138.2");
    }
    EXPECT_FALSE(sounds->IsMuted());
    EXPECT_EQ(heard("EffectsVolume"), "0.0");
    sounds->SetSoundsVolume(0.5f);
    EXPECT_EQ(heard("EffectsVolume"), "-13.8");
    EXPECT_EQ(sounds->Volume(), 1) << "it is heard so, not set so";
    EXPECT_FLOAT_EQ(ConvertAttenuationToVolume(-0.3f), 0.25f);

    // The level is raised behind the back of the service, so the silence found below must have
    // been set again by the new scene.
    mixer->Set("MusicVolume", 0);
    auto& next = Open(R"({ "AudioInstaller": {} })").GetContainer().Get<IMusicService>();
    EXPECT_TRUE(next.IsMuted());
    EXPECT_EQ(heard("MusicVolume"), "-138.2");
    // The level returns to 0.0 and not to -13.8: the mute was carried over to the new service, the
    // volume of 0.5 was not.
    next.SetMuted(false);
    EXPECT_EQ(heard("MusicVolume"), "0.0");
}

TEST_F(GameAudioTest, AnUnknownSoundIsNamedInTheLog)
{
    sounds->PlaySound("jingle");
    EXPECT_EQ(TakeLog(), "");
    // The default click asks for pressButton, which the settings of this fixture do not list.
    GetEngine().GetContainer().Make<UI::SoundService>()->PlayDefaultClick();
    EXPECT_EQ(
        TakeLog(),
        "#Audio# No audio clip with name pressButton found in sound settings. Ignoring play operation.\n");
}

TEST_F(GameAudioTest, TheBuildingSoundsAsBeforeAfterAMenuAndAfterARestart)
{
    mixer->Set("SceneVolume", -6);
    const auto useCases = GetEngine().GetContainer().Make<AudioMixerUseCases>();
    // Restoring before anything was muted must leave the -6 alone. The second of the two mutes
    // must not take -80 for the level to return to.
    useCases->RestoreSceneAudio();
    useCases->MuteSceneAudio();
    useCases->MuteSceneAudio();
    EXPECT_EQ(mixer->Get("SceneVolume"), -80);
    useCases->RestoreSceneAudio();
    EXPECT_EQ(mixer->Get("SceneVolume"), -6);
    useCases->MuteSceneAudio();
    // Disposing while muted gives the level back, because the mixer outlives the use cases.
    useCases->Dispose();
    EXPECT_EQ(mixer->Get("SceneVolume"), -6);
}

class GameSoundsTest : public GameTest {};

TEST_F(GameSoundsTest, EverySoundThatTheGameAsksForIsThere)
{
    // Only the assets are needed, so an engine is made without starting the game.
    const std::unique_ptr<Engine> content = MakeEngine(line);
    const auto settings = content->GetAssets().Load<SoundSettings>("Settings/SoundSettings");
    ASSERT_TRUE(settings);
    std::set<std::string> names;
    for (const std::shared_ptr<Sound>& clip : settings->clips) {
        // A null clip stops the test here, before its name is read.
        ASSERT_TRUE(clip);
        names.insert(clip->name);
    }
    using S = OstSounds;
    // The list is kept by hand: a constant added to OstSounds is checked only once it is entered
    // here too. The last name is the one that the default click asks for.
    for (const char* name : {S::BlueprintsExplosion,
                             S::BlueprintsUpdate,
                             S::OpenMenu,
                             S::CloseMenu,
                             S::UseCrane,
                             S::OpenBox,
                             S::UseWheelbarrow,
                             S::ToolboxCreated,
                             S::ToolboxOpening,
                             S::GetReward,
                             S::WorkerLevelWorking_3,
                             S::WorkerLevelWorking_1_2,
                             S::WorkerLevelWorking_4,
                             S::WorkerLevelWorking_5,
                             S::WorkerLevelWorking_6_7_8,
                             S::ShowCard,
                             S::UseTimeSkip,
                             S::Merge,
                             S::SpinningWheel,
                             S::CheckpointDestroyed,
                             S::FixedElevator,
                             S::CleanFx,
                             S::EndLevelCelebration,
                             S::ObstacleDestroyed,
                             S::OpenChestSummary,
                             S::WhirlMerge,
                             S::CardLevelUp,
                             S::EvolutionStinger,
                             "pressButton"}) {
        EXPECT_TRUE(names.contains(name)) << name;
    }
}

} // namespace
} // namespace Velmora::Music
