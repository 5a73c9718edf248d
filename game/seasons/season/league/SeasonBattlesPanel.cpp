/*
 * Runs the league screen, where _showingDay ties the parts together: it decides which day of the
 * calendar is marked and which battles are listed. Enabling the panel requests the league and
 * draws what is already known, and a LeaguePreview event draws it again. On the first visit to the
 * calendar, a sequence looks for the slot of the showing day, selects it and scrolls to it. A tap
 * on a day goes through the same SetShowingDay, but without scrolling.
 */
#include "engine/controls/ScrollView.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/layout/Positioning.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/league/Season.h"
#include "game/seasons/season/SeasonData.h"
#include "game/seasons/season/league/LeagueSlots.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// The league of the player's guild: its table, and a calendar with the battles of each day.
class SeasonBattlesPanel : public ListeningTo<GamePanel, LeaguePreview, Season, StaticSeasons> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    // A panel that is set up again keeps the tab it had.
    if (!IsSetUpAgain()) OnClickTab(tabIndex);
  }
  void RequestRefreshedData() override { GameServices::Game()->SeasonActions->GetLeague(); }

  void OnEvent(LeaguePreview&) override;
  void OnEvent(Season&) override;
  void OnEvent(StaticSeasons&) override { UpdateSeasonData(); }

 private:
  friend struct SeasonBattlesPanelType;
  static constexpr int CalendarTab = 1;

  void OnEnable() override;

  static LeaguePreview* League();
  void SetupLeague();
  void RefreshBattles();
  void RefreshRanking();
  void UpdateSeasonData();

  void OnClickTab(int index);
  void ShowToday();
  Sequence SelectShowingDay();
  void SetShowingDay(SeasonDayInfoSlot& slot, bool centerDay);

  Ref<TextSetter> _name;
  Ref<TextSetter> _no;
  Ref<AssetImage> _background;
  Ref<GenericTimerBehaviour> _timer;
  Ref<ScrolledSlots> _slots;
  Ref<ScrolledSlots> _days;
  Ref<ScrollView> _daysScroll;
  Ref<ScrolledSlots> _ranking;
  std::vector<Ref<MultiSwitch>> _tabs;
  std::vector<Ref<MultiSwitch>> _bottomButtons;

  Day _showingDay{};
  int _tab = 0;
  bool _firstEnter = true;  // the calendar has not been opened since the panel was shown or the season began
  std::int32_t _seasonNo = 0;
};

TYPE(SeasonBattlesPanel, GamePanel) {
  Field("_name", &SeasonBattlesPanel::_name);
  Field("_no", &SeasonBattlesPanel::_no);
  Field("_background", &SeasonBattlesPanel::_background);
  Field("_timer", &SeasonBattlesPanel::_timer);
  Field("_slots", &SeasonBattlesPanel::_slots).ListOf<ScheduledBattleSlot>();
  Field("_days", &SeasonBattlesPanel::_days).ListOf<SeasonDayInfoSlot>();
  Field("_daysScroll", &SeasonBattlesPanel::_daysScroll);
  Field("_ranking", &SeasonBattlesPanel::_ranking).ListOf<SeasonRankingSlot>();
  Field("_tabs", &SeasonBattlesPanel::_tabs);
  Field("_bottomButtons", &SeasonBattlesPanel::_bottomButtons);
  Handler("OnClickTab", &SeasonBattlesPanel::OnClickTab);
}

LeaguePreview* SeasonBattlesPanel::League() {
  // The pointer is borrowed from the live model, so fetch it anew in each method and do not store
  // it. It is null until a league is known.
  return Live().LeaguePreview.get();
}

void SeasonBattlesPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  RequestRefreshedData();
  if (std::exchange(_seasonNo, CurrentSeasonNo()) != _seasonNo || !IsSetUpAgain()) ShowToday();
  SetupLeague();
  UpdateSeasonData();
}

// A new season has a league of its own.
void SeasonBattlesPanel::OnEvent(Season&) {
  // Runs on each event, as the season's data may change under the same number. The steps after the
  // comparison are for a new number only.
  UpdateSeasonData();
  const std::int32_t previous = std::exchange(_seasonNo, CurrentSeasonNo());
  if (previous == _seasonNo) return;
  ShowToday();
  RequestRefreshedData();
}

void SeasonBattlesPanel::OnEvent(LeaguePreview&) {
  SetupLeague();
  // The calendar may have been opened before its days were known. _firstEnter is then still true,
  // and the search is started again now that there are slots.
  if (_tab == CalendarTab && _firstEnter) StartSequence(SelectShowingDay());
}

void SeasonBattlesPanel::SetupLeague() {
  // Must come first: it may move _showingDay to the first day of the league, and the days below
  // are marked by comparing with it.
  RefreshBattles();
  LeaguePreview* league = League();
  const auto days = league == nullptr ? std::vector<Day>() : league->GetAllDays();
  const std::int64_t myGuild = MyGuildId();
  _days->RebuildSlots<SeasonDayInfoSlot>(days, [&](SeasonDayInfoSlot& slot, const auto& day) {
    // `league` needs no test here, because without a league there are no days and this callback
    // does not run.
    slot.Setup(day, myGuild > 0 ? league->GetMyBattle(day, myGuild) : nullptr,
               WhileAlive(&slot, [this, &slot] { SetShowingDay(slot, false); }));
    slot.MarkSelected(day == _showingDay);
  });
  RefreshRanking();
}

