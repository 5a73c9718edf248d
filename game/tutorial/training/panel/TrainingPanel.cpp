/*
 * Runs the screen of a training battle: it loads the battle's data, hands the id on to the play
 * button, location and behaviour views, and keeps score and step in line with the dice. A roll
 * passes through four events: its start arms the panel, the BattleMove collects the points, the
 * shown result advances the step, and ScoreUpdateExecute adds the points to the data and animates
 * them. Points wait in _addScore between the second and the last event. If the panel is hidden or
 * set up for another battle in between, they are added at once, so they reach the battle that
 * earned them.
 */
#include "game/tutorial/training/panel/TrainingPanel.h"

#include <algorithm>
#include <cstdlib>

#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TrainingPanelConfig.h"

namespace Zemlo {

// Fields without Optional() are dereferenced below without a null check, while the optional ones
// go through the safe setters or an explicit test. Keep both in step when a field changes.
TYPE(TrainingPanel, BattleBasePanel) {
  Field("_isCollectableSwitch", &TrainingPanel::_isCollectableSwitch);
  Field("_playButtonSwitch", &TrainingPanel::_playButtonSwitch);
  Field("_trainingNoSwitch", &TrainingPanel::_trainingNoSwitch).Optional();
  Field("_title", &TrainingPanel::_title).Optional();
  Field("_goal", &TrainingPanel::_goal).Optional();
  Field("_score", &TrainingPanel::_score);
  Field("_scoreProgress", &TrainingPanel::_scoreProgress).Optional();
  Field("_playButton", &TrainingPanel::_playButton);
  Field("_location", &TrainingPanel::_location);
  Field("_trainingBehaviour", &TrainingPanel::_trainingBehaviour).Optional();
  Field("_rankingPreview", &TrainingPanel::_rankingPreview).Optional();
  Handler("OpenRanking", &TrainingPanel::OpenRanking);
}

void TrainingPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  const auto* training = dynamic_cast<const TrainingPanelConfig*>(config.get());
  // A config of another type gives id 0. The code below copes with missing data by falling back to
  // zeros and empty teams.
  const std::int64_t id = training == nullptr ? 0 : training->TrainingId;
  // Must run before _data is replaced, or the waiting points would go to the new battle.
  AddRolledScore();  // of the battle that was shown before
  _data = Trainings::Get(id);
  const std::int32_t line = _data ? _data->LineIndex : 0;
  BattleBasePanel::Setup(std::make_shared<BattlePanelConfig>(id, line), tabIndex);

  // Training ids can be negative, as in the lookup with -battle in TrainingBallEnabled; the number
  // on screen is the absolute value, so -3 shows 3.
  const auto trainingNo = static_cast<std::int32_t>(std::abs(id));
  SetStateSafe(_trainingNoSwitch, trainingNo);
  SafeSetText(_title, trainingNo);
  SafeSetText(_goal, _data && _data->Goal ? _data->Goal->Points : 0);
  _isCollectableSwitch->SetState(_data && _data->Goal);
  // Catches up with a roll whose result was never shown here, so the step does not lag behind the
  // button's.
  if (_data) _data->StepNo = _data->PlayButtonStepNo;
  _playButton->Setup(id);
  _location->Setup(id, line);
  if (_trainingBehaviour) _trainingBehaviour->Setup(_data);
  _playButtonSwitch->SetState(1);
  if (IsRunning()) StartOpening();  // it is shown again before it was hidden
}

// A roll also counts if its answer arrives while another screen covers the panel.
void TrainingPanel::Awake() {
  BattleBasePanel::Awake();
  // Subscribed here and not through the ListeningTo base, which carries the two events that
  // concern the visible dice and score.
  GameServices::Subscribe<DiceRollEventData>(this);
  GameServices::Subscribe<BattleMove>(this);
}

void TrainingPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  StartOpening();
}

void TrainingPanel::OnDisable() {
  // Once the panel is hidden the score animation is no use, so the points are added now. A later
  // ScoreUpdateExecute then finds nothing waiting and returns.
  AddRolledScore();
  ListeningWhileEnabled::OnDisable();
}

void TrainingPanel::StartOpening() {
  // Setup and OnEnable can both start an opening; stopping the earlier one keeps two from running
  // side by side.
  StopSequence(_opening);
  _opening = StartSequence(Open());
}

