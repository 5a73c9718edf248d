/*
 * Announces the overtime of a battle in a popup with the captains, the total score and a countdown
 * to the end. OvertimeOpener turns the event into a panel config that holds the battle id. The
 * panel shows the battle at once if the battle log already has it in overtime; otherwise it shows
 * a loading state and requests it. Both ways end in OnLoaded, which fills the views and schedules
 * the closing. After that, changes of the battle log update the scores alone.
 */
#include "game/seasons/tournaments/battle/OvertimeStartedPanel.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/assets/views/ObjectLoader.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/EventData.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/flow/utils/TimedCall.h"
#include "game/home/battles/TeamColors.h"
#include "game/model/Live.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Setup.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The captains of both teams on the additional line, with a button that leads there.
class OvertimeStartedPanel : public RefreshedOn<ConfiguredPanel<OvertimeStartedPanelConfig>, BattleLog> {
 public:
  void RequestRefreshedData() override {
    // Once the battle is shown there is nothing to ask for again; until then this repeats the
    // request.
    if (_isLoading) RequestBattle();
  }

 protected:
  void OnSetup(const Config& config, int /*tabIndex*/) override {
    _battleId = config.BattleId;
    // Has to follow the assignment of _battleId, by which IsBattleLoaded finds the battle.
    SetLoading(!IsBattleLoaded());
    if (_isLoading) {
      RequestBattle();
    } else {
      OnLoaded();
    }
  }

  void OnDisable() override {
    RefreshedOn::OnDisable();
    // Otherwise the scheduled closing could still strike after the panel has been disabled.
    _closing.Cancel();
  }

 private:
  friend struct OvertimeStartedPanelType;

  // One side of the popup.
  struct Side {
    // The members are references, so a Side must not outlive what it is built from. OnLoaded
    // passes it as a temporary while its owners are still in scope.
    const BattleActionsBase::FighterList& Owners;
    // Further owners who aren't in the list; Show adds the second listed one to them.
    std::int32_t Others;
    const Ref<UserAvatar>& Avatar;
    const Ref<Label>& Name;
    const Ref<Label>& Additional;
  };

  std::shared_ptr<Battle> FindBattle() const { return GetOrDefault(Live().BattleLog, _battleId); }
  BattleActions* FindQueries() const {
    const auto battle = FindBattle();
    return battle ? battle->GetActions<BattleActions>() : nullptr;
  }

  // The line after the regular ones.
  static std::int32_t GetLineIndex() {
    const auto& setup = Live().Setup;
    return setup ? setup->LinesCount.Value() : 0;
  }

  bool IsBattleLoaded() const {
    // A battle in the log isn't enough. It may have been stored before the overtime, so the
    // additional line has to be in overtime as well.
    const BattleActions* queries = FindQueries();
    return queries != nullptr && queries->IsOvertime(GetLineIndex());
  }

  void RequestBattle() {
    // Success leads to OnLoaded and failure closes the panel. WhileAlive ties both callbacks to
    // the panel, which may be gone when the answer comes.
    GameServices::Game()->BattleActions->GetBattle(_battleId, /*addObserver=*/false, /*onlyForHomeBanner=*/false,
                                                   WhileAlive(this, [this] { OnLoaded(); }),
                                                   WhileAlive(this, [this] { ForceClose(); }));
  }

  void SetLoading(bool isLoading) {
    _isLoading = isLoading;
    _loading->SetState(isLoading);
  }

  void OnLoaded() {
    // An answer without the overtime leaves the panel in its loading state, so
    // RequestRefreshedData can ask again. Past this check, the battle and its queries are known to
    // exist and are used without further tests.
    if (!IsBattleLoaded()) return;
    SetLoading(false);
    const auto battle = FindBattle();
    BattleActions& queries = *FindQueries();
    const BattleTeams teams = queries.GetBattleTeams();
    _guildBanner1->Setup(*teams.Left.Banner);
    _guildBanner2->Setup(*teams.Right.Banner);
    _colors->Show(teams);
    const auto tournament = TournamentsDataProvider::StaticTournament(battle->EventId.Value());
    // Asset id 0 stands for a battle whose tournament isn't found.
    _assetImage->LoadAssetAsync(tournament ? tournament->OvertimePopupBackgroundAssetId.Value() : 0);

    const auto owners = queries.GetLineOwners(GetLineIndex());
    Show({owners.Team1, owners.AddTeam1, _userAvatar1, _heroName1, _addTeam1});
    Show({owners.Team2, owners.AddTeam2, _userAvatar2, _heroName2, _addTeam2});
    // The countdown and the closing share one end, so the popup goes when the timer runs out.
    const std::int64_t end = queries.GetEndTimestamp();
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
    _closing.Schedule(end, WhileAlive(this, [this] { ForceClose(); }));
    SetupTotalScore();
  }

