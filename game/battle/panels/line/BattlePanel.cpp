/*
 * Shows one line of a battle, live, for a player who takes part or one who only watches.
 * LoadBattle draws what is known through InitialSetup and asks the server for the rest; later
 * changes arrive through Refresh. The player's own roll waits in the held update until
 * ScoreUpdateExecute releases it, first to the heroes and then to the score. A timer runs to the
 * end of the line, after which the panel polls until the server has counted it. Battle is a cached
 * pointer that most steps read, so it is looked up again before they run.
 */
#include "game/battle/panels/line/BattlePanel.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/battle/panels/ShareInChat.h"
#include "game/battle/panels/attack_points/AttackPointsTooltip.h"
#include "game/battle/panels/scores/BattleScores.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/chat/ChatActions.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/panels/BattlePanels.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shell/widgets/TimerWithThresholdsBehaviour.h"

namespace Zemlo {

TYPE(BattlePanel, LiveBattlePanel) {
  Field("_playButton", &BattlePanel::_playButton);
  Field("_timer", &BattlePanel::_timer);
  Field("_battleScores", &BattlePanel::_battleScores);
  Field("_attackBonusSwitch", &BattlePanel::_attackBonusSwitch);
  Field("_attackBonusValue", &BattlePanel::_attackBonusValue);
  Field("_isPreviewSwitch", &BattlePanel::_isPreviewSwitch);
  Field("_shareInfo", &BattlePanel::_shareInfo);
  Field("_attackPoints", &BattlePanel::_attackPoints);
  Field("_location", &BattlePanel::_location);
  Field("_linePointsText", &BattlePanel::_linePointsText);
  Field("_totalScore1", &BattlePanel::_totalScore1);
  Field("_totalScore2", &BattlePanel::_totalScore2);
  Field("_nearEndSwitch", &BattlePanel::_nearEndSwitch);
  Field("_isMyLineSwitch", &BattlePanel::_isMyLineSwitch).Optional();
  Field("_battleStateSwitch", &BattlePanel::_battleStateSwitch).Optional();
  Handler("OnTapToClose", &BattlePanel::OnTapToClose);
  Handler("ShareLineInChat", &BattlePanel::ShareLineInChat);
  Handler("SkirmishStarted", &BattlePanel::SkirmishStarted);
}
static const SwitchStates battlePanelBattleStateSwitch(typeid(BattlePanel), "_battleStateSwitch",
                                                       StatesOf<BattleStateForBattlePanel>());

namespace {

constexpr float SecondsToLineResult = 2;

bool IsPlayed(const PanelConfig& config) {
  // A config of another type counts as a battle that is not played.
  const auto* line = dynamic_cast<const BattlePanelConfig*>(&config);
  return line != nullptr && BattlePanels::TakesPart(line->BattleId);
}

}  // namespace

// This and the next condition share one answer, so the full screen and the bottom menu both depend
// on whether the player takes part.
class BattlePanelIsFullScreenCondition : public IsFullScreenCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override { return IsPlayed(config); }
};
class BattlePanelShowBottomMenuCondition : public ShowBottomMenuCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override { return IsPlayed(config); }
};

TYPE(BattlePanelIsFullScreenCondition, Component) {}
TYPE(BattlePanelShowBottomMenuCondition, ShowBottomMenuCondition) {}

// --- Showing

void BattlePanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  LiveBattlePanel::Setup(config, tabIndex);
  const auto* line = dynamic_cast<const BattlePanelConfig*>(config.get());
  // Must precede the share button below, which reads _isItMyBattle.
  UpdateIsItMyBattle();
  _shareInfo->SetState(_isItMyBattle);
  _playButton->Setup(line == nullptr ? std::nullopt : std::optional(line->BattleId), LineIndex());
  _location->Setup(BattleId(), LineIndex());
  _linePointsText->SetText(PointsForLine(LineIndex()));
}

void BattlePanel::UpdateIsItMyBattle() {
  // Works from the id alone, so the answer does not depend on the battle having been loaded.
  _isItMyBattle = BattlePanels::TakesPart(BattleId());
  _isPreviewSwitch->SetState(!_isItMyBattle);
}

void BattlePanel::StartOpening() {
  // Forgetting the old end makes UpdateBattleState start the timer again, even if the line ends at
  // the same time as before.
  _timerEnd = 0;
  StopSequence(_polling);
  LiveBattlePanel::StartOpening();
}

