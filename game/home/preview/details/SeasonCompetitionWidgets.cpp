#include "framework/assets/views/AssetImage.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/model/battle/ICompetition.h"
#include "game/model/league/LeagueRanking.h"
#include "game/model/league/Season.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/utils/DateTexts.h"

// Parts of the slots in the list of competitions.

namespace Zemlo {

// Shows whether a competition runs, or when it starts.
class CompetitionSlotState : public Collectable {
  friend struct CompetitionSlotStateType;

  enum class State { None, Starts, Stage, NotQualified, Finished };

  void OnPropertyChanged(Ref<CompetitionProperty> property) {
    SetStateSafe(_switch, State::None);
    const auto& competition = property->Value();
    const State state = competition ? StateOf(*competition) : State::Finished;
    if (state == State::Starts) _starts->SetText(DateTexts::DayAndMonth(competition->StartTs()));
    SetStateSafe(_switch, state);
  }

  static State StateOf(const ICompetition& competition) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (competition.StartTs() > now) return State::Starts;
    if (competition.StartTs() == 0 || competition.EndTs() <= now) return State::Finished;
    return competition.Qualified() ? State::Stage : State::NotQualified;
  }

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _starts;
};

TYPE(CompetitionSlotState, Collectable) {
  Field("_switch", &CompetitionSlotState::_switch);
  Field("_starts", &CompetitionSlotState::_starts);
  Handler("OnPropertyChanged", &CompetitionSlotState::OnPropertyChanged);
}

// The place of the player's guild in the league.
class SeasonLeaguePlace : public Component, public IEventListener<LeagueRanking> {
 public:
  void OnEvent(LeagueRanking&) override { Refresh(); }

 private:
  friend struct SeasonLeaguePlaceType;

  void OnEnable() override {
    GameServices::Subscribe<LeagueRanking>(this);
    const Root& root = Live();
    Gameplay* game = GameServices::Game();
    const bool isKnown = root.LeagueRanking && !root.LeagueRanking->Positions().empty();
    if (!isKnown && game != nullptr) game->SeasonActions->GetLeague();
    Refresh();
  }
  void OnDisable() override { GameServices::Unsubscribe<LeagueRanking>(this); }

  void Refresh() {
    const Root& root = Live();
    const std::int32_t place =
        !root.LeagueRanking || !root.Player ? 0 : root.LeagueRanking->GetGuildPlace(root.Player->GuildId.Value());
    _place->SetText(place > 0 ? std::to_string(place) : "–");
  }

  Ref<TextSetter> _place;
};

TYPE(SeasonLeaguePlace, Component) {
  Field("_place", &SeasonLeaguePlace::_place);
}

// The league's picture of the current season.
class SeasonCompetitionSlotBanner : public Component {
  friend struct SeasonCompetitionSlotBannerType;

  void OnEnable() override {
    const Root* root = GameServices::Data();
    const StaticData* data = GameServices::StaticData();
    if (!_bg || root == nullptr || data == nullptr) return;
    const auto season = data->StaticSeasons->Get(root->Season ? root->Season->No.Value() : 0);
    const std::uint64_t id = season && season->Background ? season->Background->CompetitionsLeagueBanner : 0;
    if (id != 0) _bg->LoadAssetAsync(id);
  }

  Ref<AssetImage> _bg;
};

TYPE(SeasonCompetitionSlotBanner, Component) {
  Field("_bg", &SeasonCompetitionSlotBanner::_bg).Optional();
}

}  // namespace Zemlo
