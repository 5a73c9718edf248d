/*
 * Drives three small parts of the slots: a competition's state, the guild's place in the league
 * and the league's banner. The state is worked out from the competition's times and qualification
 * when its property reports a change; no timer here advances it. The place is read from the live
 * league ranking, which is requested on enabling if it is missing or holds no positions. The
 * banner is looked up on enabling.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/seasons/SeasonPictures.h"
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
    // Going through None first means that the final state is set as a change even when it equals
    // the one shown before.
    SetStateSafe(_switch, State::None);
    const auto& competition = property->Value();
    // A property without a competition shows Finished, not None.
    const State state = competition ? StateOf(*competition) : State::Finished;
    // The date is written before the switch shows Starts.
    if (state == State::Starts) _starts->SetText(DateTexts::DayAndMonth(competition->StartTs()));
    SetStateSafe(_switch, state);
  }

  static State StateOf(const ICompetition& competition) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (competition.StartTs() > now) return State::Starts;
    // The end itself is already outside: with start 100 and end 200, time 199 is still running and
    // 200 is finished. A start of 0 means finished even if the end lies ahead.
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
class SeasonLeaguePlace : public RefreshedOn<Component, LeagueRanking> {
  friend struct SeasonLeaguePlaceType;

  void OnEnable() override {
    RefreshedOn::OnEnable();
    const auto& ranking = Live().LeagueRanking;
    if (!ranking || ranking->Positions().empty()) GameServices::Game()->SeasonActions->GetLeague();
  }

  void Refresh() override {
    const auto& ranking = Live().LeagueRanking;
    const std::int32_t place = ranking ? ranking->GetGuildPlace(MyGuildId()) : 0;
    // A missing ranking gives 0, and anything below 1 is shown as a dash.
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
    const std::uint64_t id = SeasonPicture(&StaticSeasonBackground::CompetitionsLeagueBanner);
    if (_bg && id != 0) _bg->LoadAssetAsync(id);
  }

  Ref<AssetImage> _bg;
};

TYPE(SeasonCompetitionSlotBanner, Component) {
  Field("_bg", &SeasonCompetitionSlotBanner::_bg).Optional();
}

}  // namespace Zemlo
