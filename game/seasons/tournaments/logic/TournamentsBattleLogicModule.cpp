/*
 * Connects tournaments with the general battle logic and works out how each tournament stands for
 * the player. While enabled, the module is registered as a scene service, through which
 * TournamentActions finds the chat key. The states are not stored: they are derived on each call
 * from the static tournament, the live tournament, the calendar and the current time.
 * GetCompetitionState combines the smaller stage and participation queries, and the order of its
 * checks matters. The overtime tracker is the one helper that is kept, and it reports through the
 * events hub.
 */
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"

#include <algorithm>

#include "game/battle/logic/PenaltyWindow.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/Actions.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/model/DataProvider.h"
#include "game/net/BattleRequests.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "game/seasons/tournaments/home/TournamentBattleSlot.h"
#include "game/seasons/tournaments/logic/TournamentActions.h"
#include "game/seasons/tournaments/logic/TournamentGroupPhaseRankingId.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

ENUM(TournamentsPanelType, TournamentBattlePreview, TournamentBattle, OvertimeStarted, TournamentPromotion,
     TournamentDefeat, TournamentFinishedRewards, TournamentBattlesCalendar, TournamentRewards);
ENUM(TournamentCompetitionState, None, Starts, Stage, NotQualifiedForTournament, WaitingForGroupPhaseToFinish,
     NotQualifiedForPlayoffs, Finished);

TYPE(TournamentsBattleLogicModule, BattleLogicModule) {
  // The slots are optional, so code that uses them must cope with an empty one, as GetCompetitions
  // does.
  Field("_homeSlot", &TournamentsBattleLogicModule::_homeSlot).Optional();
  Field("_rewardSlot", &TournamentsBattleLogicModule::_rewardSlot).Optional();
  Field("_competitionSlot", &TournamentsBattleLogicModule::_competitionSlot).Optional();
}

// Adds nothing itself; all that differs from the base module comes from WithPenaltyWindow.
class VuderiTournamentBattleLogicModule : public WithPenaltyWindow<TournamentsBattleLogicModule> {};
TYPE(VuderiTournamentBattleLogicModule, TournamentsBattleLogicModule) {}

namespace {

// A battle points to its tournament by its event id. Without a battle the lookup is made with id
// 0.
std::shared_ptr<StaticTournament> StaticTournamentOf(const std::shared_ptr<Battle>& battle) {
  return TournamentsDataProvider::StaticTournament(battle ? battle->EventId.Value() : 0);
}

}  // namespace

void TournamentsBattleLogicModule::OnEnable() {
  BattleLogicModule::OnEnable();
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<TournamentsBattleLogicModule>(this);
  const auto* data = FindService<DataProvider>();
  // The tracker survives disabling, so enabling again must not create a second one. If the data
  // provider was absent the first time, the next enabling tries again.
  if (_tournamentBattleOvertimeTracker || data == nullptr) return;
  // The lambda captures this, which holds because the module owns the tracker.
  _tournamentBattleOvertimeTracker = std::make_unique<BattleOvertimeTracker>(
      data->Root, Services::Core()->EventsHub.get(), [this] { return GetBattle(); }, OvertimeStarted);
}

void TournamentsBattleLogicModule::OnDisable() {
  GameServices::RemoveService<TournamentsBattleLogicModule>(this);
  BattleLogicModule::OnDisable();
}

// --- Battles

std::unique_ptr<BattleActionsBase> TournamentsBattleLogicModule::GetBattleAction(Battle& battle) const {
  return std::make_unique<TournamentActions>(battle);
}

// Active battles come first, followed by at most one finished battle, the front of GetFinished.
// Two active and three finished battles give a list of three. The guild id plays no part.
BattleLogicModule::BattleList TournamentsBattleLogicModule::GetBattlesOrder(std::int64_t /*guildId*/, std::int64_t now,
                                                                            bool includeFinished) const {
  BattleList order = GetActive(now);
  const BattleList finished = includeFinished ? GetFinished(now) : BattleList();
  if (!finished.empty()) order.push_back(finished.front());
  return order;
}

