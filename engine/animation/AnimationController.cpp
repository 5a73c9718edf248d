/*
 * Turns the JSON of an animation controller into a checked, read-only set of states, transitions
 * and clips. The TYPE blocks tie JSON keys to members, while parameters, keys and conditions have
 * readers of their own because their JSON takes several shapes. Read() parses first and runs
 * Checker only if that gave no errors; Checker then sorts keys and calls, fills in defaults and
 * collects problems. Load() puts the bundle lookup and a cache in front of Read() and logs what
 * went wrong.
 */
#include "engine/animation/AnimationController.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/base/Type.h"
#include "engine/bundle/BundleLookup.h"

namespace Engine {

TYPE(AnimationTrack, void) {
  Member("object", &AnimationTrack::Object);
  Member("field", &AnimationTrack::Field);
  Member("ease", &AnimationTrack::Ease);
  Member("keys", &AnimationTrack::Keys);
}
TYPE(AnimationCall, void) {
  Member("at", &AnimationCall::At);
  Member("object", &AnimationCall::Object);
  Member("handler", &AnimationCall::Handler);
  Member("with", &AnimationCall::With);
}
TYPE(AnimationClip, void) {
  Member("seconds", &AnimationClip::Seconds);
  Member("loop", &AnimationClip::IsLooping);
  Member("tracks", &AnimationClip::Tracks);
  Member("calls", &AnimationClip::Calls);
}
TYPE(AnimationState, void) {
  Member("clip", &AnimationState::Clip);
  Member("speed", &AnimationState::Speed);
}
TYPE(AnimationTransition, void) {
  Member("from", &AnimationTransition::From);
  Member("to", &AnimationTransition::To);
  Member("when", &AnimationTransition::When);
  Member("after", &AnimationTransition::After);
  Member("fade", &AnimationTransition::Fade);
}
TYPE(AnimationLayer, void) {
  Member("name", &AnimationLayer::Name);
  Member("start", &AnimationLayer::Start);
  Member("states", &AnimationLayer::States);
  Member("transitions", &AnimationLayer::Transitions);
}
// With AnimationLayer as its base, the controller is itself the first layer, so "start", "states"
// and "transitions" stand at the top level of the JSON.
TYPE(AnimationController, AnimationLayer) {
  Member("parameters", &AnimationController::Parameters);
  Member("clips", &AnimationController::Clips);
  Member("layers", &AnimationController::Layers);
}

void AnimationParameter::ReadJson(JsonReader& reader) {
  IsTrigger = reader.Kind() == JsonKind::Text;
  if (!IsTrigger) {
    // Booleans are stored as 1 or 0, so conditions need to handle only numbers.
    Value = reader.Kind() == JsonKind::Bool ? reader.ReadBool() : reader.ReadNumber();
  } else if (reader.ReadText() != "trigger") {
    throw JsonError("a parameter must be \"trigger\", true, false or a number");
  }
}
void AnimationParameter::WriteJson(JsonWriter& writer) const {
  // A boolean parameter is written as 1 or 0, which reads back to the same value.
  IsTrigger ? writer.Text("trigger") : writer.Number(Value);
}

void AnimationKey::ReadJson(JsonReader& reader) {
  int place = 0;
  reader.ReadArray([&](JsonReader& item) {
    // The position decides the meaning: item 0 is the time and item 2 the easing. The value is
    // told apart by its JSON kind.
    const int now = place++;
    if (now == 0) {
      At = static_cast<float>(item.ReadNumber());
    } else if (now == 2) {
      Ease = Easing::Parse(item.ReadText());
      if (!Ease) throw JsonError("unknown easing");
    } else if (item.Kind() == JsonKind::Text) {
      // Count stays 0, which marks the value as a string.
      Text = item.ReadText();
    } else if (item.Kind() == JsonKind::Array) {
      item.ReadArray([&](JsonReader& number) {
        // Checked before storing, so a fifth number throws instead of running past the array.
        if (Count == static_cast<int>(Numbers.size())) throw JsonError("a value can have at most four numbers");
        Numbers[static_cast<std::size_t>(Count++)] = static_cast<float>(number.ReadNumber());
      });
    } else {
      Numbers[0] = item.Kind() == JsonKind::Bool ? item.ReadBool() : static_cast<float>(item.ReadNumber());
      Count = 1;
    }
  });
  if (place < 2) throw JsonError("a key must be [time, value] or [time, value, ease]");
}
void AnimationKey::WriteJson(JsonWriter& writer) const {
  writer.BeginArray();
  writer.Number(At);
  if (Count == 0) {
    writer.Text(Text);
  } else {
    writer.BeginArray();
    // A single number is written as an array of one, which ReadJson takes back with the same Count
    // of 1.
    for (int index = 0; index < Count; ++index) writer.Number(Numbers[static_cast<std::size_t>(index)]);
    writer.EndArray();
  }
  writer.EndArray();
}

namespace {

using Comparison = AnimationCondition::Comparison;

// Two-character operators come first because the others are their prefixes.
constexpr std::pair<std::string_view, Comparison> Signs[] = {
    {"==", Comparison::Equal},          {"!=", Comparison::NotEqual}, {"<=", Comparison::LessOrEqual},
    {">=", Comparison::GreaterOrEqual}, {"<", Comparison::Less},      {">", Comparison::Greater},
};

std::string_view TrimSpaces(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  return text;
}

// Validates a controller and fills in derived defaults.
class Checker {
 public:
  Checker(AnimationController& controller, std::vector<std::string>& errors)
      : _controller(controller), _errors(errors) {}

