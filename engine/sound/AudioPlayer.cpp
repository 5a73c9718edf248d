/*
 * Turns events and snapshots into playing instances and drives their mixer voices. Load registers
 * what banks contain, Play claims an instance slot, and RunFrame then advances fades, timed calls
 * and playback time before it sends volume and pitch to the mixer. Snapshots have no voice of
 * their own, but their fades scale the group volumes of the events. Handles pair a slot with a
 * turn, so that a handle to an ended instance finds nothing.
 */
#include "engine/sound/AudioPlayer.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/math/Random.h"
#include "engine/sound/AudioOutput.h"

namespace Engine {
namespace {

constexpr double SoundTolerance = 1e-6;
// Being above zero, it keeps playback time moving forward, so sounds that do not loop reach their
// end.
constexpr float LowestPitch = 0.01f;
constexpr float HighestPitch = 100;

const FrameHook runSounds(FramePhase::Animation, [] {
  // Get would create the player and load its banks, so the hook leaves a player that nobody has
  // used asleep.
  if (AudioPlayer::IsAwake()) AudioPlayer::Get().RunFrame();
});

}  // namespace

AudioPlayer& AudioPlayer::Get() {
  static auto& player = *new AudioPlayer;
  // The flag is set before loading, so a nested Get does not load the banks again.
  if (!std::exchange(_isAwake, true)) player.LoadShipped();
  return player;
}

AudioResult AudioPlayer::Load(FunctionRef<std::shared_ptr<const AudioBank>()> read) {
  std::shared_ptr<const AudioBank> bank;
  try {
    bank = read();
  } catch (const std::exception& error) {
    Console::Write(LogType::Error, std::string("sound bank: ") + error.what());
    return AudioResult::Damaged;
  }
  // Banks are told apart by name, and the first one loaded under a name stays.
  if (!Banks.emplace(bank->Name, bank).second) return AudioResult::AlreadyLoaded;
  // Entries from earlier banks are kept, because instances may be playing them.
  for (const auto& [path, event] : bank->Events) {
    // The entry points into the bank's map and holds the bank, which keeps the pointer valid. If
    // the path is already known, the earlier entry wins.
    Playables.try_emplace(AudioEventId::Of(path), AudioPlayable{path, bank, &event, nullptr});
  }
  for (const auto& [path, snapshot] : bank->Snapshots) {
    Playables.try_emplace(AudioEventId::Of(path), AudioPlayable{path, bank, nullptr, &snapshot});
  }
  for (const auto& [path, group] : bank->Groups) Groups.try_emplace(path, AudioGroup{group.Parent, group.Volume});
  for (const auto& [name, value] : bank->Parameters) Parameters.try_emplace(name, value);
  return AudioResult::Ok;
}

// Play and End both raise the turn. A handle made at turn 5 fails once End makes it 6, and still
// fails when the next Play in that slot makes it 7.
AudioPlaying* AudioPlayer::Find(const AudioInstance& handle) {
  if (handle._turn == 0) return nullptr;
  AudioPlaying& instance = _instances[handle._slot];
  return instance.IsUsed && instance.Turn == handle._turn ? &instance : nullptr;
}

AudioInstance AudioPlayer::Play(AudioEventId id) {
  const auto found = Playables.find(id);
  if (found == Playables.end()) return {};
  auto free = std::ranges::find(_instances, false, &AudioPlaying::IsUsed);
  if (free == _instances.end()) free = _instances.emplace(free);
  AudioPlaying& instance = *free;
  // Resets everything left from the slot's last use except the turn, which goes on counting.
  instance = AudioPlaying{.Turn = instance.Turn + 1, .IsUsed = true, .What = &found->second};
  instance.UpdatedAt = Time::UnscaledNow();
  instance.Fade = instance.FadeSeconds() > 0 ? 0 : 1;
  if (const AudioEvent* event = instance.What->Event) {
    const auto choice = static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(event->Sounds.size())));
    // AudioBank::Check has made sure that the event has sounds and that the bank knows them.
    instance.Source = instance.What->Bank->Find(event->Sounds[choice]);
    // With a single pitch, front and back are the same, so the range is that one value.
    if (!event->Pitch.empty()) instance.OwnPitch = Random::Shared().Float(event->Pitch.front(), event->Pitch.back());
  }
  return {static_cast<std::uint32_t>(free - _instances.begin()), instance.Turn};
}

