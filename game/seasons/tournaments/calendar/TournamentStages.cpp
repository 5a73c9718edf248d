/*
 * Fills the tabs for choosing a stage or a round, and the labels and switches that follow the
 * tournament or the stage. TournamentSelector holds the common path: a property brings the
 * tournament's id, Refresh asks the derived class for its options and sets up one tab for each,
 * and choosing a tab writes its option into the stage or round property. A TournamentBattles event
 * rebuilds the tabs but keeps the chosen one. The stage tabs, both the selector's buttons and
 * TournamentBattlesCalendarTab, take their dates and their battles from the same helpers.
 */
#include <algorithm>
#include <set>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/tabs/TabsViewDynamic.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/RefreshedOn.h"
#include "game/seasons/tournaments/calendar/TournamentBattlesCalendarTab.h"
#include "game/seasons/tournaments/calendar/TournamentProperties.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shell/utils/TextSetterExtensions.h"

// The choice of a stage or a round in the calendar of a tournament.

namespace Zemlo {

namespace {

// Also bounds the loop in TournamentStageSelector::Options, whose length comes from tournament
// data. 2 to the power of 20 is 1048576 teams.
constexpr std::int32_t MaxStages = 20;    // play-offs of a million teams
constexpr std::int64_t DaysPerStage = 2;  // the usual distance between two stages of the play-offs

std::string StageDate(std::int64_t tournamentId, std::int32_t stage) {
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  if (!calendar) return "";
  if (const auto start = calendar->GetStartDateByStage(stage)) return DateTexts::ShortDate(*start);
  // A stage without a date in the calendar gets an estimate counted from stage 1: stage 3 falls 2
  // * (3 - 1) = 4 days after it. DaysPerStage is 64 bits wide, so the product is computed in that
  // width. If stage 1 has no date either, the text is empty.
  const auto first = calendar->GetStartDateByStage(1);
  return first ? DateTexts::ShortDate(*first + DaysPerStage * (stage - 1) * Tournaments::DAY_IN_SECONDS) : "";
}

// Without a date, the name of the tab stands alone.
void ShowDate(const Ref<TextSetter>& label, const std::string& date) {
  if (!label) return;
  label->SetText(date);
  label->Host().SetActive(!date.empty());
}

// False when there is no calendar as well as when the calendar has no battles for the stage.
bool HasBattles(std::int64_t tournamentId, std::int32_t stage) {
  const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
  return calendar && !calendar->GetByStage(stage).empty();
}

}  // namespace

// The tab of a stage. It can be chosen when the stage has been drawn.
class TournamentStageSelectorButton : public Component {
 public:
  void Setup(std::int64_t tournamentId, std::int32_t stage) {
    _isActive = HasBattles(tournamentId, stage);
    ShowDate(_date, StageDate(tournamentId, stage));
    // The static tournament is only tested for being there; the tag itself depends on the stage
    // alone.
    const bool isKnown = TournamentsDataProvider::StaticTournament(tournamentId) != nullptr;
    SafeSetText(_stageName,
                isKnown ? ClientStringsExt::Translate(StaticTournament::GetTournamentStageNameTag(stage)) : "");
  }

 private:
  friend struct TournamentStageSelectorButtonType;

  // The tab of a stage without battles stays visible, but its click ends here and listeners of
  // _onClicked hear nothing.
  void OnClick() {
    if (_isActive) _onClicked.Invoke();
  }

  BoolMultiSwitchProperty _isActive;
  Ref<TextSetter> _date;
  Ref<TextSetter> _stageName;
  Event<> _onClicked;
};

TYPE(TournamentStageSelectorButton, Component) {
  Field("_isActive", &TournamentStageSelectorButton::_isActive);
  Field("_date", &TournamentStageSelectorButton::_date).Optional();
  Field("_stageName", &TournamentStageSelectorButton::_stageName).Optional();
  Event("_onClicked", &TournamentStageSelectorButton::_onClicked);
  Handler("OnClick", &TournamentStageSelectorButton::OnClick);
}

// A choice that depends on the calendar. It begins with what is being played.
class TournamentSelector : public ListeningTo<Collectable, TournamentBattles> {
 public:
  void OnEvent(TournamentBattles&) override { RefreshKeepingChoice(); }

