#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimationController.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {

class BoundClip;
struct AnimatorLayer;

// Plays the states of a controller (see AnimationController.h) on its object and descendants.
//
// Clip handlers are called exactly once and in order at any speed, even if one frame spans several of them: time
// advances in steps to each call and transition. Disabling the animator resets its state and parameters.
class Animator : public Component {
 public:
  const std::string& Controller() const { return _controllerName; }
  void SetController(std::string name);
  void SetController(std::shared_ptr<const AnimationController> controller);

  // An unknown parameter name logs an error and changes nothing.
  void SetBool(const std::string& name, bool value);
  void SetInt(const std::string& name, int value);
  void SetFloat(const std::string& name, float value);
  // The trigger stays set until a transition consumes it. Ignored while disabled, so it cannot fire on the next enable.
  void SetTrigger(const std::string& name);
  void ResetTrigger(const std::string& name);
  bool GetBool(const std::string& name) const;
  int GetInt(const std::string& name) const;

  // Starts a state at a normalized time. Only handlers from that time on are called.
  void Play(std::string_view state, float normalizedTime = 0, int layer = 0);
  bool IsPlaying(std::string_view state, int layer = 0) const { return CurrentState(layer) == state; }
  const std::string& CurrentState(int layer = 0) const;  // empty without a controller
  // Time in the state, in clip lengths. Keeps growing past 1 while the state is current.
  float NormalizedTime(int layer = 0) const;
  bool IsInTransition(int layer = 0) const;     // true while a cross-fade is running
  int LayerIndex(std::string_view name) const;  // -1 if not found

  float Speed() const { return _speed; }
  void SetSpeed(float speed);
  // Advances the animation manually.
  void Advance(float seconds);
  // Resets to the start state and the initial parameter values.
  void Rebind();
  // Substitutes another of the controller's clips, including in the current state. An empty replacement restores the
  // original.
  void ReplaceClip(std::string_view clip, std::string_view replacement);

  // Raised once per visit to a state, with its name, when its clip ends or the state is left early.
  Event<std::string> StateEnded;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct AnimatorType;
  friend class Animators;

  struct Parameter {
    double Value = 0;
    bool IsTrigger = false;
    std::uint32_t UsedBy = 0;  // bit mask of the layers that consumed this trigger
  };

  void Bind();
  void Forget();
  void Run();
  void Move(double seconds);
  void Move(AnimatorLayer& layer, double seconds);
  double NextStop(const AnimatorLayer& layer) const;
  bool CallDue(AnimatorLayer& layer);
  bool TakeTransition(AnimatorLayer& layer);
  bool Allows(const AnimatorLayer& layer, const AnimationTransition& transition);
  void Enter(AnimatorLayer& layer, const std::string& state, double normalizedTime, float fade);
  void EndStay(AnimatorLayer& layer);
  void ShowAll();
  void Show(AnimatorLayer& layer);
  std::shared_ptr<BoundClip> Find(const std::string& clip);
  Parameter* FindParameter(std::string_view name);
  void Set(std::string_view name, double value);
  double Get(std::string_view name) const;

  std::string _controllerName;
  std::string _loadedName;
  bool _isUnscaled = false;
  float _speed = 1;

  std::shared_ptr<const AnimationController> _controller;
  std::map<std::string, Parameter, std::less<>> _parameters;
  std::map<std::string, std::string, std::less<>> _replacedClips;
  std::map<std::string, std::shared_ptr<BoundClip>> _clips;
  std::vector<std::shared_ptr<AnimatorLayer>> _layers;
  double _updatedAt = 0;
};

}  // namespace Engine
