#pragma once

#include <optional>
#include <vector>

#include "engine/animation/TweenAnimation.h"

namespace Zemlo {

// Plays several tween animations together.
class TweenComposite : public Component {
 public:
  // The promise is rejected if the animations are stopped or restarted before they end.
  Promise<> PlayAnimations();
  void PlayAnimationsNoPromise() { PlayAnimations(); }
  void StopCurrentAnimations(bool rewind);

 protected:
  void OnDestroy() override { StopCurrentAnimations(false); }

 private:
  friend struct TweenCompositeType;

  std::vector<Ref<TweenAnimation>> _animations;

  TweenSequence _sequence;
  std::optional<Promise<>> _savedAnimationFinishedPromise;
};

}  // namespace Zemlo
