/*
 * Plays sample banks through the audio manager and judges the result by the loudness of the mixed
 * output. The fixture loads a base bank and builds a manager; tests then request sounds or music,
 * move time on with Pass and read the level with Output. Levels of sounds playing together add up,
 * so the expected numbers show which of them are heard. The audio runtime and the mixer settings
 * are shared by all tests here, which is why the fixture sets or stops them each time.
 */
#include <array>

#include "engine/controls/Button.h"
#include "framework/assets/loaders/FileLoadersProvider.h"
#include "framework/audio/FMODAudioManager.h"
#include "framework/audio/PlayAudio.h"
#include "framework/audio/SoundBankFileLoader.h"
#include "tests/engine/sound/SampleBanks.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

// The settings are static, so a test can change them while no new manager exists yet and have
// Restart build one that reads them.
struct SampleAudioManager : FMODAudioManager {
  const FMODAudioSettings& Settings() const override { return Mixer; }
  static inline FMODAudioSettings Mixer;
};
TYPE(SampleAudioManager, FMODAudioManager) {}

// Sounds last 0.5 s and have an output of 0.5. The two music loops have outputs of 0.25 and 0.125.
struct AudioManagerThreads : AssetPipelineTest {
  AudioManagerThreads() {
    // Effects and music both feed into "all", so switching that group off silences the two
    // together.
    AudioRuntime::LoadBank(SampleBank("base", R"("groups":{"all":{},"effects":{"in":"all"},"music":{"in":"all"}},
      "events":{"event:/ui/click":{"sounds":["half"],"group":"effects"},
                "event:/home":{"sounds":["one"],"group":"music","loop":true},
                "event:/battle":{"sounds":["one"],"group":"music","loop":true,"volume":0.5,"fadeOut":1}})"));
    SampleAudioManager::Mixer = {.MasterVcaName = "all", .SfxVcaName = "effects", .MsxVcaName = "music"};
    Restart();
  }
  ~AudioManagerThreads() override {
    // The runtime outlives the fixture, so a sound left playing would add to the output of the
    // next test.
    AudioRuntime::StopAll();
    Output();
  }

  // Replaces the manager as a new start of the game would. The frame in between lets the old one
  // go before its successor is built; on the first call there is no old one.
  void Restart() {
    if (Audio != nullptr) Audio->Host().Destroy();
    Frame();
    Audio = Build(R"(<ResettableStudioEventEmitter id="music"/><SampleAudioManager _musicEmitter="#music"/>)")
                .GetComponent<SampleAudioManager>();
  }
  void StartBankPipeline() {
    StartPipeline("");
    Generator->FileLoadersProvider->Add(std::make_shared<SoundBankFileLoader>(Storage, Core->Dispatcher, Core->Logger));
  }
  // Advances in steps of 0.1 s, rounded to the nearest count: 0.7 gives 7 steps, and less than
  // 0.05 gives none.
  static void Pass(double seconds) {
    for (long step = std::lround(seconds * 10); step > 0; --step) FrameLoop::Step(0.1);
  }
  // Applies pending changes with a step of zero length, so reading the level does not move time
  // on. The first mix is discarded and the last sample of the second is returned.
  static float Output() {
    FrameLoop::Step(0);
    std::array<float, 64> samples{};
    AudioRuntime::Mix(samples);
    AudioRuntime::Mix(samples);
    return samples.back();
  }
  void PlayMusic(const std::string& name) {
    // The resource is gone after this call, so the manager must not keep the pointer.
    const StringAudioResource music(name);
    Audio->PlayMusic(&music);
  }

  SampleAudioManager* Audio = nullptr;
  const StringAudioResource Click{"event:/ui/click"};
};

TEST_F(AudioManagerThreads, SwitchesSilenceTheirGroupsAndSurviveARestart) {
  PlayMusic("event:/home");
  Audio->PlaySound(&Click);
  // The click's 0.5 and the music's 0.25.
  EXPECT_FLOAT_EQ(Output(), 0.75f);
  Audio->SetEnabled(false);
  EXPECT_FLOAT_EQ(Output(), 0);
  Audio->SetEnabled(true);
  Audio->SetMusicEnabled(false);
  EXPECT_FLOAT_EQ(Output(), 0.5f);

  // The main switch is back on after a restart, while the music switch set earlier is remembered.
  Audio->SetEnabled(false);
  Restart();
  EXPECT_TRUE(Audio->Enabled());
  EXPECT_FALSE(Audio->MusicEnabled());
  EXPECT_TRUE(Audio->SoundsEffectsEnabled());

  SampleAudioManager::Mixer.MasterVcaName = "";
  Restart();
  EXPECT_TRUE(Audio->MusicEnabled());
}

TEST_F(AudioManagerThreads, ButtonsClickUnlessSilencedOrSwitchedOff) {
  const auto loudnessOf = [&](const std::string& attributes) {
    // Outlasts the 0.5 s click of the call before, which would otherwise be measured again.
    Pass(0.7);
    Build("<Button " + attributes + "/>").GetComponent<Button>()->Press();
    return Output();
  };
  EXPECT_FLOAT_EQ(loudnessOf(""), 0.5f);
  EXPECT_FLOAT_EQ(loudnessOf(R"(clickSound="")"), 0);
  EXPECT_FLOAT_EQ(loudnessOf(R"(interactable="false")"), 0);
  Audio->SetSoundsEffectsEnabled(false);
  EXPECT_FLOAT_EQ(loudnessOf(""), 0);
}

TEST_F(AudioManagerThreads, SoundsResolveWhenTheyEndOrStopAndReuseTheirEmitters) {
  // Silenced effects still have to run their course and resolve their promises.
  Audio->SetSoundsEffectsEnabled(false);
  for (int round = 0; round < 2; ++round) {
    const Promise<> first = Audio->PlaySound(&Click);
    const Promise<> second = Audio->PlaySound(Click.SoundName);
    Pass(0.3);
    // Both sounds are 0.3 s old and share one event. Only the one started through this resource
    // may end.
    Audio->StopSound(&Click);
    EXPECT_TRUE(first.IsResolved());
    EXPECT_TRUE(second.IsPending());
    // At 0.7 s the second sound has passed its length of 0.5 s and ended by itself.
    Pass(0.4);
    EXPECT_TRUE(second.IsResolved());
    // The count is the same after both rounds, so the second round adds no emitters.
    EXPECT_EQ(Audio->Host().GetComponents<AudioEmitter>().size(), 3u);
  }

  const IAudioResource unsupported;
  const FMODAudioResource gone(nullptr);
  // Sounds that cannot play resolve at once, so a caller that waits for their end is not stuck.
  for (const Promise<>& failed : {Audio->PlaySound("event:/unknown"), Audio->PlaySound(""),
                                  Audio->PlaySound(&unsupported), Audio->PlaySound(&gone)}) {
    EXPECT_TRUE(failed.IsResolved());
  }
}

TEST_F(AudioManagerThreads, NewMusicReplacesTheOldWhichFadesOut) {
  PlayMusic("event:/battle");
  // Asking for the music that already plays must not start it again, hence one log line.
  PlayMusic("event:/battle");
  EXPECT_EQ(CountOf("playing music: event:/battle", Logged()), 1);
  PlayMusic("event:/home");
  Pass(0.5);
  // Halfway through its fade of 1 s the old loop has half of 0.125 left, on top of the new loop's
  // 0.25.
  EXPECT_NEAR(Output(), 0.25f + 0.0625f, 0.02f);
  Pass(0.7);
  EXPECT_FLOAT_EQ(Output(), 0.25f);
  // Unknown music still ends the current one, leaving silence.
  PlayMusic("event:/unknown");
  Pass(0.1);
  EXPECT_FLOAT_EQ(Output(), 0);
}

TEST_F(AudioManagerThreads, AScreensMusicPlaysOnEveryVisit) {
  // The element is left open so that each use can add its own attributes before closing it.
  const std::string elements = R"(<AudioEmitter id="a" event="event:/home"/>
      <PlayAudio _group="Music" _emitters="#a" _moment="OnEnable" )";
  SceneObject& screen = Build(elements + R"(_stopMoment="OnDisable"/>)");
  for (const bool isShown : {true, false, true, false}) {
    screen.SetActive(isShown);
    Pass(0.1);
    EXPECT_FLOAT_EQ(Output(), isShown ? 0.25f : 0);
  }

  // This copy has no moment at which to stop and is destroyed instead. Music that survived it
  // would raise the level below from 0.25 to 0.5.
  Build(elements + "/>").Destroy();
  Pass(0.2);
  screen.SetActive(true);
  EXPECT_FLOAT_EQ(Output(), 0.25f);

  screen.GetComponent<PlayAudio>()->SetEmitters({screen.GetComponent<AudioEmitter>(), nullptr});
  screen.GetComponent<PlayAudio>()->Stop();
  EXPECT_EQ(CountOf("no sounds attached", Logged()), 1);
}

TEST_F(AudioManagerThreads, ABankPlaysByFileIdTogetherWithItsSnapshots) {
  constexpr std::uint64_t Speech = 4;
  Provide(Speech, "bank", SampleBank("speech", R"("events":{"event:/speech":{"sounds":["half"],"group":"effects"}},
      "snapshots":{"snapshot:/duck":{"groups":{"music":0},"fade":0.1}})"));
  StartBankPipeline();
  PlayMusic("event:/home");

  const Promise<> ended = Audio->PlaySound(Speech);
  ASSERT_TRUE(FramesUntil([&] { return Audio->HasSoundFile(Speech) && Loader->AllAssetsAreReleased(); }));
  // Longer than the snapshot's fade of 0.1 s, so the music is down to 0 and only the speech is
  // heard.
  Pass(0.2);
  EXPECT_FLOAT_EQ(Output(), 0.5f);
  EXPECT_TRUE(ended.IsPending());
  // One second after the check for the file the speech is over, and the music has returned to its
  // level.
  Pass(0.8);
  EXPECT_TRUE(ended.IsResolved());
  EXPECT_FLOAT_EQ(Output(), 0.25f);

  EXPECT_EQ(Audio->PreloadSound(Speech), nullptr);
  const Promise<> stopped = Audio->PlaySound(Speech);
  Audio->StopSound(Speech);
  EXPECT_TRUE(stopped.IsResolved());
}

TEST_F(AudioManagerThreads, AnUnusableBankResolvesItsPromiseWithAWarning) {
  // The third bank reuses the name of the one the fixture has loaded already.
  const std::pair<std::string, std::string_view> cases[] = {
      {SampleBank("none", R"("events":{})"), "no events in sound bank"},
      {SampleBank("two", R"("events":{"event:/a":{"sounds":["one"]},"event:/b":{"sounds":["one"]}})"),
       "multiple event names in sound bank"},
      {SampleBank("base", R"("events":{})"), "unable to load sound bank, result:AlreadyLoaded"}};
  for (std::uint64_t id = 1; id <= std::size(cases); ++id) Provide(id, "bank", cases[id - 1].first);
  StartBankPipeline();
  for (std::uint64_t id = 1; id <= std::size(cases); ++id) {
    const Promise<> ended = Audio->PlaySound(id);
    ASSERT_TRUE(FramesUntil([&] { return ended.IsResolved(); }));
    EXPECT_EQ(CountOf(cases[id - 1].second, Logged()), 1) << id;
    EXPECT_FALSE(Audio->HasSoundFile(id));
  }
  EXPECT_TRUE(Audio->PlaySound(std::uint64_t{99}).IsResolved());
  // Banks that failed must give their assets back too.
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

}  // namespace
}  // namespace Halvik
