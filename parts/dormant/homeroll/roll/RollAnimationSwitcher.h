#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
}

namespace Parts {

// Swaps the clips of a pot between a normal and a fast variant.
class RollAnimationSwitcher : public Component {
 public:
  struct AnimationConfig {
    std::string StateName;
    std::string Normal;  // names of clips
    std::string Fast;
  };

  void Setup();  // call it before the others, and again when the animator has another controller
  void SwapAnimations(bool useFastAnimations);
  void ChangeAnimationClip(std::string_view stateName, std::string_view clipToReplace, std::string_view replacement);

 private:
  friend struct RollAnimationSwitcherType;

  Ref<Animator> _animator;
  std::vector<AnimationConfig> _clips;
  std::string _overrideController;  // the controller whose clips are swapped
};

}  // namespace Parts
