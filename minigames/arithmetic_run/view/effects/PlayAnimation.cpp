/*
 * Starts an animation and tells by a promise when it has ended. Play first runs PlayInternal and
 * then waits for the optional finished animation, which remembers the end in a flag until it is
 * enabled again. The animator versions set a trigger to start and check the animator's state to
 * find the end.
 */
#include "minigames/arithmetic_run/view/effects/PlayAnimation.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"

namespace Zemlo::ArithmeticRun {

TYPE(FinishedAnimationBase, Component) {}
TYPE(PlayAnimationBase, Component) {
  Field("_finishedAnimation", &PlayAnimationBase::_finishedAnimation).Optional();
}
TYPE(PlayAnimationAnimator, PlayAnimationBase) {
  Field("_animator", &PlayAnimationAnimator::_animator).Optional();
  Field("_trigger", &PlayAnimationAnimator::_trigger);
}
TYPE(FinishedAnimationAnimator, FinishedAnimationBase) {
  Field("_animator", &FinishedAnimationAnimator::_animator);
  Field("_stateName", &FinishedAnimationAnimator::_stateName);
  Field("_layer", &FinishedAnimationAnimator::_layer);
}

Promise<> FinishedAnimationBase::WaitForAnimationFinish() {
  if (_isAnimationFinished) return Promise<>::Resolved();
  // Once the flag is set, further waits resolve at once until OnEnable clears it.
  return WaitForAnimationFinishInternal().Finally(this, [this] { _isAnimationFinished = true; });
}

Promise<> PlayAnimationBase::Play() {
  // The component may be destroyed before the callback runs, so it is held by a Ref and tested;
  // without it there is nothing more to wait for.
  return PlayInternal().Then([self = Ref(this)] {
    return self && self->_finishedAnimation ? self->_finishedAnimation->WaitForAnimationFinish()
                                            : Promise<>::Resolved();
  });
}

Promise<> PlayAnimationAnimator::PlayInternal() {
  if (_animator) _animator->SetTrigger(_trigger);
  // Resolved at once, since only the start is done here; the length of the animation is left to
  // _finishedAnimation.
  return Promise<>::Resolved();
}

bool FinishedAnimationAnimator::IsPlaying() const {
  // A transition counts as playing, whichever states it joins. In the named state a normalized
  // time of 0.4 is still playing and 1 is the end. Without an animator the result is false, so a
  // wait ends instead of hanging.
  return _animator && (_animator->IsInTransition(_layer) ||
                       (_animator->IsPlaying(_stateName, _layer) && _animator->NormalizedTime(_layer) < 1));
}

Promise<> FinishedAnimationAnimator::WaitForAnimationFinishInternal() {
  const Promise<> finished;
  // Wait gets its own copy of the promise, and resolving that copy must also resolve the one
  // returned here.
  StartSequence(Wait(finished));
  return finished;
}

Sequence FinishedAnimationAnimator::Wait(Promise<> finished) {
  co_await NextFrame();  // the animator changes its state in the next frame
  co_await Until([this] { return !IsPlaying(); });
  finished.Resolve();
}

}  // namespace Zemlo::ArithmeticRun
