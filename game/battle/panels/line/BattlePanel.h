#pragma once

#include <cstdint>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/panels/line/LiveBattlePanel.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class AttackPointsTooltip;
class BattleLocationBase;
class BattleScores;
class PlayButton;
class TimerWithThresholdsBehaviour;

// The screen of one line of a battle. A battle in which the player does not take part is a popup in which it is
// watched.
class BattlePanel : public LiveBattlePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  bool ShouldPlayMusic() const override;

  using LiveBattlePanel::OnEvent;
  // Lets the points that the player has won fly to the score.
  void OnEvent(ScoreUpdateExecute& score) override;

 protected:
  void StartOpening() override;
  void LoadBattle() override;
  void Refresh() override;
  void UpdateBattleData(const BattleData& data, bool updateHeroes) override;

  virtual void InitialSetup();
  virtual void UpdateTotalScore();
  virtual void UpdateBattleState(BattlePtr battle);
  void UpdateScore(std::int64_t team1, std::int64_t team2, const Fighters& team1Fighters, const Fighters& team2Fighters,
                   bool instant) override;

 private:
  friend struct BattlePanelType;

  void UpdateIsItMyBattle();
  bool IsLineFinished(const BattlePtr& battle) const;
  BattleActionsBase::Score LineScore() const;

  void StartTimer(std::int64_t lineEnd);
  void OnLineEnded();
  Sequence PollLineState(float seconds);

  void UpdateSkirmishModeEnabled();
  Sequence WaitForSkirmish(std::int64_t start);
  void UpdateAttackMultiplier();

  void OnTapToClose();
  void ShareLineInChat();
  void SkirmishStarted();

  Ref<PlayButton> _playButton;
  Ref<TimerWithThresholdsBehaviour> _timer;
  Ref<BattleScores> _battleScores;
  Ref<MultiSwitch> _attackBonusSwitch;
  Ref<TextSetter> _attackBonusValue;
  Ref<MultiSwitch> _isPreviewSwitch;
  Ref<MultiSwitch> _shareInfo;
  Ref<AttackPointsTooltip> _attackPoints;
  Ref<BattleLocationBase> _location;
  Ref<TextSetter> _linePointsText;
  Ref<Label> _totalScore1;
  Ref<Label> _totalScore2;
  Ref<MultiSwitch> _nearEndSwitch;
  Ref<MultiSwitch> _isMyLineSwitch;
  Ref<MultiSwitch> _battleStateSwitch;  // takes a BattleStateForBattlePanel

  bool _isItMyBattle = false;
  std::int64_t _timerEnd = 0;  // 0 while the timer is hidden
  SequenceHandle _skirmish;
  SequenceHandle _polling;
};

}  // namespace Zemlo
