/*
 * Registers the events and handlers of a pot under fixed names, so that a clip can call a handler
 * and the matching event can be wired up as data. The names are the only link to that data, so a
 * renamed one has to change there too.
 */
#include "parts/dormant/homeroll/roll/CookingPotAnimationEvents.h"

#include "engine/base/Type.h"

namespace Parts {

TYPE(CookingPotAnimationEvents, Component) {
  Event("_randomResultEvent", &CookingPotAnimationEvents::_randomResultEvent);
  Event("_finalResultEvent", &CookingPotAnimationEvents::_finalResultEvent);
  Event("_showRewardsEvent", &CookingPotAnimationEvents::_showRewardsEvent);
  Event("_startFlameSoundEvent", &CookingPotAnimationEvents::_startFlameSoundEvent);
  Event("_startBoilingSoundEvent", &CookingPotAnimationEvents::_startBoilingSoundEvent);
  Handler("ShowRandomResult", &CookingPotAnimationEvents::ShowRandomResult);
  Handler("ShowFinalResult", &CookingPotAnimationEvents::ShowFinalResult);
  Handler("ShowRewards", &CookingPotAnimationEvents::ShowRewards);
  Handler("StartFlameSound", &CookingPotAnimationEvents::StartFlameSound);
  Handler("StartBoilingSound", &CookingPotAnimationEvents::StartBoilingSound);
}

}  // namespace Parts
