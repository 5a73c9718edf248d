/*
 * Keeps the battle and line that a screen shows, holds back the update with the player's own roll,
 * and turns battle data into events for the scene. Setup fills the id properties that the lookups
 * here read, so it has to run first. HoldBack stores an update or merges it into the one already
 * waiting, and SetDataUpdate replaces it and refreshes the delayed score for child views.
 * UpdateScore and UpdateHeroes announce totals and fighters through events instead of touching the
 * scene.
 */
#include "game/battle/panels/line/BattleBasePanel.h"

#include "engine/base/Format.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"

namespace Zemlo {

TYPE(BattleBasePanel, GamePanel) {
  Field("_battleId", &BattleBasePanel::_battleId);
  Field("_lineIndex", &BattleBasePanel::_lineIndex);
  Field("_delayedScore", &BattleBasePanel::_delayedScore);
  Field("_scoringUsers", &BattleBasePanel::_scoringUsers).Optional();
  Field("_scoreAnimator", &BattleBasePanel::_scoreAnimator).Optional();
  Field("_extensions", &BattleBasePanel::_extensions);
}

namespace {

// Lets a fighter start from the score it had before an earlier update.
void StartFrom(const BattleData::Fighters& earlier, BattleData::Fighters& fighters, std::int64_t id) {
  const auto before = std::ranges::find(earlier, id, &BattleData::Fighter::Id);
  if (before == earlier.end()) return;
  const auto now = std::ranges::find(fighters, id, &BattleData::Fighter::Id);
  // The newer update may not mention the fighter at all; the earlier entry is then taken over
  // whole, so its points are not lost.
  if (now == fighters.end()) {
    fighters.push_back(*before);
  } else {
    // The lower start wins. If the held update went from 100 to 130 and the new one from 130 to
    // 150, the start becomes 100 and both rolls are shown as one step.
    now->PreviousScore = std::min(now->PreviousScore, before->PreviousScore);
  }
}

BattleData::Fighters WithPlayer(BattleData::Fighters team) {
  const auto player = Live().Player;
  // An empty team stays empty, so the player is never shown as the only fighter of a team without
  // data.
  if (!player || team.empty()) return team;
  const std::int64_t id = player->GetId();
  if (std::ranges::count(team, id, &BattleData::Fighter::Id) == 0) {
    // Only the id and name are filled in; the other fields keep their defaults, as the player has
    // no entry in this line yet.
    team.push_back({.Id = id, .Name = player->Name.Value()});
  }
  return team;
}

}  // namespace

void BattleBasePanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  const auto* line = dynamic_cast<const BattlePanelConfig*>(config.get());
  _battleId->SetValue(line == nullptr ? 0 : line->BattleId);
  _lineIndex->SetValue(line == nullptr ? -1 : line->Line);
  // The lookup reads _battleId, so both properties must be set before this. The battle may still
  // be unknown, and the extensions then get null.
  const BattlePtr battle = FindBattle();
  for (const Ref<BattleLineSlotExtension>& extension : _extensions) {
    if (extension) extension->Setup(battle, LineIndex());
  }
}

void BattleBasePanel::OnDisable() {
  // A result that was held back is dropped with the view, and DelayedScore falls back to 0.
  SetDataUpdate(nullptr);
  // The game services may already be gone when the view is disabled, hence the check.
  if (Gameplay* game = GameServices::Game()) game->BattleActions->ClearPreviousMoveRequestId();
}

void BattleBasePanel::RequestRefreshedData() {
  GamePanel::RequestRefreshedData();
  // Makes a derived panel that tests this flag build the line anew instead of updating it in
  // place.
  HasBattleData = false;
  SetDataUpdate(nullptr);
}

BattleBasePanel::BattlePtr BattleBasePanel::FindBattle() const {
  return Zemlo::FindBattle(BattleId());
}

// --- The player's own roll

std::int64_t BattleBasePanel::DelayedScore() const {
  return TryGetLinePlayerScoreChange(MyPlayerId(), _dataUpdate.get());
}

std::int64_t BattleBasePanel::TryGetLinePlayerScoreChange(std::int64_t id, const BattleData* playerBattleData) const {
  // Only the player's own roll is held back, so any other id gets 0 even if the update holds
  // points for it.
  if (playerBattleData == nullptr || id != MyPlayerId()) return 0;
  return playerBattleData->TryGetLinePlayerScoreChange(LineIndex(), id).value_or(0);
}

void BattleBasePanel::SetDataUpdate(BattleDataPtr update) {
  _dataUpdate = std::move(update);
  // The property is a copy of the delayed score, so _dataUpdate should be changed only through
  // this method, or child views would read an old number.
  if (_delayedScore) _delayedScore->SetValue(DelayedScore());
}

