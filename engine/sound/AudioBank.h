#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/Sound.h"

namespace Engine {

// How a parameter changes an event: straight lines between points [parameter, value].
struct AudioEffect {
  std::vector<std::vector<float>> Volume;
  std::vector<std::vector<float>> Pitch;

  static float At(const std::vector<std::vector<float>>& points, float parameter);  // 1 without points
};

struct AudioEvent {
  std::vector<std::string> Sounds;  // one of them each time
  std::string Group;
  float Volume = 1;
  std::vector<float> Pitch;  // one, or two between which each time is another one
  float Pan = 0;             // -1 is left, 1 right
  bool IsLooping = false;
  float FadeIn = 0;
  float FadeOut = 0;  // when it is stopped
  std::map<std::string, AudioEffect> Parameters;
};

// Changes the volume of groups for as long as it plays.
struct AudioSnapshot {
  std::map<std::string, float> Groups;
  float Fade = 0.3f;
};

struct AudioGroupSettings {
  std::string In;  // the group that it is part of
  float Volume = 1;
};

// A file of sounds with what can be played of them. Its first line is the listing, as JSON; the sounds follow, each at
// the place that the listing tells, counted from the end of that line.
class AudioBank {
 public:
  std::string Name;
  std::map<std::string, AudioEvent> Events;        // by path "event:/…"
  std::map<std::string, AudioSnapshot> Snapshots;  // by path "snapshot:/…"
  std::map<std::string, AudioGroupSettings> Groups;
  std::map<std::string, float> Parameters;  // global ones with their first values

  // Throws std::runtime_error with what is wrong.
  static std::shared_ptr<const AudioBank> Read(std::string data);

  // Decoded when it is first asked for; none when the bank has no such sound.
  std::shared_ptr<const Sound> Find(const std::string& sound) const;

 private:
  friend struct AudioBankType;
  void Check() const;

  std::map<std::string, std::vector<std::uint64_t>> _places;  // first byte and length
  std::string _data;
  std::size_t _start = 0;
  mutable std::map<std::string, std::shared_ptr<const Sound>> _sounds;
};

}  // namespace Engine
