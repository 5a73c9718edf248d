/*
 * Queues toasts for penalty windows that open and for larger score changes. Awake gives the score
 * module a callback and builds one tracker for each of the two battle types. A tracker reports a
 * penalty to Announce, which copies it into a toast config, while score toasts pass through
 * FilterScore. FilterScore also tells the battle tracker which line has ended, so the two paths
 * are linked.
 */
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/logic/BattlePenaltyTracker.h"
#include "game/battle/panels/penalty/BattlePenaltyToast.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/toasts/LocalNotificationSeasonBattleScoreModule.h"

namespace Zemlo {

// Announces the penalty window of the nearest season battle and tournament battle. It also passes the toasts of won
// lines on, if they changed the score by more than a point. The manager must therefore not list the score module.
class LocalNotificationBattlePenaltyModule : public LocalNotificationModule {
 public:
  void ClearCache() override {
    if (_scoreModule) _scoreModule->ClearCache();
    if (_battlePenaltyTracker) _battlePenaltyTracker->Clear();
    if (_tournamentPenaltyTracker) _tournamentPenaltyTracker->Clear();
  }

 protected:
  void Awake() override {
    // This comes before the check for the game, so scores are filtered even if no tracker is
    // built. The trackers are then null, which is why the other methods test them.
    _scoreModule->Setup(WhileAlive(this, [this](NotificationConfig score) { FilterScore(std::move(score)); }));
    const Game* game = Game::Instance();
    if (game == nullptr || !game->DataProvider) return;
    _battlePenaltyTracker = Track(game->DataProvider->Root, BattleType::Battle);
    _tournamentPenaltyTracker = Track(game->DataProvider->Root, BattleType::Tournament);
  }
  bool ShouldQueueNotification(const Gift&) override { return false; }

 private:
  friend struct LocalNotificationBattlePenaltyModuleType;
  using Tracker = std::shared_ptr<BattlePenaltyTracker>;

  // The trackers get this as a callback, so the nearest battle is looked up at each call and not
  // fixed in Awake.
  static std::int64_t Nearest(BattleType type) {
    IBattleLogic& logic = *GameServices::BattleLogic();
    return logic.GetTheNearestBattleByTs(logic.GetAllBattles(type));
  }
  Tracker Track(const std::shared_ptr<Root>& root, BattleType type) {
    return std::make_shared<BattlePenaltyTracker>(
        root, Services::Core()->EventsHub.get(), [type] { return Nearest(type); },
        WhileAlive(this, [this](const BattlePenaltyStartedConfig& penalty) { Announce(penalty); }));
  }

  void FilterScore(NotificationConfig notification) {
    const auto* score = dynamic_cast<const NotificationSlotBattleConfig*>(notification.Config.get());
    if (score == nullptr) return;
    // Copied now because `score` points into the notification, which may be moved away on the next
    // line.
    const std::int32_t lineNo = score->LineNo;
    // One side must have changed by at least 2: differences of 1 and 1 are dropped, 2 and 0 are
    // queued. The tracker below is updated in both cases.
    if (score->Score1Diff() > 1 || score->Score2Diff() > 1) QueueNotification(std::move(notification));
    // The line that has just ended gets no penalty toast.
    if (_battlePenaltyTracker) _battlePenaltyTracker->FinishedLinesCache = lineNo - 1;
  }

  void Announce(const BattlePenaltyStartedConfig& penalty) {
    // A penalty that starts during a tutorial is dropped, not queued for later.
    if (IsAnyTutorialActive()) return;
    auto config = std::make_shared<NotificationSlotBattlePenaltyConfig>();
    config->BattleId = penalty.BattleId;
    config->LineIndex = penalty.LineIndex;
    config->PenaltyTs = penalty.PenaltyTs;
    // IsOver compares with this time, so the toast counts as over from the second in which the
    // line ends.
    config->LineEndTs = penalty.LineEndTs;
    QueueNotification(std::move(config), UsualPriority);
  }

  Ref<LocalNotificationSeasonBattleScoreModule> _scoreModule;
  Tracker _battlePenaltyTracker;
  Tracker _tournamentPenaltyTracker;
};

TYPE(LocalNotificationBattlePenaltyModule, LocalNotificationModule) {
  Field("_scoreModule", &LocalNotificationBattlePenaltyModule::_scoreModule);
}

}  // namespace Zemlo
