/*
 * Watches the guild's nearest battle and turns its score changes into toasts. Awake builds the
 * tracker, which asks GetBattle what to watch and reports to OnScoreChanged, where the change is
 * filtered and copied into a config for the queue.
 */
#include "game/shell/toasts/LocalNotificationSeasonBattleScoreModule.h"

#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

TYPE(LocalNotificationSeasonBattleScoreModule, LocalNotificationModule) {}

std::int64_t LocalNotificationSeasonBattleScoreModule::GetBattle() const {
  if (!Live().BattleLog) return 0;
  IBattleLogic& logic = *GameServices::BattleLogic();
  return logic.GetTheNearestBattleByTs(logic.GetAllBattles(BattleType::Battle));
}

void LocalNotificationSeasonBattleScoreModule::Awake() {
  const auto onScoreChanged =
      WhileAlive(this, [this](const BattleScoreChangedConfig& change) { OnScoreChanged(change); });
  _tracker = std::make_shared<BattleScoreTracker>(
      Game::Instance()->DataProvider->Root, Services::Core()->EventsHub.get(), [this] { return GetBattle(); },
      onScoreChanged);
}

// A change from 1:0 to 2:0 is announced, but one from 1:0 to 2:1 is not, since both scores rose.
void LocalNotificationSeasonBattleScoreModule::OnScoreChanged(const BattleScoreChangedConfig& change) {
  // Several lines have ended while the game was away, and the last one may be the other guild's.
  if (change.Score1 > change.OldScore1 && change.Score2 > change.OldScore2) return;
  // Changes during a tutorial are dropped, not kept for later.
  if (IsAnyTutorialActive()) return;
  const auto config = std::make_shared<NotificationSlotBattleConfig>();
  config->BattleId = change.BattleId;
  config->GuildId = change.GuildId;
  // With the battle's id this forms the subject, so battle 7 gives "7 2" and then "7 3", and
  // neither toast blocks the other.
  config->LineNo = change.Outpost;
  config->Score1 = change.Score1;
  config->Score2 = change.Score2;
  config->Won = change.Won;
  config->OldScore1 = change.OldScore1;
  config->OldScore2 = change.OldScore2;
  QueueNotification(config, UsualPriority);
}

void LocalNotificationSeasonBattleScoreModule::ClearCache() {
  // There is no tracker until Awake has run.
  if (_tracker) _tracker->Clear();
}

}  // namespace Zemlo
