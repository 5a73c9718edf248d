/*
 * Declares the panel that ties a training battle's data to its views and holds a roll's points
 * back until they may be shown. The two events about the visible result come through the
 * ListeningTo base, the roll's start and its move through separate listener interfaces, because
 * those must also arrive while the panel is covered.
 */
#pragma once

#include "game/battle/panels/line/BattleBasePanel.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/tutorial/training/TrainingData.h"
#include "game/tutorial/training/panel/TrainingBehaviour.h"
#include "game/tutorial/training/panel/TrainingPlayButton.h"
#include "game/tutorial/training/ranking/TrainingRankingPreview.h"
#include "parts/view/widgets/GameViews.h"

namespace Halvik {
class InertProgressBar;
}

namespace Zemlo {

// The screen of a training battle. The points of a roll count when the dice have shown them.
class TrainingPanel : public ListeningTo<BattleBasePanel, ShowRollResultEventData, ScoreUpdateExecute>,
                      public IEventListener<DiceRollEventData>,
                      public IEventListener<BattleMove> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;

  void OnEvent(DiceRollEventData& roll) override;
  void OnEvent(BattleMove& move) override;
  void OnEvent(ShowRollResultEventData&) override;
  void OnEvent(ScoreUpdateExecute& score) override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void UpdateScore(std::int64_t team1, std::int64_t team2, const Fighters& team1Fighters, const Fighters& team2Fighters,
                   bool instant) override;

 private:
  friend struct TrainingPanelType;

  void StartOpening();
  Sequence Open();
  void OpenRanking();
  void AddRolledScore();
  void ShowScore(bool instant);

  Ref<MultiSwitch> _isCollectableSwitch;  // 1 if the battle has a goal
  Ref<MultiSwitch> _playButtonSwitch;
  Ref<MultiSwitch> _trainingNoSwitch;
  Ref<TextSetter> _title;
  Ref<TextSetter> _goal;
  Ref<AnimatedCounter> _score;
  Ref<InertProgressBar> _scoreProgress;
  Ref<TrainingPlayButton> _playButton;
  Ref<BattleLocationBase> _location;
  Ref<TrainingBehaviour> _trainingBehaviour;
  Ref<TrainingRankingPreview> _rankingPreview;

  // Can be null, so users check it first. Setup replaces it after the waiting points have gone to
  // the old one.
  std::shared_ptr<TrainingData> _data;
  // Grows with each counted move and is emptied by AddRolledScore alone.
  std::int64_t _addScore = 0;  // of a roll whose result is not shown yet
  // Set by the start of a roll in this battle and used up by the next BattleMove.
  bool _isAwaitingMove = false;
  // The running Open(), kept so that StartOpening can stop it before a restart.
  SequenceHandle _opening;
};

}  // namespace Zemlo
