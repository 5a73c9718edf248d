/*
 * Runs the screen with the global rankings of players and guilds, including the podium, the list
 * and the choice of region and sorting. GlobalRankingPanel activates one tab, whose Setup resets
 * its choices and calls Load. Load draws the data at hand, sends the request and draws again when
 * the answer arrives. Refresh takes its data from RankingsDataProvider and not from the answer, so
 * it can run at any time; the derived tabs extend it to fill their podium and list.
 */
#include "engine/controls/Dropdown.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/Actions.h"
#include "game/model/Root.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/net/Request.h"
#include "game/seasons/rankings/PlayerLabels.h"
#include "game/seasons/rankings/global/GlobalRankingSlots.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

// The global rankings of players and guilds.

namespace Zemlo {

struct GetGuildsRankingMessage : Messages::Request<"guild/getguildrankings"> {};
struct GetPlayersRankingMessage : Messages::Request<"player/getplayerrankings", Messages::Text<"ranking_kind">> {
  using Request::Request;
};

// A place on the podium.
class TopPlayer : public Component {
 public:
  void Setup(const std::shared_ptr<PlayersRankingScore>& player) {
    const std::int64_t id = player ? player->Id : 0;
    // A missing player has id 0, and the avatar then gets no config at all.
    _avatar->Setup(id == 0 ? std::nullopt : std::optional(UserAvatarConfig(id, true, /*showOnline=*/false)));
    ShowNameAndCountry(id, _name, _countryFlag);
    // Depends on the entry alone, not on whether the player's name is known.
    _loadedSwitch->SetState(player != nullptr);
  }

 private:
  friend struct TopPlayerType;

  Ref<Label> _name;
  Ref<UserAvatar> _avatar;
  Ref<Image> _countryFlag;
  Ref<MultiSwitch> _loadedSwitch;
};

TYPE(TopPlayer, Component) {
  Field("_name", &TopPlayer::_name);
  Field("_avatar", &TopPlayer::_avatar);
  Field("_countryFlag", &TopPlayer::_countryFlag).Optional();
  Field("_loadedSwitch", &TopPlayer::_loadedSwitch);
}

class TopGuild : public Component {
 public:
  void Setup(const std::shared_ptr<GuildsRankingScore>& entry) {
    // Kept for Show, which does nothing while it is 0, so an empty podium place cannot be opened.
    _guildId = entry ? entry->Id : 0;
    const auto guild = FindGuild(_guildId);
    _guildName->SetText(guild ? guild->Name.Value() : "");
    if (_guildBanner) _guildBanner->Setup(guild ? guild->Banner.get() : nullptr);
    _countryFlag->Setup(guild.get());
    // Follows the ranking entry and not the guild: an entry whose guild is not found has an empty
    // name but still counts as loaded.
    _loadedSwitch->SetState(entry != nullptr);
  }

  void Show() {
    if (_guildId == 0) return;
    // Without the optional component, joining counts as available.
    const bool canJoin = !_joiningAvailable || _joiningAvailable->IsAvailable();
    PanelsManager::Show(PanelType::GuildPreview,
                        std::make_shared<GuildPreviewPanelConfig>(_guildId, canJoin, /*showCap=*/true,
                                                                  /*showConfirmationPopup=*/true));
  }

 private:
  friend struct TopGuildType;

  Ref<Label> _guildName;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<GuildCountryFlag> _countryFlag;
  Ref<MultiSwitch> _loadedSwitch;
  Ref<IsJoiningToGuildAvailable> _joiningAvailable;

  std::int64_t _guildId = 0;
};

TYPE(TopGuild, Component) {
  Field("_guildName", &TopGuild::_guildName);
  Field("_guildBanner", &TopGuild::_guildBanner).Optional();
  Field("_countryFlag", &TopGuild::_countryFlag);
  Field("_loadedSwitch", &TopGuild::_loadedSwitch);
  Field("_joiningAvailable", &TopGuild::_joiningAvailable).Optional();
  Handler("Show", &TopGuild::Show);
}

// One tab of the screen, with a choice of region and sorting.
class GlobalRankingTab : public Component {
 public:
  void ChangeActive(bool isActive) {
    _isActive = isActive;
    _bottomButtonSwitch->SetState(isActive);
    _tabSwitch->SetState(isActive);
    // Only opening a tab loads it. Requests of a closed tab still run to their end, but their
    // answers no longer redraw it.
    if (isActive) Setup();
  }