// With a fade to run, this only marks the instance. Move lowers the fade each frame and calls Stop
// again without fading when it reaches zero.
void AudioPlayer::Stop(AudioPlaying& instance, bool isFading) {
  instance.IsStopping = true;
  if (isFading && instance.FadeSeconds() > 0 && instance.Fade > 0) return;
  if (instance.Voice != 0) Mixer.Stop(instance.Voice);
  End(instance);
}

void AudioPlayer::RunFrame() {
  if (std::exchange(_isPaused, Application::IsPaused()) != Application::IsPaused()) AudioOutput::SetPaused(_isPaused);
  const double now = Time::UnscaledNow();
  // Loops by index because timed calls run inside Move and may play further events, which can add
  // instances.
  for (std::size_t index = 0; index < _instances.size(); ++index) {
    AudioPlaying& instance = _instances[index];
    if (!instance.IsUsed) continue;
    // The time stamp advances even when the instance is held, so a pause is not made up for in one
    // jump afterwards.
    const double passed = now - std::exchange(instance.UpdatedAt, now);
    // What begins while nobody listens passes unheard. The rest waits.
    Move(instance, _isPaused && instance.Voice != 0 ? 0 : passed);
  }
  for (AudioPlaying& instance : _instances) {
    // While the application is paused, new sounds get no voice unless they loop. Loops need one to
    // be heard on resuming.
    if (instance.IsUsed && (!_isPaused || instance.Voice != 0 || instance.IsLooping())) UpdateVoice(instance);
  }
}

// Skips the events' own fades, but the mixer still ramps each started voice to zero over one
// buffer.
void AudioPlayer::StopAll() {
  for (std::size_t index = 0; index < _instances.size(); ++index) {
    if (_instances[index].IsUsed) Stop(_instances[index], false);
  }
}

float AudioPlayer::PitchOf(const AudioPlaying& instance) const {
  const float pitch = instance.Pitch * instance.OwnPitch * Effect(instance, &AudioEffect::Pitch);
  return pitch > LowestPitch ? std::min(pitch, HighestPitch) : LowestPitch;  // a bank's numbers may lead to NaN
}

void AudioPlayer::LoadShipped() {
  std::error_code none;
  std::vector<std::filesystem::path> files;
  // With the error code, a missing folder gives an empty listing instead of an exception.
  for (const auto& entry : std::filesystem::directory_iterator(Application::ContentFolder() / "sounds", none)) {
    if (entry.path().extension() == ".bank") files.push_back(entry.path());
  }
  // Directory order is unspecified, and the first bank to define a path wins, so sorting makes the
  // outcome repeatable.
  std::ranges::sort(files);
  for (const auto& file : files) {
    Load([&] { return AudioBank::Open(file); });
  }
}

void AudioPlayer::Move(AudioPlaying& instance, double passed) {
  if (instance.IsPaused || IsGroupPaused(instance)) return;
  const double fade = instance.FadeSeconds();
  // A fade of 0.5 s with 0.1 s passed moves by 0.2. Without a fade time, one step completes it.
  const double step = fade > 0 ? passed / fade : 1;
  instance.Fade = std::clamp(instance.Fade + (instance.IsStopping ? -step : step), 0.0, 1.0);
  if (instance.IsStopping && instance.Fade < SoundTolerance) {
    Stop(instance, false);
    return;
  }
  // Elapsed counts seconds within the sound: 0.1 s at pitch 2 adds 0.2. Snapshots run in plain
  // time.
  instance.Elapsed += passed * (instance.What->Event == nullptr ? 1 : PitchOf(instance));

  // A timed call may stop this instance or reuse its slot. The changed turn then ends the loop and
  // keeps the code below off the new playback.
  const std::uint32_t turn = instance.Turn;
  while (instance.Turn == turn && !instance.Calls.empty() &&
         instance.Calls.front().At <= instance.Elapsed + SoundTolerance) {
    // The action is taken out of the list before it runs, since it may change the list itself.
    // Only the front is checked, so the calls must be ordered by time.
    const std::function<void()> action = std::move(instance.Calls.front().Action);
    instance.Calls.erase(instance.Calls.begin());
    Console::CallGuarded("sound", action);
  }
  if (instance.Turn != turn || instance.IsLooping()) return;
  // The mixer voice finishes on its own.
  if (instance.Elapsed >= instance.Source->Seconds() - SoundTolerance) End(instance);
}

