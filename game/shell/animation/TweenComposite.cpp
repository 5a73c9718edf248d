/*
 * Builds one sequence in which the listed tweens all start at time 0, and reports its end through
 * a promise. A start first stops the previous run without rewinding it, so the sequence and the
 * saved promise belong to the same run.
 */
#include "game/shell/animation/TweenComposite.h"

namespace Zemlo {

TYPE(TweenComposite, Component) {
  Field("_animations", &TweenComposite::_animations);
  Handler("PlayAnimationsNoPromise", &TweenComposite::PlayAnimationsNoPromise);
  Handler("StopCurrentAnimations", &TweenComposite::StopCurrentAnimations);
}

Promise<> TweenComposite::PlayAnimations() {
  StopCurrentAnimations(false);
  if (_animations.empty()) return Promise<>::Resolved();
  _sequence = TweenSequence::Create(this);
  for (const Ref<TweenAnimation>& animation : _animations) {
    // An empty reference gives an empty tween, which is left out while the others still play.
    if (const Tween tween = animation ? animation->Create() : Tween()) _sequence.Insert(0, tween);
  }
  const Promise<> finished = _savedAnimationFinishedPromise.emplace();
  _sequence.SetKept().OnComplete([finished] { finished.Resolve(); });  // kept, so that it can still be rewound
  return finished;
}

void TweenComposite::StopCurrentAnimations(bool rewind) {
  const Tween sequence = std::exchange(_sequence, {});
  if (rewind) sequence.Rewind();
  sequence.Kill();
  // Emptied before the rejection, so that code reacting to it finds no old run here.
  const auto finished = std::exchange(_savedAnimationFinishedPromise, std::nullopt);
  if (finished) finished->Reject("the animations were stopped");
}

}  // namespace Zemlo