// The server pushes the changes of another guild's battle only to observers.
void BattlePanel::LoadBattle() {
  InitialSetup();  // with what is known
  // Read before the request, because the answer may change the flag and the callback has to know
  // how the panel was first drawn.
  const bool isComplete = Battle && Battle->WasFullUpdate;
  // Another guild's battle is requested even when it is complete, since the request also registers
  // the observer. Ids of 0 or less are never requested.
  if (BattleId() <= 0 || (isComplete && _isItMyBattle)) return;
  const auto onLoaded = [this, id = BattleId(), isComplete] {
    // The panel may have moved on to another battle by the time the answer comes, so the id is
    // compared. A battle that was complete at first is not drawn a second time.
    if (IsRunning() && id == BattleId() && !isComplete) InitialSetup();
  };
  GameServices::Game()->BattleActions->GetBattle(BattleId(), /*addObserver=*/!_isItMyBattle, false,
                                                 WhileAlive(this, onLoaded), CloseIfUnknown());
}

void BattlePanel::InitialSetup() {
  // Everything below reads Battle, so the lookup comes first.
  Battle = FindBattle();
  UpdateIsItMyBattle();
  _attackPoints->Setup(BattleId(), LineIndex());
  auto* season = QueriesOf<BattleActions>(Battle);
  SetStateSafe(_isMyLineSwitch, _isItMyBattle && season != nullptr && season->IsPlayerLine(LineIndex(), MyPlayerId()));

  const auto score = LineScore();
  // No fighters are passed, so the totals appear at once and nobody is credited with a gain.
  UpdateScore(score.Team1, score.Team2, {}, {}, true);
  UpdateHeroes(Battle, _isItMyBattle, IsLineFinished(Battle), true, nullptr);
  UpdateBattleState(Battle);
  UpdateSkirmishModeEnabled();
  BattleActionsBase* queries = QueriesOf(Battle);
  const auto teams = queries == nullptr ? BattleActionsBase::Teams() : queries->GetTeams(LineIndex());
  // While either team is empty this stays false, and Refresh repeats the whole setup instead of a
  // partial update.
  HasBattleData = !teams.Team1.empty() && !teams.Team2.empty();
  UpdateTotalScore();
  if (_isItMyBattle) KeepScreenAwake();
}

bool BattlePanel::ShouldPlayMusic() const {
  // Looks the battle up itself, so the answer does not depend on the cached pointer.
  const BattlePtr battle = FindBattle();
  return battle && battle->Actions() != nullptr && !IsLineFinished(battle);
}

// --- Changes of the battle

void BattlePanel::OnEvent(ScoreUpdateExecute& score) {
  // Kept locally before the held update is cleared. Clearing sets DelayedScore to 0, so the score
  // drawn below includes the roll.
  const BattleDataPtr update = DataUpdate();
  SetDataUpdate(nullptr);
  // Also ends here when nothing was held back, because a null update counts as 0 points. The lines
  // below can therefore dereference it.
  if (TryGetLinePlayerScoreChange(MyPlayerId(), update.get()) < 1) return;
  // The update marks who scored, so the heroes attack now, while the score waits for the
  // animation.
  UpdateHeroes(FindBattle(), _isItMyBattle, IsLineFinished(FindBattle()), false, update.get());
  if (!ScoreAnimator()) {
    UpdateBattleData(*update, false);
    return;
  }
  // The closure shares ownership of the update, which keeps it alive until the animation ends. The
  // heroes have been updated already, hence false.
  const auto onFinish = WhileAlive(this, [this, update] { UpdateBattleData(*update, false); });
  ScoreAnimator()->Animate(score.AnimationStart.value_or(Vector2()), onFinish, score.Amount);
}

void BattlePanel::UpdateBattleData(const BattleData& data, bool updateHeroes) {
  // If the update does not cover this line, both teams are empty: the score is still drawn, but no
  // fighter is credited.
  const auto teams = data.TryGetFullTeams(LineIndex()).value_or(BattleData::FullTeams());
  const auto score = LineScore();
  if (data.CritAttackerId != 0 && data.CritOpponentId != 0) {
    // Announced before the score and heroes events, so the scene knows the pair when they arrive.
    ScheduleHeroAttack(data.CritAttackerId, data.CritOpponentId);
  }
  UpdateScore(score.Team1, score.Team2, teams.Team1, teams.Team2, false);
  if (!updateHeroes) return;
  UpdateHeroes(_isItMyBattle, teams.Team1, teams.Team2, false, WinnerOf(score, IsLineFinished(FindBattle())));
}

