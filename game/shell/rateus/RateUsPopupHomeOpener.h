#pragma once

#include <functional>

#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

// Decides whether the player may be asked to rate the game.
class RateUsOpenRequirementsProvider : public Component {
 public:
  bool AreMet() const;
};

class RateUsPopupHomeOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override;

 private:
  friend struct RateUsPopupHomeOpenerType;

  Ref<RateUsOpenRequirementsProvider> _rateUsOpenRequirements;
};

}  // namespace Zemlo
