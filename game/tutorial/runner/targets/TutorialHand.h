#pragma once

#include "game/tutorial/runner/targets/TutorialMarker.h"

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

// A hand that points at the element. It hides while the element cannot be seen or used.
class TutorialHand : public TutorialMarker {
 protected:
  void UpdatePosition(const TutorialTag& tag) override;

 private:
  friend struct TutorialHandType;

  Ref<MultiSwitch> _internalHandActiveSwitch;  // 0: hidden, 1: comes from below, 2: from above
};

}  // namespace Zemlo
