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

// What <content>/animations/<name>.json says:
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

// Remembers a key that nobody knows, so that a slip of the pen is told.
struct AnimationRecord {
  std::string Unknown;
  void KeepUndeclared(std::string_view key, std::string_view) { Unknown = key; }
  void WriteUndeclared(JsonWriter&) const {}
};

// "trigger", or its first value, which tells its kind. A trigger stays set until a transition used it.
struct AnimationParameter {
  bool IsTrigger = false;
  double Value = 0;

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

// [second, value] or [second, value, ease of the way to here]. A value is a number, several of them, or a text.
struct AnimationKey {
  float At = 0;
  std::array<float, 4> Numbers{};
  int Count = 0;  // 0: a text
  std::string Text;
  std::optional<Easing> Ease;

  void ReadJson(JsonReader& reader);
  void WriteJson(JsonWriter& writer) const;
};

struct AnimationTrack : AnimationRecord {
  std::string Object;  // path below the animator's object; empty: that one
  std::string Field;   // "position.y" of its rectangle, or "Image.color" of a component
  std::string Ease;    // of all keys that have none of their own
  std::vector<AnimationKey> Keys;
};

// A named handler of a component on the animator's object, or on one below it.
struct AnimationCall : AnimationRecord {
  float At = 0;
  std::string Object;
  std::string Handler;
  std::optional<std::string> With;
};

struct AnimationClip : AnimationRecord {
  float Seconds = 0;  // until the last key or call when the file does not tell
  bool IsLooping = false;
  std::vector<AnimationTrack> Tracks;
  std::vector<AnimationCall> Calls;
};

struct AnimationState : AnimationRecord {
  std::string Clip;  // none: it lasts a second and shows nothing of its own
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
  std::string From;  // empty: from any state
  std::string To;
  std::vector<AnimationCondition> When;  // all of them
  // How often the state's clip was played by then. Without it and without conditions: once.
  std::optional<float> After;
  float Fade = 0;  // seconds in which the new state takes over
};

// One state machine; those of a controller share its parameters and clips.
struct AnimationLayer : AnimationRecord {
  std::string Name;
  std::string Start;
  std::map<std::string, AnimationState> States;
  std::vector<AnimationTransition> Transitions;
};

struct AnimationController : AnimationLayer {
  std::map<std::string, AnimationParameter> Parameters;
  std::map<std::string, AnimationClip> Clips;
  std::vector<AnimationLayer> Layers;  // beside its own states

  // Each file is read once. None when there is no such file, or when it can't be used; the console tells why.
  static std::shared_ptr<const AnimationController> Load(const std::string& name);
  // What is wrong in it, one line each.
  static std::shared_ptr<const AnimationController> Read(std::string_view json, std::vector<std::string>& errors);
};

}  // namespace Engine
