/*
 * Starts all timers below its object with the same duration, counted from the current service
 * time.
 */
#include "framework/ui/gallery/GalleryClock.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/GenericTimerBehaviour.h"

namespace Halvik {

TYPE(GalleryClock, Component) {
  Handler("SetTimers", &GalleryClock::SetTimers);
}

void GalleryClock::SetTimers(int seconds) {
  if (!Services::Initialized()) return;
  // Passed as a function, so that a timer can read the time again later.
  const auto now = [clock = Services::Core()->UnixTimeProvider] { return clock->GetUnixTimeSeconds(); };
  for (auto* timer : Host().GetComponentsInChildren<GenericTimerBehaviour>()) timer->SetTimer(now, now() + seconds);
}

}  // namespace Halvik
