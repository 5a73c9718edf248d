/*
 * Plays a controller's layers on an object, with the enabled animators run once a frame. The
 * elapsed time, scaled by speed, is cut into steps that end at the next handler call, clip end or
 * timed transition; once the layers have moved, their poses are written and used triggers are
 * cleared. Setters only store parameter values, which the next move reads. Handlers and StateEnded
 * listeners run in the middle of a move and may disable, rebind or replay the animator, so layers
 * are held by shared pointers and marked through IsOver and Stay.
 */
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/animation/AnimatorLayer.h"
#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

constexpr double Tolerance = AnimatorLayer::Tolerance;
// Guards against a cycle of zero-length states, which would hang the frame.
constexpr int MaxStops = 10'000;

}  // namespace

TYPE(Animator, Component) {
  Field("controller", &Animator::_controllerName);
  Field("speed", &Animator::_speed);
  Field("unscaled", &Animator::_isUnscaled);
  Event("stateEnded", &Animator::StateEnded);
  Handler("SetTrigger", &Animator::SetTrigger);
  Handler("ResetTrigger", &Animator::ResetTrigger);
  Handler("SetSpeed", &Animator::SetSpeed);
  Handler("Rebind", &Animator::Rebind);
}

// The enabled animators, in the order they were enabled.
class Animators {
 public:
  static std::vector<Animator*>& Running() {
    static auto& running = *new std::vector<Animator*>;
    return running;
  }
  static void RunFrame() {
    auto& running = Running();
    // Run may enable further animators, which grows the vector, so the loop uses an index and
    // reads the size on each pass. Those added run in the same pass. Emptied slots are erased only
    // afterwards, so that no animator is skipped by a shift.
    for (std::size_t index = 0; index < running.size(); ++index) {
      if (running[index] != nullptr) running[index]->Run();
    }
    std::erase(running, nullptr);
  }
  static void Remove(Animator& animator) {
    std::ranges::replace(Running(), &animator, nullptr);  // may be called during iteration
  }

 private:
  static const FrameHook _hook;
};
const FrameHook Animators::_hook(FramePhase::Animation, Animators::RunFrame);

void Animator::SetController(std::string name) {
  _controllerName = std::move(name);
  // Marks the name as loaded first, because Rebind reaches OnFieldsChanged through FindParameter,
  // and differing names there would load the controller again.
  _loadedName = _controllerName;
  SetController(_controllerName.empty() ? nullptr : AnimationController::Load(_controllerName));
}
void Animator::SetController(std::shared_ptr<const AnimationController> controller) {
  // Bound clips refer to clip data inside the old controller, so they are dropped along with it.
  _clips.clear();
  _replacedClips.clear();
  _controller = std::move(controller);
  Rebind();
}

void Animator::OnFieldsChanged() {
  if (_loadedName != _controllerName) SetController(std::string(_controllerName));
}

void Animator::OnEnable() {
  Animators::Running().push_back(this);
  OnFieldsChanged();        // a clone has only its fields, so load the controller
  if (IsRunning()) Bind();  // its first pose may have deactivated the object
}

void Animator::OnDisable() {
  Animators::Remove(*this);
  Forget();
}

void Animator::Rebind() {
  Forget();
  if (IsRunning()) Bind();
}

// Move or Play may still hold a layer taken from the list. IsOver ends its loop, and the raised
// Stay makes CallDue and Enter see a changed state, so they stop using the controller's data.
// StateEnded is not raised here.
void Animator::Forget() {
  for (const auto& layer : _layers) {
    layer->IsOver = true;
    ++layer->Stay;
  }
  _layers.clear();
  _parameters.clear();
}

void Animator::Bind() {
  // Set before the early return, so the time spent disabled or without a controller is not played
  // on the next frame.
  _updatedAt = _isUnscaled ? Time::UnscaledNow() : Time::Now();
  if (!_controller || !_layers.empty()) return;
  // Called for its side effect: it fills empty parameters with the controller's initial values. A
  // trigger set before OnEnable has filled them already and is kept.
  FindParameter({});
  const auto add = [this](const AnimationLayer& data) {
    AnimatorLayer& layer = *_layers.emplace_back(std::make_shared<AnimatorLayer>());
    layer.Data = &data;
    layer.Bit = 1u << (_layers.size() - 1) % 32;
    Enter(layer, data.Start, 0, 0);
  };
  add(*_controller);
  for (const AnimationLayer& layer : _controller->Layers) add(layer);
  ShowAll();  // apply the start pose before the first frame is drawn
}

