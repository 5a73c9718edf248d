/*
 * Refuses clicks until a pause in unscaled time has passed; every accepted or refused click, and
 * each frame under a cover, starts the pause anew.
 */
#include "framework/ui/panels/PurchaseGuard.h"

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "framework/ui/panels/InputOverlay.h"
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
  // Compares the previous frame's time: with _end at 10.6, a frame at 10.61 that took 0.02 still
  // refuses, as 10.59 is too early.
  return Time::UnscaledNow() - Time::UnscaledDeltaTime() >= _end;  // the finger may have come down after the last frame
}

void PurchaseGuard::OnClickRefused() {
  Restart();
}

void PurchaseGuard::OnPointerClick(Pointer&) {
  Restart();
}

void PurchaseGuard::Update() {
  if (InputOverlay::IsAnyShown() || PlayClock::IsCovered(*this)) Restart();
}

}  // namespace Halvik
