/*
 * Opens and runs the panel that shows the calendar of one tournament. Setup writes the
 * tournament's id into a property, and Refresh and LoadAssets read it back from there to fill the
 * dates, the current stage and the images. So the id has to be set before either of them runs, and
 * Refresh has to run before the first tab is picked from the stage. Later updates come with the
 * TournamentBattles event, which runs Refresh again.
 */
#include "game/seasons/tournaments/calendar/TournamentBattlesCalendarPanel.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/tabs/TabsViewConstant.h"
#include "game/flow/RefreshedOn.h"
#include "game/seasons/tournaments/calendar/TournamentProperties.h"
#include "game/seasons/tournaments/logic/TournamentRequests.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/DateTexts.h"

namespace Zemlo {

// The check for a calendar comes first, and && stops there if it fails, so Show is not called for
// a tournament without one. Otherwise the result is whatever Show returns.
bool ShowTournamentCalendar(std::int64_t tournamentId) {
  return TournamentsDataProvider::Calendar(tournamentId) != nullptr &&
         PanelsManager::Show(TournamentsPanelType::TournamentBattlesCalendar,
                             std::make_shared<TournamentBattlesCalendarPanelConfig>(tournamentId));
}

// The battles and the table of a tournament.
class TournamentBattlesCalendarPanel : public ListeningTo<GamePanel, TournamentBattles> {
 public:
  using Config = TournamentBattlesCalendarPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    // Null for a missing config as well as for one of another type; the panel then falls back to
    // the tournament that is active now.
    const auto* own = dynamic_cast<const Config*>(config.get());
    _tournamentId->SetValue(own == nullptr ? ActiveTournament() : own->TournamentId);
    Refresh();
    LoadAssets();
    // Reads the stage that Refresh has just set: 0 opens the groups, and another stage, such as 3,
    // opens the play-offs. When the panel is set up again, the open tab is left alone.
    if (!IsSetUpAgain()) _tabsView->SwitchToTab(_activeStage == 0 ? GroupPhaseTab : PlayOffsTab, /*instant=*/true);
  }

  void ChangeVisibility(bool visible) override {
    // The answer is not awaited here; the panel redraws when a TournamentBattles event arrives.
    if (visible) SendRequest<GetTournamentBattlesMessage>();
    GamePanel::ChangeVisibility(visible);
  }

  void OnEvent(TournamentBattles&) override { Refresh(); }

 private:
  friend struct TournamentBattlesCalendarPanelType;
  static constexpr int GroupPhaseTab = 0, PlayOffsTab = 1;

  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    // Has to be matched by the removal in OnDisable with the same object and method, or each new
    // enabling would add one more subscription.
    _tabsView->TabChangedEvent.Add(this, &TournamentBattlesCalendarPanel::OnTabChanged);
  }
  void OnDisable() override {
    ListeningWhileEnabled::OnDisable();
    _tabsView->TabChangedEvent.Remove(this, &TournamentBattlesCalendarPanel::OnTabChanged);
  }

  void OnTabChanged(int tab) { _selectedTab = tab; }

  // Gives 0 when the tournaments are not loaded or none of them is active.
  static std::int64_t ActiveTournament() {
    const auto tournaments = TournamentsDataProvider::Tournaments();
    const auto active = tournaments ? tournaments->GetActive(GameServices::GetCurrentTimestamp()) : nullptr;
    return active ? active->StaticId : 0;
  }

  void Refresh() {
    const auto tournaments = TournamentsDataProvider::Tournaments();
    const auto tournament = tournaments ? tournaments->GetById(_tournamentId->Value()) : nullptr;
    // If the tournament is not found, the label keeps the dates it had.
    if (tournament) {  // or else it is over, and the next one has replaced it
      _date->SetText(DateTexts::ShortDate(tournament->StartTimestamp) + " - " +
                     DateTexts::ShortDate(tournament->EndTimestamp));
    }
    const auto* logic = FindTournaments();
    // Without the logic the stage is taken as 0, so Setup opens the tab of the groups.
    _activeStage = logic == nullptr ? 0 : logic->GetCurrentStage(_tournamentId->Value());
  }

  void LoadAssets() {
    const auto tournament = TournamentsDataProvider::StaticTournament(_tournamentId->Value());
    if (!tournament) return;
    // A layout may lack either image, and an id of 0 means that there is nothing to load. In both
    // cases no loading is started.
    const auto load = [](const Ref<AssetImage>& image, std::uint64_t id) {
      if (image && id != 0) image->LoadAssetAsync(id);
    };
    load(_calendarBanner, tournament->CalenderBannerAssetId.Value());
    load(_calendarBg, tournament->CalendarBackgroundAssetId.Value());
  }

  NumberMultiSwitchProperty _activeStage;
  NumberMultiSwitchProperty _selectedTab;
  Ref<Label> _date;
  Ref<AssetImage> _calendarBanner;
  Ref<AssetImage> _calendarBg;
  Ref<TournamentIdProperty> _tournamentId;
  Ref<TabsViewConstant> _tabsView;
};

TYPE(TournamentBattlesCalendarPanel, GamePanel) {
  Field("_activeStage", &TournamentBattlesCalendarPanel::_activeStage);
  Field("_selectedTab", &TournamentBattlesCalendarPanel::_selectedTab);
  Field("_date", &TournamentBattlesCalendarPanel::_date);
  // The two images are optional to match the null check in LoadAssets. The other references are
  // used without a check, so a layout has to supply them.
  Field("_calendarBanner", &TournamentBattlesCalendarPanel::_calendarBanner).Optional();
  Field("_calendarBg", &TournamentBattlesCalendarPanel::_calendarBg).Optional();
  Field("_tournamentId", &TournamentBattlesCalendarPanel::_tournamentId);
  Field("_tabsView", &TournamentBattlesCalendarPanel::_tabsView);
}

}  // namespace Zemlo