bool TournamentsBattleLogicModule::IsScheduledForPlayer(std::int64_t battleId) const {
  const auto calendars = Live().Get<TournamentBattles>();
  return calendars && std::ranges::any_of(calendars->Value(), [&](const auto& calendar) {
           // The map key is the tournament's id. It is passed on because the kind of tournament
           // decides whether the player or the guild is looked for. A calendar without this battle
           // yields null, which counts as not taking part.
           const auto battle = calendar.second ? calendar.second->GetByBattleId(battleId) : nullptr;
           return IsPlayerParticipate(calendar.first, battle.get());
         });
}

void TournamentsBattleLogicModule::OpenBattlePanel(const BattlePtr& battle, std::int32_t lineIndex) const {
  BattleLogicModule::OpenBattlePanel(TournamentsPanelType::TournamentBattle,
                                     std::make_shared<BattlePanelConfig>(battle ? battle->Id : 0, lineIndex));
}

Halvik::PanelType TournamentsBattleLogicModule::PreviewPanelType() const {
  return TournamentsPanelType::TournamentBattlePreview;
}

void TournamentsBattleLogicModule::SetupHomeBattle(const BattlePtr& battle, Component& slot) const {
  // A slot without a TournamentBattleSlot component is left as it is.
  if (auto* homeSlot = slot.Host().GetComponent<TournamentBattleSlot>()) {
    homeSlot->Setup(StaticTournamentOf(battle), battle);
  }
}

std::vector<Halvik::PanelType> TournamentsBattleLogicModule::GetPanelsToPreload() const {
  if (!GetCurrentBattle(MyGuildId(), GameServices::GetCurrentTimestamp())) return {};
  return {TournamentsPanelType::TournamentBattle};
}

bool TournamentsBattleLogicModule::HasSkirmishEnergy() const {
  const auto player = Live().Player;
  return player && player->EnergyTournamentSkirmishCanBeClaimed.Value() > 0;
}

// If there is no player or no active skirmish, it returns without a request and without calling
// onFinish.
void TournamentsBattleLogicModule::ClaimSkirmishEnergy(std::function<void(ServerAnswer)> onFinish) const {
  const auto player = Live().Player;
  BattlePtr battle;
  if (!player || !IsSkirmishActive(MyGuildId(), GameServices::GetCurrentTimestamp(), battle)) return;
  // The amount must be read before the field is cleared. With 5 claimable, the field becomes 0 at
  // once, so HasSkirmishEnergy turns false before the server has answered, while the 5 is handed
  // to ShowUntilAnswered.
  const std::int32_t claimable = player->EnergyTournamentSkirmishCanBeClaimed.Value();
  player->EnergyTournamentSkirmishCanBeClaimed.Update(0);
  const auto answer = SendRequest<Messages::ClaimTournamentSkirmishEnergyMessage>(battle->Id);
  ShowUntilAnswered(answer, player, &Player::EnergyTournamentSkirmishCanBeClaimed, claimable,
                    [player] { Services::Core()->EventsHub->RiseAs(player); });
  AttachCallback(answer, std::move(onFinish));
}

std::vector<IBattleLogic::CompetitionPtr> TournamentsBattleLogicModule::GetCompetitions() const {
  const auto tournaments = TournamentsDataProvider::Tournaments();
  if (!tournaments || !_competitionSlot) return {};  // nothing can show them
  return {tournaments->Value().begin(), tournaments->Value().end()};
}

bool TournamentsBattleLogicModule::CanHandle(const ICompetition& competition) const {
  return dynamic_cast<const Tournament*>(&competition) != nullptr;
}

