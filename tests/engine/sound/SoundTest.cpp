/*
 * Plays events from small generated banks and checks timing, loudness and errors, mostly without
 * an audio device. Frame steps move playback on, while the fixture calls the mixer itself and
 * reads the last stereo pair. Because the bank's samples are constant, an expected output is the
 * sample level times the volumes that apply. The audio runtime is shared static state, so tests
 * that change a volume, mute or parameter set it back. The last tests decode WAV data directly,
 * without the runtime.
 */
#include <filesystem>

#include "engine/base/File.h"
#include "engine/base/Type.h"
#include "engine/sound/AudioEmitter.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/Sound.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/engine/sound/SampleBanks.h"

namespace Engine {

class SoundTest : public SceneTest {
 protected:
  SoundTest() {
    // The result is ignored on purpose of repetition: banks stay loaded, so from the second test
    // in a process on this bank is already there.
    AudioRuntime::LoadBank(SampleBank("test", R"("groups":{"all":{},"effects":{"in":"all"},"music":{"in":"all"}},
      "parameters":{"danger":0},
      "events":{
        "event:/click":{"sounds":["half"],"group":"effects"},
        "event:/left":{"sounds":["half"],"group":"effects","pan":-1,"volume":0.5},
        "event:/theme":{"sounds":["one"],"group":"music","loop":true,"fadeOut":0.4},
        "event:/drums":{"sounds":["half"],"parameters":{"danger":{"volume":[[0,0],[1,1]],"pitch":[[0,1],[1,2]]}}}},
      "snapshots":{"snapshot:/talk":{"groups":{"music":0.5},"fade":0.2}})"));
  }
  ~SoundTest() override {
    // Runs before the base destructor clears the scene. Mixing after the stop lets the volumes run
    // down, so the next test does not hear this one.
    AudioRuntime::StopAll();
    Output();
  }
  static void Steps(int count) {
    for (int step = 0; step < count; ++step) FrameLoop::Step(0.1);
  }
  // Returns the current left and right output after volume ramps have settled.
  static std::pair<float, float> Output() {
    // A step of zero seconds lets changes reach the mixer without moving playback time on.
    FrameLoop::Step(0);
    std::array<float, 64> samples{};
    AudioRuntime::Mix(samples);
    AudioRuntime::Mix(samples);
    // Samples alternate between left and right, so the last two of the 64 are the final pair.
    return {samples[62], samples[63]};
  }
  static std::pair<float, float> Both(float loudness) { return {loudness, loudness}; }
};

TEST_F(SoundTest, AnEventPlaysAndEndsOnTimeWithoutADevice) {
  const AudioInstance click = AudioRuntime::Play("event:/click");
  bool hasEnded = false;
  std::string calls;
  click.Ended().Then([&] { hasEnded = true; });
  click.At(0.3, [&] { calls += "b"; });
  click.At(0.1, [&] { calls += "a"; });
  EXPECT_DOUBLE_EQ(click.Seconds(), 0.5);
  EXPECT_EQ(Output(), Both(0.5));
  // Three steps make 0.3 s, which passes both callbacks; they run by time and not in the order of
  // registration. The 0.5 s sound is still playing after four steps and ends with the fifth.
  Steps(3);
  EXPECT_EQ(calls, "ab");
  Steps(1);
  EXPECT_FALSE(hasEnded);
  Steps(1);
  EXPECT_TRUE(hasEnded);
  EXPECT_FALSE(click.IsPlaying());
  EXPECT_FALSE(AudioRuntime::Play("event:/unknown").IsPlaying());
  EXPECT_FALSE(AudioRuntime::Find("event:/unknown"));
}

TEST_F(SoundTest, GroupsPanAndSnapshotsAffectTheVolume) {
  AudioRuntime::Play("event:/left");
  // Level 0.5 times the event's volume 0.5 gives 0.25, and a pan of -1 leaves nothing on the
  // right.
  EXPECT_EQ(Output(), std::pair(0.25f, 0.f));
  AudioRuntime::StopAll();

  const AudioInstance theme = AudioRuntime::Play("event:/theme");
  AudioRuntime::SetVolume("all", 0.5f);
  Steps(1);
  EXPECT_EQ(Output(), Both(0.125f));
  AudioRuntime::SetVolume("all", 1);
  const AudioInstance talk = AudioRuntime::Play("snapshot:/talk");
  // Two seconds are far beyond the snapshot's fade of 0.2 s. It halves the music group, so 0.25
  // becomes 0.125, and stopping it fades back to 0.25.
  Steps(20);
  EXPECT_EQ(Output(), Both(0.125f));
  EXPECT_TRUE(talk.IsPlaying());
  talk.Stop();
  Steps(3);
  EXPECT_FALSE(talk.IsPlaying());
  EXPECT_EQ(Output(), Both(0.25f));
  AudioRuntime::SetMuted("music", true);
  Steps(1);
  EXPECT_EQ(Output(), Both(0));
  EXPECT_TRUE(theme.IsPlaying());
  AudioRuntime::SetMuted("music", false);
}

TEST_F(SoundTest, PausingAGroupSuspendsPlayback) {
  const AudioInstance click = AudioRuntime::Play("event:/click");
  AudioRuntime::SetPaused("all", true);
  // Two seconds of pause are four times the length of the sound, yet it has its full 0.5 s left
  // afterwards: four steps do not end it, and the fifth does.
  Steps(20);
  EXPECT_TRUE(click.IsPlaying());
  EXPECT_EQ(Output(), Both(0));
  AudioRuntime::SetPaused("all", false);
  Steps(4);
  EXPECT_TRUE(click.IsPlaying());
  Steps(1);
  EXPECT_FALSE(click.IsPlaying());
}

TEST_F(SoundTest, ParametersChangeVolumeAndPitch) {
  const AudioInstance drums = AudioRuntime::Play("event:/drums");
  EXPECT_EQ(Output(), Both(0));
  EXPECT_EQ(AudioRuntime::SetParameter("danger", 1), AudioResult::Ok);
  EXPECT_EQ(AudioRuntime::SetParameter("dangr", 1), AudioResult::NoSuchParameter);
  // At danger 1 the curves give volume 1 and pitch 2, so the output is 0.5 and the 0.5 s sound
  // lasts 0.25 s. The value 0.5 set on the instance then overrides the shared one and halves the
  // output.
  Steps(1);
  EXPECT_EQ(Output(), Both(0.5f));
  EXPECT_DOUBLE_EQ(drums.Seconds(), 0.25);
  drums.SetParameter("danger", 0.5f);
  Steps(1);
  EXPECT_EQ(Output(), Both(0.25f));
  AudioRuntime::SetParameter("danger", 0);
}

TEST_F(SoundTest, AnInfinitePitchStaysWithinTheSound) {
  const std::string bank = ReadFile("tests/support/hostile/endless-pitch.bank").value();
  AudioRuntime::LoadBank(bank);
  const AudioInstance playing = AudioRuntime::Play(AudioRuntime::ListEvents(bank).front());
  Steps(3);
  EXPECT_TRUE(std::isfinite(Output().first));
  EXPECT_GT(playing.Seconds(), 0);
}

TEST_F(SoundTest, AnEmitterFadesOutAndEndsWithItsObject) {
  AudioEmitter& emitter = SceneObject::Create("emitter").AddComponent<AudioEmitter>();
  emitter.Play();
  EXPECT_FALSE(emitter.IsPlaying());  // playing without an event is harmless
  emitter.SetEventId(AudioRuntime::Find("event:/theme"));
  emitter.Play();
  // Three seconds are three times the length of the sound, so it is the loop that keeps the
  // emitter playing.
  Steps(30);
  EXPECT_TRUE(emitter.IsPlaying());
  emitter.Stop();
  // Half of the 0.4 s fade has passed here, which leaves half of 0.25. Two more steps complete it.
  Steps(2);
  EXPECT_NEAR(Output().first, 0.125f, 1e-3);
  Steps(2);
  EXPECT_FALSE(emitter.IsPlaying());

  emitter.Play();
  // The emitter goes away with its object, so the instance is kept to ask about the sound
  // afterwards. Six steps outlast the fade.
  const AudioInstance playing = emitter.Playing();
  emitter.Host().Destroy();
  Steps(6);
  EXPECT_FALSE(playing.IsPlaying());
}

TEST_F(SoundTest, RejectsDuplicateAndDamagedBanks) {
  static int rounds = 0;  // banks are never unloaded, so use a new name each run
  const std::string name = "extra" + std::to_string(++rounds);
  const std::string bank =
      SampleBank(name, R"("events":{"event:/extra":{"sounds":["one"]}},"snapshots":{"snapshot:/x":{}})");
  EXPECT_EQ(AudioRuntime::ListEvents(bank), (std::vector<std::string>{"event:/extra", "snapshot:/x"}));
  EXPECT_FALSE(AudioRuntime::IsLoaded(name));
  EXPECT_EQ(AudioRuntime::LoadBank(bank), AudioResult::Ok);
  EXPECT_EQ(AudioRuntime::LoadBank(bank), AudioResult::AlreadyLoaded);
  EXPECT_DOUBLE_EQ(AudioRuntime::SecondsOf(AudioRuntime::Find("event:/extra")), 1);
  EXPECT_EQ(AudioRuntime::LoadBank(""), AudioResult::NoData);
  // The cases are text without JSON, an object that is not closed, a sound of 9 bytes with 3
  // present, and an event that uses an undefined sound.
  for (const char* damaged : {"no listing", "{\n", "{\"name\":\"a\",\"sounds\":{\"x\":[0,9]}}\n123",
                              "{\"name\":\"a\",\"events\":{\"event:/a\":{\"sounds\":[\"x\"]}}}\n"}) {
    EXPECT_EQ(AudioRuntime::LoadBank(damaged), AudioResult::Damaged) << damaged;
  }
}

TEST_F(SoundTest, AnIdIsWrittenAsItsPath) {
  AudioEventId id;
  EXPECT_TRUE(ParseText("event:/click", id));
  EXPECT_EQ(WriteText(id), "event:/click");
  // The fixture's bank has no such event, yet the path must survive being written and parsed
  // again.
  EXPECT_TRUE(ParseText("event:/later", id));
  AudioEventId again;
  EXPECT_TRUE(ParseText(WriteText(id), again));
  EXPECT_EQ(again, id);
  EXPECT_FALSE(ParseText("click", id));
}

TEST_F(SoundTest, OpensADeviceDuringPlayback) {
  // SDL picks its audio driver from this variable; the dummy driver needs no hardware, and an
  // unknown name makes opening fail.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  AudioRuntime::Play("event:/theme");
  EXPECT_TRUE(AudioRuntime::OpenDevice());
  Steps(1);
  AudioRuntime::StopAll();
  AudioRuntime::CloseDevice();
  setenv("SDL_AUDIODRIVER", "nothing like it", 1);
  EXPECT_FALSE(AudioRuntime::OpenDevice());
  unsetenv("SDL_AUDIODRIVER");
}

TEST_F(SoundTest, AllBundledSoundsPlay) {
  // Linux gives the path of the running program here; the content folder is looked up two levels
  // above it.
  const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
  const std::optional<std::string> bank = ReadFile(build / "content/sounds/game.bank");
  ASSERT_TRUE(bank) << "build the target content_sounds";
  AudioRuntime::LoadBank(*bank);
  const std::vector<std::string> paths = AudioRuntime::ListEvents(*bank);
  EXPECT_GT(paths.size(), 20u);
  for (const std::string& path : paths) {
    EXPECT_TRUE(AudioRuntime::Play(path).IsPlaying()) << path;
    EXPECT_TRUE(path.starts_with("snapshot:") || AudioRuntime::SecondsOf(AudioRuntime::Find(path)) > 0.03) << path;
  }
  EXPECT_EQ(Written, "");
}

TEST(SoundFile, RejectsTruncatedAndUnsupportedFiles) {
  const std::string wav = Wav(0.1, 5);
  EXPECT_EQ(Sound::Decode(wav).Length(), 4'800u);
  // The cuts fall before the header, inside it, inside the format chunk and right after the header
  // of the sample data.
  for (std::size_t length : {0, 11, 30, 44}) EXPECT_THROW(Sound::Decode(wav.substr(0, length)), std::runtime_error);
  std::string floats = wav;
  // Byte 20 is the low byte of the WAV format tag: 1 stands for integer PCM and 3 for floating
  // point.
  floats[20] = 3;
  EXPECT_THROW(Sound::Decode(floats), std::runtime_error);
}

TEST(SoundFile, ReadsOnlyWhatTheFileHolds) {
  std::string endless = Wav(0.1, 5);
  endless.replace(40, 4, "\xFF\xFF\xFF\xFF");  // the size of the samples
  EXPECT_EQ(Sound::Decode(endless).Length(), 4'800u);
  // The chunk holds 3 bytes and a padding byte, 12 with its header. The explicit length is needed
  // because the text contains zeros.
  const std::string other = Wav(0.1, 5).insert(36, std::string("LIST\3\0\0\0abc\0", 12));  // chunks have even sizes
  EXPECT_EQ(Sound::Decode(other).Samples.front(), 5);
}

}  // namespace Engine