  static void Show(const Side& side) {
    // The first owner is taken as the captain. An empty list or a null entry gives user id 0 and
    // an empty name.
    const auto captain = side.Owners.empty() ? nullptr : side.Owners.front();
    const bool hasSecond = side.Owners.size() > 1 && side.Owners[1];
    // With Others = 2 and a second owner in the list, the label reads "+3". With neither it stays
    // empty instead of showing "+0".
    const std::int32_t additional = side.Others + (hasSecond ? 1 : 0);
    side.Avatar->Setup(UserAvatarConfig(captain ? captain->GetId() : 0, /*showLevel=*/false, /*showOnline=*/true,
                                        /*showCountryFlag=*/true, /*checkDivisionLevelCap=*/false));
    side.Name->SetText(captain ? captain->Name() : "");
    side.Additional->SetText(additional > 0 ? "+" + std::to_string(additional) : "");
  }

  void SetupTotalScore() {
    BattleActions* queries = FindQueries();
    // The battle may have left the log since it was loaded, in which case a default score is
    // shown.
    const auto score = queries == nullptr ? BattleActionsBase::Score() : queries->GetResult();
    _score1->SetText(std::to_string(score.Team1));
    _score2->SetText(std::to_string(score.Team2));
  }
  void Refresh() override {
    // Banners, captains and the timer stay as OnLoaded has set them.
    EventThrottler::OncePerFrame<BattleLog>([this] { SetupTotalScore(); }, this);
  }

  void EnterBattle() {
    const auto battle = FindBattle();
    Close();
    // Leads to the overtime line, whose index is the same one that IsBattleLoaded checks.
    GameServices::BattleLogic()->OpenBattlePanel(battle, GetLineIndex());
  }

  Ref<AssetImage> _assetImage;
  Ref<Label> _score1, _score2;
  Ref<Label> _heroName1, _heroName2;
  Ref<Label> _addTeam1, _addTeam2;
  Ref<Abstracts::GuildBanner> _guildBanner1, _guildBanner2;
  Ref<TeamColors> _colors;
  Ref<UserAvatar> _userAvatar1, _userAvatar2;
  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _loading;

  std::int64_t _battleId = 0;
  // True from OnSetup until OnLoaded finds the battle in overtime. It decides whether
  // RequestRefreshedData sends anything.
  bool _isLoading = false;
  TimedCall _closing;
};

TYPE(OvertimeStartedPanel, GamePanel) {
  // None of these is optional, because the panel uses them without a null check.
  Field("_assetImage", &OvertimeStartedPanel::_assetImage);
  Field("_score1", &OvertimeStartedPanel::_score1);
  Field("_score2", &OvertimeStartedPanel::_score2);
  Field("_heroName1", &OvertimeStartedPanel::_heroName1);
  Field("_heroName2", &OvertimeStartedPanel::_heroName2);
  Field("_addTeam1", &OvertimeStartedPanel::_addTeam1);
  Field("_addTeam2", &OvertimeStartedPanel::_addTeam2);
  Field("_guildBanner1", &OvertimeStartedPanel::_guildBanner1);
  Field("_guildBanner2", &OvertimeStartedPanel::_guildBanner2);
  Field("_colors", &OvertimeStartedPanel::_colors);
  Field("_userAvatar1", &OvertimeStartedPanel::_userAvatar1);
  Field("_userAvatar2", &OvertimeStartedPanel::_userAvatar2);
  Field("_timer", &OvertimeStartedPanel::_timer);
  Field("_loading", &OvertimeStartedPanel::_loading);
  Handler("EnterBattle", &OvertimeStartedPanel::EnterBattle);
}

// Opens the popup when the player's battle goes into overtime.
class OvertimeOpener : public Component, public IEventListener<TournamentOvertimeStartedEventData> {
 public:
  void OnEvent(TournamentOvertimeStartedEventData& event) override {
    // The event is dropped during a tutorial, not kept for later.
    if (IsAnyTutorialActive()) return;
    PanelsManager::Show(TournamentsPanelType::OvertimeStarted,
                        std::make_shared<OvertimeStartedPanelConfig>(event.BattleId));
  }

 protected:
  // Subscribed from Awake to OnDestroy. The two calls must stay a pair, since the subscription is
  // made with this object's pointer.
  void Awake() override { GameServices::Subscribe<TournamentOvertimeStartedEventData>(this); }
  void OnDestroy() override { GameServices::Unsubscribe<TournamentOvertimeStartedEventData>(this); }
};
TYPE(OvertimeOpener, Component) {}

// A view of the overtime that comes as a bundle.
class OvertimeStartedBundle : public Component {};
TYPE(OvertimeStartedBundle, Component) {}

class OvertimeStartedBundleLoader : public BundleLoader<StaticTournament, OvertimeStartedBundle> {
 protected:
  std::uint64_t GetFileId(const StaticTournament& tournament) const override {
    // The same asset id that the panel loads as its background image.
    return tournament.OvertimePopupBackgroundAssetId.Value();
  }
  // The bundle takes nothing from the tournament.
  void SetupBundle(const std::shared_ptr<StaticTournament>&, OvertimeStartedBundle&) override {}
};
TYPE(OvertimeStartedBundleLoader, ObjectLoader) {}

}  // namespace Zemlo
