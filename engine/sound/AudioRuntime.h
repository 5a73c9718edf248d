#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/sound/AudioEventId.h"

namespace Engine {

enum class AudioResult { Ok, NoData, Damaged, AlreadyLoaded, NoSuchParameter };

// A handle to one playback of an event. It can be discarded, or kept after the playback has ended.
class AudioInstance {
 public:
  AudioInstance() = default;

  bool IsPlaying() const;  // also true while fading out
  // Uses the event's fade-out unless `isFading` is false.
  void Stop(bool isFading = true) const;
  void SetPaused(bool isPaused) const;

  void SetVolume(float volume) const;
  void SetPan(float pan) const;  // -1 is left, 1 right
  void SetPitch(float pitch) const;
  // Overrides a global parameter for this instance.
  void SetParameter(std::string_view name, float value) const;

  double Seconds() const;  // length of one loop at the current pitch
  double Elapsed() const;
  // Calls `action` once when playback reaches the given time.
  void At(double second, std::function<void()> action) const;
  // Resolves when playback ends or is stopped, or immediately if it already has.
  Promise<> Ended() const;

  bool operator==(const AudioInstance&) const = default;

 private:
  friend class AudioPlayer;
  AudioInstance(std::uint32_t slot, std::uint32_t turn) : _slot(slot), _turn(turn) {}

  std::uint32_t _slot = 0;
  std::uint32_t _turn = 0;
};

// Plays events from sound banks, mixed in groups. Timing follows unscaled frame time, with or without an audio device.
// Main thread only.
class AudioRuntime {
 public:
  // Returns false if there is no audio device; playback then continues silently.
  static bool OpenDevice();
  static void CloseDevice();

  // Loads a bank from memory and keeps it. The banks in <content>/sounds are loaded automatically.
  static AudioResult LoadBank(std::string data);
  // Lists a bank's events and snapshots without loading it. Returns an empty list if the bank is damaged.
  static std::vector<std::string> ListEvents(const std::string& data);
  static bool IsLoaded(std::string_view bank);

  // Returns an empty id if no loaded bank has the path.
  static AudioEventId Find(std::string_view path);
  static std::string PathOf(AudioEventId id);
  static double SecondsOf(AudioEventId id);  // length of its first sound
  static bool IsLooping(AudioEventId id);    // also true for snapshots, which play until stopped

  // An unknown or empty id plays nothing.
  static AudioInstance Play(AudioEventId id);
  static AudioInstance Play(std::string_view path) { return Play(Find(path)); }
  static void StopAll();

  // A group's volume also applies to its subgroups. At volume 0, playback continues silently.
  static void SetVolume(std::string_view group, float volume);
  static float Volume(std::string_view group);
  static void SetMuted(std::string_view group, bool isMuted);
  static void SetPaused(std::string_view group, bool isPaused);

  // Global parameters, available to all events.
  static std::optional<float> Parameter(std::string_view name);
  static AudioResult SetParameter(std::string_view name, float value);

  // Pulls interleaved stereo samples in place of a device, e.g. in tests.
  static void Mix(std::span<float> output);
};

}  // namespace Engine
