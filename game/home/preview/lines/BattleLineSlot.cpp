/*
 * Shows one line of a battle and keeps its countdown right as time passes. Setup stores the battle
 * id and line index, reads the line's data from the battle's queries and then fills the teams, the
 * scorers and the extensions. UpdateTimer works from the two stored timestamps, so enabling, a
 * server timestamp event or its own timers can run it again without a new Setup.
 */
#include "game/home/preview/lines/BattleLineSlot.h"

#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActions.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(BattleLineHeroSlot, Collectable) {
  Field("_fighter", &BattleLineHeroSlot::_fighter);
  Field("_userAvatar", &BattleLineHeroSlot::_userAvatar);
  Field("_isMyUser", &BattleLineHeroSlot::_isMyUser).Optional();
}

TYPE(BattleLineSlot, Component) {
  Field("_scoreProgressBar", &BattleLineSlot::_scoreProgressBar);
  Field("_isMyLineSwitch", &BattleLineSlot::_isMyLineSwitch);
  Field("_timer", &BattleLineSlot::_timer);
  Field("_timerNearEndSwitch", &BattleLineSlot::_timerNearEndSwitch);
  Field("_team1Label", &BattleLineSlot::_team1Label).Optional();
  Field("_team2Label", &BattleLineSlot::_team2Label).Optional();
  Field("_addTeam1Label", &BattleLineSlot::_addTeam1Label);
  Field("_addTeam2Label", &BattleLineSlot::_addTeam2Label);
  Field("_hero1Team1", &BattleLineSlot::_hero1Team1);
  Field("_hero2Team1", &BattleLineSlot::_hero2Team1).Optional();
  Field("_hero1Team2", &BattleLineSlot::_hero1Team2);
  Field("_hero2Team2", &BattleLineSlot::_hero2Team2).Optional();
  Field("_linePointsReward", &BattleLineSlot::_linePointsReward);
  Field("_lineNumber", &BattleLineSlot::_lineNumber);
  Field("_scoringUsers", &BattleLineSlot::_scoringUsers);
  Field("_extensions", &BattleLineSlot::_extensions);
  Field("_battleId", &BattleLineSlot::_battleId);
  Field("_lineIndex", &BattleLineSlot::_lineIndex);
}

namespace {

// Dummies have the id 0.
bool IsReal(const BattleActionsBase::Fighter& fighter) {
  // A null fighter is not real, while one whose id was not sent counts as real.
  return fighter && (!fighter->Id.IsSent() || fighter->Id.Value() != 0);
}

}  // namespace

void BattleLineHeroSlot::Setup(const Fighter& fighter) {
  const std::int64_t id = fighter ? fighter->Id.Value() : 0;
  _fighter->SetValue(fighter);
  _userAvatar->Setup(UserAvatarConfig(id, /*showLevel=*/false, /*showOnline=*/true));
  // The check for 0 keeps an empty slot from matching a player id of 0.
  SetStateSafe(_isMyUser, id != 0 && id == MyPlayerId());
}

void BattleLineSlot::Setup(const std::optional<Config>& config, const Updates& dataUpdates) {
  const Config shown = config.value_or(Config());
  // These two come first, because ShowTeams and ShowScorers read the line back through
  // LineIndex().
  _battleId->SetValue(shown.BattleId);
  _lineIndex->SetValue(shown.LineIndex);

  const auto battle = FindBattle(shown.BattleId);
  BattleActionsBase* queries = QueriesOf(battle);
  const auto span = queries == nullptr ? BattleActionsBase::Span() : queries->GetLineTimestamps(shown.LineIndex);
  _startTimestamp = span.Start;
  _endTimestamp = span.End;

  for (const Ref<TextSetter>& label : _linePointsReward) {
    if (label) label->SetText(PointsForLine(shown.LineIndex));
  }
  _lineNumber->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(shown.LineIndex + 1)));
  const auto score = queries == nullptr ? BattleActionsBase::Score() : queries->GetLineScore(shown.LineIndex);
  const double sum = static_cast<double>(score.Team1) + static_cast<double>(score.Team2);
  // The share of team 1: 30 to 10 gives 0.75. With no points the bar stands in the middle, which
  // also avoids dividing by zero.
  _scoreProgressBar->SetValue(sum < 1 ? 0.5f : static_cast<float>(static_cast<double>(score.Team1) / sum));
  // IsPlayerLine needs the derived BattleActions. For other queries, or null, the cast gives null
  // and the line is not marked as the player's.
  const auto* seasonQueries = dynamic_cast<const BattleActions*>(queries);
  SetStateSafe(_isMyLineSwitch, seasonQueries != nullptr && seasonQueries->IsPlayerLine(shown.LineIndex, MyPlayerId()));
  UpdateTimer();
  ShowTeams(queries);
  ShowScorers(dataUpdates);
  for (const Ref<BattleLineSlotExtension>& extension : _extensions) {
    if (extension) extension->Setup(battle, shown.LineIndex);
  }
}