 protected:
  using Numbers = std::vector<std::int32_t>;

  // The hooks for a derived class. Refresh calls Options first and looks for Current among the
  // results. SetupButton and Choose are called from the tabs and receive an option, such as a
  // stage number, and not the index of a tab.
  virtual TabsViewDynamic& Tabs() const = 0;
  virtual Numbers Options() const = 0;
  virtual std::int32_t Current() const = 0;
  virtual void SetupButton(SceneObject& button, std::int32_t option) const = 0;
  virtual void Choose(std::int32_t option) = 0;

  // The 0 is only a fallback: Refresh returns early without an id, so Options and Current run with
  // a real one when called from there.
  std::int64_t TournamentId() const { return _tournamentId.value_or(0); }

  // The calendar may have changed while the component was disabled and not listening, so the
  // options are built again.
  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    RefreshKeepingChoice();
  }

 private:
  friend struct TournamentSelectorType;

  void OnPropertyChanged(Ref<TournamentIdProperty> property) {
    const auto id = property ? std::optional(property->Value()) : std::nullopt;
    // std::exchange stores the new id and returns the old one. Clearing the options matters when
    // Refresh returns early because the component is not running: the next OnEnable then finds no
    // options and starts from the current stage or round, not from a tab index that belonged to
    // another tournament.
    if (std::exchange(_tournamentId, id) != id) _options.clear();
    Refresh();
  }

  // Without options there is no earlier choice to keep, and Refresh picks the start itself. The
  // choice is kept as a tab index, so it stays on the same option as long as the options before it
  // do not change.
  void RefreshKeepingChoice() { Refresh(_options.empty() ? std::nullopt : std::optional(Tabs().CurrentTabIndex())); }
  void Refresh(std::optional<int> chosen = {}) {
    if (!IsRunning() || !_tournamentId) return;
    _options = Options();
    // Reads _options through this at the time of the call, so the callbacks below follow the
    // latest list. The index has to be within that list.
    const auto at = [this](int index) { return _options[static_cast<std::size_t>(index)]; };
    const auto current = std::ranges::find(_options, Current());
    // With options 1, 2, 3 and a current stage of 2, the index is 1. If the current one is not
    // offered, as with stage 0 when the groups are left out, the first tab is taken.
    const auto initial = static_cast<int>(current == _options.end() ? 0 : current - _options.begin());
    Tabs().Setup(
        static_cast<int>(_options.size()), [this, at](SceneObject&, int index) { Choose(at(index)); },
        [this, at](SceneObject& button, int index) { SetupButton(button, at(index)); }, chosen.value_or(initial));
  }

  std::optional<std::int64_t> _tournamentId;
  Numbers _options;
};

TYPE(TournamentSelector, Collectable) {
  Handler("OnPropertyChanged", &TournamentSelector::OnPropertyChanged);
}

class TournamentStageSelector : public TournamentSelector {
 protected:
  TabsViewDynamic& Tabs() const override { return *_tabsViewDynamic; }
  Numbers Options() const override {
    const auto tournament = TournamentsDataProvider::StaticTournament(TournamentId());
    // Until the static data is there, a single tab for stage 0 is offered.
    if (!tournament) return {0};
    // Only a tournament that starts at stage 0 has groups to leave out; one that starts later
    // keeps its first stage even with the flag set.
    const bool isWithoutFirst = _excludeGroupPhaseStage && tournament->StartStage == 0;
    Numbers stages;
    // StagesCount is a number of stages and not the last stage. A start of 2 and a count of 3 give
    // 2, 3 and 4; a start of 0 and a count of 3 give 0, 1 and 2, or just 1 and 2 without the
    // groups. Both values are capped at MaxStages, so the largest sum is 19 + 20 = 39 and cannot
    // overflow.
    for (std::int32_t stage = isWithoutFirst ? 1 : 0; stage < std::min(tournament->StagesCount, MaxStages); ++stage) {
      stages.push_back(stage + std::min(tournament->StartStage, MaxStages));
    }
    return stages;
  }
  std::int32_t Current() const override {
    const auto* tournaments = FindTournaments();
    return tournaments == nullptr ? 0 : tournaments->GetCurrentStage(TournamentId());
  }
  void SetupButton(SceneObject& button, std::int32_t stage) const override {
    // A button without this component is left as it is.
    if (auto* view = button.GetComponent<TournamentStageSelectorButton>()) view->Setup(TournamentId(), stage);
  }
  void Choose(std::int32_t stage) override { _stageProperty->SetValue(stage); }

