#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/sound/AudioEventId.h"

namespace Engine {

enum class AudioResult { Ok, NoData, Damaged, AlreadyLoaded, NoSuchParameter };

// One playing of an event. Names it as a SequenceHandle does a sequence: it may be dropped or kept beyond the end.
class AudioInstance {
 public:
  AudioInstance() = default;

  bool IsPlaying() const;  // also while it fades out
  // With its fade, if it has one.
  void Stop(bool isFading = true) const;
  void SetPaused(bool isPaused) const;

  void SetVolume(float volume) const;
  void SetPan(float pan) const;  // -1 is left, 1 right
  void SetPitch(float pitch) const;
  // For this one alone, in place of the global value.
  void SetParameter(std::string_view name, float value) const;

  double Seconds() const;  // of one round, at its pitch
  double Elapsed() const;
  // Once, when it has played for so long.
  void At(double second, std::function<void()> action) const;
  // Settles when it has ended or was stopped; at once when it is over.
  Promise<> Ended() const;

  bool operator==(const AudioInstance&) const = default;

 private:
  friend class AudioPlayer;
  AudioInstance(std::uint32_t slot, std::uint32_t turn) : _slot(slot), _turn(turn) {}

  std::uint32_t _slot = 0;
  std::uint32_t _turn = 0;
};

// All that sounds: events from banks, mixed in groups. Everything takes its time by the frames' real clock, whether
// there is a device or not. Main thread only.
class AudioRuntime {
 public:
  // Lets it be heard. False without a device: then all goes on in silence.
  static bool OpenDevice();
  static void CloseDevice();

  // The banks in <content>/sounds are there from the start; further ones come from memory and stay.
  static AudioResult LoadBank(std::string data);
  // Events and snapshots of a bank's file, without loading it; empty when it is damaged.
  static std::vector<std::string> ListEvents(const std::string& data);
  static bool IsLoaded(std::string_view bank);

  // None when no loaded bank has it.
  static AudioEventId Find(std::string_view path);
  static std::string PathOf(AudioEventId id);
  static double SecondsOf(AudioEventId id);  // of its first sound
  static bool IsLooping(AudioEventId id);    // snapshots too: they play until they are stopped

  // An unknown one, as none is, plays nothing.
  static AudioInstance Play(AudioEventId id);
  static AudioInstance Play(std::string_view path) { return Play(Find(path)); }
  static void StopAll();

  // A group's volume counts for all groups in it. At 0 everything plays on unheard.
  static bool HasGroup(std::string_view path);
  static void SetVolume(std::string_view group, float volume);
  static float Volume(std::string_view group);
  static void SetMuted(std::string_view group, bool isMuted);
  static void SetPaused(std::string_view group, bool isPaused);

  // Global ones, which all events may follow.
  static std::optional<float> Parameter(std::string_view name);
  static AudioResult SetParameter(std::string_view name, float value);

  // For what the device would play by itself, such as tests: the next samples, left and right in turn.
  static void Mix(std::span<float> output);
};

}  // namespace Engine
