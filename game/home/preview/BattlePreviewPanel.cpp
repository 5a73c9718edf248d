/*
 * Brings together the data of a battle and the view of its location, which arrive independently
 * and in either order. OnSetup resets the state for a battle, shows what is known and requests the
 * rest. The answers go through OnBattleLoaded and SetupLocation, and both end in OnElementLoaded,
 * which lifts the loading state once the two are there. Later changes of the battle log refresh
 * the view, with the battle's own updates collected in between. Battles in which the player takes
 * no part are observed, and disabling, destroying or switching the panel removes the observer.
 */
#include "game/home/preview/BattlePreviewPanel.h"

#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/home/preview/BattlePreviewHeader.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/panels/BattlePanels.h"

namespace Zemlo {

TYPE(BattlePreviewPanel, GamePanel) {
  Field("_battleId", &BattlePreviewPanel::_battleId).Optional();
  Field("_loader", &BattlePreviewPanel::_loader);
  Field("_header", &BattlePreviewPanel::_header);
  Field("_isPreviewSwitch", &BattlePreviewPanel::_isPreviewSwitch);
  Field("_info", &BattlePreviewPanel::_info);
  Field("_championAndTankContainer", &BattlePreviewPanel::_championAndTankContainer);
  Field("_loading", &BattlePreviewPanel::_loading);
}

bool BattlePreviewPanel::IsBattleLoaded() const {
  const auto& battles = Live().BattleLog;
  return battles && battles->IsBattleLoaded(_battle);
}

void BattlePreviewPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // Read before SetLoading below overwrites the flag: a panel set up again keeps its place only if
  // it had finished loading.
  _keepsPlace = IsSetUpAgain() && !_isLoading;
  // Has to run while _battle and _isWatched still describe the former battle, as StopObserving
  // reads both.
  if (_battle != config.BattleId) StopObserving();
  _battle = config.BattleId;
  _isWatched = !BattlePanels::TakesPart(_battle);
  if (_battleId) _battleId->SetValue(_battle);
  _isPreviewSwitch->SetState(_isWatched);
  // The collected updates may belong to the former battle.
  _dataUpdates.clear();
  // A panel that keeps its place and has its data skips the loading state, so its content does not
  // vanish for a moment.
  SetLoading(!_keepsPlace || !IsBattleLoaded());
  Refresh();
  if (IsBattleLoaded()) {
    OnBattleLoaded(_battle);
  } else {
    // The location may be known before the battle's details, so its view starts loading without
    // waiting for the answer.
    LoadLocation();
  }
  RequestBattle();
}

void BattlePreviewPanel::RequestBattle() {
  if (_battle <= 0) return;
  const bool isObserved = std::ranges::count(GameServices::LocalData()->ObservedBattles, _battle) > 0;
  // Loaded data is enough for an own battle. A watched one also has to be in the list of observed
  // battles, or the request is sent to get it observed.
  if (IsBattleLoaded() && (!_isWatched || isObserved)) return;
  // The id is captured because the panel may have moved on to another battle when the answer
  // comes. WhileAlive covers a panel that is gone by then.
  GameServices::Game()->BattleActions->GetBattle(_battle, _isWatched, false,
                                                 WhileAlive(this, [this, id = _battle] { OnBattleLoaded(id); }),
                                                 WhileAlive(this, [this, id = _battle] { OnBattleRefused(id); }));
}

void BattlePreviewPanel::OnBattleLoaded(std::int64_t battleId) {
  if (battleId != _battle) return;  // the panel shows another battle by now
  LoadLocation();
  GameServices::Game()->BattleActions->ListenToBattleAllLines(_battle);
  OnElementLoaded();
}

// The server has said why.
void BattlePreviewPanel::OnBattleRefused(std::int64_t battleId) {
  // A refusal closes the panel only if there is nothing to show. With loaded data it stays open.
  if (battleId == _battle && !IsBattleLoaded()) ForceClose();
}

void BattlePreviewPanel::LoadLocation() {
  const std::uint64_t location = GameServices::BattleLogic()->GetBattleLocationPreview(_battle);
  // No location is known yet. OnBattleLoaded tries again when the data is there.
  if (location == 0) return;
  // The same location keeps its view, which is only set up anew for the current battle.
  if (_battleLocationPreview && _battleLocationPreviewId == location) {
    SetupLocation(*_battleLocationPreview);
    return;
  }
  // The info may be a child of the old location view, which the loader removes. It is moved out
  // first so that it is not destroyed with it.
  MoveInfo(*_championAndTankContainer);
  _battleLocationPreviewId = location;
  _loader->Load(location, WhileAlive(this, [this](BattleLocationPreview& view) { SetupLocation(view); }));
}

void BattlePreviewPanel::SetupLocation(BattleLocationPreview& location) {
  _battleLocationPreview = &location;
  location.Setup(_battle);
  MoveInfo(*location.ChampionAndTankContainer());
  Refresh();
  OnElementLoaded();
}

