#pragma once

#include <string>

#include "engine/base/Promise.h"
#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Zemlo::ArithmeticRun {

// Knows when an animation has ended.
class FinishedAnimationBase : public Component {
 public:
  bool IsAnimationFinished() const { return _isAnimationFinished; }
  Promise<> WaitForAnimationFinish();

 protected:
  void OnEnable() override { _isAnimationFinished = false; }
  virtual Promise<> WaitForAnimationFinishInternal() = 0;

 private:
  bool _isAnimationFinished = false;
};

// Plays an animation for a view that waits for its end.
class PlayAnimationBase : public Component {
 public:
  bool IsFinished() const { return !_finishedAnimation || _finishedAnimation->IsAnimationFinished(); }
  Promise<> Play();

 protected:
  virtual Promise<> PlayInternal() = 0;

 private:
  friend struct PlayAnimationBaseType;
  Ref<FinishedAnimationBase> _finishedAnimation;  // without it, the animation has no end to wait for
};

class PlayAnimationAnimator : public PlayAnimationBase {
 protected:
  Promise<> PlayInternal() override;

 private:
  friend struct PlayAnimationAnimatorType;

  Ref<Animator> _animator;
  std::string _trigger;
};

// Waits until the animator has left a state or played it to its end.
class FinishedAnimationAnimator : public FinishedAnimationBase {
 protected:
  Promise<> WaitForAnimationFinishInternal() override;

 private:
  friend struct FinishedAnimationAnimatorType;

  bool IsPlaying() const;
  Sequence Wait(Promise<> finished);

  Ref<Animator> _animator;
  std::string _stateName;
  std::int32_t _layer = 0;
};

}  // namespace Zemlo::ArithmeticRun