void BattlePanel::Refresh() {
  if (!HasBattleData) {
    InitialSetup();
    return;
  }
  Battle = FindBattle();
  UpdateBattleState(Battle);
  UpdateTotalScore();
  UpdateAttackMultiplier();
  // An open line stops here: its score and heroes change through battle updates, which can hold
  // back the player's roll. A finished line is drawn from the live data without animation.
  if (!IsLineFinished(Battle)) return;
  const auto score = LineScore();
  UpdateScore(score.Team1, score.Team2, {}, {}, true);
  UpdateHeroes(Battle, _isItMyBattle, true, false, nullptr);
}

// The player's points count when they have reached the score.
void BattlePanel::UpdateScore(std::int64_t team1, std::int64_t team2, const Fighters& team1Fighters,
                              const Fighters& team2Fighters, bool instant) {
  BattleActionsBase* queries = QueriesOf(Battle);
  if (queries != nullptr && queries->IsMyBattle()) {
    (queries->IsMyTeamLeft() ? team1 : team2) -= DelayedScore();
  }
  BattleBasePanel::UpdateScore(team1, team2, team1Fighters, team2Fighters, instant);
  _battleScores->SetScores(team1, team2, instant);
}

void BattlePanel::UpdateTotalScore() {
  auto* season = QueriesOf<BattleActions>(Battle);
  // Only a battle whose queries are BattleActions has a total result; others show the default
  // score.
  const auto result = season == nullptr ? BattleActionsBase::Score() : season->GetResult();
  _totalScore1->SetText(std::to_string(result.Team1));
  _totalScore2->SetText(std::to_string(result.Team2));
}

bool BattlePanel::IsLineFinished(const BattlePtr& battle) const {
  BattleActionsBase* queries = QueriesOf(battle);
  // An unknown battle counts as not finished here, whereas UpdateBattleState treats it as over and
  // hides the timer.
  return queries != nullptr && queries->IsLineFinished(LineIndex(), GameServices::GetCurrentTimestamp());
}

BattleActionsBase::Score BattlePanel::LineScore() const {
  BattleActionsBase* queries = QueriesOf(Battle);
  return queries == nullptr ? BattleActionsBase::Score() : queries->GetLineScore(LineIndex());
}

// --- The end of the line

void BattlePanel::UpdateBattleState(BattlePtr battle) {
  if (!battle) battle = FindBattle();
  BattleActionsBase* queries = QueriesOf(battle);
  // Without queries the end is 0, which the clock has long passed, so the line counts as over.
  const std::int64_t lineEnd = queries == nullptr ? 0 : queries->GetLineTimestamps(LineIndex()).End;
  const bool isOver =
      !battle || LineIndex() < battle->FinishedLinesCount.Value() || GameServices::GetCurrentTimestamp() >= lineEnd;
  if (isOver) {
    _timer->StopAndHideTimer();
    _timerEnd = 0;
  } else if (lineEnd != _timerEnd) {
    StartTimer(lineEnd);
  }
  // Without a state the switch keeps its last one.
  if (const auto state = GetBattleState(_isItMyBattle)) SetStateSafe(_battleStateSwitch, *state);
}

void BattlePanel::StartTimer(std::int64_t lineEnd) {
  _timerEnd = lineEnd;
  // Undoes the warning of an earlier run before the new threshold is set.
  _nearEndSwitch->SetState(0);
  _timer->SetTimer(GameServices::GetCurrentTimestamp, lineEnd, WhileAlive(this, [this] {
                     if (IsRunning()) OnLineEnded();
                   }));
  const std::int32_t margin = SettingValue(&StaticGameSettings::BattleEndSecondsMargin);
  // A margin of 0 or less means that the line gets no warning.
  if (margin > 0) _timer->AddThreshold(margin, WhileAlive(this, [this] { _nearEndSwitch->SetState(1); }));
}

void BattlePanel::OnLineEnded() {
  UpdateBattleState(Battle);
  // Passes true instead of asking IsLineFinished, because the timer has just reached the end. The
  // winner is thus shown from the score known now, and polling follows for the final count.
  UpdateHeroes(Battle, _isItMyBattle, true, false, nullptr);
  StopSequence(_polling);
  _polling = StartSequence(PollLineState(SecondsToLineResult));
}

