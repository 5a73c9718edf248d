#pragma once

#include "game/battle/bonus_bar/CritBonusBarController.h"

namespace Zemlo {

// During a tutorial the client decides the result and only reports it.
class VuderiCritAttackBonusController : public CritBonusBarController {
 public:
  using CritBonusBarController::CritBonusBarController;

 protected:
  std::shared_ptr<LoggedMessage> MakeMessage(std::uint64_t nanoSeconds, float ratio) override;
  bool IsWin() const override;

 private:
  std::optional<bool> _isTutorialWin;
};

}  // namespace Zemlo
