/*
 * Puts sample amounts and times on a page. Start sends the first values through the same two
 * methods that are registered as handlers, so later changes take the same path.
 */
#include "demos/gallery/pages/GalleryClock.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"

namespace Halvik {

TYPE(GalleryClock, Component) {
  Field("_amounts", &GalleryClock::_amounts);
  Field("_ago", &GalleryClock::_ago).Optional();
  Handler("SetAmount", &GalleryClock::SetAmount);
  Handler("SetTimers", &GalleryClock::SetTimers);
}

void GalleryClock::Start() {
  SetAmount(12345);
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds.
  SetTimers(3725);
}

void GalleryClock::SetAmount(std::int64_t amount) {
  for (const Ref<TextSetter>& text : _amounts) text->SetText(amount);
}

void GalleryClock::SetTimers(int seconds) {
  if (!Services::Initialized()) return;
  // Captures the provider itself, since the timers keep the function after this method returns.
  const auto now = [clock = Services::Core()->UnixTimeProvider] { return clock->GetUnixTimeSeconds(); };
  for (auto* timer : Host().GetComponentsInChildren<GenericTimerBehaviour>()) timer->SetTimer(now, now() + seconds);
  // Takes a moment as far in the past as the timers' end lies in the future.
  if (_ago) _ago->SetText(TimeFormatter::TimeTillNow(now() - seconds, FindService<ILocalization>(), now));
}

}  // namespace Halvik
