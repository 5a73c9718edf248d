#pragma once

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/panels/line/BattleBasePanel.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/ShellUpdateEvents.h"

namespace Zemlo {

class BossEventLocation;
class BossEventRankingPreview;
class BossEventStreakBehaviour;
class PlayButton;
class TimerWithThresholdsBehaviour;

// The screen of a boss battle, in which all players attack the boss and compete for the best places.
class BossEventPanel : public BattleBasePanel,
                       public IEventListener<ScoreUpdateExecute>,
                       public IEventListener<BattleActionEventData>,
                       public IEventListener<BattleLog> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void RequestRefreshedData() override;

  // Lets the points that the player has won fly to the ranking.
  void OnEvent(ScoreUpdateExecute& score) override;
  void OnEvent(BattleActionEventData& action) override;
  void OnEvent(BattleLog& battles) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct BossEventPanelTable;

  void StartOpening();
  Sequence Open();
  void LoadBattle();
  void InitialSetup();

  void UpdateBattleData(const BattleData& data, bool updateHeroes);
  void UpdateBattleState();
  void UpdateAttackMultiplier(bool animateStreak);
  void UpdateRanking(bool initialSetup);
  Sequence WaitForSkirmish(std::int64_t start);
  bool IsLineFinished() const;

  void OpenRanking();
  void SkirmishStarted();
  void HideTimerNearEnd();

  Ref<PlayButton> _playButton;
  Ref<TimerWithThresholdsBehaviour> _timer;
  Ref<MultiSwitch> _attackBonusSwitch;
  Ref<TextSetter> _attackBonusValue;
  Ref<BossEventLocation> _location;
  Ref<MultiSwitch> _nearEndSwitch;
  Ref<TextSetter> _rankingText;
  Ref<BossEventStreakBehaviour> _streak;
  Ref<BossEventRankingPreview> _rankingPreview;
  Ref<MultiSwitch> _battleStateSwitch;  // takes a BattleStateForBattlePanel

  SequenceHandle _opening;
  SequenceHandle _skirmish;
};

}  // namespace Zemlo
