#pragma once

#include <memory>

#include "game/flow/battle/BattleScoreTracker.h"
#include "game/shell/toasts/LocalNotificationModule.h"

namespace Zemlo {

// Announces each line that is won in the guild's current season battle.
class LocalNotificationSeasonBattleScoreModule : public LocalNotificationModule {
 public:
  void ClearCache() override;

 protected:
  void Awake() override;
  bool ShouldQueueNotification(const Gift&) override { return false; }
  virtual std::int64_t GetBattle() const;  // the watched battle; 0 if there is none

 private:
  void OnScoreChanged(const BattleScoreChangedConfig& change);

  std::shared_ptr<BattleScoreTracker> _tracker;
};

}  // namespace Zemlo