BattleLogicModule::RollSettings TournamentsBattleLogicModule::GetRollSettings(const BattlePtr& battle) const {
  const auto tournament = StaticTournamentOf(battle);
  const auto tables = DataProvider::CurrentStaticData()->GameSettings->RollMulReqEnergyTournament.Value();
  if (!tournament || !tables || tables->Value().empty()) return nullptr;
  // Looks for the table of the tournament's type. An entry of the right type but without values is
  // passed over, so that the default below applies.
  const auto own = std::ranges::find_if(tables->Value(), [&](const auto& table) {
    return table && table->Values && table->Type.Value() == tournament->Type.Value();
  });
  // The first table serves as the default. With tables for "a" and "b", a tournament of type "c"
  // gets the one for "a". The order of the tables in the settings therefore matters.
  const auto& table = own == tables->Value().end() ? tables->Value().front() : *own;
  return table ? table->Values : nullptr;
}

// The key is the type, not the id, so tournaments of one type share a saved multiplier. Battles
// without a known type share "none".
std::string TournamentsBattleLogicModule::RollMultiplierSaveKey(const BattlePtr& battle) const {
  const auto tournament = StaticTournamentOf(battle);
  return tournament && tournament->Type.IsSent() ? tournament->Type.Value() : "none";
}

// --- The player's part in a tournament

TournamentCompetitionState TournamentsBattleLogicModule::GetCompetitionState(std::int64_t tournamentId) const {
  const auto tournaments = TournamentsDataProvider::Tournaments();
  return GetCompetitionState(tournaments ? tournaments->GetById(tournamentId).get() : nullptr);
}

TournamentCompetitionState TournamentsBattleLogicModule::GetCompetitionState(const Tournament* tournament) const {
  using enum TournamentCompetitionState;
  if (tournament == nullptr) return None;
  // A tournament that starts exactly now already counts as started.
  if (tournament->StartTimestamp > GameServices::GetCurrentTimestamp()) return Starts;
  // This must come before the check for the end. Between the group phase and the draw no battle
  // may be active and the group phase is over, which IsTournamentFinished would take for the end
  // of the whole tournament.
  if (const auto state = StateAfterGroupPhase(tournament->StaticId)) return *state;
  if (IsTournamentFinished(tournament->StaticId)) return Finished;
  return IsPlayerParticipate(tournament->StaticId) ? Stage : NotQualifiedForTournament;
}

// Between the group phase and the draw of the play-offs, the table tells who goes on.
std::optional<TournamentCompetitionState> TournamentsBattleLogicModule::StateAfterGroupPhase(
    std::int64_t tournamentId) const {
  // An empty result means that this method has no verdict and GetCompetitionState goes on with its
  // other checks.
  if (!HasGroupPhase(tournamentId) || !IsGroupPhaseFinished(tournamentId)) return {};
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  const auto isPlayOff = [](const auto& battle) { return battle && battle->Stage.Value() > 0; };
  // An active battle or any battle of a stage above 0 means that the gap is over. A missing
  // calendar does not end it; the table is still asked.
  if (calendar && (calendar->IsAnyBattleActive(GameServices::GetCurrentTimestamp()) ||
                   std::ranges::any_of(calendar->Value(), isPlayOff))) {
    return {};
  }
  auto* rankings = PartsContainer::Get<UniversalRankingsController>();
  const auto* controller =
      rankings == nullptr
          ? nullptr
          : rankings->GetRankingController(std::make_shared<TournamentGroupPhaseRankingId>(tournamentId));
  // The id is created anew for each lookup, so finding the controller relies on ids being compared
  // by value.
  if (controller == nullptr) return {};
  const auto ranking = controller->GetRanking();
  const auto tournament = TournamentsDataProvider::StaticTournament(tournamentId);
  const auto rank = ranking ? ranking->GetMyRank(MyGuildId()) : std::nullopt;
  // The last slot still qualifies: with 8 slots, rank 8 goes on and rank 9 does not. A missing
  // ranking, rank or number of slots counts as not qualified.
  const bool isQualified =
      rank && tournament && tournament->QualifiedSlots.IsSent() && *rank <= tournament->QualifiedSlots.Value();
  return isQualified ? TournamentCompetitionState::WaitingForGroupPhaseToFinish
                     : TournamentCompetitionState::NotQualifiedForPlayoffs;
}

