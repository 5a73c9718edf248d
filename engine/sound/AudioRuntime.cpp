/*
 * Forwards the public sound interface to the one AudioPlayer and turns handles, ids and paths into
 * its entries. Calls on an instance first look up the run behind the handle and do nothing, or
 * return a neutral value, if it has ended. Calls on groups, parameters and events search the
 * player's maps by name or id. Event ids are hashes of their paths, so they can be computed
 * without a bank, and the player is asked only whether it knows them.
 */
#include "engine/sound/AudioRuntime.h"

#include <algorithm>
#include <charconv>

#include <fmt/core.h>

#include "engine/base/Console.h"
#include "engine/base/Enum.h"
#include "engine/sound/AudioOutput.h"
#include "engine/sound/AudioPlayer.h"

namespace Engine {

ENUM(AudioResult, Ok, NoData, Damaged, AlreadyLoaded, NoSuchParameter);

namespace {

AudioPlayer& Player() {
  return AudioPlayer::Get();
}

// Does not wake the player: before it exists no handle can be playing, and Get would load the
// bundled banks just to find that out.
AudioPlaying* Find(const AudioInstance& handle) {
  return AudioPlayer::IsAwake() ? Player().Find(handle) : nullptr;
}

template <class F>
void Change(const AudioInstance& handle, F change) {
  if (AudioPlaying* instance = Find(handle)) change(*instance);
}

// An unknown group is ignored. Unlike Find for handles, this wakes the player, so that the bundled
// banks are loaded before their groups are looked up.
template <class F>
void ChangeGroup(std::string_view path, F change) {
  const auto group = Player().Groups.find(path);
  if (group != Player().Groups.end()) change(group->second);
}

}  // namespace

// --- Instances

bool AudioInstance::IsPlaying() const {
  return Find(*this) != nullptr;
}
void AudioInstance::Stop(bool isFading) const {
  Change(*this, [&](AudioPlaying& instance) { Player().Stop(instance, isFading); });
}
void AudioInstance::SetPaused(bool isPaused) const {
  Change(*this, [&](AudioPlaying& instance) { instance.IsPaused = isPaused; });
}
void AudioInstance::SetVolume(float volume) const {
  Change(*this, [&](AudioPlaying& instance) { instance.Volume = volume; });
}
void AudioInstance::SetPan(float pan) const {
  Change(*this, [&](AudioPlaying& instance) { instance.Pan = pan; });
}
void AudioInstance::SetPitch(float pitch) const {
  Change(*this, [&](AudioPlaying& instance) { instance.Pitch = pitch; });
}
void AudioInstance::SetParameter(std::string_view name, float value) const {
  Change(*this, [&](AudioPlaying& instance) { instance.Parameters.insert_or_assign(std::string(name), value); });
}
double AudioInstance::Seconds() const {
  const AudioPlaying* instance = Find(*this);
  // A snapshot has no Source and yields 0. A sound of 3 seconds at a resulting pitch of 1.5 lasts
  // 2 seconds.
  return instance == nullptr || !instance->Source ? 0 : instance->Source->Seconds() / Player().PitchOf(*instance);
}
double AudioInstance::Elapsed() const {
  const AudioPlaying* instance = Find(*this);
  return instance == nullptr ? 0 : instance->Elapsed;
}
void AudioInstance::At(double second, std::function<void()> action) const {
  Change(*this, [&](AudioPlaying& instance) {
    // Inserting behind equal times keeps the list sorted and calls for the same second in the
    // order of their registration: with calls at 1, 2 and 5, a new one at 2 goes just before 5.
    const auto next = std::ranges::upper_bound(instance.Calls, second, {}, &TimedCall::At);
    instance.Calls.insert(next, {second, std::move(action)});
  });
}
Promise<> AudioInstance::Ended() const {
  AudioPlaying* instance = Find(*this);
  if (instance == nullptr) return Promise<>::Resolved();
  // The promise is made on the first request and kept, so that later requests for the same run
  // share it.
  if (!instance->Ended) instance->Ended.emplace();
  return *instance->Ended;
}

// --- Events

AudioEventId AudioEventId::Of(std::string_view path) {
  // The prefix is required in exactly this spelling. Other text gives the empty id, which callers
  // treat as not found.
  if (!path.starts_with("event:/") && !path.starts_with("snapshot:/")) return {};
  // FNV-1a with two different seeds.
  const auto hash = [path](std::uint64_t value) {
    // Without the cast, a platform with signed char would extend the sign of bytes from 0x80 up
    // and change the high bits of the hash.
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
  // Empty text is valid and clears the id. Text that yields no id is an error and leaves `id` as
  // it was.
  if (!found && !text.empty()) return false;
  id = found;
  return true;
}
// Falls back to digits if no loaded bank knows the path. Both halves are padded to 16 digits, so
// the text has 32 in total and ParseText can split it in the middle.
std::string WriteText(const AudioEventId& id) {
  if (!id) return {};
  const std::string path = AudioRuntime::PathOf(id);
  return path.empty() ? fmt::format("{:016x}{:016x}", id.High, id.Low) : path;
}

// --- Runtime

bool AudioRuntime::OpenDevice() {
  return AudioOutput::Open(Player().Mixer);
}
void AudioRuntime::CloseDevice() {
  AudioOutput::Close();
}

AudioResult AudioRuntime::LoadBank(std::string data) {
  if (data.empty()) return AudioResult::NoData;
  // The bank is read inside the callback, so that an exception from Read arises within Load, which
  // expects it. The data is moved out, so the callback can be run only once.
  return Player().Load([&] { return AudioBank::Read(std::move(data)); });
}
std::vector<std::string> AudioRuntime::ListEvents(const std::string& data) {
  std::vector<std::string> paths;
  try {
    // This bank is never handed to the player and is released on return, which is why the paths
    // are copied. If Read throws, nothing has been added yet and the list is empty.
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
  // An id can be computed for any well-formed path, so it is returned only if something is loaded
  // under it.
  return Player().Playables.contains(id) ? id : AudioEventId();
}
std::string AudioRuntime::PathOf(AudioEventId id) {
  const auto found = Player().Playables.find(id);
  return found == Player().Playables.end() ? std::string() : found->second.Path;
}
double AudioRuntime::SecondsOf(AudioEventId id) {
  const auto found = Player().Playables.find(id);
  // Snapshots have no sounds, so they count as 0 seconds, just like unknown ids.
  if (found == Player().Playables.end() || found->second.Event == nullptr) return 0;
  // Pitch is not considered here, unlike in AudioInstance::Seconds. The event must have at least
  // one sound.
  return found->second.Bank->Find(found->second.Event->Sounds.front())->Seconds();
}
bool AudioRuntime::IsLooping(AudioEventId id) {
  const auto found = Player().Playables.find(id);
  // An entry without an Event is a snapshot.
  return found != Player().Playables.end() && (found->second.Event == nullptr || found->second.Event->IsLooping);
}

AudioInstance AudioRuntime::Play(AudioEventId id) {
  return Player().Play(id);
}
void AudioRuntime::StopAll() {
  Player().StopAll();
}

void AudioRuntime::SetVolume(std::string_view group, float volume) {
  ChangeGroup(group, [&](AudioGroup& found) { found.Volume = volume; });
}
// Returns the group's own volume, without that of its ancestors, and 0 for an unknown group.
float AudioRuntime::Volume(std::string_view group) {
  float volume = 0;
  ChangeGroup(group, [&](const AudioGroup& found) { volume = found.Volume; });
  return volume;
}
void AudioRuntime::SetMuted(std::string_view group, bool isMuted) {
  ChangeGroup(group, [&](AudioGroup& found) { found.IsMuted = isMuted; });
}
void AudioRuntime::SetPaused(std::string_view group, bool isPaused) {
  ChangeGroup(group, [&](AudioGroup& found) { found.IsPaused = isPaused; });
}

std::optional<float> AudioRuntime::Parameter(std::string_view name) {
  const auto found = Player().Parameters.find(name);
  return found == Player().Parameters.end() ? std::nullopt : std::optional(found->second);
}
AudioResult AudioRuntime::SetParameter(std::string_view name, float value) {
  const auto found = Player().Parameters.find(name);
  // Setting never creates a parameter, so a misspelled name is reported instead of stored.
  if (found == Player().Parameters.end()) return AudioResult::NoSuchParameter;
  found->second = value;
  return AudioResult::Ok;
}

void AudioRuntime::Mix(std::span<float> output) {
  Player().Mixer.Mix(output);
}

}  // namespace Engine