  void Load() {
    // A counter and not a flag, because requests can overlap. After two quick changes of sorting
    // it is 2; the first answer leaves 1, so an empty list goes on showing Loading.
    ++_pendingRequests;
    // Reset before Refresh, so that an empty list shows Loading and not the failure of an earlier
    // request.
    _hasFailed = false;
    Refresh();
    AttachCallback(Request(), WhileAlive(this, [this](bool isSuccess) {
                     --_pendingRequests;
                     // Holds the outcome of the answer that arrived last, which need not belong to
                     // the request sent last.
                     _hasFailed = !isSuccess;
                     if (_isActive) Refresh();  // the tabs share the heading
                   }));
  }

 protected:
  virtual void Setup() = 0;
  virtual Promise<ServerAnswer> Request() const = 0;
  virtual void Refresh() {
    for (std::size_t type = 0; type < _bottomButtons.size(); ++type) {
      SetStateSafe(_bottomButtons[type], type == static_cast<std::size_t>(CurrentRanking));
    }
    const auto guilds = RankingsDataProvider::Guilds();
    // Only the title changes to RestOfTheWorld; CurrentRanking and the icon stay at Country. The
    // check reads the guilds' data in both tabs, so the players' title depends on it too.
    const bool isRestOfWorld = CurrentRanking == RankingRegion::Country && guilds && guilds->IsRestOfWorld();
    _title->SetState(isRestOfWorld ? RankingRegion::RestOfTheWorld : CurrentRanking);
    _regionIcon->SetState(CurrentRanking);
  }
  virtual void OnSortingChanged(int /*index*/) { Refresh(); }

  void OnRankingChanged(RankingRegion type) {
    CurrentRanking = type;
    // A change of region sends no request; it only picks another part of the data at hand.
    Refresh();
    Slots().ScrollToTop();
  }

  void OnEnable() override { _sortingDropdown->ValueChanged.Add(this, &GlobalRankingTab::OnSortingChanged); }
  // Mirrors OnEnable, so the handler is attached once however often the tab is enabled and
  // disabled.
  void OnDisable() override { _sortingDropdown->ValueChanged.Remove(this, &GlobalRankingTab::OnSortingChanged); }

  virtual GlobalRankingSlots& Slots() const = 0;

