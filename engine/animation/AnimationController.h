#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"
#include "engine/math/Easing.h"

namespace Engine {

// The format of <content>/animations/<name>.json:
//
//   {"parameters": {"open": "trigger", "isMultiple": false, "face": 0, "weight": 0.5},
//    "start": "closed",
//    "states": {"closed": {}, "open": {"clip": "open", "speed": 1}},
//    "transitions": [{"from": "closed", "to": "open", "when": ["open", "!isMultiple", "face >= 2"], "fade": 0.1},
//                    {"from": "open", "to": "closed", "after": 1}],
//    "clips": {"open": {
//      "tracks": [{"object": "Lid", "field": "position.y", "ease": "OutBack", "keys": [[0, 0], [0.4, 120]]},
//                 {"object": "Glow", "field": "Image.color", "keys": [[0, "#ffffff00"], [0.2, "#ffffff", "InQuad"]]}],
//      "calls": [{"at": 0.4, "handler": "ShowRewards"}, {"at": 0.5, "handler": "Reveal", "with": "2"}]}}}

// Records an unknown JSON key so that typos can be reported.
struct AnimationRecord {
  std::string Unknown;
  void KeepUndeclared(std::string_view key, std::string_view) { Unknown = key; }
  void WriteUndeclared(JsonWriter&) const {}
};

// Either "trigger" or the parameter's initial value. A trigger stays set until a transition consumes it.
struct AnimationParameter {
  bool IsTrigger = false;
  double Value = 0;

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

// [time, value] or [time, value, easing towards this key]. The value is a number, an array of numbers or a string.
struct AnimationKey {
  float At = 0;
  std::array<float, 4> Numbers{};
  int Count = 0;  // 0 if the value is a string
  std::string Text;
  std::optional<Easing> Ease;

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

struct AnimationTrack : AnimationRecord {
  std::string Object;  // path relative to the animator's object; empty for that object itself
  std::string Field;   // e.g. "position.y" or "Image.color"
  std::string Ease;    // default easing for the keys
  std::vector<AnimationKey> Keys;
};

// Calls a component's handler. `Object` is a path below the animator's object. If it is empty, the handler is looked up
// on the animator's object and then on its ancestors, nearest first.
struct AnimationCall : AnimationRecord {
  float At = 0;
  std::string Object;
  std::string Handler;
  std::optional<std::string> With;
};

struct AnimationClip : AnimationRecord {
  float Seconds = 0;  // defaults to the time of the last key or call
  bool IsLooping = false;
  std::vector<AnimationTrack> Tracks;
  std::vector<AnimationCall> Calls;
};

struct AnimationState : AnimationRecord {
  std::string Clip;  // if empty, the state lasts one second and animates nothing
  float Speed = 1;
};

// "open", "!isMultiple", "face == 2"
struct AnimationCondition {
  enum class Comparison { IsSet, IsNotSet, Equal, NotEqual, Less, LessOrEqual, Greater, GreaterOrEqual };

  std::string Parameter;
  Comparison Compare = Comparison::IsSet;
  double Value = 0;

  bool Holds(double value) const;
};
bool ParseText(std::string_view text, AnimationCondition& condition);
std::string WriteText(const AnimationCondition& condition);

struct AnimationTransition : AnimationRecord {
  std::string From;  // empty means any state
  std::string To;
  std::vector<AnimationCondition> When;  // all must hold
  // Exit time, in clip lengths. Defaults to 1 for a transition without conditions.
  std::optional<float> After;
  float Fade = 0;  // cross-fade duration in seconds
};

// One state machine. The layers of a controller share its parameters and clips.
struct AnimationLayer : AnimationRecord {
  std::string Name;
  std::string Start;
  std::map<std::string, AnimationState> States;
  std::vector<AnimationTransition> Transitions;
};

struct AnimationController : AnimationLayer {
  std::map<std::string, AnimationParameter> Parameters;
  std::map<std::string, AnimationClip> Clips;
  std::vector<AnimationLayer> Layers;  // in addition to the controller's own layer

  // Loads and caches a controller. Logs an error and returns null if the file is missing or invalid.
  static std::shared_ptr<const AnimationController> Load(const std::string& name);
  // Parses a controller. On failure, returns null and appends one message per problem to `errors`.
  static std::shared_ptr<const AnimationController> Read(std::string_view json, std::vector<std::string>& errors);
};

}  // namespace Engine