  // Clips, the controller's own layer and the extra layers are all checked even after an error, so
  // one run reports problems from each of them.
  void Run() {
    for (auto& [name, clip] : _controller.Clips) Check("clip \"" + name + "\"", clip);
    // Picks the AnimationLayer overload through the base class.
    Check("the controller", _controller);
    for (AnimationLayer& layer : _controller.Layers) Check("layer \"" + layer.Name + "\"", layer);
  }

 private:
  void AddError(const std::string& where, const std::string& what) { _errors.push_back(where + ": " + what); }
  void CheckKeys(const std::string& where, const AnimationRecord& record) {
    // Unknown holds one key, the last one met, so a record with several typos reports them one at
    // a time.
    if (!record.Unknown.empty()) AddError(where, "unknown key \"" + record.Unknown + "\"");
  }

  void Check(const std::string& where, AnimationClip& clip) {
    CheckKeys(where, clip);
    float last = 0;
    for (AnimationTrack& track : clip.Tracks) {
      const std::string which = where + ", field \"" + track.Field + "\"";
      CheckKeys(which, track);
      if (track.Keys.empty()) AddError(which, "the track has no keys");
      std::optional<Easing> ease = Easing::Parse(track.Ease.empty() ? "linear" : track.Ease);
      if (!ease) AddError(which, "there is no easing \"" + track.Ease + "\"");
      // Puts keys in time order whatever their order in the file. The sort is stable, so keys with
      // equal times keep their file order.
      std::ranges::stable_sort(track.Keys, {}, &AnimationKey::At);
      for (AnimationKey& key : track.Keys) {
        // An easing on the key wins over the track's. If the track's easing is unknown, this may
        // stay empty, but the error above already makes Read() return null.
        if (!key.Ease) key.Ease = ease;
        last = std::max(last, key.At);
      }
    }
    std::ranges::stable_sort(clip.Calls, {}, &AnimationCall::At);
    for (const AnimationCall& call : clip.Calls) {
      CheckKeys(where + ", call of \"" + call.Handler + "\"", call);
      last = std::max(last, call.At);
    }
    // Keys up to 0.4 and a call at 0.5 give a clip of 0.5 seconds. An explicit 0.3 would be kept
    // and reported by the next check.
    if (clip.Seconds == 0) clip.Seconds = last;
    if (clip.Seconds < last) AddError(where, "the clip ends before its last key or call");
    // Catches a clip with no length given whose keys and calls, if any, are all at 0, as well as a
    // negative length.
    if (clip.Seconds <= 0) AddError(where, "the clip has no duration");
  }

  void Check(const std::string& where, AnimationLayer& layer) {
    CheckKeys(where, layer);
    // An omitted "start" is reported here too, unless a state has an empty name.
    if (!layer.States.contains(layer.Start)) AddError(where, "there is no state \"" + layer.Start + "\" to start with");
    for (const auto& [name, state] : layer.States) {
      const std::string which = where + ", state \"" + name + "\"";
      CheckKeys(which, state);
      // An empty clip name is allowed, since a state may animate nothing.
      if (!state.Clip.empty() && !_controller.Clips.contains(state.Clip)) {
        AddError(which, "there is no clip \"" + state.Clip + "\"");
      }
      // Zero passes; only negative speeds are refused.
      if (state.Speed < 0) AddError(which, "speed must not be negative");
    }
    for (AnimationTransition& transition : layer.Transitions) {
      const std::string which = where + ", transition to \"" + transition.To + "\"";
      CheckKeys(which, transition);
      if (!transition.From.empty() && !layer.States.contains(transition.From)) {
        AddError(which, "there is no state \"" + transition.From + "\"");
      }
      if (!layer.States.contains(transition.To)) AddError(which, "there is no such state");
      for (const AnimationCondition& condition : transition.When) {
        if (!_controller.Parameters.contains(condition.Parameter)) {
          AddError(which, "there is no parameter \"" + condition.Parameter + "\"");
        }
      }
      // From here on each transition has a condition or an exit time. An exit time given in the
      // JSON is kept.
      if (transition.When.empty() && !transition.After) transition.After = 1;
    }
  }

