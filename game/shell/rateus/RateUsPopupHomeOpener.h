#pragma once

#include <functional>

#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

// Decides whether the player may be asked to rate the game.
class RateUsOpenRequirementsProvider : public Component {
 public:
  bool AreMet() const;
};

// Keeps the question away for an hour. Call it when the player has seen a defeat.
void PostponeRateUs();

class RateUsPopupHomeOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override;

 private:
  friend struct RateUsPopupHomeOpenerType;

  Ref<RateUsOpenRequirementsProvider> _rateUsOpenRequirements;
};

}  // namespace Zemlo
