/*
 * Shows the time of a battle that is still ahead and hides it afterwards. Setup is the single
 * entry for the panel, for enabling and for the skirmish event, and it plans its own repetition
 * while the start is awaited.
 */
#include "game/home/preview/BattlePreviewHeader.h"

#include "framework/core/engine/SceneObjectExtensions.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/utils/DateTexts.h"

namespace Zemlo {

TYPE(BattlePreviewHeader, Component) {
  Field("_time", &BattlePreviewHeader::_time);
  Field("_battleId", &BattlePreviewHeader::_battleId);
  Handler("SkirmishStarted", &BattlePreviewHeader::SkirmishStarted);
}

void BattlePreviewHeader::Setup(const std::shared_ptr<Zemlo::Battle>& battle) {
  Battle = battle;
  // Drops the pending recheck, so that calls of Setup do not pile up several of them.
  StopSequence(_recheck);
  _battleId->SetValue(battle ? battle->Id : 0);
  BattleActionsBase* queries = QueriesOf(battle);
  if (queries == nullptr) {
    ChangeActive(&_time->Host(), false);
    return;
  }
  const bool isAhead = queries->GetStartTimestamp() >= GameServices::GetCurrentTimestamp();
  ChangeActive(&_time->Host(), isAhead);
  if (!isAhead) return;
  const std::string start = DateTexts::ShortTime(queries->GetStartTimestamp());
  const std::string end = DateTexts::ShortTime(queries->GetEndTimestamp());
  if (start != end) {
    _time->SetText(start, "–", end);
  } else {
    _time->SetText(DateTexts::Day(queries->GetStartTimestamp()), start);  // it lasts a whole day
  }
  // Checks again every 2 seconds. The first check after the start hides the time and returns
  // above, which ends the chain.
  if (IsRunning()) _recheck = StartSequence(SetupAgain());
}

Sequence BattlePreviewHeader::SetupAgain() {
  co_await RealSeconds(2);
  Setup(Battle);
}

}  // namespace Zemlo