void AudioPlayer::UpdateVoice(AudioPlaying& instance) {
  // Snapshots have no source and need no voice.
  if (!instance.Source) return;
  if (instance.Voice == 0) {
    // The voice starts here rather than in Play, so the caller can set its volume first.
    instance.AppliedLoudness = LoudnessOf(instance);
    instance.AppliedPitch = PitchOf(instance);
    instance.Voice = Mixer.Play(instance.Source, instance.AppliedLoudness, instance.AppliedPitch, instance.IsLooping());
  }
  const bool isPaused = instance.IsPaused || IsGroupPaused(instance);
  // The mixer starts voices unpaused, and only changes are sent.
  if (std::exchange(instance.IsVoicePaused, isPaused) != isPaused) Mixer.Pause(instance.Voice, isPaused);
  const AudioMixer::Loudness loudness = LoudnessOf(instance);
  const float pitch = PitchOf(instance);
  // Skipping unchanged values spares the mixer's lock, which the audio thread also takes.
  if (loudness == instance.AppliedLoudness && pitch == instance.AppliedPitch) return;
  Mixer.Change(instance.Voice, instance.AppliedLoudness = loudness, instance.AppliedPitch = pitch);
}

void AudioPlayer::End(AudioPlaying& instance) {
  // Handles become stale and the slot free before the promise resolves, so whatever that sets off
  // sees a finished instance.
  ++instance.Turn;
  instance.IsUsed = false;
  instance.Calls.clear();
  // Without a device, the mixer would never finish the voice.
  if (!AudioOutput::IsOpen()) Mixer.Remove(instance.Voice);
  const std::optional<Promise<>> ended = std::exchange(instance.Ended, std::nullopt);
  if (ended) ended->Resolve();
}

// Multiplies the chosen curve's value for each of the event's parameters. The instance's own value
// goes before the global one, and a parameter set in neither place counts as 0.
float AudioPlayer::Effect(const AudioPlaying& instance, std::vector<std::vector<float>> AudioEffect::* which) const {
  float product = 1;
  if (instance.What->Event == nullptr) return product;
  for (const auto& [name, effect] : instance.What->Event->Parameters) {
    const auto own = instance.Parameters.find(name);
    const auto global = Parameters.find(name);
    const float value = own != instance.Parameters.end() ? own->second
                        : global != Parameters.end()     ? global->second
                                                         : 0;
    product *= AudioEffect::At(effect.*which, value);
  }
  return product;
}

// Needs an instance of an event, which the source check in UpdateVoice ensures.
AudioMixer::Loudness AudioPlayer::LoudnessOf(const AudioPlaying& instance) const {
  const AudioEvent& event = *instance.What->Event;
  const float volume = event.Volume * instance.Volume * static_cast<float>(instance.Fade) *
                       Effect(instance, &AudioEffect::Volume) * GroupVolume(event.Group);
  const float pan = std::clamp(event.Pan + instance.Pan, -1.f, 1.f);
  // Panning only lowers the far side: 0.25 gives 0.75 left and 1 right, and the centre leaves both
  // at full volume.
  return {volume * std::min(1.f, 1 - pan), volume * std::min(1.f, 1 + pan)};
}

float AudioPlayer::GroupVolume(std::string_view path) const {
  float volume = 1;
  ForEachGroup(path, [&](const std::string& name, const AudioGroup& group) {
    // One muted group silences the whole product.
    volume *= group.IsMuted ? 0 : group.Volume * SnapshotVolume(name);
  });
  return volume;
}

float AudioPlayer::SnapshotVolume(const std::string& group) const {
  float volume = 1;
  for (const AudioPlaying& instance : _instances) {
    if (!instance.IsUsed || instance.What->Snapshot == nullptr) continue;
    const auto& groups = instance.What->Snapshot->Groups;
    const auto found = groups.find(group);
    // The fade blends from no effect to the snapshot's value: 0.2 at half fade gives 0.6.
    // Snapshots on the same group multiply.
    if (found != groups.end()) volume *= std::lerp(1.f, found->second, static_cast<float>(instance.Fade));
  }
  return volume;
}

// One paused group among those visited is enough. Snapshots belong to no group, so this never
// holds them.
bool AudioPlayer::IsGroupPaused(const AudioPlaying& instance) const {
  bool isPaused = false;
  if (instance.What->Event == nullptr) return isPaused;
  ForEachGroup(instance.What->Event->Group,
               [&](const std::string&, const AudioGroup& group) { isPaused |= group.IsPaused; });
  return isPaused;
}

}  // namespace Engine
