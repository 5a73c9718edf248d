/*
 * Adapts the group phase table of a tournament to the general ranking views. The initializer turns
 * a tournament id into a ranking id and hands it to a RankingTab; the provider accepts ids of that
 * type and creates the controller, which reads the table from TournamentsDataProvider. The
 * controller also attaches the tournament's id to the slot data. The two slot extensions read it
 * back with TournamentOf and use it, together with the guild's id, to find their row or their
 * country.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/battle/CountryTeams.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/seasons/rankings/events/RankingTab.h"
#include "game/seasons/tournaments/calendar/TournamentProperties.h"
#include "game/seasons/tournaments/logic/TournamentGroupPhaseRankingId.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"

// The table of a tournament's group phase, as a ranking.

namespace Zemlo {

namespace {

using TournamentSlotData = PrimitiveRankingSlotConfigExtension<std::int64_t>;  // the tournament's static id

// Empty when the slot has no additional data or data of another type, since dynamic_cast gives
// null for both.
std::optional<std::int64_t> TournamentOf(const RankingSlotConfig& config) {
  const auto* data = dynamic_cast<const TournamentSlotData*>(config.AdditionalData.get());
  return data == nullptr ? std::nullopt : std::optional(data->Value);
}

// The table comes with the calendar, so no request is needed.
class TournamentGroupPhaseRankingController : public IRankingController {
 public:
  explicit TournamentGroupPhaseRankingController(std::shared_ptr<const TournamentGroupPhaseRankingId> id)
      : _id(std::move(id)) {}

  const IRankingId& Id() const override { return *_id; }
  // Asks the provider on each call instead of keeping the table, so a table that has been replaced
  // is picked up.
  std::shared_ptr<IRanking> GetRanking() const override {
    return TournamentsDataProvider::GroupPhaseTable(_id->TournamentId);
  }
  // Callers still get a promise, but one that is already resolved, so code waiting for a refresh
  // goes on without a round trip.
  Promise<ServerAnswer> RefreshRanking() override { return Promise<ServerAnswer>::Resolved(ServerAnswer(0)); }
  IWeakObservable<>& RankingUpdatedEvent() override { return _rankingUpdatedEvent; }
  ItemConfigs GetReward(std::int32_t /*place*/) const override { return {}; }
  // The same for each place: it tells the slot extensions which tournament they belong to, while
  // the guild comes from RankingEntryId.
  std::shared_ptr<const RankingSlotConfigExtension> GetAdditionalSlotConfigData(std::int32_t /*place*/) const override {
    return std::make_shared<TournamentSlotData>(_id->TournamentId);
  }

 private:
  WeakEvent<> _rankingUpdatedEvent;
  // Must not be null, because Id and GetRanking dereference it. CreateController makes sure of
  // that by checking the cast first.
  const std::shared_ptr<const TournamentGroupPhaseRankingId> _id;
};

}  // namespace

class TournamentGroupPhaseRankingControllersProvider : public RankingControllersProviderBase {
 public:
  // Has to accept the same type that CreateController casts to, or an id could pass here and still
  // get no controller.
  bool IsValid(const IRankingId& rankingId) const override {
    return dynamic_cast<const TournamentGroupPhaseRankingId*>(&rankingId) != nullptr;
  }
  std::unique_ptr<IRankingController> CreateController(const std::shared_ptr<const IRankingId>& rankingId,
                                                       IUniversalRankingsGameplayModel& /*gameplayModel*/) override {
    // The cast shares ownership with the caller's pointer, so the controller keeps the id alive.
    // An id of another type gives null, and then no controller is made.
    auto id = std::dynamic_pointer_cast<const TournamentGroupPhaseRankingId>(rankingId);
    return id ? std::make_unique<TournamentGroupPhaseRankingController>(std::move(id)) : nullptr;
  }
};

TYPE(TournamentGroupPhaseRankingControllersProvider, RankingControllersProviderBase) {}

// Shows the table of the tournament in a RankingTab.
class TournamentGroupPhaseRankingInitializer : public RefreshedOn<Collectable, TournamentGroupPhaseTables> {
  friend struct TournamentGroupPhaseRankingInitializerType;

  // A null property clears the id. Refresh then does nothing, and the tab keeps what it shows.
  void OnPropertyChanged(Ref<TournamentIdProperty> property) {
    _tournamentId = property ? std::optional(property->Value()) : std::nullopt;
    Refresh();
  }

  // Runs for a new tournament id and, through RefreshedOn, for new tables. It needs both an id and
  // a running component before it touches the tab.
  void Refresh() override {
    if (_tournamentId && IsRunning())
      _rankingTab->Setup(std::make_shared<TournamentGroupPhaseRankingId>(*_tournamentId));
  }