 private:
  friend struct TournamentStageSelectorType;

  bool _excludeGroupPhaseStage = false;
  Ref<TabsViewDynamicNoScroll> _tabsViewDynamic;
  Ref<TournamentStageProperty> _stageProperty;
};

TYPE(TournamentStageSelector, TournamentSelector) {
  Field("_excludeGroupPhaseStage", &TournamentStageSelector::_excludeGroupPhaseStage);
  Field("_tabsViewDynamic", &TournamentStageSelector::_tabsViewDynamic);
  Field("_stageProperty", &TournamentStageSelector::_stageProperty);
}

class TournamentStageRoundSelectorButton : public Component {
 public:
  void Setup(std::int64_t tournamentId, std::int32_t stageRound) {
    // Rounds count from 0 but are shown from 1, so round 0 reads as 1. Widening before the
    // addition keeps the sum from overflowing.
    _roundNo->SetText(std::int64_t{stageRound} + 1);
    const auto calendar = TournamentsDataProvider::Calendar(tournamentId);
    const auto start = calendar ? calendar->GetStartDateByStageRound(stageRound) : std::nullopt;
    ShowDate(_date, start ? DateTexts::ShortDate(*start) : "");
  }

 private:
  friend struct TournamentStageRoundSelectorButtonType;

  Ref<TextSetter> _roundNo;
  Ref<TextSetter> _date;
};

TYPE(TournamentStageRoundSelectorButton, Component) {
  Field("_roundNo", &TournamentStageRoundSelectorButton::_roundNo);
  Field("_date", &TournamentStageRoundSelectorButton::_date);
}

class TournamentStageRoundSelector : public TournamentSelector {
 protected:
  TabsViewDynamic& Tabs() const override { return *_tabsView; }
  Numbers Options() const override {
    const auto calendar = TournamentsDataProvider::Calendar(TournamentId());
    // No calendar means no tabs. The empty list also makes the next refresh start from the current
    // round.
    if (!calendar) return {};
    // The set removes duplicates and sorts: battles of rounds 2, 0 and 2 give the tabs 0 and 2. A
    // null battle or a negative round counts as round 0.
    std::set<std::int32_t> rounds;
    for (const auto& battle : calendar->Value()) rounds.insert(battle ? std::max(battle->StageRound.Value(), 0) : 0);
    return {rounds.begin(), rounds.end()};
  }
  std::int32_t Current() const override {
    const auto* tournaments = FindTournaments();
    return tournaments == nullptr ? 0 : tournaments->GetCurrentStageRound(TournamentId(), 0);
  }
  void SetupButton(SceneObject& button, std::int32_t round) const override {
    if (auto* view = button.GetComponent<TournamentStageRoundSelectorButton>()) view->Setup(TournamentId(), round);
  }
  void Choose(std::int32_t round) override { _stageRound->SetValue(round); }

 private:
  friend struct TournamentStageRoundSelectorType;

  Ref<TabsViewDynamicNoScroll> _tabsView;
  Ref<TournamentStageRoundProperty> _stageRound;
};

TYPE(TournamentStageRoundSelector, TournamentSelector) {
  Field("_tabsView", &TournamentStageRoundSelector::_tabsView);
  Field("_stageRound", &TournamentStageRoundSelector::_stageRound);
}

// Chooses a fixed stage when it is shown.
class TournamentStageSetter : public Component {
  friend struct TournamentStageSetterType;

  // Runs at each enabling, so showing the object again brings its stage back, whatever was chosen
  // in between.
  void OnEnable() override { _stageProperty->SetValue(_stage); }

  std::int32_t _stage = 0;
  Ref<TournamentStageProperty> _stageProperty;
};

TYPE(TournamentStageSetter, Component) {
  Field("_stage", &TournamentStageSetter::_stage);
  Field("_stageProperty", &TournamentStageSetter::_stageProperty);
}

class TournamentNameLabel : public Collectable {
  friend struct TournamentNameLabelType;

