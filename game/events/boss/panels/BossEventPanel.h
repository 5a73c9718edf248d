#pragma once

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/panels/line/LiveBattlePanel.h"

namespace Zemlo {

class BossEventLocation;
class BossEventRankingPreview;
class BossEventStreakBehaviour;
class PlayButton;
class TimerWithThresholdsBehaviour;

// The screen of a boss battle, in which all players attack the boss and compete for the best places.
class BossEventPanel : public LiveBattlePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;

  using LiveBattlePanel::OnEvent;
  // Lets the points that the player has won fly to the ranking.
  void OnEvent(ScoreUpdateExecute& score) override;

 protected:
  void LoadBattle() override;
  void Refresh() override;
  void UpdateBattleData(const BattleData& data, bool updateHeroes) override;

 private:
  friend struct BossEventPanelTable;

  void InitialSetup();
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

  SequenceHandle _skirmish;
};

}  // namespace Zemlo