bool TournamentsBattleLogicModule::IsPlayerParticipate(std::int64_t tournamentId) const {
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  if (!calendar) return false;
  const auto tournament = TournamentsDataProvider::StaticTournament(tournamentId);
  // Continental tournaments are entered by players, the others by guilds. A tournament without
  // static data is treated as one for guilds.
  return tournament && tournament->IsContinental() ? calendar->IsPlayerParticipant(MyPlayerId())
                                                   : calendar->IsGuildParticipant(MyGuildId());
}

// Applies the same rule to a single match instead of the whole calendar.
bool TournamentsBattleLogicModule::IsPlayerParticipate(std::int64_t tournamentId,
                                                       const ScheduledTournamentBattle* battle) const {
  if (battle == nullptr) return false;
  const auto tournament = TournamentsDataProvider::StaticTournament(tournamentId);
  return tournament && tournament->IsContinental() ? battle->IsPlayerParticipant(MyPlayerId())
                                                   : battle->IsGuildParticipant(MyGuildId());
}

bool TournamentsBattleLogicModule::AreMetRequirementsForShowCalendarIcon(const Tournament* tournament) const {
  if (tournament == nullptr) return false;
  const auto calendar = TournamentsDataProvider::Calendar(tournament->StaticId);
  // A guild in the calendar sees the icon whatever the type; the other guilds see it only for
  // global tournaments.
  if (calendar && calendar->IsGuildParticipant(MyGuildId())) return true;
  const auto kind = TournamentsDataProvider::StaticTournament(tournament->StaticId);
  constexpr std::string_view global = "global";
  // Only the type is turned to lower case, so "Global" matches but the constant itself must stay
  // in lower case. The parameter is an unsigned char because std::tolower is undefined for
  // negative values other than EOF.
  return kind && std::ranges::equal(kind->Type.Value(), global, {}, [](unsigned char c) { return std::tolower(c); });
}

std::shared_ptr<ScheduledTournamentBattle> TournamentsBattleLogicModule::FindContinentalBattle(std::int64_t now) const {
  const auto tournaments = TournamentsDataProvider::Tournaments();
  const auto isMine = [](const Tournament& one) {
    const auto kind = TournamentsDataProvider::StaticTournament(one.StaticId);
    return kind && kind->IsContinental() && one.Qualified();
  };
  // The condition is part of the search, so that a guild tournament running at the same time is
  // not chosen.
  const auto tournament = tournaments ? tournaments->GetActive(now, isMine) : nullptr;
  const auto calendar = tournament ? TournamentsDataProvider::Calendar(tournament->StaticId) : nullptr;
  return calendar ? calendar->GetAnyBattleWithPlayerAsParticipant(MyPlayerId()) : nullptr;
}

std::optional<std::int64_t> TournamentsBattleLogicModule::GetTournamentChatKeyForContinental(std::int64_t now) const {
  const auto battle = FindContinentalBattle(now);
  if (!battle) return {};
  // Each team has its own key. Not being in team 1 means team 2 here, since the match was found by
  // the player's participation.
  const auto& key = battle->IsInTeam1(MyPlayerId()) ? battle->ChatKeyTeam1 : battle->ChatKeyTeam2;
  return key.IsSent() ? std::optional(key.Value()) : std::nullopt;
}

// --- Stages

bool TournamentsBattleLogicModule::HasGroupPhase(std::int64_t tournamentId) const {
  const auto tournament = TournamentsDataProvider::StaticTournament(tournamentId);
  // Stage 0 is the group phase, so a tournament that starts at stage 1 goes straight to the
  // play-offs.
  return tournament && tournament->StartStage == 0;
}

bool TournamentsBattleLogicModule::IsGroupPhaseFinished(std::int64_t tournamentId) const {
  const auto kind = TournamentsDataProvider::StaticTournament(tournamentId);
  // A tournament without a group phase counts as past it, whatever the time. Otherwise the end
  // timestamp decides, and that moment itself already counts as finished. An unknown tournament is
  // not finished.
  if (kind && kind->StartStage > 0) return true;
  const auto tournaments = TournamentsDataProvider::Tournaments();
  const auto tournament = tournaments ? tournaments->GetById(tournamentId) : nullptr;
  return tournament && GameServices::GetCurrentTimestamp() >= tournament->GroupPhaseEndTimestamp.Value();
}

