/*
 * Passes score changes to an animated counter and times how long the counting takes. On enabling
 * it registers as an applier of changes and shows the present score without animation. Each later
 * change sets the time anew, and Step runs it down; until then AllChangesApplied is false.
 */
#include "minigames/arithmetic_run/view/scene/PlayerScore.h"

#include "engine/base/Type.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerScore, SteppedComponent) {
  Field("_showScore", &PlayerScore::_showScore);
  Field("_scoreCounter", &PlayerScore::_scoreCounter);
}

void PlayerScore::OnEnable() {
  SteppedComponent::OnEnable();
  _playerScoreController = FindInGame(&Controller::Game::PlayerScore);
  if (!_playerScoreController) return;
  _showScore.SetValue(_playerScoreController->ShowScore());
  _playerScoreController->ScoreChanges().AddChangesApplier(*this, {this, &PlayerScore::OnScoreChanged});
  SetScore(_playerScoreController->Score(), 0);
}

void PlayerScore::OnDisable() {
  SteppedComponent::OnDisable();
  if (!_playerScoreController) return;
  _playerScoreController->ScoreChanges().RemoveChangesApplier(*this, {this, &PlayerScore::OnScoreChanged});
}

void PlayerScore::OnScoreChanged(PlayerScoreChanged& change) {
  _showScore.SetValue(_playerScoreController->ShowScore());  // unknown until the first level is initialized
  SetScore(change.CurrentScore, change.AnimationDuration);
}

// With no duration, or when the number is already shown, the time becomes 0 and the change counts
// as applied at once. A duration of 0.5 otherwise keeps it pending for half a second of steps.
void PlayerScore::SetScore(std::int32_t score, float duration) {
  if (duration == 0 || _scoreCounter->DisplayedScore() == score) {
    _countingTime = 0;
    _scoreCounter->ForceSetScore(score);
    return;
  }
  _countingTime = duration;
  _scoreCounter->SetDuration(duration);
  _scoreCounter->SetScore(score);
}

}  // namespace Zemlo::ArithmeticRun
