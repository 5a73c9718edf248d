/*
 * Answers whether something of a given kind may show at this moment. The blockers are asked first,
 * then popups and toasts have one more condition each. Blockers join a shared list when enabled
 * and leave it when disabled. Nothing is remembered between questions, so a caller that gets false
 * has to ask again.
 */
#include "game/shell/appearance/AppearanceArbiter.h"

#include <algorithm>
#include <vector>

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/panels/GamePanelBase.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Zemlo {

bool AppearanceArbiter::MayAppear(Appearance kind) {
  if (AppearanceBlocker::IsAnyBlocking(kind)) return false;
  switch (kind) {
    case Appearance::Popup:
      return !CurrencyAnimator::IsAnyFlying();
    case Appearance::Toast:
      return !ErrorNotifier::IsAlertShown();
    default:
      return true;
  }
}

TYPE(AppearanceBlocker, Component) {
  Field("_blocksOnlyPopups", &AppearanceBlocker::_blocksOnlyPopups);
  Field("_seconds", &AppearanceBlocker::_seconds);
}

namespace {

std::vector<AppearanceBlocker*>& ShownBlockers() {
  static std::vector<AppearanceBlocker*> blockers;
  return blockers;
}

bool IsTouching() {
  return Input::WentDown() || Input::WentUp() || Input::WentBack();
}

}  // namespace

bool AppearanceBlocker::IsAnyBlocking(Appearance kind) {
  return std::ranges::any_of(ShownBlockers(),
                             [=](const AppearanceBlocker* blocker) { return blocker->IsBlocking(kind); });
}

bool AppearanceBlocker::IsBlocking(Appearance kind) const {
  if (_isOver || (_blocksOnlyPopups && kind != Appearance::Popup)) return false;
  // Update records earlier touches, while IsTouching covers the current frame, whose Update may
  // not have run yet. An ordinary alert stays blocked either way.
  if (kind == Appearance::Reply && (_wasTouched || IsTouching())) return false;
  // Inside a panel, a blocker counts only while that panel is visible. Without a panel around it,
  // being enabled is enough.
  const auto* panel = Host().GetComponentInParent<GamePanelBase>();
  return panel == nullptr || panel->IsVisible();
}

void AppearanceBlocker::OnEnable() {
  _isOver = false;
  _wasTouched = false;
  ShownBlockers().push_back(this);
  if (_seconds > 0) StartSequence(Expire());
}

// The tap that has opened it does not count.
void AppearanceBlocker::Update() {
  _wasTouched = _wasTouched || IsTouching();
}

void AppearanceBlocker::OnDisable() {
  std::erase(ShownBlockers(), this);
}

Sequence AppearanceBlocker::Expire() {
  co_await Seconds(_seconds);
  _isOver = true;
}

}  // namespace Zemlo
