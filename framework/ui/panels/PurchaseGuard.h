#pragma once

#include "engine/controls/IClickFilter.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Belongs beside the Button of everything that a single tap buys. When a panel above has closed, or the control has
// only just appeared, the next taps were still meant for what was there before. They buy nothing until the player
// pauses.
class PurchaseGuard : public Component, public IClickFilter {
 public:
  // Call it when the control offers something else than before.
  void Restart();

  bool TakesClicks() const override;
  void OnClickRefused() override;

 protected:
  void OnEnable() override { Restart(); }
  void Update() override;

 private:
  double _end = 0;  // unscaled seconds
};

}  // namespace Halvik
