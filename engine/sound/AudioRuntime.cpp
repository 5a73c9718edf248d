#include "engine/sound/AudioRuntime.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <deque>
#include <filesystem>
#include <map>
#include <unordered_map>

#include <fmt/core.h>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Enum.h"
#include "engine/base/File.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/math/Random.h"
#include "engine/sound/AudioBank.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioOutput.h"

namespace Engine {

ENUM(AudioResult, Ok, NoData, Damaged, AlreadyLoaded, NoSuchParameter);

namespace {

constexpr double Tolerance = 1e-6;

struct Group {
  std::string In;
  float Volume = 1;
  bool IsMuted = false;
  bool IsPaused = false;
};

struct Playable {
  std::string Path;
  std::shared_ptr<const AudioBank> Bank;
  const AudioEvent* Event = nullptr;
  const AudioSnapshot* Snapshot = nullptr;  // one of the two
};

struct TimedCall {
  double At;
  std::function<void()> Action;
};

struct Instance {
  std::uint32_t Turn = 1;
  bool IsUsed = false;
  const Playable* What = nullptr;
  std::shared_ptr<const Sound> Heard;  // none for a snapshot
  AudioMixer::Voice Voice = 0;

  float Volume = 1;
  float Pan = 0;
  float Pitch = 1;
  float OwnPitch = 1;  // drawn when it began
  std::map<std::string, float, std::less<>> Parameters;

  double SeenAt = 0;
  double Elapsed = 0;
  double Fade = 0;  // how much of it is there: 0 to 1
  bool IsStopping = false;
  bool IsPaused = false;
  bool IsVoicePaused = false;
  AudioMixer::Loudness ToldLoudness;
  float ToldPitch = 1;

  std::vector<TimedCall> Calls;
  std::optional<Promise<>> Ended;

  double FadeSeconds() const {
    if (What->Snapshot != nullptr) return What->Snapshot->Fade;
    return IsStopping ? What->Event->FadeOut : What->Event->FadeIn;
  }
  bool IsLooping() const { return What->Snapshot != nullptr || What->Event->IsLooping; }
};

}  // namespace

class AudioPlayer {
 public:
  // Reads the shipped banks when something is asked of it for the first time.
  static AudioPlayer& Get() {
    static auto& player = *new AudioPlayer;
    if (!std::exchange(_isAwake, true)) player.LoadShipped();
    return player;
  }
  static bool IsAwake() { return _isAwake; }

  AudioMixer Mixer;
  std::map<std::string, Group, std::less<>> Groups;
  std::map<std::string, float, std::less<>> Parameters;
  std::unordered_map<AudioEventId, Playable> Playables;
  std::map<std::string, std::shared_ptr<const AudioBank>, std::less<>> Banks;

  AudioResult Load(std::string data) {
    if (data.empty()) return AudioResult::NoData;
    std::shared_ptr<const AudioBank> bank;
    try {
      bank = AudioBank::Read(std::move(data));
    } catch (const std::exception& error) {
      Console::Write(LogType::Error, std::string("sound bank: ") + error.what());
      return AudioResult::Damaged;
    }
    if (!Banks.emplace(bank->Name, bank).second) return AudioResult::AlreadyLoaded;
    // What another bank said before stays: instances may be playing it.
    for (const auto& [path, event] : bank->Events) {
      Playables.try_emplace(AudioEventId::Of(path), Playable{path, bank, &event, nullptr});
    }
    for (const auto& [path, snapshot] : bank->Snapshots) {
      Playables.try_emplace(AudioEventId::Of(path), Playable{path, bank, nullptr, &snapshot});
    }
    for (const auto& [path, group] : bank->Groups) Groups.try_emplace(path, Group{group.In, group.Volume});
    for (const auto& [name, value] : bank->Parameters) Parameters.try_emplace(name, value);
    return AudioResult::Ok;
  }

  Instance* Find(const AudioInstance& handle) {
    if (handle._turn == 0) return nullptr;
    Instance& instance = _instances[handle._slot];
    return instance.IsUsed && instance.Turn == handle._turn ? &instance : nullptr;
  }