// --- Parameters

Animator::Parameter* Animator::FindParameter(std::string_view name) {
  OnFieldsChanged();
  if (_parameters.empty() && _controller) {
    for (const auto& [key, parameter] : _controller->Parameters) {
      _parameters[key] = {.Value = parameter.Value, .IsTrigger = parameter.IsTrigger};
    }
  }
  const auto found = _parameters.find(name);
  return found == _parameters.end() ? nullptr : &found->second;
}

void Animator::Set(std::string_view name, double value) {
  if (Parameter* parameter = FindParameter(name)) {
    parameter->Value = value;
    // A trigger set again after a layer used it counts as new for that layer too, and Move does
    // not clear it unless it is used again.
    parameter->UsedBy = 0;
  } else {
    Console::Write(LogType::Error,
                   "Animator: \"" + _controllerName + "\" has no parameter \"" + std::string(name) + "\"", ScenePath());
  }
}
// Being const, it cannot fill _parameters, so before that has happened it reads the controller's
// initial value. Unknown names give 0.
double Animator::Get(std::string_view name) const {
  const auto found = _parameters.find(name);
  if (found != _parameters.end()) return found->second.Value;
  if (!_controller) return 0;
  const auto first = _controller->Parameters.find(std::string(name));
  return first == _controller->Parameters.end() ? 0 : first->second.Value;
}

void Animator::SetBool(const std::string& name, bool value) {
  Set(name, value);
}
void Animator::SetInt(const std::string& name, int value) {
  Set(name, value);
}
void Animator::SetFloat(const std::string& name, float value) {
  Set(name, value);
}
void Animator::SetTrigger(const std::string& name) {
  // Not IsRunning(): a view may set a trigger in its OnEnable, before this component's OnEnable has run.
  if (IsEnabled() && Host().IsActiveInHierarchy()) Set(name, 1);
}
void Animator::ResetTrigger(const std::string& name) {
  Set(name, 0);
}
bool Animator::GetBool(const std::string& name) const {
  return Get(name) != 0;
}
int Animator::GetInt(const std::string& name) const {
  return static_cast<int>(Get(name));
}

// --- States

void Animator::Play(std::string_view state, float normalizedTime, int layer) {
  if (layer < 0 || static_cast<std::size_t>(layer) >= _layers.size()) return;
  // Keep the layer alive: a StateEnded listener may disable the animator.
  const std::shared_ptr<AnimatorLayer> playing = _layers[static_cast<std::size_t>(layer)];
  const auto found = playing->Data->States.find(std::string(state));
  if (found == playing->Data->States.end()) {
    Console::Write(LogType::Error, "Animator: \"" + _controllerName + "\" has no state \"" + std::string(state) + "\"",
                   ScenePath());
    return;
  }
  // Enter does not write the pose; that waits for the next Move.
  Enter(*playing, found->first, normalizedTime, 0);
}

const std::string& Animator::CurrentState(int layer) const {
  static const std::string none;
  // A negative index turns into a huge one, so the single size check covers both ends.
  const auto index = static_cast<std::size_t>(layer);
  return index < _layers.size() ? *_layers[index]->Name : none;
}
float Animator::NormalizedTime(int layer) const {
  const auto index = static_cast<std::size_t>(layer);
  return index < _layers.size() ? static_cast<float>(_layers[index]->At) : 0;
}
bool Animator::IsInTransition(int layer) const {
  const auto index = static_cast<std::size_t>(layer);
  return index < _layers.size() && _layers[index]->IsFading();
}
int Animator::LayerIndex(std::string_view name) const {
  const auto found = std::ranges::find(_layers, name, [](const auto& layer) { return layer->Data->Name; });
  return found == _layers.end() ? -1 : static_cast<int>(found - _layers.begin());
}

void Animator::SetSpeed(float speed) {
  _speed = std::max(speed, 0.f);
}

// Keeps the normalized time: a state at 0.5 goes on from the middle of the new clip, whatever its
// length. Layers are matched by the clip name in their state, which stays the original one while a
// replacement plays.
void Animator::ReplaceClip(std::string_view clip, std::string_view replacement) {
  if (replacement.empty()) {
    _replacedClips.erase(std::string(clip));
  } else {
    _replacedClips.insert_or_assign(std::string(clip), std::string(replacement));
  }
  for (const auto& layer : _layers) {
    if (layer->State->Clip != clip) continue;
    layer->Clip = Find(layer->State->Clip);
    // The new clip has not been written yet, even if the old one was finished, and NextCall still
    // indexes the old clip's calls.
    layer->IsShownToEnd = false;
    layer->FindNextCall();
  }
}

