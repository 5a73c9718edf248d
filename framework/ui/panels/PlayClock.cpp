/*
 * Decides in each frame whether game time advances, by polling the application, input and panel
 * state instead of storing a clock of its own. DeltaTime and Wait both build on IsRunning, so they
 * stop and resume together.
 */
#include "framework/ui/panels/PlayClock.h"

#include "engine/app/Application.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/panels/InputOverlay.h"

namespace Halvik {

bool PlayClock::IsCovered(const Component& game) {
  const auto* panels = FindService<IPanelsManager>();
  const auto* own = game.Host().GetComponentInParent<GamePanelBase>();
  // Without a panels manager, or for a game outside any panel, the answer is false.
  return panels != nullptr && own != nullptr && panels->GetCurrentPanel() != own;
}

bool PlayClock::IsRunning(const Component& game) {
  const auto* panels = FindService<IPanelsManager>();
  return !Application::IsPaused() && !InputBlock::IsAnyActive() && !InputOverlay::IsAnyShown() && !IsCovered(game) &&
         (panels == nullptr || !panels->IsPanelDue());
}

float PlayClock::DeltaTime(const Component& game) {
  return IsRunning(game) ? Time::DeltaTime() : 0;
}

Sequence PlayClock::Wait(const Component* game, double seconds) {
  // Even with no seconds left, the loop goes on until the clock runs, so a wait of 0 still holds
  // during a pause. `game` is read again after each frame and must outlive the wait.
  while (seconds > 0 || !IsRunning(*game)) {
    co_await NextFrame();
    seconds -= DeltaTime(*game);
  }
}

}  // namespace Halvik