// Asks until the server has counted the line.
Sequence BattlePanel::PollLineState(float seconds) {
  co_await Seconds(seconds);
  const auto onAnswer = [this] {
    const BattlePtr battle = FindBattle();
    // Line index 2 is counted once 3 lines are finished, so a count of 2 means waiting. Polling
    // also ends if the battle is gone or its count was not sent.
    const bool isWaiting =
        battle && battle->FinishedLinesCount.IsSent() && battle->FinishedLinesCount.Value() <= LineIndex();
    // The next round starts only after an answer, so requests do not pile up. The first wait is 2
    // seconds, later ones 1.
    if (IsRunning() && isWaiting) _polling = StartSequence(PollLineState(1));
  };
  GameServices::Game()->BattleActions->GetLineState(BattleId(), LineIndex(), WhileAlive(this, onAnswer));
}

// --- The attack bonus

void BattlePanel::UpdateSkirmishModeEnabled() {
  // Shows the bonus that holds now; the sequence below is needed only if the skirmish is still to
  // come.
  UpdateAttackMultiplier();
  // Setup can run more than once, and without this each run would leave another waiting sequence
  // behind.
  StopSequence(_skirmish);
  auto* season = QueriesOf<BattleActions>(Battle);
  const std::int64_t start = season == nullptr ? 0 : season->GetSkirmishModeTimestampForBattle();
  if (start > GameServices::GetCurrentTimestamp()) _skirmish = StartSequence(WaitForSkirmish(start));
}

Sequence BattlePanel::WaitForSkirmish(std::int64_t start) {
  while (GameServices::GetCurrentTimestamp() < start) co_await Seconds(1);
  UpdateAttackMultiplier();
}

void BattlePanel::UpdateAttackMultiplier() {
  IBattleLogic& logic = *GameServices::BattleLogic();
  const float bonus = logic.IsSkirmishActive(Battle, LineIndex()) ? logic.CalculateSkirmishBonus(Battle) : 0;
  // Observers never see the bonus, even while the skirmish is active.
  _attackBonusSwitch->SetState(bonus > 0 && _isItMyBattle);
  if (bonus > 0) _attackBonusValue->SetText(bonus);
}

void BattlePanel::SkirmishStarted() {
  // The cached battle may be older than the event, and the bonus is worked out from it.
  Battle = FindBattle();
  UpdateSkirmishModeEnabled();
  UpdateBattleState(Battle);
}

// --- Buttons

void BattlePanel::OnTapToClose() {
  // A tap closes the screen only for a watcher; a player who takes part stays in the battle.
  if (_isItMyBattle) return;
  const std::int64_t battleId = BattleId();
  if (PanelsManager* panels = PanelsManager::Instance()) {
    const std::vector<Halvik::PanelType> stack = panels->BackStack();
    // The last entry of the stack is this panel and the one before it lies below: with 3 entries
    // that is index 1.
    const auto below = stack.size() < 2 ? nullptr : panels->FindConfig(stack[stack.size() - 2]);
    const auto* preview = dynamic_cast<const BattlePreviewPanelConfig*>(below.get());
    // A preview of the same battle is closed together with this panel. A preview of another battle
    // stays, and only one panel closes.
    panels->Close(preview != nullptr && preview->BattleId == battleId ? 2 : 1);
  }
  // Ends the observation that LoadBattle asked for. The id was copied before closing, so it does
  // not depend on the panel's state afterwards.
  GameServices::Game()->BattleActions->DeleteBattleObserver(battleId);
}

void BattlePanel::ShareLineInChat() {
  // Hidden before the request, so a second tap cannot send the line twice. The callback below
  // brings it back if sending fails.
  _shareInfo->SetState(0);
  std::int64_t enemy = 0;
  if (BattleActionsBase* queries = QueriesOf(Battle)) {
    const std::int64_t mine = queries->GetPlayerTeamId();
    const std::int64_t left = queries->GetTeam1Id(true);
    const std::int64_t right = queries->GetTeam2Id(true);
    // If the player's team is 7 and the sides are 7 and 9, the enemy is 9. If neither side is the
    // player's, it stays 0.
    enemy = left == mine ? right : right == mine ? left : 0;
  }
  const auto shared =
      GameServices::Game()->ChatActions->ShareBattleLine(BattleId(), enemy, LineIndex(), ChatAbout(Battle));
  ReportShared(shared, *this, [this] { _shareInfo->SetState(_isItMyBattle); });
}

}  // namespace Zemlo