std::shared_ptr<BoundClip> Animator::Find(const std::string& clip) {
  const auto replaced = _replacedClips.find(clip);
  const std::string& name = replaced == _replacedClips.end() ? clip : replaced->second;
  auto& bound = _clips[name];
  // A clip is bound again once one of its targets was destroyed. The entry is null on first use or
  // after an earlier lookup threw.
  if (bound && !bound->IsGone()) return bound;
  const auto data = _controller->Clips.find(name);
  if (data == _controller->Clips.end()) throw std::invalid_argument("there is no clip \"" + name + "\"");
  bound = std::make_shared<BoundClip>(Host(), data->second, name);
  for (const std::string& error : bound->Errors) Console::Write(LogType::Error, error, ScenePath());
  return bound;
}

void Animator::Enter(AnimatorLayer& layer, const std::string& state, double normalizedTime, float fade) {
  if (layer.State != nullptr) {
    // StateEnded is raised while the layer still holds the old state. If a listener calls Play,
    // that newer state wins and this request is dropped.
    const std::uint32_t stay = layer.Stay;
    EndStay(layer);
    if (layer.Stay != stay) return;  // a listener changed the state
  }
  const auto found = layer.Data->States.find(state);
  layer.Name = &found->first;
  layer.State = &found->second;
  layer.Clip = layer.State->Clip.empty() ? nullptr : Find(layer.State->Clip);
  layer.At = normalizedTime;
  layer.HasEnded = false;
  layer.Fade = fade;
  layer.Faded = 0;
  layer.IsShownToEnd = false;
  ++layer.Stay;
  layer.FindNextCall();
  if (!layer.Clip) return;
  for (BoundTrack& track : layer.Clip->Tracks) track.Begin();
}

void Animator::EndStay(AnimatorLayer& layer) {
  // The flag is set before the call, so a listener that calls Play does not raise the event twice.
  // The name is copied because a listener may replace the controller that owns it.
  if (!std::exchange(layer.HasEnded, true)) StateEnded.Invoke(std::string(*layer.Name));
}

// --- Time

void Animator::Run() {
  const double now = _isUnscaled ? Time::UnscaledNow() : Time::Now();
  Move((now - std::exchange(_updatedAt, now)) * _speed);
}
// Neither applies the speed nor touches _updatedAt, so Run still adds its own frame time.
void Animator::Advance(float seconds) {
  Move(seconds);
}

void Animator::Move(double seconds) {
  try {
    for (std::size_t index = 0; index < _layers.size(); ++index) {
      const std::shared_ptr<AnimatorLayer> layer = _layers[index];
      Move(*layer, seconds);
      if (layer->IsOver) return;  // a handler disabled or rebound the animator
    }
    // Written after the layers have moved and in layer order, so a later layer wins where two
    // animate the same property.
    ShowAll();
    // Cleared only now, so one trigger can serve several layers: if the first two use it, UsedBy
    // becomes 1 | 2 = 3 and the value drops to 0. An unused trigger stays set.
    for (auto& [name, parameter] : _parameters) {
      if (std::exchange(parameter.UsedBy, 0) != 0) parameter.Value = 0;
    }
  } catch (...) {
    Console::WriteException("Animator", ScenePath());
  }
}

void Animator::Move(AnimatorLayer& layer, double seconds) {
  // Parameters set since the last frame take effect now, not at the start of the elapsed interval.
  bool mayLeave = false;
  // Each pass settles what is due at the current time, then steps towards the next stop. With a 2
  // second clip at 0.4, one call at 0.5 and 0.5 seconds to play, the first step uses 0.2 seconds
  // to reach 0.5; the handler runs, and the remaining 0.3 seconds lead to 0.65.
  for (int stops = 0; stops < MaxStops && !layer.IsOver; ++stops) {
    if (CallDue(layer) || (mayLeave && TakeTransition(layer))) continue;
    if (seconds <= 0 && mayLeave) return;
    mayLeave = true;
    // Even with no time to play, one more pass checks the transitions, so parameters still work at
    // speed 0.
    if (seconds <= 0) continue;
    // Normalized time per second. A state without a clip counts as one second long.
    const double speed = layer.State->Speed / layer.Seconds();
    const double stop = NextStop(layer);
    const bool isAtStop = stop <= layer.At + seconds * speed + Tolerance;
    const double passed = isAtStop ? (stop - layer.At) / speed : seconds;
    layer.At = isAtStop ? stop : layer.At + seconds * speed;
    seconds -= passed;
    layer.Faded += passed;
    if (isAtStop) Show(layer);  // the next state may leave some of it as it is now
  }
  if (!layer.IsOver) throw std::runtime_error("\"" + _controllerName + "\" is stuck in a transition loop");
}

