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

// Plays the states of a controller (see AnimationController.h) on its object and what is below it.
//
// The handlers that a clip names are called exactly once and in order, at any speed, also when one frame jumps over all
// of them: time stops at each of them and at each transition. Switched off, it forgets its state and its parameters;
// switched on, it starts anew.
class Animator : public Component {
 public:
  const std::string& Controller() const { return _controllerName; }
  void SetController(std::string name);
  void SetController(std::shared_ptr<const AnimationController> controller);

  // A name that the controller does not have gives an error on the console and changes nothing.
  void SetBool(const std::string& name, bool value);
  void SetInt(const std::string& name, int value);
  void SetFloat(const std::string& name, float value);
  // Stays set until a transition used it. Ignored while switched off, or it would go off at the next showing.
  void SetTrigger(const std::string& name);
  void ResetTrigger(const std::string& name);
  bool GetBool(const std::string& name) const;
  int GetInt(const std::string& name) const;
  float GetFloat(const std::string& name) const;

  // At a share of its clip; its handlers from there on are called.
  void Play(std::string_view state, float normalizedTime = 0, int layer = 0);
  bool IsPlaying(std::string_view state, int layer = 0) const { return CurrentState(layer) == state; }
  const std::string& CurrentState(int layer = 0) const;  // empty without a controller
  // How often its clip was played: 1 at the end, and beyond that as long as the state stays.
  float NormalizedTime(int layer = 0) const;
  bool IsInTransition(int layer = 0) const;     // a new state is still fading in
  int LayerIndex(std::string_view name) const;  // below 0: none of that name

  float Speed() const { return _speed; }
  void SetSpeed(float speed);
  // As if this much time had passed.
  void Advance(float seconds);
  // The first state and the first values of all parameters.
  void Rebind();
  // Plays another clip of the controller in place of one, also of the state that is on. Empty: the clip itself again.
  void ReplaceClip(std::string_view clip, std::string_view replacement);

  // Once for each stay in a state, with its name: when its clip was played to the end, or when it was left before that.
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
    std::uint32_t UsedBy = 0;  // layers whose transition took this trigger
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
  double _seenAt = 0;
};

}  // namespace Engine
