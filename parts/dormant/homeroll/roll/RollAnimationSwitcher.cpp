/*
 * Replaces clips of a pot's animator by name, following a configured list. Setup remembers the
 * controller in use, and a swap is refused while none is remembered or the animator has a
 * different one, so Setup has to run first.
 */
#include "parts/dormant/homeroll/roll/RollAnimationSwitcher.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "framework/core/Services.h"

namespace Parts {

TYPE_AS(AnimationConfigType, RollAnimationSwitcher::AnimationConfig, void) {
  Field("StateName", &RollAnimationSwitcher::AnimationConfig::StateName);
  Field("Normal", &RollAnimationSwitcher::AnimationConfig::Normal);
  Field("Fast", &RollAnimationSwitcher::AnimationConfig::Fast);
}
TYPE(RollAnimationSwitcher, Component) {
  Field("_animator", &RollAnimationSwitcher::_animator);
  Field("_clips", &RollAnimationSwitcher::_clips);
}

void RollAnimationSwitcher::Setup() {
  if (_animator) _overrideController = _animator->Controller();
}

void RollAnimationSwitcher::SwapAnimations(bool useFastAnimations) {
  for (const AnimationConfig& clip : _clips) {
    // The normal clip is named as the one to replace in both directions, even while the fast one
    // stands in for it. Naming it as the replacement too brings it back.
    ChangeAnimationClip(clip.StateName, clip.Normal, useFastAnimations ? clip.Fast : clip.Normal);
  }
}

void RollAnimationSwitcher::ChangeAnimationClip(std::string_view stateName, std::string_view clipToReplace,
                                                std::string_view replacement) {
  // A config without a fast clip ends here, so its state keeps the clip it has.
  if (!_animator || stateName.empty() || replacement.empty()) return;
  if (_overrideController.empty() || _overrideController != _animator->Controller()) {
    if (Services::Initialized()) Services::Log()->Error("Animator does not have an override controller");
    return;
  }
  _animator->ReplaceClip(clipToReplace, replacement);
}

}  // namespace Parts