  void OnPropertyChanged(Ref<TournamentIdProperty> property) {
    // A null property is looked up as tournament 0. If no tournament is found, NameOfType gets an
    // empty type and decides which tag to show.
    const auto tournament = TournamentsDataProvider::StaticTournament(property ? property->Value() : 0);
    _name->ShowTag(TournamentTags::NameOfType(tournament ? tournament->Type.Value() : ""));
  }

  Ref<TextSetter> _name;
};

TYPE(TournamentNameLabel, Collectable) {
  Field("_name", &TournamentNameLabel::_name);
  Handler("OnPropertyChanged", &TournamentNameLabel::OnPropertyChanged);
}

class TournamentStageHeaderLabel : public Collectable {
  friend struct TournamentStageHeaderLabelType;

  void OnPropertyChanged(Ref<TournamentStageProperty> property) {
    // An empty stage leaves the text blank. It is not turned into 0, which would show the name of
    // the group phase.
    const auto stage = property ? property->Value() : std::nullopt;
    _textSetter->SetText(stage ? ClientStringsExt::Translate(StaticTournament::GetTournamentStageNameTag(*stage)) : "");
  }

  Ref<TextSetter> _textSetter;
};

TYPE(TournamentStageHeaderLabel, Collectable) {
  Field("_textSetter", &TournamentStageHeaderLabel::_textSetter);
  Handler("OnPropertyChanged", &TournamentStageHeaderLabel::OnPropertyChanged);
}

// Whether a tournament begins with groups.
class TournamentHasGroupStageCollectable : public Collectable {
  friend struct TournamentHasGroupStageCollectableType;

  // Looks the tournament up again, which picks up static data that arrived after the property was
  // set.
  void OnEnable() override { Refresh(); }

  void OnPropertyChanged(Ref<TournamentIdProperty> property) {
    _tournamentId = property ? std::optional(property->Value()) : std::nullopt;
    Refresh();
  }

  void Refresh() {
    // Without an id the switch keeps its last state.
    if (!_tournamentId) return;
    const auto tournament = TournamentsDataProvider::StaticTournament(*_tournamentId);
    // A tournament that is not found counts as one without groups.
    _hasGroupStage = tournament && tournament->StartStage == 0;
  }

  BoolMultiSwitchProperty _hasGroupStage;
  std::optional<std::int64_t> _tournamentId;
};

TYPE(TournamentHasGroupStageCollectable, Collectable) {
  Field("_hasGroupStage", &TournamentHasGroupStageCollectable::_hasGroupStage);
  Handler("OnPropertyChanged", &TournamentHasGroupStageCollectable::OnPropertyChanged);
}

TYPE(TournamentBattlesCalendarTab, Component) {
  Field("_date", &TournamentBattlesCalendarTab::_date);
  Field("_activeSwitch", &TournamentBattlesCalendarTab::_activeSwitch);
  Field("_selectedSwitch", &TournamentBattlesCalendarTab::_selectedSwitch);
  Field("_incomingSwitch", &TournamentBattlesCalendarTab::_incomingSwitch);
  Handler("OnClick", &TournamentBattlesCalendarTab::OnClick);
}

// Takes a snapshot: nothing here listens for changes, so the owner has to call Setup again when
// the selected stage or the calendar changes.
void TournamentBattlesCalendarTab::Setup(std::int64_t tournamentId, std::int32_t stage, std::int32_t selectedStage,
                                         OnClicked onClick) {
  _stage = stage;
  _onClick = std::move(onClick);
  const auto* tournaments = FindTournaments();
  SetStateSafe(_activeSwitch, tournaments != nullptr && tournaments->IsStageActive(tournamentId, stage));
  SetStateSafe(_selectedSwitch, stage == selectedStage);
  // On for a stage that has battles in the calendar, independently of the two switches above.
  SetStateSafe(_incomingSwitch, HasBattles(tournamentId, stage));
  // The label stays in place even when the date is empty; it is not hidden as ShowDate would do.
  _date->SetText(StageDate(tournamentId, stage));
}

void TournamentBattlesCalendarTab::OnClick() {
  // Calling an empty std::function throws, so a tab that was given no handler, or has not been set
  // up yet, ignores the click.
  if (_onClick) _onClick(_stage);
}

}  // namespace Zemlo