void BattleLineSlot::ShowTeams(BattleActionsBase* queries) {
  // The Team values hold references into owners, so it must live until both calls are done.
  const auto owners = queries == nullptr ? BattleActionsBase::LineOwners() : queries->GetLineOwners(LineIndex());
  ShowTeam({owners.Team1, owners.AddTeam1, _team1Label, _addTeam1Label, _hero1Team1, _hero2Team1});
  ShowTeam({owners.Team2, owners.AddTeam2, _team2Label, _addTeam2Label, _hero1Team2, _hero2Team2});
}

void BattleLineSlot::ShowTeam(const Team& team) {
  if (team.NameLabel) team.NameLabel->SetText("");
  const auto ownerAt = [&](std::size_t index) { return index < team.Owners.size() ? team.Owners[index] : nullptr; };
  // Where the layout has no second hero slot, a real second owner is counted with the rest: 3
  // additional fighters and that owner give +4.
  const std::int32_t additional = team.Additional + (!team.Second && IsReal(ownerAt(1)));
  team.AdditionalLabel->SetText(additional < 1 ? "" : "+" + std::to_string(additional));
  std::size_t index = 0;
  for (const Ref<BattleLineHeroSlot>& slot : {team.First, team.Second}) {
    // The index advances even for a missing slot, so that First stays paired with owner 0 and
    // Second with owner 1.
    const BattleActionsBase::Fighter owner = ownerAt(index++);
    if (!slot) continue;
    ChangeActive(&slot->Host(), IsReal(owner));
    if (IsReal(owner)) slot->Setup(owner);
  }
}

void BattleLineSlot::ShowScorers(const Updates& dataUpdates) const {
  for (const auto& update : dataUpdates) {
    const auto teams = update->TryGetFullTeams(LineIndex());
    // An update without full teams for this line is skipped. From the others only positive
    // differences are passed on, separately for each update.
    if (!teams) continue;
    for (const BattleData::Fighter& fighter : teams->Team1) {
      if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam1(fighter.Id, fighter.ScoreDiff());
    }
    for (const BattleData::Fighter& fighter : teams->Team2) {
      if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam2(fighter.Id, fighter.ScoreDiff());
    }
  }
}

void BattleLineSlot::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Disabling cancelled the call for the start, and the line may have begun or ended since, so the
  // timer is worked out again.
  UpdateTimer();
}

void BattleLineSlot::OnDisable() {
  _start.Cancel();
  ListeningWhileEnabled::OnDisable();
}

// For a line from 1000 to 1600: at 900 the timer is hidden and a call waits for 1000, from 1000 it
// counts down to 1600, and at 1600 it is hidden with nothing left to schedule.
void BattleLineSlot::UpdateTimer() {
  _start.Cancel();
  SetStateSafe(_timerNearEndSwitch, false);
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  if (_startTimestamp <= now && now < _endTimestamp) {
    // WhileAlive ties the callback to this slot, since the timer may still hold it when the slot
    // is gone.
    _timer->SetTimer(GameServices::GetCurrentTimestamp, _endTimestamp, WhileAlive(this, [this] { UpdateTimer(); }));
    const std::int32_t margin = SettingValue(&StaticGameSettings::BattleEndSecondsMargin);
    if (margin > 0) {
      _timer->AddThreshold(margin, WhileAlive(this, [this] { SetStateSafe(_timerNearEndSwitch, true); }));
    }
    return;
  }
  _timer->StopAndHideTimer();
  if (now < _startTimestamp) _start.Schedule(_startTimestamp, [this] { UpdateTimer(); });
}

}  // namespace Zemlo