void BattlePreviewPanel::MoveInfo(SceneObject& parent) {
  SceneObject& info = _info->Host();
  if (info.Parent() != &parent) info.SetParent(&parent);
  // A new parent can change the local values, so they are reset to fit the container.
  info.Rect().SetLocalPosition({});
  info.Rect().SetScale(1);
  info.Rect().SetRotation(0);
}

void BattlePreviewPanel::Refresh() {
  const auto battle = FindBattle(_battle);
  RefreshLines(battle);
  RefreshInfo(battle);
}

void BattlePreviewPanel::RefreshLines(const std::shared_ptr<Battle>& battle) {
  if (_battleLocationPreview) {
    _battleLocationPreview->RefreshSlots(IsBattleLoaded() && !_keepsPlace, _dataUpdates);
    // Updates are dropped only after a view has received them. Until the location is there they
    // keep collecting.
    _dataUpdates.clear();
  }
  _header->Setup(battle);  // first, because its views show the battle as soon as they are enabled
  ChangeActive(&_header->Host(), battle != nullptr);
}

void BattlePreviewPanel::RefreshInfo(const std::shared_ptr<Battle>& battle) {
  BattleActionsBase* queries = QueriesOf(battle);
  const bool isMine = queries != nullptr && queries->IsMyBattle();
  // The info is for own battles only, and the location view is told so that it can follow.
  ChangeActive(&_info->Host(), isMine);
  if (_battleLocationPreview) _battleLocationPreview->NotifyInfoVisible(isMine);
  if (isMine) _info->Setup(battle);
}

bool BattlePreviewPanel::OnElementLoaded() {
  // Called after each part arrives, so whichever comes last ends the loading. Further calls change
  // nothing.
  if (_isLoading && _battleLocationPreview && IsBattleLoaded()) SetLoading(false);
  return !_isLoading;
}

void BattlePreviewPanel::SetLoading(bool isLoading) {
  _isLoading = isLoading;
  _loading->SetState(isLoading);
}

void BattlePreviewPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Updates from before the panel was disabled are outdated, and Refresh reads the current battle
  // anyway.
  _dataUpdates.clear();
  Refresh();
}

// Also runs when the panel is closed by force.
void BattlePreviewPanel::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  StopObserving();
}

void BattlePreviewPanel::OnDestroy() {
  StopObserving();  // a panel that is closed during its setup is never enabled
  ConfiguredPanel::OnDestroy();
}

void BattlePreviewPanel::StopObserving() {
  // Own battles have no observer to remove. The flag starts as false, so a panel that was never
  // set up sends nothing either.
  Gameplay* game = _isWatched ? GameServices::Game() : nullptr;
  if (game != nullptr) game->BattleActions->DeleteBattleObserver(_battle);
}

void BattlePreviewPanel::OnEvent(BattleLog&) {
  EventThrottler::OncePerFrame<BattleLog>([this] { Refresh(); }, this);
}

void BattlePreviewPanel::OnEvent(BattleActionEventData& event) {
  // Only collected here. The next Refresh hands them to the lines.
  if (event.Data && event.Data->BattleId == _battle) _dataUpdates.push_back(event.Data);
}

bool BattlePreviewPanel::ShouldPlayMusic() const {
  BattleActionsBase* queries = QueriesOf(FindBattle(_battle));
  // Music also plays before the battle starts, and stops counting as wanted at its end.
  return queries != nullptr && GameServices::GetCurrentTimestamp() < queries->GetEndTimestamp();
}

// Also repeats a request that was lost with the connection.
void BattlePreviewPanel::RequestRefreshedData() {
  // An own battle that is fully shown needs no request. A watched one is requested each time,
  // which asks for its observer again.
  if (!_isWatched && !_isLoading && IsBattleLoaded()) return;
  const auto onLoaded = [this, id = _battle] {
    // An answer matters here only while the panel still waits. Otherwise the lines are refreshed
    // through the battle log.
    if (_isLoading) OnBattleLoaded(id);
  };
  GameServices::Game()->BattleActions->GetBattle(_battle, _isWatched, false, WhileAlive(this, onLoaded),
                                                 WhileAlive(this, [this, id = _battle] { OnBattleRefused(id); }));
}

// The preview of an own battle is a screen with the bottom menu, that of another battle a popup.

namespace {

bool IsOwnBattle(const PanelConfig& config) {
  const auto* preview = dynamic_cast<const BattlePreviewPanelConfig*>(&config);
  // Decided from the config alone, so it needs no panel instance. A config of another type counts
  // as not own.
  return preview != nullptr && BattlePanels::TakesPart(preview->BattleId);
}

}  // namespace

class BattlePreviewIsFullScreenCondition : public IsFullScreenCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override { return IsOwnBattle(config); }
};

TYPE(BattlePreviewIsFullScreenCondition, Component) {}

class BattlePreviewShowBottomMenuCondition : public ShowBottomMenuCondition {
 public:
  bool GetCondition(const PanelConfig& config) const override { return IsOwnBattle(config); }
};

TYPE(BattlePreviewShowBottomMenuCondition, ShowBottomMenuCondition) {}

}  // namespace Zemlo
