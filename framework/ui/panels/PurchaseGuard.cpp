#include "framework/ui/panels/PurchaseGuard.h"

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "framework/ui/panels/PlayClock.h"

namespace Halvik {

TYPE(PurchaseGuard, Component) {}

namespace {

constexpr double PauseSeconds = 0.6;

}  // namespace

void PurchaseGuard::Restart() {
  _end = Time::UnscaledNow() + PauseSeconds;
}

bool PurchaseGuard::TakesClicks() const {
  return Time::UnscaledNow() >= _end;
}

void PurchaseGuard::OnClickRefused() {
  if (!TakesClicks()) Restart();
}

void PurchaseGuard::OnPointerClick(Pointer&) {
  Restart();
}

void PurchaseGuard::Update() {
  if (PlayClock::IsCovered(*this)) Restart();
}

}  // namespace Halvik