// Returns the normalized time of the next call, clip end or timed transition.
double Animator::NextStop(const AnimatorLayer& layer) const {
  double stop = layer.NextCallAt();
  if (!layer.HasEnded && !layer.IsLooping()) stop = std::min(stop, 1.0);
  for (const AnimationTransition& transition : layer.Data->Transitions) {
    // A time already reached is no stop, or the layer could not step past it; Allows keeps
    // accepting it. On a looping clip, 1.5 means the middle of the second round.
    if (!transition.After || *transition.After <= layer.At + Tolerance) continue;
    if (transition.From.empty() || transition.From == *layer.Name) {
      stop = std::min(stop, static_cast<double>(*transition.After));
    }
  }
  return stop;
}

// Invokes the handlers that are due. Returns true if the state changed.
bool Animator::CallDue(AnimatorLayer& layer) {
  const std::uint32_t stay = layer.Stay;
  while (layer.Stay == stay && layer.NextCallAt() <= layer.At + Tolerance) {
    // The handler may change the state or replace the clip, so the clip that owns it is kept
    // alive. The call is passed before it is invoked, so one that throws is not repeated on the
    // next frame.
    const std::shared_ptr<BoundClip> clip = layer.Clip;
    const Event<>& handler = *clip->Calls[layer.NextCall].Handler;
    layer.PassCall();
    handler.Invoke();
  }
  // Comes after the calls, so a handler at the very end of the clip runs before StateEnded.
  if (layer.Stay == stay && !layer.IsLooping() && layer.At >= 1 - Tolerance) EndStay(layer);
  return layer.Stay != stay;
}

bool Animator::TakeTransition(AnimatorLayer& layer) {
  const auto& transitions = layer.Data->Transitions;
  const auto found = std::ranges::find_if(
      transitions, [&](const AnimationTransition& transition) { return Allows(layer, transition); });
  if (found == transitions.end()) return false;
  for (const AnimationCondition& condition : found->When) {
    Parameter& parameter = *FindParameter(condition.Parameter);
    // Only marks the trigger for this layer; other layers can still use it until Move clears it.
    if (parameter.IsTrigger) parameter.UsedBy |= layer.Bit;
  }
  Enter(layer, found->To, 0, found->Fade);
  return true;
}

bool Animator::Allows(const AnimatorLayer& layer, const AnimationTransition& transition) {
  if (!transition.From.empty() && transition.From != *layer.Name) return false;
  if (transition.After && layer.At < *transition.After - Tolerance) return false;
  // An any-state transition re-enters the current state only on a trigger.
  bool isAllowed = !transition.From.empty() || transition.To != *layer.Name;
  for (const AnimationCondition& condition : transition.When) {
    const Parameter& parameter = *FindParameter(condition.Parameter);
    // A trigger that this layer has used reads as 0 to it, so a chain of transitions in one frame
    // cannot spend it twice.
    if (!condition.Holds((parameter.UsedBy & layer.Bit) != 0 ? 0 : parameter.Value)) return false;
    isAllowed |= parameter.IsTrigger;
  }
  return isAllowed;
}

// A clip may deactivate the animator's own object, which clears the layers during iteration.
void Animator::ShowAll() {
  for (std::size_t index = 0; index < _layers.size(); ++index) {
    const std::shared_ptr<AnimatorLayer> layer = _layers[index];
    Show(*layer);
  }
}

void Animator::Show(AnimatorLayer& layer) {
  if (layer.IsOver || !layer.Clip || layer.IsShownToEnd) return;
  const double seconds = layer.Seconds();
  // Looping time 2.25 shows the clip at 0.25; without looping, 1.4 shows its end.
  const double at = layer.IsLooping() ? layer.At - std::floor(layer.At) : std::min(layer.At, 1.0);
  const float weight = layer.IsFading() ? static_cast<float>(layer.Faded / layer.Fade) : 1;
  for (BoundTrack& track : layer.Clip->Tracks) track.Show(static_cast<float>(at * seconds), weight);
  // Stop writing once the clip has ended, so other code can change the properties.
  layer.IsShownToEnd = !layer.IsLooping() && at >= 1 && !layer.IsFading();
}

}  // namespace Engine
