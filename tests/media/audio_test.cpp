#include <thread>

#include "assets/loading/asset_manager.h"
#include "audible_test.h"
#include "engine/canvas/button.h"
#include "engine/canvas/slider.h"
#include "engine/store/settings_store.h"
#include "media/audio/audio_parameter_tuner.h"

namespace Tavro::Framework {

using AudioService = AudibleTest;

TEST_F(AudioService, MusicIsNeverRestartedAndGivesWayOnlyToATrackThatPlays) {
    Audio.PlayMusic("event:/Calm");
    Audio.PlayMusic("event:/Calm");
    Audio.PlayMusic("event:/Missing");
    EXPECT_EQ(Audio.MusicEventPath(), "event:/Calm");
    EXPECT_EQ(Voices.size(), 1u);

    Audio.PlayMusic("event:/Wild");
    Game.Run(0.5);
    EXPECT_NEAR(Voices[0].Volume, 0.5f, 0.02f) << "it fades out";
    Game.Run(0.6);
    EXPECT_EQ(Sounding(), 1);

    Audio.StopMusic();
    EXPECT_FALSE(Audio.IsMusicPlaying());
    Audio.PlayMusic("event:/Wild");
    EXPECT_TRUE(Audio.IsMusicPlaying());
}

TEST_F(AudioService, TheMusicOfAnEmitterOutlivesIt) {
    Open(R"([{"name": "A", "MusicEventEmitter": {"Event": "event:/Wild", "PlayEvent": "ObjectStart"}}])");
    Game.Find("A")->Destroy();
    Game.Frame(3);
    EXPECT_TRUE(Audio.IsMusicPlaying());
}

TEST_F(AudioService, MusicThatStillFadesOutComesBackWhenItIsAskedFor) {
    Open(R"([{"name": "A", "MusicEventEmitter": {"Event": "event:/Calm", "PlayEvent": "ObjectStart"}}])");
    Audio.PlayMusic("event:/Wild");
    Game.Run(0.2);
    The<MusicEventEmitter>("A").Play();
    EXPECT_EQ(Audio.MusicEventPath(), "event:/Calm");
    Audio.StopMusic();
    Game.Run(0.2);
    Audio.PlayMusic("event:/Calm");
    Game.Run(2);
    EXPECT_EQ(Sounding(), 1);
}

TEST_F(AudioService, EmittersShareAnEventUntilTheLastHasGone) {
    Open(
        R"([{"name": "A", "AudioEventEmitter": [{"Event": "event:/Wild", "PlayEvent": "ObjectStart"}, {"Event": "event:/Wild"}]}])");
    const Engine::Ref<AudioEvent> event = &The<AudioEvent>("A");
    EXPECT_EQ(event->RefCount, 2);
    for (const int left : {1, 0}) {
        Engine::SceneObject::Destroy(&The<AudioEventEmitter>("A"));
        Game.Frame();
        EXPECT_EQ(Sounding(), left);
    }
    EXPECT_FALSE(event);
}

TEST_F(AudioService, ARetriggeredOneShotOverlapsAndKeepsItsHandleWhenTheFirstEnds) {
    Open(
        R"([{"name": "A", "AudioEventEmitter": {"Event": "event:/Hit", "PlayEvent": "ObjectStart", "UseOnStopDelegate": true}}])");
    Game.Run(0.3);
    The<AudioEventEmitter>("A").Play();
    EXPECT_EQ(Sounding(), 2);
    Game.Run(0.3);
    EXPECT_EQ(Sounding(), 1);
    The<AudioEventEmitter>("A").Stop();
    EXPECT_EQ(Sounding(), 0);
    Game.Frame();
    The<AudioEvent>("A").Play();
    EXPECT_EQ(Warnings("Try to Play a non-exist audio event instance."), 1) << "it was released when it had stopped";
}

TEST_F(AudioService, MutingTwiceStillRestoresTheVolume) {
    Open(
        R"([{"name": "A", "AudioEventEmitter": {"Event": "event:/Wild", "PlayEvent": "ObjectStart", "Params": [{"Name": "Volume", "Value": 0.4}]}}])");
    for (const bool mute : {true, true, false}) {
        The<AudioEventEmitter>("A").Mute(mute);
        Game.Frame();
        EXPECT_FLOAT_EQ(Voices[0].Volume, mute ? 0 : 0.4f);
    }
}

TEST_F(AudioService, EachTagFiltersOnlyItsOwnHandler) {
    Open(R"([{"name": "Other", "tag": "Cat", "BoxCollider": {}, "position": [9, 0, 0]},
             {"name": "A", "AudioEventEmitter": {"Event": "event:/Wild", "PlayEvent": "TriggerEnter", "CollisionTag": "Dog", "PauseEvent": "TriggerEnter"}}])");
    The<AudioEventEmitter>("A").OnTriggerEnter(The<Engine::Collider>("Other"));
    EXPECT_FALSE(The<AudioEvent>("A").IsPlaying());
    EXPECT_TRUE(The<AudioEvent>("A").IsPaused());
}