  AudioInstance Play(AudioEventId id) {
    const auto found = Playables.find(id);
    if (found == Playables.end()) return {};
    auto free = std::ranges::find(_instances, false, &Instance::IsUsed);
    if (free == _instances.end()) free = _instances.emplace(free);
    Instance& instance = *free;
    instance = Instance{.Turn = instance.Turn + 1, .IsUsed = true, .What = &found->second};
    instance.SeenAt = Time::UnscaledNow();
    instance.Fade = instance.FadeSeconds() > 0 ? 0 : 1;
    if (const AudioEvent* event = instance.What->Event) {
      const auto choice = static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(event->Sounds.size())));
      instance.Heard = instance.What->Bank->Find(event->Sounds[choice]);
      if (!event->Pitch.empty()) instance.OwnPitch = Random::Shared().Float(event->Pitch.front(), event->Pitch.back());
      instance.ToldLoudness = LoudnessOf(instance);
      instance.ToldPitch = PitchOf(instance);
      instance.Voice = Mixer.Play(instance.Heard, instance.ToldLoudness, instance.ToldPitch, event->IsLooping);
    }
    return {static_cast<std::uint32_t>(free - _instances.begin()), instance.Turn};
  }

  void Stop(Instance& instance, bool isFading) {
    instance.IsStopping = true;
    if (isFading && instance.FadeSeconds() > 0 && instance.Fade > 0) return;
    if (instance.Voice != 0) Mixer.Stop(instance.Voice);
    End(instance);
  }

  void RunFrame() {
    if (std::exchange(_isPaused, Application::IsPaused()) != Application::IsPaused()) AudioOutput::SetPaused(_isPaused);
    const double now = Time::UnscaledNow();
    for (std::size_t index = 0; index < _instances.size(); ++index) {
      Instance& instance = _instances[index];
      if (!instance.IsUsed) continue;
      const double passed = now - std::exchange(instance.SeenAt, now);
      Move(instance, _isPaused ? 0 : passed);
    }
    for (Instance& instance : _instances) {
      if (instance.IsUsed) Tell(instance);
    }
  }

  void StopAll() {
    for (std::size_t index = 0; index < _instances.size(); ++index) {
      if (_instances[index].IsUsed) Stop(_instances[index], false);
    }
  }

  float PitchOf(const Instance& instance) const {
    return std::max(instance.Pitch * instance.OwnPitch * Effect(instance, &AudioEffect::Pitch), 0.01f);
  }

 private:
  void LoadShipped() {
    std::error_code none;
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(Application::ContentFolder() / "sounds", none)) {
      if (entry.path().extension() == ".bank") files.push_back(entry.path());
    }
    std::ranges::sort(files);
    for (const auto& file : files) {
      if (const auto data = ReadFile(file)) Load(*data);
    }
  }

  void Move(Instance& instance, double passed) {
    if (instance.IsPaused || IsGroupPaused(instance)) return;
    const double fade = instance.FadeSeconds();
    const double step = fade > 0 ? passed / fade : 1;
    instance.Fade = std::clamp(instance.Fade + (instance.IsStopping ? -step : step), 0.0, 1.0);
    if (instance.IsStopping && instance.Fade < Tolerance) return Stop(instance, false);
    instance.Elapsed += passed * (instance.What->Event == nullptr ? 1 : PitchOf(instance));

    const std::uint32_t turn = instance.Turn;
    while (instance.Turn == turn && !instance.Calls.empty() &&
           instance.Calls.front().At <= instance.Elapsed + Tolerance) {
      const std::function<void()> action = std::move(instance.Calls.front().Action);
      instance.Calls.erase(instance.Calls.begin());
      Guard(action);
    }
    if (instance.Turn != turn || instance.IsLooping()) return;
    // Its voice plays out by itself.
    if (instance.Elapsed >= instance.Heard->Seconds() - Tolerance) End(instance);
  }

  void Tell(Instance& instance) {
    if (instance.Voice == 0) return;
    const bool isPaused = instance.IsPaused || IsGroupPaused(instance);
    if (std::exchange(instance.IsVoicePaused, isPaused) != isPaused) Mixer.Pause(instance.Voice, isPaused);
    const AudioMixer::Loudness loudness = LoudnessOf(instance);
    const float pitch = PitchOf(instance);
    if (loudness == instance.ToldLoudness && pitch == instance.ToldPitch) return;
    Mixer.Change(instance.Voice, instance.ToldLoudness = loudness, instance.ToldPitch = pitch);
  }

  void End(Instance& instance) {
    ++instance.Turn;
    instance.IsUsed = false;
    instance.Calls.clear();
    // Without a device nothing would ever play it out.
    if (!AudioOutput::IsOpen()) Mixer.Remove(instance.Voice);
    const std::optional<Promise<>> ended = std::exchange(instance.Ended, std::nullopt);
    if (ended) ended->Resolve();
  }

  float Effect(const Instance& instance, std::vector<std::vector<float>> AudioEffect::*which) const {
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

  AudioMixer::Loudness LoudnessOf(const Instance& instance) const {
    const AudioEvent& event = *instance.What->Event;
    const float volume = event.Volume * instance.Volume * static_cast<float>(instance.Fade) *
                         Effect(instance, &AudioEffect::Volume) * GroupVolume(event.Group);
    const float pan = std::clamp(event.Pan + instance.Pan, -1.f, 1.f);
    return {volume * std::min(1.f, 1 - pan), volume * std::min(1.f, 1 + pan)};
  }

  // Calls for a group and all that it is part of.
  template <class F>
  void ForEachGroup(std::string_view path, F action) const {
    // More levels than groups can only be a circle.
    for (std::size_t level = 0; level < Groups.size(); ++level) {
      const auto group = Groups.find(path);
      if (group == Groups.end()) return;
      action(group->first, group->second);
      path = group->second.In;
    }
  }
  float GroupVolume(std::string_view path) const {
    float volume = 1;
    ForEachGroup(path, [&](const std::string& name, const Group& group) {
      volume *= group.IsMuted ? 0 : group.Volume * SnapshotVolume(name);
    });
    return volume;
  }
  float SnapshotVolume(const std::string& group) const {
    float volume = 1;
    for (const Instance& instance : _instances) {
      if (!instance.IsUsed || instance.What->Snapshot == nullptr) continue;
      const auto& groups = instance.What->Snapshot->Groups;
      const auto found = groups.find(group);
      if (found != groups.end()) volume *= std::lerp(1.f, found->second, static_cast<float>(instance.Fade));
    }
    return volume;
  }
  bool IsGroupPaused(const Instance& instance) const {
    bool isPaused = false;
    if (instance.What->Event == nullptr) return isPaused;
    ForEachGroup(instance.What->Event->Group,
                 [&](const std::string&, const Group& group) { isPaused |= group.IsPaused; });
    return isPaused;
  }

  static void Guard(const std::function<void()>& action) {
    try {
      action();
    } catch (...) {
      Console::WriteException("sound");
    }
  }

  std::deque<Instance> _instances;
  inline static bool _isAwake = false;
  bool _isPaused = false;
};

