/*
 * Delays the shot of a crit panel until the battle has counted the line. A choice, or the forced
 * shot at the line's end, reaches AttackInternal, which stores the target and calls Shoot. Shoot
 * is called again by a timer and by each batch of battle logs; it first plays the preparation and,
 * once the line is finished, the real shot with the line's result. The stage keeps either part
 * from being played twice.
 */
#include "engine/math/Random.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/battle/crit/panels/CritAttackPanel.h"
#include "game/battle/panels/penalty/PenaltyShotFinished.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/flow/utils/TimedCall.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/settings/ProductLocalData.h"

namespace Zemlo {

// The penalty at the end of a line. It is a goal if the player's guild wins the line, so the shot waits until the
// server has counted it. Without a choice, the ball flies to a random target when the line ends.
class PenaltyShotPanel : public ListeningTo<CritAttackPanel, BattleLog> {
 public:
  void OnEvent(BattleLog&) override {
    EventThrottler::OncePerFrame<BattleLog>(
        [this] {
          if (IsRunning()) Shoot();
        },
        this);
  }

 protected:
  void OnSetup(const CritAttackConfig& config) override {
    CritAttackPanel::OnSetup(config);
    // Timers of an earlier showing must not fire into this one.
    StopWaiting();
    _target.reset();
    _stage = Stage::Choosing;
    SetInProgress(true);
    const std::int64_t end = LineEnd();
    // If the player has already chosen, Attack ignores this call.
    _forceShot.Schedule(end, [this] { Attack(Random::Shared().Integer(0, TargetCount)); });
    _countdown->SetTimer(GameServices::GetCurrentTimestamp, end);
  }

  void AttackInternal(std::int32_t index) override {
    _forceShot.Cancel();
    _target = index;
    const std::int64_t end = LineEnd();
    // Looks again when the line ends, in case no battle log arrives then.
    if (end >= GameServices::GetCurrentTimestamp()) _resultCheck.Schedule(end, [this] { Shoot(); });
    // Plays the whole shot at once if the line has already been counted, otherwise the
    // preparation.
    Shoot();
  }

  void ShowResult() override {
    CritAttackPanel::ShowResult();
    FinishShot();
  }

  void OnDisable() override {
    StopWaiting();
    // Covers a panel that goes away before its result was shown, so that the flag in the local
    // data doesn't stay set.
    FinishShot();
    ListeningWhileEnabled::OnDisable();
  }

 private:
  friend struct PenaltyShotPanelType;

  static constexpr int TargetCount = 3;

  // Goes forward within a showing, and straight from Choosing to Shot if the line is already
  // finished.
  enum class Stage { Choosing, Waiting, Shot };

  static void SetInProgress(bool isInProgress) {
    if (auto* localData = ZevovoVarizEzevOdavude::LocalData()) localData->PenaltyShotInProgress = isInProgress;
  }
  static void FinishShot() {
    SetInProgress(false);
    RaiseEvent<PenaltyShotFinished>();
  }

  void StopWaiting() {
    _forceShot.Cancel();
    _resultCheck.Cancel();
  }

  std::shared_ptr<Battle> CurrentBattle() const { return FindBattle(CurrentConfig().BattleId.value_or(0)); }
  std::int32_t LineIndex() const { return CurrentConfig().LineIndex.value_or(0); }
  std::int64_t LineEnd() const {
    BattleActionsBase* queries = QueriesOf(CurrentBattle());
    return queries == nullptr ? 0 : queries->GetLineTimestamps(LineIndex()).End;
  }

  // Plays the shot as far as the line allows, each part once.
  void Shoot() {
    if (!_target || _stage == Stage::Shot) return;
    const auto battle = CurrentBattle();
    // The index counts from 0: the line with index 2 is finished when the count reaches 3.
    if (battle && battle->FinishedLinesCount.Value() > LineIndex()) {
      _stage = Stage::Shot;
      StopWaiting();
      BattleActionsBase* queries = battle->Actions();
      // Replaces the value from the config, since the goal depends on the line. Anything below 1
      // counts as a blocked shot, and so does a battle without queries.
      AttackBlocked = queries == nullptr || queries->GetResultForLine(queries->GetPlayerTeamId(), LineIndex()) < 1;
      if (CurrentConfig().CritResult) CurrentConfig().CritResult->Blocked = AttackBlocked;  // for the other views
      SetupSuccessfulSwitch(!AttackBlocked);
      CritAttackPanel::AttackInternal(*_target);
    } else if (std::exchange(_stage, Stage::Waiting) == Stage::Choosing) {
      CritAttackPanel::AttackInternal(-1);
    }
  }

  Ref<GenericTimerBehaviour> _countdown;

  TimedCall _resultCheck;
  TimedCall _forceShot;
  // Empty until AttackInternal; until then Shoot does nothing, whatever the battle reports.
  std::optional<std::int32_t> _target;
  Stage _stage = Stage::Choosing;
};

TYPE(PenaltyShotPanel, CritAttackPanel) {
  Field("_countdown", &PenaltyShotPanel::_countdown);
}

}  // namespace Zemlo
