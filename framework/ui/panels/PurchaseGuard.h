#pragma once

#include "engine/controls/IClickFilter.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Halvik {

// Belongs beside the Button of everything that a single tap buys or ends for good. After a tap that has done so, after
// its answer has come, after a panel above has closed, and when the control has only just appeared, the next taps were
// not meant for it. They do nothing until the player pauses.
class PurchaseGuard : public Component, public IClickFilter, public IPointerClickHandler {
 public:
  // Call it when the control offers something else than before.
  void Restart();

  bool TakesClicks() const override;
  void OnClickRefused() override;
  void OnPointerClick(Pointer& pointer) override;

 protected:
  void OnEnable() override { Restart(); }
  void Update() override;

 private:
  double _end = 0;  // unscaled seconds
};

}  // namespace Halvik