  Ref<RankingTab> _rankingTab;
  std::optional<std::int64_t> _tournamentId;
};

TYPE(TournamentGroupPhaseRankingInitializer, Collectable) {
  Field("_rankingTab", &TournamentGroupPhaseRankingInitializer::_rankingTab);
  Handler("OnPropertyChanged", &TournamentGroupPhaseRankingInitializer::OnPropertyChanged);
}

// The battles of a guild in the group phase.
class TournamentGroupPhaseRankingSlotExtension : public RankingSlotExtension {
 public:
  void Setup(const RankingSlotConfig& config) override {
    _guildId = config.RankingEntryId;
    _tournamentId = TournamentOf(config);
    // A missing id is logged but does not end the setup: the table stays null, and the slot goes
    // on to SetDefault instead of keeping earlier numbers.
    if (!_tournamentId) {
      Services::Log()->Warning(
          "TournamentGroupPhaseRankingSlotExtension: No tournament id available for ranking slot.");
    }
    const auto table = _tournamentId ? TournamentsDataProvider::GroupPhaseTable(*_tournamentId) : nullptr;
    const auto row = GetOrDefault(table, _guildId);
    // A guild without a row gets the same zeros as a slot without a tournament.
    if (!row) {
      SetDefault();
      return;
    }
    _balance->SetText(row->BattlePointsScored.Value(), row->BattlePointsLost.Value());
    _battlesFinished->SetText(row->BattlesFinished.Value());
    // Depends on the battles finished and not on the row being there: a guild listed with 0
    // battles has the switch off, and one with 3 has it on.
    SetStateSafe(_hasPlayed, row->BattlesFinished.Value() > 0);
  }

 private:
  friend struct TournamentGroupPhaseRankingSlotExtensionType;

  void SetDefault() {
    SetStateSafe(_hasPlayed, 0);
    _balance->SetText(0, 0);
    _battlesFinished->SetText(0);
  }

  Ref<TextSetter> _battlesFinished;
  Ref<MultiSwitch> _hasPlayed;  // no place is earned before the first battle
  Ref<TextSetter> _balance;
  std::optional<std::int64_t> _tournamentId;
  std::int64_t _guildId = 0;
};

TYPE(TournamentGroupPhaseRankingSlotExtension, RankingSlotExtension) {
  Field("_battlesFinished", &TournamentGroupPhaseRankingSlotExtension::_battlesFinished);
  Field("_hasPlayed", &TournamentGroupPhaseRankingSlotExtension::_hasPlayed).Optional();
  Field("_balance", &TournamentGroupPhaseRankingSlotExtension::_balance);
}

// The name and the banner under which a guild plays: its own, or those of its country.
class TournamentTeamRankingSlotExtension : public RankingSlotExtension {
 public:
  void Setup(const RankingSlotConfig& config) override {
    const std::int64_t guildId = config.RankingEntryId;
    // An unknown tournament is looked up as 0. If that finds no calendar, the country is empty and
    // the guild appears under its own name.
    const std::string country = CountryOf(TournamentOf(config).value_or(0), guildId);
    if (country.empty()) {
      const auto guild = FindGuild(guildId);
      // The name is blank if the guild is not found, while the banner is set up from the id alone.
      _name->SetText(guild ? guild->Name.Value() : "");
      _banner->Setup(guildId, /*showCap=*/false, /*joinEnabled=*/false);
    } else {
      _name->SetText(CountryTeams::NameOf(country));
      _banner->Setup(GuildBannerNational(country));
    }
  }

 private:
  friend struct TournamentTeamRankingSlotExtensionType;

  // Takes the code from the first battle in which the guild plays, so it relies on a guild keeping
  // one country throughout the tournament. For guild 7 in a battle of 5 against 7, Guild1Id is 5,
  // so the code of team 2 is returned. A guild without battles gets an empty string.
  static std::string CountryOf(std::int64_t tournamentId, std::int64_t guildId) {
    const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
    // Without a calendar the loop runs over an empty list. The conditional yields a temporary
    // list, which the range-based for keeps alive until the loop ends.
    for (const auto& battle : calendar ? calendar->Value() : ScheduledTournamentBattles::Battles()) {
      if (!battle || !battle->IsGuildParticipant(guildId)) continue;
      return battle->Guild1Id.Value() == guildId ? battle->GetTeam1CountryCode() : battle->GetTeam2CountryCode();
    }
    return "";
  }

  Ref<Label> _name;
  Ref<Abstracts::GuildBanner> _banner;
};

TYPE(TournamentTeamRankingSlotExtension, RankingSlotExtension) {
  Field("_name", &TournamentTeamRankingSlotExtension::_name);
  Field("_banner", &TournamentTeamRankingSlotExtension::_banner);
}

}  // namespace Zemlo