namespace {

AudioPlayer& Player() {
  return AudioPlayer::Get();
}

const FrameHook runSounds(FramePhase::Animation, [] {
  if (AudioPlayer::IsAwake()) Player().RunFrame();
});

template <class F>
void Change(const AudioInstance& handle, F change) {
  if (Instance* instance = Player().Find(handle)) change(*instance);
}

template <class F>
void ChangeGroup(std::string_view path, F change) {
  const auto group = Player().Groups.find(path);
  if (group != Player().Groups.end()) change(group->second);
}

}  // namespace

// --- Instances ---

bool AudioInstance::IsPlaying() const {
  return Player().Find(*this) != nullptr;
}
void AudioInstance::Stop(bool isFading) const {
  Change(*this, [&](Instance& instance) { Player().Stop(instance, isFading); });
}
void AudioInstance::SetPaused(bool isPaused) const {
  Change(*this, [&](Instance& instance) { instance.IsPaused = isPaused; });
}
void AudioInstance::SetVolume(float volume) const {
  Change(*this, [&](Instance& instance) { instance.Volume = volume; });
}
void AudioInstance::SetPan(float pan) const {
  Change(*this, [&](Instance& instance) { instance.Pan = pan; });
}
void AudioInstance::SetPitch(float pitch) const {
  Change(*this, [&](Instance& instance) { instance.Pitch = pitch; });
}
void AudioInstance::SetParameter(std::string_view name, float value) const {
  Change(*this, [&](Instance& instance) { instance.Parameters.insert_or_assign(std::string(name), value); });
}
double AudioInstance::Seconds() const {
  const Instance* instance = Player().Find(*this);
  return instance == nullptr || !instance->Heard ? 0 : instance->Heard->Seconds() / Player().PitchOf(*instance);
}
double AudioInstance::Elapsed() const {
  const Instance* instance = Player().Find(*this);
  return instance == nullptr ? 0 : instance->Elapsed;
}
void AudioInstance::At(double second, std::function<void()> action) const {
  Change(*this, [&](Instance& instance) {
    const auto next = std::ranges::upper_bound(instance.Calls, second, {}, &TimedCall::At);
    instance.Calls.insert(next, {second, std::move(action)});
  });
}
Promise<> AudioInstance::Ended() const {
  Instance* instance = Player().Find(*this);
  if (instance == nullptr) return Promise<>::Resolved();
  if (!instance->Ended) instance->Ended.emplace();
  return *instance->Ended;
}

// --- Events ---

