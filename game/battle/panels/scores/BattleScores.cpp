/*
 * Shows the scores of two teams and a bar with the first team's share, in two variants behind
 * SetScores. The basic one writes everything at once. The animated one does so only for an instant
 * change, and otherwise leaves the counting and the bar to the clips of its counters. Both take
 * the bar's value from ShareOf.
 */
#include "game/battle/panels/scores/BattleScores.h"

#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "game/battle/panels/scores/AnimatedCounter.h"

namespace Zemlo {

TYPE(BattleScores, Component) {}

namespace {

// Scores of 30 and 10 give 0.75. At 0 to 0 the bar stands in the middle, which also avoids
// dividing by zero. The result lies between 0 and 1 as long as neither score is negative.
float ShareOf(std::int64_t mine, std::int64_t enemy) {
  const std::int64_t sum = mine + enemy;
  return sum == 0 ? 0.5f : static_cast<float>(static_cast<double>(mine) / static_cast<double>(sum));
}

}  // namespace

class BasicBattleScores : public BattleScores {
 public:
  void SetScores(std::int64_t myTeamScore, std::int64_t enemyTeamScore, bool /*instant*/) override {
    _scoreTeam1->SetText(myTeamScore);
    _scoreTeam2->SetText(enemyTeamScore);
    _scoreProgress->SetValue(ShareOf(myTeamScore, enemyTeamScore));
  }

 private:
  friend struct BasicBattleScoresType;

  Ref<TextSetter> _scoreTeam1;
  Ref<TextSetter> _scoreTeam2;
  Ref<ProgressBarBase> _scoreProgress;
};

TYPE(BasicBattleScores, BattleScores) {
  Field("_scoreTeam1", &BasicBattleScores::_scoreTeam1);
  Field("_scoreTeam2", &BasicBattleScores::_scoreTeam2);
  Field("_scoreProgress", &BasicBattleScores::_scoreProgress);
}

// Counts to new scores. The clips of the counters call OnAnimateProgressBar.
class AnimatedBattleScores : public BattleScores {
 public:
  void SetScores(std::int64_t myTeamScore, std::int64_t enemyTeamScore, bool instant) override {
    if (instant) {
      _myTeamScore->ForceSetScore(myTeamScore);
      _enemyTeamScore->ForceSetScore(enemyTeamScore);
      // Forced scores start no clip, so OnAnimateProgressBar is not called and the bar must be set
      // here.
      _progressBar->ForceSetValue(ShareOf(myTeamScore, enemyTeamScore));
    } else {
      // Both targets are stored right away, so a clip that later moves the bar finds the two new
      // scores.
      _myTeamScore->SetScore(myTeamScore);
      _enemyTeamScore->SetScore(enemyTeamScore);
    }
  }

 private:
  friend struct AnimatedBattleScoresType;

  // Score is the target and not the number on screen, so the bar heads for the final share while
  // the digits still count.
  void OnAnimateProgressBar() { _progressBar->SetValue(ShareOf(_myTeamScore->Score(), _enemyTeamScore->Score())); }

  Ref<InertProgressBar> _progressBar;
  Ref<TeamScore> _myTeamScore;
  Ref<TeamScore> _enemyTeamScore;
};

TYPE(AnimatedBattleScores, BattleScores) {
  Field("_progressBar", &AnimatedBattleScores::_progressBar);
  Field("_myTeamScore", &AnimatedBattleScores::_myTeamScore);
  Field("_enemyTeamScore", &AnimatedBattleScores::_enemyTeamScore);
  Handler("OnAnimateProgressBar", &AnimatedBattleScores::OnAnimateProgressBar);
}

}  // namespace Zemlo
