/*
 * Judges the tap on the client during a tutorial and reports the verdict; otherwise it sends the
 * usual message and leaves the decision to the base class. MakeMessage has to run before IsWin,
 * because it sets the stored verdict that IsWin prefers.
 */
#include "game/battle/bonus_bar/VuderiCritAttackBonusController.h"

#include "framework/core/FindService.h"
#include "game/model/Live.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/session/Tutorial.h"
#include "game/net/BattleRequests.h"
#include "game/shell/contracts/services/ITutorialManager.h"

namespace Zemlo {

std::shared_ptr<LoggedMessage> VuderiCritAttackBonusController::MakeMessage(std::uint64_t nanoSeconds, float ratio) {
  // The controller can be set up again, so a verdict from an earlier round must not survive.
  _isTutorialWin.reset();
  if (!IsAnyTutorialActive()) return std::make_shared<Messages::CritGameMessage>(nanoSeconds, ratio);
  const auto& move = Live().BattleMove;
  const auto init = move ? move->CritgameInit : nullptr;
  // Without start data the tap counts as lost.
  _isTutorialWin = init && init->IsWin(ratio, Settings->Bouncing);
  const auto* tutorials = FindService<ITutorialManager>();
  const auto step = tutorials == nullptr ? std::nullopt : tutorials->PlayButtonStepNo(BattleId());
  // Step 3 is sent as 2, and a missing step as -1.
  return std::make_shared<Messages::TutorialCritGameMessage>(*_isTutorialWin, BattleId(), step.value_or(0) - 1, ratio);
}

bool VuderiCritAttackBonusController::IsWin() const {
  return _isTutorialWin ? *_isTutorialWin : CritBonusBarController::IsWin();
}

}  // namespace Zemlo