AudioEventId AudioEventId::Of(std::string_view path) {
  if (!path.starts_with("event:/") && !path.starts_with("snapshot:/")) return {};
  // FNV-1a, once from each of two starts.
  const auto hash = [path](std::uint64_t value) {
    for (const char letter : path) value = (value ^ static_cast<unsigned char>(letter)) * 0x100000001b3;
    return value;
  };
  return {hash(0xcbf29ce484222325), hash(0x84222325cbf29ce4)};
}
bool ParseText(std::string_view text, AudioEventId& id) {
  AudioEventId found = AudioEventId::Of(text);
  if (text.size() == 32) {
    const char* middle = text.data() + 16;
    const bool isHigh = std::from_chars(text.data(), middle, found.High, 16).ptr == middle;
    if (!isHigh || std::from_chars(middle, middle + 16, found.Low, 16).ptr != middle + 16) found = {};
  }
  if (!found && !text.empty()) return false;
  id = found;
  return true;
}
std::string WriteText(const AudioEventId& id) {
  if (!id) return {};
  const std::string path = AudioRuntime::PathOf(id);
  return path.empty() ? fmt::format("{:016x}{:016x}", id.High, id.Low) : path;
}

// --- Runtime ---

bool AudioRuntime::OpenDevice() {
  return AudioOutput::Open(Player().Mixer);
}
void AudioRuntime::CloseDevice() {
  AudioOutput::Close();
}

AudioResult AudioRuntime::LoadBank(std::string data) {
  return Player().Load(std::move(data));
}
std::vector<std::string> AudioRuntime::ListEvents(const std::string& data) {
  std::vector<std::string> paths;
  try {
    const auto bank = AudioBank::Read(data);
    for (const auto& [path, event] : bank->Events) paths.push_back(path);
    for (const auto& [path, snapshot] : bank->Snapshots) paths.push_back(path);
  } catch (const std::exception& error) {
    Console::Write(LogType::Error, std::string("sound bank: ") + error.what());
  }
  return paths;
}
bool AudioRuntime::IsLoaded(std::string_view bank) {
  return Player().Banks.find(bank) != Player().Banks.end();
}

AudioEventId AudioRuntime::Find(std::string_view path) {
  const AudioEventId id = AudioEventId::Of(path);
  return Player().Playables.contains(id) ? id : AudioEventId();
}
std::string AudioRuntime::PathOf(AudioEventId id) {
  const auto found = Player().Playables.find(id);
  return found == Player().Playables.end() ? std::string() : found->second.Path;
}
double AudioRuntime::SecondsOf(AudioEventId id) {
  const auto found = Player().Playables.find(id);
  if (found == Player().Playables.end() || found->second.Event == nullptr) return 0;
  return found->second.Bank->Find(found->second.Event->Sounds.front())->Seconds();
}
bool AudioRuntime::IsLooping(AudioEventId id) {
  const auto found = Player().Playables.find(id);
  return found != Player().Playables.end() && (found->second.Event == nullptr || found->second.Event->IsLooping);
}

AudioInstance AudioRuntime::Play(AudioEventId id) {
  return Player().Play(id);
}
void AudioRuntime::StopAll() {
  Player().StopAll();
}

bool AudioRuntime::HasGroup(std::string_view path) {
  return Player().Groups.find(path) != Player().Groups.end();
}
void AudioRuntime::SetVolume(std::string_view group, float volume) {
  ChangeGroup(group, [&](Group& found) { found.Volume = volume; });
}
float AudioRuntime::Volume(std::string_view group) {
  float volume = 0;
  ChangeGroup(group, [&](const Group& found) { volume = found.Volume; });
  return volume;
}
void AudioRuntime::SetMuted(std::string_view group, bool isMuted) {
  ChangeGroup(group, [&](Group& found) { found.IsMuted = isMuted; });
}
void AudioRuntime::SetPaused(std::string_view group, bool isPaused) {
  ChangeGroup(group, [&](Group& found) { found.IsPaused = isPaused; });
}

std::optional<float> AudioRuntime::Parameter(std::string_view name) {
  const auto found = Player().Parameters.find(name);
  return found == Player().Parameters.end() ? std::nullopt : std::optional(found->second);
}
AudioResult AudioRuntime::SetParameter(std::string_view name, float value) {
  const auto found = Player().Parameters.find(name);
  if (found == Player().Parameters.end()) return AudioResult::NoSuchParameter;
  found->second = value;
  return AudioResult::Ok;
}

void AudioRuntime::Mix(std::span<float> output) {
  Player().Mixer.Mix(output);
}

}  // namespace Engine
