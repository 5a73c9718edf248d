#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/Sound.h"

namespace Engine {

// Piecewise-linear curves of [parameter, value] points that scale an event's volume and pitch.
struct AudioEffect {
  std::vector<std::vector<float>> Volume;
  std::vector<std::vector<float>> Pitch;

  static float At(const std::vector<std::vector<float>>& points, float parameter);  // returns 1 if there are no points
};

struct AudioEvent {
  std::vector<std::string> Sounds;  // one is chosen at random for each playback
  std::string Group;
  float Volume = 1;
  std::vector<float> Pitch;  // a fixed value, or the bounds of a random range
  float Pan = 0;             // -1 is left, 1 right
  bool IsLooping = false;
  float FadeIn = 0;
  float FadeOut = 0;  // applied on stop
  std::map<std::string, AudioEffect> Parameters;
};

// Changes group volumes while it plays.
struct AudioSnapshot {
  std::map<std::string, float> Groups;
  float Fade = 0.3f;
};

struct AudioGroupSettings {
  std::string Parent;
  float Volume = 1;
};

// A sound bank file. The first line is a JSON index of events and sounds. The sound data follows, at offsets counted
// from the end of that line.
class AudioBank {
 public:
  std::string Name;
  std::map<std::string, AudioEvent> Events;        // by path "event:/…"
  std::map<std::string, AudioSnapshot> Snapshots;  // by path "snapshot:/…"
  std::map<std::string, AudioGroupSettings> Groups;
  std::map<std::string, float> Parameters;  // global parameters and their initial values

  // These throw std::runtime_error if the bank is invalid. An opened file must stay where it is.
  static std::shared_ptr<const AudioBank> Read(std::string data);
  static std::shared_ptr<const AudioBank> Open(const std::filesystem::path& file);

  // Decodes the sound the first time. Then it stays in memory, because reading it again would delay a frame. Returns
  // null if the bank has no such sound.
  std::shared_ptr<const Sound> Find(const std::string& sound) const;

 private:
  friend struct AudioBankType;
  static std::shared_ptr<AudioBank> ReadIndex(std::string_view json, std::uint64_t soundsSize);
  void Check(std::uint64_t soundsSize) const;
  std::string ReadSound(std::uint64_t offset, std::uint64_t size) const;

  std::map<std::string, std::vector<std::uint64_t>> _places;  // offset and length
  std::uint64_t _start = 0;
  std::string _data;
  std::filesystem::path _file;  // empty if the bank is in _data
  mutable std::map<std::string, std::shared_ptr<const Sound>> _sounds;
};

}  // namespace Engine
