/*
 * Keeps the state of sound playback. An id leads to an AudioPlayable, which says what can be
 * played, and an AudioPlaying holds one run of it with its own volume, pitch, fade and timed
 * calls. Handles refer to a run by slot and turn, and the public functions write straight into the
 * run or the group they find. Groups form a tree through the names of their parents, so a parent
 * that does not exist just ends the walk.
 */
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/FunctionRef.h"
#include "engine/sound/AudioBank.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioRuntime.h"

namespace Engine {

struct AudioGroup {
  std::string Parent;
  float Volume = 1;
  bool IsMuted = false;
  bool IsPaused = false;
};

struct AudioPlayable {
  std::string Path;
  std::shared_ptr<const AudioBank> Bank;
  const AudioEvent* Event = nullptr;
  const AudioSnapshot* Snapshot = nullptr;  // exactly one of Event and Snapshot is set
};

struct TimedCall {
  double At;
  std::function<void()> Action;
};

struct AudioPlaying {
  std::uint32_t Turn = 1;
  bool IsUsed = false;
  // Must be set before FadeSeconds or IsLooping is called, because both follow it unchecked.
  const AudioPlayable* What = nullptr;
  std::shared_ptr<const Sound> Source;  // null for a snapshot
  AudioMixer::Voice Voice = 0;

  float Volume = 1;
  float Pan = 0;
  float Pitch = 1;
  float OwnPitch = 1;  // chosen at random on start
  std::map<std::string, float, std::less<>> Parameters;

  double UpdatedAt = 0;
  double Elapsed = 0;
  double Fade = 0;  // fade level, 0 to 1
  bool IsStopping = false;
  bool IsPaused = false;
  bool IsVoicePaused = false;
  AudioMixer::Loudness AppliedLoudness;
  float AppliedPitch = 1;

  // Sorted by At, with equal times in the order in which they were added.
  std::vector<TimedCall> Calls;
  // Stays empty until someone asks for the promise.
  std::optional<Promise<>> Ended;

  // A snapshot has one fade for both directions. An event with a FadeIn of 0.5 and a FadeOut of 2
  // gives 0.5 until IsStopping is set, then 2.
  double FadeSeconds() const {
    if (What->Snapshot != nullptr) return What->Snapshot->Fade;
    return IsStopping ? What->Event->FadeOut : What->Event->FadeIn;
  }
  // The snapshot is tested first because Event is null for it.
  bool IsLooping() const { return What->Snapshot != nullptr || What->Event->IsLooping; }
};

// The implementation behind AudioRuntime.
class AudioPlayer {
 public:
  // Loads the bundled banks on first use.
  static AudioPlayer& Get();
  static bool IsAwake() { return _isAwake; }

  AudioMixer Mixer;
  std::map<std::string, AudioGroup, std::less<>> Groups;
  std::map<std::string, float, std::less<>> Parameters;
  std::unordered_map<AudioEventId, AudioPlayable> Playables;
  std::map<std::string, std::shared_ptr<const AudioBank>, std::less<>> Banks;

  // `read` may throw.
  AudioResult Load(FunctionRef<std::shared_ptr<const AudioBank>()> read);
  AudioPlaying* Find(const AudioInstance& handle);
  AudioInstance Play(AudioEventId id);
  void Stop(AudioPlaying& instance, bool isFading);
  void RunFrame();
  void StopAll();

  float PitchOf(const AudioPlaying& instance) const;

 private:
  void LoadShipped();
  void Move(AudioPlaying& instance, double passed);
  void UpdateVoice(AudioPlaying& instance);
  void End(AudioPlaying& instance);

  float Effect(const AudioPlaying& instance, std::vector<std::vector<float>> AudioEffect::* which) const;

  AudioMixer::Loudness LoudnessOf(const AudioPlaying& instance) const;

  // Calls `action` for a group and each of its ancestors.
  template <class F>
  void ForEachGroup(std::string_view path, F action) const {
    // The bound guards against cycles.
    for (std::size_t level = 0; level < Groups.size(); ++level) {
      // With three groups the walk takes at most three steps, even if two of them name each other
      // as parent.
      const auto group = Groups.find(path);
      if (group == Groups.end()) return;
      action(group->first, group->second);
      // This views the string inside the map, so `action` must not remove groups.
      path = group->second.Parent;
    }
  }
  float GroupVolume(std::string_view path) const;
  float SnapshotVolume(const std::string& group) const;
  bool IsGroupPaused(const AudioPlaying& instance) const;

  std::deque<AudioPlaying> _instances;
  inline static bool _isAwake = false;
  bool _isPaused = false;
};

}  // namespace Engine