void BattleBasePanel::HoldBack(BattleDataPtr update) {
  // Updates of different battles are never merged; the new one replaces the old. The update must
  // not be null, because its battle id is read here.
  if (!_dataUpdate || _dataUpdate->BattleId != update->BattleId) {
    SetDataUpdate(std::move(update));
    return;
  }
  // Held updates are shared and const, so the merge works on a copy and other holders of the
  // update see no change.
  auto both = std::make_shared<BattleData>(*update);
  const std::int64_t me = MyPlayerId();
  for (BattleData::Line& line : both->Lines) {
    const auto held = std::ranges::find(_dataUpdate->Lines, line.LineIndex, &BattleData::Line::LineIndex);
    if (held == _dataUpdate->Lines.end()) continue;
    // Only the player's entry is merged. The other fighters keep the values of the newer update.
    StartFrom(held->FightersTeam1, line.FightersTeam1, me);
    StartFrom(held->FightersTeam2, line.FightersTeam2, me);
    StartFrom(held->FullTeam1, line.FullTeam1, me);
    StartFrom(held->FullTeam2, line.FullTeam2, me);
  }
  // A critical attack in the newer update wins. Otherwise the earlier one is kept, with both ids
  // taken together so that attacker and opponent still match.
  if (both->CritAttackerId == 0) {
    both->CritAttackerId = _dataUpdate->CritAttackerId;
    both->CritOpponentId = _dataUpdate->CritOpponentId;
  }
  SetDataUpdate(std::move(both));
}

// --- The scene

void BattleBasePanel::UpdateScore(std::int64_t team1, std::int64_t team2, const Fighters& team1Fighters,
                                  const Fighters& team2Fighters, bool /*instant*/) {
  if (_scoringUsers) {
    for (const BattleData::Fighter& fighter : team1Fighters) {
      // Fighters without a gain are skipped, so a repeated or empty update credits nobody. The
      // event below is raised in either case.
      if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam1(fighter.Id, fighter.ScoreDiff());
    }
    for (const BattleData::Fighter& fighter : team2Fighters) {
      if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam2(fighter.Id, fighter.ScoreDiff());
    }
  }
  RaiseEvent<ScoreUpdatedEventData>(team1, team2);
}

void BattleBasePanel::UpdateHeroes(const BattlePtr& battle, bool isItMyBattle, bool isLineFinished, bool initialSetup,
                                   const BattleData* playerBattleData) {
  if (!battle) return;
  BattleActionsBase* queries = battle->Actions();
  const auto teams = queries == nullptr ? BattleActionsBase::Teams() : queries->GetTeams(LineIndex());
  const auto snapshots = [&](const BattleActionsBase::FighterList& team) {
    Fighters fighters;
    for (const BattleActionsBase::Fighter& log : team) {
      // For the player this is the gain in the given update, for others 0. CreateFrom needs it to
      // tell the new points from the earlier ones.
      const std::int64_t delayed = log ? TryGetLinePlayerScoreChange(log->Id.Value(), playerBattleData) : 0;
      auto fighter = BattleData::Fighter::CreateFrom(BattleId(), LineIndex(), log.get(), delayed);
      if (fighter) fighters.push_back(std::move(*fighter));
    }
    // Line owners come first, then higher scores; equal fighters keep their order. An owner with
    // 10 stands before others with 50 and 30.
    std::ranges::stable_sort(fighters, std::greater(), [](const BattleData::Fighter& fighter) {
      return std::pair(fighter.LineOwner, fighter.CurrentScore);
    });
    return fighters;
  };
  const auto score = queries == nullptr ? BattleActionsBase::Score() : queries->GetLineScore(LineIndex());
  UpdateHeroes(isItMyBattle, snapshots(teams.Team1), snapshots(teams.Team2), initialSetup,
               WinnerOf(score, isLineFinished));
}

void BattleBasePanel::UpdateHeroes(bool isMyBattle, Fighters team1, Fighters team2, bool initialSetup,
                                   std::int32_t teamWon) const {
  const BattlePtr battle = isMyBattle ? FindBattle() : nullptr;
  if (BattleActionsBase* queries = QueriesOf(battle)) {
    // Runs after the sorting, so a player who is added here stands last in the team.
    Fighters& mine = queries->IsMyTeamLeft() ? team1 : team2;
    mine = WithPlayer(std::move(mine));
  }
  auto heroes = std::make_shared<BattleHeroesEventData>();
  heroes->BattleId = BattleId();
  heroes->Team1 = std::move(team1);
  heroes->Team2 = std::move(team2);
  heroes->InitialSetup = initialSetup;
  heroes->TeamWon = teamWon;
  Services::Core()->EventsHub->Rise(std::move(heroes));
}

std::int32_t BattleBasePanel::WinnerOf(BattleActionsBase::Score score, bool isLineFinished) {
  // A finished line at 120 to 90 gives 1, at 90 to 120 gives 2, and at 90 to 90 gives 0.
  if (!isLineFinished || score.Team1 == score.Team2) return 0;
  return score.Team2 < score.Team1 ? 1 : 2;
}

void BattleBasePanel::ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId) {
  Services::Log()->Info(Format("Schedule hero attack - attacker: {0}, opponent: {1}", attackerId, opponentId));
  RaiseEvent<ScheduleHeroAttackEventData>(attackerId, opponentId);
}

std::optional<std::int32_t> BattleBasePanel::GetBattleState(bool isMyBattle) const {
  return GameServices::BattleLogic()->GetBattleStateForBattlePanel(Battle, LineIndex(), isMyBattle);
}

}  // namespace Zemlo