TEST_F(AudioService, ADialogueSpeaksItsLineEveryTime) {
    Open(
        R"([{"name": "A", "DialogueEventEmitter": {"Event": "event:/Say", "Sound": "hello", "PlayEvent": "ObjectStart"}}])");
    The<AudioEventEmitter>("A").Play();
    EXPECT_EQ(Sounding(), 2);
}

TEST_F(AudioService, AButtonClicksAndADisabledControllerPausesItsBus) {
    Open(R"([{"name": "B", "Button": {}, "UISoundEventEmitter": {"Event": "event:/Hit"}},
             {"name": "C", "AudioBusController": {"Name": "SFX", "PauseBus": "ObjectDisable", "UnpauseBus": "ObjectEnable"}}])");
    The<Engine::Button>("B").Click();
    Engine::SceneObject* controller = Game.Find("C");
    for (const bool active : {false, true}) {
        controller->SetActive(active);
        Game.Frame();
        EXPECT_EQ(Voices.at(0).IsPaused, !active);
    }
}

TEST_F(AudioService, ASliderShowsAndAppliesTheStoredVolumeAndStoresItsChanges) {
    Engine::SettingsStore::Current().SetFloat("vca:/Music", 0.3f);
    Open(R"([{"name": "S", "Slider": {}, "UISoundVolumeSlider": {"VolumeGroup": "Music"}}])");
    EXPECT_FLOAT_EQ(The<Engine::Slider>("S").Value(), 0.3f);
    EXPECT_FLOAT_EQ(Audio.GetVCA("vca:/Music")->Volume, 0.3f);
    The<Engine::Slider>("S").SetValue(0.8f);
    EXPECT_FLOAT_EQ(Audio.GetVCAVolume("vca:/Music"), 0.8f);

    EXPECT_EQ(Audio.GetBusVolume("bus:/SFX"), 1);
    EXPECT_EQ(Audio.GetBusVolume("bus:/None"), 0);
    EXPECT_EQ(Errors("bus:/None") + Warnings("Invalid bus:/None"), 2);
}

TEST_F(AudioService, ATunerFollowsItsAgentFromTheSecondFrameOn) {
    struct Agent : Engine::Component, IAudioParameterAgent {
        float Level = 0.5f;
        bool TryGetAudioParameter(const std::string& name, float& value) override {
            return value = Level, name == "Volume";
        }
    };
    Open(R"([{"name": "A", "AudioEventEmitter": {"Event": "event:/Wild", "PlayEvent": "ObjectStart"},
              "AudioParameterTuner": {"TriggerEvent": "ObjectStart", "TuningStyle": "UpdateAfterTrigger",
                                      "Emitters": [{"Target": ".", "Params": [{"Name": "Volume", "RefObject": "."}]}]}}])");
    EXPECT_EQ(Voices[0].Volume, 1);
    auto* agent = Game.Find("A")->AddComponent<Agent>();
    for (const float level : {0.5f, 0.2f}) {
        agent->Level = level;
        Game.Frame();
        EXPECT_EQ(Voices[0].Volume, level);
    }
}

TEST_F(AudioService, BanksAreCountedUnderOneNameWhateverTheirExtension) {
    EXPECT_EQ(AudioManager::GetBankPath("Master.strings"), "sound/Master.strings.bank");
    Audio.LoadBank("Master");
    Audio.LoadBank("Master.bank");
    EXPECT_EQ(Warnings("bank:/Master has already been loaded."), 1);
    Audio.UnloadBank("Master.bank");
    EXPECT_TRUE(Audio.GetEventDescription("event:/UI/Click"));
    Audio.UnloadBank("Master");
    EXPECT_FALSE(Audio.GetEventDescription("event:/UI/Click"));
}

TEST_F(AudioService, ABankThatThePackageLacksComesFromItsPooledCopyOrIsReported) {
    const Foundation::Bytes bank = Engine::SoundBankContent::Write(R"({"name": "X"})", {});
    Provide("sound/X.strings.bytes", {bank.begin(), bank.end()});
    Provide("sound/Broken.bytes", "no bank");
    Audio.LoadBank("X.strings.bank");
    Audio.LoadBank("Broken");
    int reports = 0;
    while (!Audio.FindBank("X.strings") || !reports) {
        ASSERT_LT(Game.Clock.FrameCount(), 2'000'000);
        std::this_thread::yield();
        Game.Frame();
        reports += Errors("AudioManager could not load bank 'Broken' : FileBad");
    }
    EXPECT_TRUE(AssetManager::Contains("sound/X.strings.bytes", "AudioPool"));
    Audio.UnloadBank("X.strings.bank");
    EXPECT_FALSE(AssetManager::Contains("sound/X.strings.bytes", "AudioPool"));
}

}  // namespace Tavro::Framework
