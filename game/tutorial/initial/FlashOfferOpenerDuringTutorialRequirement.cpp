#include "framework/core/FindService.h"
#include "game/shop/offers/home/FlashOfferOpenerRequirement.h"
#include "game/tutorial/runner/TutorialManager.h"

namespace Zemlo {

// During a tutorial, flash offers open only at the steps that allow it.
class FlashOfferOpenerDuringTutorialRequirement : public FlashOfferOpenerRequirement {
 public:
  bool IsMet() override {
    const auto step = RunningStep();
    const bool isMet = !RunningTutorial() || (step && step->CanShowEnergyInfoOnHome);
    _debugValue = isMet ? "is met: True" : "is met: False";
    return isMet;
  }
};

TYPE(FlashOfferOpenerDuringTutorialRequirement, FlashOfferOpenerRequirement) {}

}  // namespace Zemlo
