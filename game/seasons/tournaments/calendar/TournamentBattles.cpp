/*
 * Lists the scheduled battles of a tournament and keeps their states current as time passes. Bound
 * properties choose the tournament, group and stage, and further filters may exclude battles; a
 * change of any of them leads to Refresh. Refresh rebuilds the rows and then lets the clock wait
 * for the next beginning or end of a battle, which calls Refresh again. A row works out its state,
 * result and highlighting from the battle's timestamps and scores, and opens the preview on a
 * click.
 */
#include "game/seasons/tournaments/calendar/TournamentBattles.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "game/home/battles/TeamColors.h"
#include "game/model/Live.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/shell/contracts/configs/BattlePreviewPanelConfig.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/DateTexts.h"

namespace Zemlo {

ENUM_AS(ScheduledBattleStates, ScheduledTournamentBattleSlot::BattleState, Scheduled, Started, Finished);
ENUM_AS(ScheduledBattleResults, ScheduledTournamentBattleSlot::BattleResult, Undecided, Team1Won, Team2Won);

TYPE(TournamentBattlesFilter, Collectable) {}
TYPE(TournamentBattlesStageRoundFilter, TournamentBattlesFilter) {
  Handler("OnPropertyChanged", &TournamentBattlesStageRoundFilter::OnPropertyChanged);
}
TYPE(ScheduledTournamentBattleSlot, Component) {
  Field("_guildName1", &ScheduledTournamentBattleSlot::_guildName1);
  Field("_guildName2", &ScheduledTournamentBattleSlot::_guildName2);
  Field("_score1", &ScheduledTournamentBattleSlot::_score1);
  Field("_score2", &ScheduledTournamentBattleSlot::_score2);
  Field("_time", &ScheduledTournamentBattleSlot::_time);
  Field("_battleState", &ScheduledTournamentBattleSlot::_battleState);
  Field("_result", &ScheduledTournamentBattleSlot::_result);
  Field("_battleType", &ScheduledTournamentBattleSlot::_battleType);
  Field("_isMyBattle", &ScheduledTournamentBattleSlot::_isMyBattle);
  Field("_canEnterBattle", &ScheduledTournamentBattleSlot::_canEnterBattle);
  Field("_shouldHighlightButton", &ScheduledTournamentBattleSlot::_shouldHighlightButton);
  Field("_isTeam1TournamentHost", &ScheduledTournamentBattleSlot::_isTeam1TournamentHost);
  Field("_isTeam2TournamentHost", &ScheduledTournamentBattleSlot::_isTeam2TournamentHost);
  Field("_guildBanner1", &ScheduledTournamentBattleSlot::_guildBanner1);
  Field("_guildBanner2", &ScheduledTournamentBattleSlot::_guildBanner2);
  Field("_flag1", &ScheduledTournamentBattleSlot::_flag1);
  Field("_flag2", &ScheduledTournamentBattleSlot::_flag2);
  Field("_colors", &ScheduledTournamentBattleSlot::_colors);
  Handler("ShowBattle", &ScheduledTournamentBattleSlot::ShowBattle);
}

bool TournamentBattlesStageRoundFilter::ExcludeBattle(const ScheduledTournamentBattle& battle) const {
  // Excludes a battle only if its round is known and differs. With round 2 chosen, a battle of
  // round 3 goes, while one of round 2 or without a round stays. Without a chosen round all of
  // them stay.
  return _stageRound && battle.StageRound.IsSent() && battle.StageRound.Value() != *_stageRound;
}

void TournamentBattlesStageRoundFilter::OnPropertyChanged(Ref<TournamentStageRoundProperty> property) {
  // Stored before OnFilterChanged, so that a list refreshing in response already filters by the
  // new round. A missing property clears the choice.
  _stageRound = property ? property->Value() : std::nullopt;
  OnFilterChanged();
}

// --- A row

void ScheduledTournamentBattleSlot::Setup(std::int64_t tournamentId,
                                          const std::shared_ptr<ScheduledTournamentBattle>& battle, bool isMyGroup) {
  // Kept first, because ShowTeams and SetupTotalScore read the member. A null battle is allowed
  // and gives an empty row.
  _battle = battle;
  _battleId = battle ? battle->BattleId.Value() : 0;
  const auto myGuildId = MyGuildIdIfSent();
  const auto* tournaments = FindTournaments();
  // Without tournament data no battle counts as the player's own.
  const bool isMine = tournaments != nullptr && tournaments->IsPlayerParticipate(tournamentId, battle.get());
  const BattleState state = GetState(battle.get());
  _isMyBattle = isMine;
  _battleState = state;
  // Id 0 means that the battle can't be opened yet; ShowBattle checks the same.
  _canEnterBattle = _battleId != 0;
  _battleType = battle ? battle->Type.Value() : TournamentBattleType::None;
  _shouldHighlightButton = ShouldHighlightEnterButton(isMine, state, isMyGroup);
  _result = GetBattleResult(battle.get(), myGuildId);
  ShowTeams();
  SetupTotalScore(myGuildId);
  _time->SetText(battle ? DateTexts::ShortTime(battle->StartTimestamp.Value()) : "");

  const auto all = TournamentsDataProvider::Tournaments();
  const auto tournament = all ? all->GetById(tournamentId) : nullptr;
  const std::string host = tournament ? tournament->Host.Value() : "";
  // The test for an empty host matters: without it, an unknown host would equal the empty country
  // code of a team.
  _isTeam1TournamentHost = battle && !host.empty() && host == battle->GetTeam1CountryCode();
  _isTeam2TournamentHost = battle && !host.empty() && host == battle->GetTeam2CountryCode();
}

void ScheduledTournamentBattleSlot::ShowTeams() {
  // Default teams stand in for a missing battle, so a reused row doesn't keep the names of an
  // earlier one.
  const BattleTeams teams = _battle ? _battle->GetTeams() : BattleTeams();
  _guildName1->SetText(teams.Left.Name);
  _guildName2->SetText(teams.Right.Name);
  // A country's banner is its flag already.
  const bool areGuilds = _battle && !_battle->Team1CountryCode.IsSent();
  _flag1->SetupCountry(areGuilds ? teams.Left.CountryCode : "");
  _flag2->SetupCountry(areGuilds ? teams.Right.CountryCode : "");
  _guildBanner1->Setup(*teams.Left.Banner);
  _guildBanner2->Setup(*teams.Right.Banner);
  _colors->Show(teams);
}

void ScheduledTournamentBattleSlot::SetupTotalScore(ScheduledTournamentBattle::GuildId myGuildId) {
  // Uses the same guild id as GetBattleResult, so the scores shown and the result agree on which
  // side is which.
  _score1->SetText(std::to_string(_battle ? _battle->GetGuild1Score(myGuildId) : 0));
  _score2->SetText(std::to_string(_battle ? _battle->GetGuild2Score(myGuildId) : 0));
}

ScheduledTournamentBattleSlot::BattleState ScheduledTournamentBattleSlot::GetState(
    const ScheduledTournamentBattle* battle) {
  // Read once, so both comparisons below use the same moment.
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // A timestamp that wasn't sent never counts as passed.
  const auto isOver = [&](const Primitive<std::int64_t>& moment) { return moment.IsSent() && now >= moment.Value(); };
  // The end is tested first, because a finished battle has also passed its start. With a start of
  // 100 and an end of 200, the battle is Scheduled at 99, Started at 100 and Finished at 200.
  if (battle != nullptr && isOver(battle->EndTimestamp)) return BattleState::Finished;
  return battle != nullptr && isOver(battle->StartTimestamp) ? BattleState::Started : BattleState::Scheduled;
}

ScheduledTournamentBattleSlot::BattleResult ScheduledTournamentBattleSlot::GetBattleResult(
    const ScheduledTournamentBattle* battle, ScheduledTournamentBattle::GuildId myPlayerGuildId) {
  // Stricter than GetState: with an end of 200, the state is Finished at 200 but the result is
  // decided from 201 on. CalendarClock allows for this by waiting until 201 when it is asked at
  // 200.
  const bool isOver = battle != nullptr && battle->EndTimestamp.IsSent() &&
                      battle->EndTimestamp.Value() < GameServices::GetCurrentTimestamp();
  if (!isOver) return BattleResult::Undecided;
  const std::int64_t first = battle->GetGuild1Score(myPlayerGuildId), second = battle->GetGuild2Score(myPlayerGuildId);
  // A draw is Undecided as well: 2 to 2 gives Undecided, 3 to 1 gives Team1Won. A caller can't
  // tell a draw from a battle that isn't over.
  return first == second ? BattleResult::Undecided : first > second ? BattleResult::Team1Won : BattleResult::Team2Won;
}

bool ScheduledTournamentBattleSlot::ShouldHighlightEnterButton(bool isItMyBattle, BattleState state, bool isMyGroup) {
  // The player's own battle is highlighted until it is finished, others only while they run and
  // belong to another group. The list below passes isMyGroup as true, so it highlights none but
  // the player's own battles.
  return isItMyBattle ? state != BattleState::Finished : state == BattleState::Started && !isMyGroup;
}

void ScheduledTournamentBattleSlot::ShowBattle() {
  if (_battleId == 0) return;
  PanelsManager::Show(TournamentsPanelType::TournamentBattlePreview,
                      std::make_shared<BattlePreviewPanelConfig>(_battleId));
}

// --- The list

namespace Views {

TYPE(TournamentBattles, Collectable) {
  Field("_slots", &TournamentBattles::_slots).ListOf<ScheduledTournamentBattleSlot>();
  // Optional, which is why Refresh sets it through SetStateSafe.
  Field("_hasBattles", &TournamentBattles::_hasBattles).Optional();
  Field("_additionalFilters", &TournamentBattles::_additionalFilters);
  Handler("OnPropertyChanged", &TournamentBattles::OnPropertyChanged);
}

void TournamentBattles::OnEnable() {
  for (const auto& filter : _additionalFilters) {
    // The list of filters may have empty entries. Those present are followed only while this view
    // is enabled, and OnDisable has to undo the same subscriptions.
    if (filter) filter->FilterChangedEvent().Subscribe(this, &TournamentBattles::Refresh);
  }
  RefreshedOn::OnEnable();
}

void TournamentBattles::OnDisable() {
  // Stopped first, so that no waiting refresh strikes while the view is being disabled.
  _clock.Stop();
  RefreshedOn::OnDisable();
  for (const auto& filter : _additionalFilters) {
    if (filter) filter->FilterChangedEvent().Unsubscribe(this, &TournamentBattles::Refresh);
  }
}

void TournamentBattles::OnPropertyChanged(Ref<PropertyBase> property) {
  // A call brings one property, and the casts find out which. The other choices keep their values,
  // so tournament, group and stage can arrive in any order.
  if (const auto* id = dynamic_cast<const TournamentIdProperty*>(property.Get())) _tournamentId = id->Value();
  if (const auto* group = dynamic_cast<const TournamentGroupProperty*>(property.Get())) {
    _tournamentGroup = group->Value();
  }
  if (const auto* stage = dynamic_cast<const TournamentStageProperty*>(property.Get())) {
    _tournamentStage = stage->Value();
  }
  Refresh();
}

void TournamentBattles::Refresh() {
  // Comes before the early returns. Otherwise the wait for a former tournament would go on after
  // the view has stopped or lost its tournament.
  _clock.Stop();
  if (!IsRunning()) return;
  if (!_tournamentId) {
    SetDefault();
    return;
  }
  // The calendar is held just for this call, which is enough because GetBattles returns a list of
  // its own.
  const auto battles = GetBattles(TournamentsDataProvider::Calendar(*_tournamentId).get());
  _slots->RebuildSlots<ScheduledTournamentBattleSlot>(battles,
                                                      [&](ScheduledTournamentBattleSlot& slot, const auto& battle) {
                                                        slot.Setup(*_tournamentId, battle, /*isMyGroup=*/true);
                                                      });
  SetStateSafe(_hasBattles, !battles.empty());
  // Keeps the rows up to date: each wake-up refreshes, and each refresh waits for the next change.
  // If no beginning or end lies ahead, the clock stays still.
  _clock.Wait(*_tournamentId, WhileAlive(this, [this] { Refresh(); }));
}

ScheduledTournamentBattles::Battles TournamentBattles::GetBattles(const ScheduledTournamentBattles* allBattles) const {
  if (allBattles == nullptr) return {};
  ScheduledTournamentBattles::Battles battles =
      _tournamentStage ? allBattles->GetByStage(*_tournamentStage, _tournamentGroup)
                       : ScheduledTournamentBattles::Battles(allBattles->Value().begin(), allBattles->Value().end());
  std::erase_if(battles, [&](const auto& battle) {
    // Null battles go first, because the filters take a reference. One objecting filter is enough
    // to drop a battle.
    return !battle || std::ranges::any_of(_additionalFilters, [&](const Ref<TournamentBattlesFilter>& filter) {
      return filter && filter->ExcludeBattle(*battle);
    });
  });
  return battles;
}

void TournamentBattles::SetDefault() {
  // Rebuilding with a count of 0 removes the rows of the previous tournament.
  _slots->RebuildSlots<ScheduledTournamentBattleSlot>(0, [](ScheduledTournamentBattleSlot&, int) {});
}

}  // namespace Views
}  // namespace Zemlo
