/*
 * Passes a hit on to the animator if one is set; without one the hit has no effect.
 */
#include "game/battle/scene/heroes/TrainingDummy.h"

namespace Zemlo {

TYPE(TrainingDummy, Component) {
  Field("_heroAnimator", &TrainingDummy::_heroAnimator).Optional();
  Field("_attackSpot", &TrainingDummy::_attackSpot);
}

void TrainingDummy::GetHit(std::shared_ptr<const GetHitConfig> config) {
  if (_heroAnimator) _heroAnimator->GetHit(std::move(config));
}

}  // namespace Zemlo