  // One option for each value of an enumeration: "T_FASTESTGROWING".
  template <class TSorting>
  void SetupSorting(std::initializer_list<TSorting> sortings, TSorting chosen) {
    std::vector<DropdownOption> options;
    for (const TSorting sorting : sortings) {
      std::string tag = "T_" + std::string(NameOf(sorting));
      // The parameter is an unsigned char because std::toupper is undefined for negative values
      // other than EOF.
      std::ranges::transform(tag, tag.begin(), [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
      options.push_back({ClientStringsExt::Translate(tag), nullptr});
    }
    _sortingDropdown->SetOptions(std::move(options));
    // The position in the dropdown and the value of the enumeration are treated as the same
    // number, here and in the OnSortingChanged overrides. The sortings must therefore be passed in
    // the order of their values, from 0 and without gaps.
    _sortingDropdown->SetValue(static_cast<int>(chosen));
  }
  void SetSortingEnabled(bool isEnabled) { _sortingSwitch->SetState(isEnabled); }
  // The switch itself stores the flag, so this is right only after SetSortingEnabled has run for
  // the current region.
  bool IsSortingEnabled() const { return _sortingSwitch->State() == 1; }

  void ShowListState() {
    ListState state = ListState::Rows;
    // Judges by the slots, so it has to run after they are filled; both Refresh overrides call it
    // last. Rows stay visible during a reload, and a pending request takes precedence over an
    // earlier failure.
    if (Slots().Count() == 0) {
      state = _pendingRequests > 0 ? ListState::Loading : _hasFailed ? ListState::Failed : ListState::Empty;
    }
    _rankingLoading->SetState(state);
  }

  RankingRegion CurrentRanking = RankingRegion::Global;

 private:
  friend struct GlobalRankingTabType;

  Ref<MultiSwitch> _bottomButtonSwitch;
  Ref<MultiSwitch> _tabSwitch;
  Ref<MultiSwitch> _title;                       // takes a RankingRegion
  Ref<MultiSwitch> _regionIcon;                  // takes a RankingRegion
  std::vector<Ref<MultiSwitch>> _bottomButtons;  // of the regions, by RankingRegion
  Ref<MultiSwitch> _sortingSwitch;
  Ref<Dropdown> _sortingDropdown;
  Ref<MultiSwitch> _rankingLoading;  // takes a ListState

  bool _isActive = false;
  int _pendingRequests = 0;
  bool _hasFailed = false;
};

TYPE(GlobalRankingTab, Component) {
  Field("_bottomButtonSwitch", &GlobalRankingTab::_bottomButtonSwitch);
  Field("_tabSwitch", &GlobalRankingTab::_tabSwitch);
  Field("_title", &GlobalRankingTab::_title);
  Field("_regionIcon", &GlobalRankingTab::_regionIcon);
  Field("_bottomButtons", &GlobalRankingTab::_bottomButtons);
  Field("_sortingSwitch", &GlobalRankingTab::_sortingSwitch);
  Field("_sortingDropdown", &GlobalRankingTab::_sortingDropdown);
  Field("_rankingLoading", &GlobalRankingTab::_rankingLoading);
  Handler("OnRankingChanged", &GlobalRankingTab::OnRankingChanged);
  Handler("Load", &GlobalRankingTab::Load);
}
static const SwitchStates globalRankingTabRankingLoading(typeid(GlobalRankingTab), "_rankingLoading",
                                                         StatesOf<ListState>());
static const SwitchStates globalRankingTabRegionIcon(typeid(GlobalRankingTab), "_regionIcon",
                                                     StatesOf<RankingRegion>());
static const SwitchStates globalRankingTabTitle(typeid(GlobalRankingTab), "_title", StatesOf<RankingRegion>());

class GlobalRankingPlayersTab : public GlobalRankingTab {
  friend struct GlobalRankingPlayersTabType;
  using Sorting = PlayersRankingSortingType;

  void Setup() override {
    // Has to be set before Load, since both Request and Refresh read it.
    _currentSorting = Sorting::Level;
    SetupSorting({Sorting::Level, Sorting::LinePoints, Sorting::CardPoints}, _currentSorting);
    SetSortingEnabled(true);
    CurrentRanking = RankingRegion::Global;
    Load();
  }

  Promise<ServerAnswer> Request() const override {
    // Names the current sorting, so each sorting of the players needs a request of its own.
    return SendRequest<GetPlayersRankingMessage>(PlayersRankings::KeyOf(_currentSorting));
  }

  void Refresh() override {
    GlobalRankingTab::Refresh();
    const auto rankings = RankingsDataProvider::Players();
    const auto ranking = rankings ? rankings->GetRanking(CurrentRanking, _currentSorting) : nullptr;
    int place = 0;
    for (const auto& top : {_playerTop1, _playerTop2, _playerTop3}) {
      // The podium takes entries 0, 1 and 2 of the ladder. Without a ranking each place gets null
      // and shows as not loaded.
      top->Setup(ranking ? GetOrDefault(ranking->Ladder, place++) : nullptr);
    }
    _rankingSlots->SetupSlots(ranking, _currentSorting);
    ShowListState();
  }

  void OnSortingChanged(int index) override {
    _currentSorting = static_cast<Sorting>(index);
    // Load first draws what is already known for the new sorting and then requests it.
    Load();
    Slots().ScrollToTop();
  }

  GlobalRankingSlots& Slots() const override { return *_rankingSlots; }

  Ref<TopPlayer> _playerTop1;
  Ref<TopPlayer> _playerTop2;
  Ref<TopPlayer> _playerTop3;
  Ref<PlayersRankingSlots> _rankingSlots;

  Sorting _currentSorting = Sorting::Level;
};

TYPE(GlobalRankingPlayersTab, GlobalRankingTab) {
  Field("_playerTop1", &GlobalRankingPlayersTab::_playerTop1);
  Field("_playerTop2", &GlobalRankingPlayersTab::_playerTop2);
  Field("_playerTop3", &GlobalRankingPlayersTab::_playerTop3);
  Field("_rankingSlots", &GlobalRankingPlayersTab::_rankingSlots);
}

// One answer of the server holds all rankings of guilds. Only the global ones can be sorted.
class GlobalRankingGuildsTab : public GlobalRankingTab {
  friend struct GlobalRankingGuildsTabType;
  using Sorting = GuildsRankingSortingType;

  void Setup() override {
    _currentSorting = Sorting::Power;
    SetupSorting({Sorting::Score, Sorting::Power, Sorting::FastestGrowing}, _currentSorting);
    // Sorting is not enabled here as in the players' tab, because Refresh does that by region.
    CurrentRanking = RankingRegion::Global;
    Load();
  }

  Promise<ServerAnswer> Request() const override { return SendRequest<GetGuildsRankingMessage>(); }

  void Refresh() override {
    GlobalRankingTab::Refresh();
    const auto rankings = RankingsDataProvider::Guilds();
    const auto ranking = rankings ? rankings->GetRanking(CurrentRanking, _currentSorting) : nullptr;
    const std::int32_t myPlace = rankings ? rankings->GetPlayerPlace(CurrentRanking, _currentSorting) : 0;
    // Must come before SetupSlots below, whose sorting argument depends on IsSortingEnabled.
    SetSortingEnabled(CurrentRanking == RankingRegion::Global);
    // RestOfTheWorld is meant only as a title for Country, so having it as the chosen region is
    // logged; drawing goes on regardless.
    if (CurrentRanking == RankingRegion::RestOfTheWorld) Services::Log()->Warning("Wrong RankingType");
    int place = 0;
    for (const auto& top : {_guildTop1, _guildTop2, _guildTop3}) {
      top->Setup(ranking ? ranking->Array::Get(place++) : nullptr);
    }
    // Outside the global region the rows are set up by Score, whatever was chosen before: with
    // Power chosen, Country passes Score and Global passes Power.
    _rankingSlots->SetupSlots(ranking, myPlace, IsSortingEnabled() ? _currentSorting : Sorting::Score);
    ShowListState();
  }

  void OnSortingChanged(int index) override {
    _currentSorting = static_cast<Sorting>(index);
    // A redraw is enough, because the last answer already covers every sorting.
    Refresh();
    Slots().ScrollToTop();
  }

  GlobalRankingSlots& Slots() const override { return *_rankingSlots; }

  Ref<TopGuild> _guildTop1;
  Ref<TopGuild> _guildTop2;
  Ref<TopGuild> _guildTop3;
  Ref<GuildsRankingSlots> _rankingSlots;

  Sorting _currentSorting = Sorting::Power;
};

TYPE(GlobalRankingGuildsTab, GlobalRankingTab) {
  Field("_guildTop1", &GlobalRankingGuildsTab::_guildTop1);
  Field("_guildTop2", &GlobalRankingGuildsTab::_guildTop2);
  Field("_guildTop3", &GlobalRankingGuildsTab::_guildTop3);
  Field("_rankingSlots", &GlobalRankingGuildsTab::_rankingSlots);
}

class GlobalRankingPanel : public GamePanel {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    // When the panel is set up again, the open tab is left alone, since OnClickTab would reset its
    // region and sorting.
    if (!IsSetUpAgain()) OnClickTab(tabIndex);
  }

  void OnClickTab(int index) {
    _openTab = index;
    // Visits all tabs, so the others are closed in the same pass. Clicking the open tab activates
    // it again, which resets its choices and reloads it.
    for (std::size_t tab = 0; tab < _tabs.size(); ++tab) _tabs[tab]->ChangeActive(std::cmp_equal(tab, index));
  }

  void RequestRefreshedData() override {
    // Calls Load and not ChangeActive, so the chosen region and sorting survive the refresh. An
    // index past the last tab does nothing.
    if (std::cmp_less(_openTab, _tabs.size())) _tabs[static_cast<std::size_t>(_openTab)]->Load();
  }

 private:
  friend struct GlobalRankingPanelType;

  std::vector<Ref<GlobalRankingTab>> _tabs;

  int _openTab = 0;
};

TYPE(GlobalRankingPanel, GamePanel) {
  Field("_tabs", &GlobalRankingPanel::_tabs);
  Handler("OnClickTab", &GlobalRankingPanel::OnClickTab);
}

// Shows the way to the global rankings only if the server allows it.
class RankingHomeButtonSwitch : public Component {
  friend struct RankingHomeButtonSwitchType;

  // The setting is read on each enable, so a change shows the next time the component is enabled.
  void OnEnable() override { _switch->SetState(IsSettingOn(&StaticGameSettings::RankingButtonEnabled)); }

  Ref<MultiSwitch> _switch;
};

TYPE(RankingHomeButtonSwitch, Component) {
  Field("_switch", &RankingHomeButtonSwitch::_switch);
}

}  // namespace Zemlo