  AnimationController& _controller;
  std::vector<std::string>& _errors;
};

}  // namespace

bool ParseText(std::string_view text, AnimationCondition& condition) {
  text = TrimSpaces(text);
  for (const auto& [sign, comparison] : Signs) {
    // Operators are tried in table order over the whole text. For "face >= 2", ">=" matches at 5,
    // leaving "face" and "2"; trying ">" first would leave "= 2", which is no number.
    const std::size_t at = text.find(sign);
    if (at == std::string_view::npos) continue;
    const std::string_view number = TrimSpaces(text.substr(at + sign.size()));
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), condition.Value);
    condition.Parameter = TrimSpaces(text.substr(0, at));
    condition.Compare = comparison;
    // The number must take up all the remaining text, so "face == 2x" and "face ==" both fail. On
    // failure `condition` may already be partly filled in.
    return error == std::errc() && end == number.data() + number.size();
  }
  // Reached only when no operator was found, so a leading "!" here means negation and cannot be
  // the start of "!=".
  condition.Compare = text.starts_with('!') ? Comparison::IsNotSet : Comparison::IsSet;
  condition.Parameter = TrimSpaces(text.starts_with('!') ? text.substr(1) : text);
  return !condition.Parameter.empty();
}
std::string WriteText(const AnimationCondition& condition) {
  if (condition.Compare == Comparison::IsSet) return condition.Parameter;
  if (condition.Compare == Comparison::IsNotSet) return "!" + condition.Parameter;
  // Always finds an entry, because the two comparisons without a sign have returned above.
  const auto sign = std::ranges::find(Signs, condition.Compare, &std::pair<std::string_view, Comparison>::second);
  return condition.Parameter + " " + std::string(sign->first) + " " + ToJson(condition.Value);
}

bool AnimationCondition::Holds(double value) const {
  switch (Compare) {
    case Comparison::IsSet:
      // Any value other than 0 counts as set, negative ones included.
      return value != 0;
    case Comparison::IsNotSet:
      return value == 0;
    case Comparison::Equal:
      // Compares exactly, without a tolerance, which suits whole numbers and booleans stored as 1
      // or 0.
      return value == Value;
    case Comparison::NotEqual:
      return value != Value;
    case Comparison::Less:
      return value < Value;
    case Comparison::LessOrEqual:
      return value <= Value;
    case Comparison::Greater:
      return value > Value;
    case Comparison::GreaterOrEqual:
      return value >= Value;
  }
  return false;
}

std::shared_ptr<const AnimationController> AnimationController::Read(std::string_view json,
                                                                     std::vector<std::string>& errors) {
  auto controller = std::make_shared<AnimationController>();
  // Problems found while parsing are collected with their JSON path, in the same list that Checker
  // adds to.
  FromJson(json, *controller, [&](std::string_view message, std::string_view path) {
    errors.push_back(std::string(path) + ": " + std::string(message));
  });
  // Skipped after a parse error, as half-read data would bring misleading follow-up messages such
  // as missing states. Checker changes the controller, so it has to run before the result is
  // handed out as const.
  if (errors.empty()) Checker(*controller, errors).Run();
  return errors.empty() ? controller : nullptr;
}

std::shared_ptr<const AnimationController> AnimationController::Load(const std::string& name) {
  // A controller from the bundles takes precedence over files in the content folders.
  if (auto controller = BundleLookup::FindController(name)) return controller;
  // Allocated and never freed, so the cache stays usable while other statics are being destroyed
  // at exit.
  static auto& loaded = *new std::map<std::filesystem::path, std::shared_ptr<const AnimationController>>;
  std::filesystem::path file;
  for (const std::filesystem::path& content : Application::ContentFolders()) {
    file = content / "animations" / (name + ".json");
    // Folders are searched in order and the first with a cached entry or a file wins. The cache is
    // asked first, so a hit needs no disk access for that folder.
    if (const auto found = loaded.find(file); found != loaded.end()) return found->second;
    if (std::filesystem::exists(file)) break;
  }

  std::vector<std::string> errors;
  std::shared_ptr<const AnimationController> controller;
  // If no folder has the file, `file` still names the last folder tried; reading it fails and
  // gives the error below.
  if (const std::optional<std::string> text = ReadFile(file)) {
    controller = Read(*text, errors);
  } else {
    errors.push_back("there is no such file");
  }
  for (const std::string& error : errors) Console::Write(LogType::Error, "animations/" + name + ".json: " + error);
  // Failures are cached as null too, so a broken or missing file is read and logged once rather
  // than at each request. A file changed later is not read again.
  loaded.emplace(file, controller);
  return controller;
}

}  // namespace Engine