bool TournamentsBattleLogicModule::IsTournamentFinished(std::int64_t tournamentId) const {
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  // Without a calendar nothing shows that the tournament is over, so the answer is false.
  if (!calendar || calendar->IsAnyBattleActive(GameServices::GetCurrentTimestamp())) return false;
  // In the play-offs it is enough that no battle is active. In stage 0 a pause between battles is
  // not the end, so the group phase must be over as well.
  return GetCurrentStage(tournamentId) != 0 || IsGroupPhaseFinished(tournamentId);
}

std::int32_t TournamentsBattleLogicModule::GetCurrentStage(std::int64_t tournamentId) const {
  const auto tournament = TournamentsDataProvider::StaticTournament(tournamentId);
  if (!tournament) return 1;
  // The first stage after the last one. With a start stage of 1 and 3 stages it is 4, so battles
  // of stages 1 to 3 count and those of stage 4 are ignored. The sum is made in 64 bits so that it
  // cannot overflow in 32.
  const std::int64_t end = std::int64_t{tournament->StartStage} + tournament->StagesCount;
  std::int32_t latest = 0;
  if (const auto calendar = TournamentsDataProvider::Calendar(tournamentId)) {
    for (const auto& battle : calendar->Value()) {
      if (battle && battle->Stage.Value() < end) latest = std::max(latest, battle->Stage.Value());
    }
  }
  // Battles of stages 0, 1 and 2 give 2. If no play-off battle is in the calendar, the start stage
  // is the answer.
  return latest > 0 ? latest : tournament->StartStage;
}

// The current round is the lowest one with an unfinished battle. If round 1 is finished and rounds
// 2 and 3 are open, the result is 2. It is 0 when nothing is left to play, which cannot be told
// apart from an open round 0.
std::int32_t TournamentsBattleLogicModule::GetCurrentStageRound(std::int64_t tournamentId, std::int32_t stage) const {
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  if (!calendar) return 0;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  std::optional<std::int32_t> round;
  for (const auto& battle : calendar->GetByStage(stage)) {
    if (battle->IsFinished(now) || battle->StageRound.Value() < 0) continue;
    // For the first battle value_or supplies its own round, so the minimum needs no special start
    // value.
    round = std::min(round.value_or(battle->StageRound.Value()), battle->StageRound.Value());
  }
  return round.value_or(0);
}

bool TournamentsBattleLogicModule::IsStageActive(std::int64_t tournamentId, std::int32_t stage) const {
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  return calendar && std::ranges::any_of(calendar->Value(), [&](const auto& battle) {
           // A null entry gets -1, which keeps it from counting as an earlier stage. With only
           // stage 1 drawn, stage 2 is active; with only stage 3 drawn, it is not.
           const std::int32_t drawn = battle ? battle->Stage.Value() : -1;
           return drawn == stage || (drawn >= 0 && drawn < stage);
         });
}

std::string TournamentsBattleLogicModule::GetCurrentStageBannerName(std::int64_t tournamentId) const {
  return TournamentTags::StageBanner(GetCurrentStage(tournamentId));
}

// --- Overtime

std::int64_t TournamentsBattleLogicModule::GetBattle() const {
  if (!Live().BattleLog) return 0;
  auto* logic = FindService<IBattleLogic>();
  return logic->GetTheNearestBattleByTs(logic->GetAllBattles(BattleType::Tournament));
}

// Static, so it can be given to the tracker as a plain function. It only passes the battle's id on
// as an event and touches no state of the module.
void TournamentsBattleLogicModule::OvertimeStarted(std::int64_t battleId) {
  Services::Core()->EventsHub->Rise(std::make_shared<TournamentOvertimeStartedEventData>(battleId));
}

}  // namespace Zemlo