void SeasonBattlesPanel::RefreshBattles() {
  LeaguePreview* league = League();
  const auto days = league == nullptr ? std::vector<Day>() : league->GetAllDays();
  // Before the league starts, its first day is shown. If the days run from the 10th to the 16th
  // and today is the 8th, the 10th is taken. This relies on the earliest day being at the front.
  if (!days.empty() && _showingDay < days.front()) _showingDay = days.front();
  const auto battles = league == nullptr ? std::vector<LeaguePreview::Battle>() : league->GetBattles(_showingDay);
  _slots->RebuildSlots<ScheduledBattleSlot>(
      battles, [](ScheduledBattleSlot& slot, const auto& battle) { slot.Setup(battle, MyGuildId()); });
}

void SeasonBattlesPanel::RefreshRanking() {
  const auto& ranking = Live().LeagueRanking;
  const auto rows = ranking ? ranking->Positions() : LeagueRanking::Rows();
  const std::int64_t myGuild = MyGuildId();
  // Each row calls this when its reward is opened, and the rows with another place then close
  // theirs.
  const auto closeOthers = [this](std::int32_t place) {
    _ranking->ExecuteOnEach<SeasonRankingSlot>([&](SeasonRankingSlot& slot) { slot.DisableRewardsTooltip(place); });
  };
  _ranking->RebuildSlots<SeasonRankingSlot>(rows, [&](SeasonRankingSlot& slot, const auto& row) {
    const std::int64_t guild = row ? row->GuildId : 0;
    // The test for an id above 0 keeps a row without data, whose id is 0, from being marked as the
    // player's own when MyGuildId is 0 as well.
    slot.Setup(FindGuild(guild), guild > 0 && guild == myGuild, row, WhileAlive(this, closeOthers));
  });
}

void SeasonBattlesPanel::UpdateSeasonData() {
  if (!Live().Season) return;
  const auto season = FindSeason(CurrentSeasonNo());
  _no->SetText(CurrentSeasonNo());
  ShowSeasonName(*_name, season.get());
  // While the static season is unknown the old background stays. A StaticSeasons event calls this
  // method again.
  if (season) _background->LoadAssetAsync(season->Background ? season->Background->MainBackground : 0);
  const std::int64_t end = Live().Season->EndTimestamp.Value();
  if (GameServices::GetCurrentTimestamp() < end) {
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
  } else {
    _timer->StopAndHideTimer();
  }
}

void SeasonBattlesPanel::OnClickTab(int index) {
  _tab = index;
  // The list holds copies of the two vectors, but the copied references still lead to the same
  // switches. With index 1, the second switch of each gets 1 and the others 0.
  for (const auto& switches : {_tabs, _bottomButtons}) {
    for (std::size_t tab = 0; tab < switches.size(); ++tab) {
      SetStateSafe(switches[tab], static_cast<int>(tab) == index);
    }
  }
  if (index == CalendarTab && _firstEnter) StartSequence(SelectShowingDay());
}

// Changes the state without drawing. OnEnable calls SetupLeague right after it, while a new season
// is drawn when its league arrives. The day is cut from local time, so it changes at the player's
// midnight.
void SeasonBattlesPanel::ShowToday() {
  _firstEnter = true;
  _showingDay = std::chrono::floor<std::chrono::days>(ToLocalTime(GameServices::GetCurrentTimestamp()));
}

Sequence SeasonBattlesPanel::SelectShowingDay() {
  // The search runs a frame later and reads _firstEnter only then. If two sequences were started
  // in the same frame, the first to find the day clears the flag and the second does nothing.
  co_await WaitForFrames(1);
  _days->ExecuteOnEach<SeasonDayInfoSlot>([&](SeasonDayInfoSlot& slot) {
    // If no slot has the day, _firstEnter stays true and the next league event tries again.
    // SetShowingDay rebuilds the battles but not the days, so it can be called while the days are
    // being walked through.
    if (slot.Date() != _showingDay || !_firstEnter) return;
    SetShowingDay(slot, true);
    _firstEnter = false;
  });
}

void SeasonBattlesPanel::SetShowingDay(SeasonDayInfoSlot& slot, bool centerDay) {
  _days->ExecuteOnEach<SeasonDayInfoSlot>([&](SeasonDayInfoSlot& other) { other.MarkSelected(&other == &slot); });
  // A slot without a day leaves the showing day as it was. This has to precede RefreshBattles,
  // which lists the battles of _showingDay.
  _showingDay = slot.Date().value_or(_showingDay);
  if (centerDay) Positioning::ScrollToCenterTarget(_daysScroll.Get(), &slot.Host(), ScrollAxis::Horizontal);
  RefreshBattles();
}

}  // namespace Zemlo
