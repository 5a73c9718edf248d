/*
 * Small components that each fill one part of a competition slot: button, name, banner, state and
 * stage. They share no state. Each gets the slot's CompetitionProperty through its
 * OnPropertyChanged handler, narrows it to a Tournament with TournamentIn() and looks up the rest
 * by StaticId, in the static data or in the tournaments service. Both lookups can come back null,
 * and each component has its own fallback for that.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/seasons/tournaments/calendar/TournamentBattlesCalendarPanel.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/configs/QmarkPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/DateTexts.h"

// Parts of a tournament's slot in the list of competitions.

namespace Zemlo {

namespace {

// Gives null for an unset property as well as for a competition of another kind, so the handlers
// below need a single check.
std::shared_ptr<const Tournament> TournamentIn(const Ref<CompetitionProperty>& property) {
  return property ? std::dynamic_pointer_cast<const Tournament>(property->Value()) : nullptr;
}

}  // namespace

// Opens the calendar, or the help before the tournament begins.
class CompetitionTournamentButton : public Collectable {
  friend struct CompetitionTournamentButtonType;

  void OnPropertyChanged(Ref<CompetitionProperty> property) {
    const auto tournament = TournamentIn(property);
    // The id falls back to 0 so that Enter() can't act on the tournament that the slot held
    // before.
    _tournamentId = tournament ? tournament->StaticId : 0;
  }

  void Enter() {
    const auto* tournaments = FindTournaments();
    // The state is asked for at the press and not kept from the binding, so a slot bound before
    // the start opens the calendar once the state has moved on from Starts. Without the service
    // the calendar is opened too.
    if (tournaments != nullptr &&
        tournaments->GetCompetitionState(_tournamentId) == TournamentCompetitionState::Starts) {
      const auto kind = TournamentsDataProvider::StaticTournament(_tournamentId);
      PanelsManager::Show(PanelType::QmarkPanel, std::make_shared<QmarkPanelConfig>(
                                                     TournamentTags::HelpOfType(kind ? kind->Type.Value() : "")));
      return;
    }
    ShowTournamentCalendar(_tournamentId);
  }

  std::int64_t _tournamentId = 0;
};

TYPE(CompetitionTournamentButton, Collectable) {
  Handler("OnPropertyChanged", &CompetitionTournamentButton::OnPropertyChanged);
  Handler("Enter", &CompetitionTournamentButton::Enter);
}

class CompetitionTournamentNameLabel : public Collectable {
 public:
  // Takes the first source that has something: the tournament's own name, then the static entry's
  // name tag if it was sent, then a name derived from the type. With no static entry the type is
  // passed as an empty string.
  static std::string GetTournamentNameTag(const Tournament& tournament) {
    if (!tournament.Name.Value().empty()) return tournament.Name.Value();
    const auto kind = TournamentsDataProvider::StaticTournament(tournament.StaticId);
    if (kind && kind->NameTag.IsSent()) return ClientStringsExt::GetTag(kind->NameTag.Value());
    return TournamentTags::NameOfType(kind ? kind->Type.Value() : "");
  }

 private:
  friend struct CompetitionTournamentNameLabelType;

  void OnPropertyChanged(Ref<CompetitionProperty> property) {
    // For anything but a tournament the label is left as it is.
    if (const auto tournament = TournamentIn(property)) _name->ShowTag(GetTournamentNameTag(*tournament));
  }

  Ref<TextSetter> _name;
};

TYPE(CompetitionTournamentNameLabel, Collectable) {
  Field("_name", &CompetitionTournamentNameLabel::_name);
  Handler("OnPropertyChanged", &CompetitionTournamentNameLabel::OnPropertyChanged);
}

class CompetitionTournamentSlotBanner : public Collectable {
  friend struct CompetitionTournamentSlotBannerType;

  void OnPropertyChanged(Ref<CompetitionProperty> property) {
    const auto tournament = TournamentIn(property);
    const auto kind = tournament ? TournamentsDataProvider::StaticTournament(tournament->StaticId) : nullptr;
    // An id of 0 covers three cases: no tournament, no static entry and an entry without a banner.
    // None of them starts a load.
    const std::uint64_t id = kind ? kind->CompetitionsBannerAssetId.Value() : 0;
    if (_bg && id != 0) _bg->LoadAssetAsync(id);
  }

  Ref<AssetImage> _bg;
};

TYPE(CompetitionTournamentSlotBanner, Collectable) {
  Field("_bg", &CompetitionTournamentSlotBanner::_bg).Optional();
  Handler("OnPropertyChanged", &CompetitionTournamentSlotBanner::OnPropertyChanged);
}

// Takes a TournamentCompetitionState.
class CompetitionTournamentSlotState : public Collectable {
  friend struct CompetitionTournamentSlotStateType;

  void OnPropertyChanged(Ref<CompetitionProperty> property) {
    // Resets the switch first, so the early return below leaves the slot in None and not in the
    // state of the tournament shown before.
    _switch->SetState(TournamentCompetitionState::None);
    const auto tournament = TournamentIn(property);
    const auto* tournaments = FindTournaments();
    if (!tournament || tournaments == nullptr) return;
    const TournamentCompetitionState state = tournaments->GetCompetitionState(tournament.get());
    // The date is needed in the Starts state alone, and it is written before the switch turns to
    // that state.
    if (state == TournamentCompetitionState::Starts) _starts->SetText(DateTexts::DayAndMonth(tournament->StartTs()));
    _switch->SetState(state);
  }

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _starts;
};

TYPE(CompetitionTournamentSlotState, Collectable) {
  Field("_switch", &CompetitionTournamentSlotState::_switch);
  Field("_starts", &CompetitionTournamentSlotState::_starts);
  Handler("OnPropertyChanged", &CompetitionTournamentSlotState::OnPropertyChanged);
}

class CompetitionTournamentStageLabel : public Collectable {
  friend struct CompetitionTournamentStageLabelType;

  void OnPropertyChanged(Ref<CompetitionProperty> property) {
    const auto tournament = TournamentIn(property);
    const auto* tournaments = FindTournaments();
    if (!tournament) return;
    // Without the service an empty tag replaces the old stage, while a property that holds no
    // tournament leaves the label untouched.
    _stage->ShowTag(tournaments == nullptr ? "" : tournaments->GetCurrentStageBannerName(tournament->StaticId));
  }

  Ref<TextSetter> _stage;
};

TYPE(CompetitionTournamentStageLabel, Collectable) {
  Field("_stage", &CompetitionTournamentStageLabel::_stage);
  Handler("OnPropertyChanged", &CompetitionTournamentStageLabel::OnPropertyChanged);
}

}  // namespace Zemlo