// The child views are enabled first.
Sequence TrainingPanel::Open() {
  co_await NextFrame();
  ShowScore(/*instant=*/true);
  UpdateHeroes(/*isMyBattle=*/false, _data ? _data->Team1 : Fighters(), _data ? _data->Team2 : Fighters(),
               /*initialSetup=*/true, /*teamWon=*/0);
  if (_rankingPreview) _rankingPreview->Refresh(BattleId(), /*initialSetup=*/true);
}

void TrainingPanel::OpenRanking() {
  PanelsManager::Show(TutorialPanelType::TrainingRankingPanel, std::make_shared<TrainingPanelConfig>(BattleId()));
}

// --- A roll

void TrainingPanel::OnEvent(DiceRollEventData& roll) {
  // Any other action, or a start in another battle, disarms the panel again, so a stray move is
  // not counted.
  _isAwaitingMove = roll.Action == DiceRollEventData::ActionType::Start && roll.BattleId == BattleId();
}

void TrainingPanel::OnEvent(BattleMove& move) {
  if (!_data || !std::exchange(_isAwaitingMove, false)) return;  // the data of a roll can be updated again
  // An attack scores its amount and a crit the score of its result, if it has one. Other rolls
  // score 0 but still advance the step below.
  const std::int64_t score = move.Type.Value() == RollSlotType::Attack                    ? move.Amount.Value()
                             : move.Type.Value() == RollSlotType::Crit && move.CritResult ? move.CritResult->Score
                                                                                          : 0;
  // Adds up instead of assigning: with 300 still waiting, a roll of 200 leaves 500.
  _addScore += score;  // the dice may not have shown the last result yet
  _data->DelayedScore = _addScore;
  _data->PlayButtonStepNo = _data->StepNo + 1;  // a roll counts together with its points
  // There is no animation to wait for while the panel is not running.
  if (!IsRunning()) AddRolledScore();
}

void TrainingPanel::OnEvent(ShowRollResultEventData&) {
  // From step 4, the move has set PlayButtonStepNo to 5; StepNo follows when the result is shown.
  if (_data) _data->StepNo = _data->PlayButtonStepNo;
}

void TrainingPanel::OnEvent(ScoreUpdateExecute& score) {
  if (_addScore <= 0 || !_data) return;
  // The data gets the points before the heroes and the ranking are refreshed, since both read from
  // it. The score on screen changes later, when the animation ends.
  AddRolledScore();
  UpdateHeroes(/*isMyBattle=*/true, _data->Team1, _data->Team2, /*initialSetup=*/false, /*teamWon=*/0);
  if (_rankingPreview) _rankingPreview->Refresh(BattleId(), /*initialSetup=*/false);
  if (!ScoreAnimator()) {
    ShowScore(/*instant=*/false);
    return;
  }
  // The animation can outlast this call and the lambda captures this, hence the WhileAlive tied to
  // the panel.
  const auto onFinish = WhileAlive(this, [this] { ShowScore(/*instant=*/false); });
  ScoreAnimator()->Animate(score.AnimationStart.value_or(Vector2()), onFinish, score.Amount);
}

void TrainingPanel::AddRolledScore() {
  // Emptying the counter first means that the same points cannot be added twice, whichever of the
  // callers comes first.
  const std::int64_t score = std::exchange(_addScore, 0);
  if (_data) _data->ChangeScore(MyPlayerId(), score);
}

void TrainingPanel::ShowScore(bool instant) {
  UpdateScore(_data ? _data->CurrentScore() : 0, _data ? _data->EnemyScore() : 0, _data ? _data->Team1 : Fighters(),
              _data ? _data->Team2 : Fighters(), instant);
}

void TrainingPanel::UpdateScore(std::int64_t team1, std::int64_t team2, const Fighters& team1Fighters,
                                const Fighters& team2Fighters, bool instant) {
  BattleBasePanel::UpdateScore(team1, team2, team1Fighters, team2Fighters, instant);
  instant ? _score->ForceSetScore(team1) : _score->SetScore(team1);
  if (!_data) return;
  if (_scoreProgress && _data->Goal) {
    // At least 1, so that a goal of 0 points cannot divide by zero. With 250 of 1000 points the
    // bar stands at 0.25.
    const std::int64_t goal = std::max<std::int64_t>(_data->Goal->Points, 1);
    const auto progress = static_cast<float>(static_cast<double>(team1) / static_cast<double>(goal));
    instant ? _scoreProgress->ForceSetValue(progress) : _scoreProgress->SetValue(progress);
  }
  _data->DisplayedScore = _data->CurrentScore();
}

}  // namespace Zemlo
