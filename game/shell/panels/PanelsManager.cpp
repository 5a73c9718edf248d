/*
 * Opens and closes the game's screens and popups, and moves between loading, blocking and first
 * screens as the game state changes. Static calls find the scene's manager; OpenPanel refuses
 * unknown panels and, while the game is closed, all but the blocking screen. Loading and blocking
 * screens stop the first screen sequence and clear the stack; a login starts that sequence. When
 * the first panel has loaded, waiting popups may follow. _closedScreen is set by a blocking screen
 * and reset only by the loading screen.
 */
#include "game/shell/panels/PanelsManager.h"

#include <ranges>

#include "engine/controls/PointerSystem.h"
#include "engine/controls/TextInput.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/InputOverlay.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/shell/appearance/AppearanceArbiter.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/contracts/configs/GameUpdateRequiredPanelConfig.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/contracts/configs/HomePopupConfig.h"
#include "game/shell/contracts/services/IDeepLinks.h"
#include "game/shell/contracts/services/IResourcesCleaner.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Zemlo {

TYPE(PanelsManager, PanelsManagerBase) {
  Field("_topMenu", &PanelsManager::_topMenu);
  Field("_bottomMenu", &PanelsManager::_bottomMenu);
  Field("_chatNotifier", &PanelsManager::_chatNotifier);
}

namespace {

// These screens appear when the server may be unable to send static data.
bool NeedsCurrentStaticData(const Halvik::PanelType& type) {
  // Takes an unsigned char because std::tolower is undefined for negative values. Ignoring case
  // lets a type that was made from a differently written name still match.
  const auto lower = [](unsigned char letter) { return std::tolower(letter); };
  const auto isIt = [&](PanelType other) { return std::ranges::equal(type.Name(), NameOf(other), {}, lower, lower); };
  return type && std::ranges::none_of(std::array{PanelType::Loading, PanelType::ServerMaintenance,
                                                 PanelType::GameUpdateRequired, PanelType::BanPanel},
                                      isIt);
}

void CleanResources(bool force) {
  if (auto* cleaner = FindService<IResourcesCleaner>()) cleaner->Clean(nullptr, force, force);
}

}  // namespace

// --- Static access

PanelsManager* PanelsManager::Instance() {
  // Null until Awake has registered the manager, and also if the services were not initialized
  // then.
  return FindService<PanelsManager>();
}

bool PanelsManager::Show(const Halvik::PanelType& type, PanelConfigPtr config, std::optional<int> priority) {
  PanelsManager* manager = Instance();
  return manager != nullptr && manager->ShowPanel(manager->OverridePanelType(type), std::move(config), 0, priority);
}

bool PanelsManager::Show(const Halvik::PanelType& type, int tabIndex, std::optional<int> priority) {
  PanelsManager* manager = Instance();
  return manager != nullptr && manager->ShowPanel(manager->OverridePanelType(type), nullptr, tabIndex, priority);
}

Promise<PanelEnd> PanelsManager::Open(const Halvik::PanelType& type, PanelConfigPtr config,
                                      std::optional<int> priority) {
  PanelsManager* manager = Instance();
  std::optional<Promise<PanelEnd>> over;
  if (manager != nullptr) over = manager->OpenPanel(manager->OverridePanelType(type), std::move(config), 0, priority);
  // A missing manager and a refused panel both give a promise that is already resolved, so the
  // caller can wait for it in either case.
  return over.value_or(Promise<PanelEnd>::Resolved(PanelEnd::NotShown));
}

bool PanelsManager::EnqueuePopup(const Halvik::PanelType& type, PanelConfigPtr config, int priority) {
  // Differs from a plain Show only in that a priority is always passed on.
  return Show(type, std::move(config), priority);
}

bool PanelsManager::EnqueueHomePopup(const Halvik::PanelType& type, const std::shared_ptr<HomePopupConfig>& config) {
  // Written into the caller's config, which must not be null. NeedsFirstPanel reads the flag back.
  config->NeedsHomeScreen = true;
  return EnqueuePopup(type, config);
}

void PanelsManager::ShowOrReplace(const Halvik::PanelType& type, PanelConfigPtr config) {
  const auto shown = ScreenAndPopups();
  if (shown.empty() || shown.front() != type) {
    Show(type, std::move(config));
    return;
  }
  // Element 0 is the screen and element 1 its lowest popup. Closing that one also takes the popups
  // above it.
  if (shown.size() > 1) Close(shown[1]);
  // The manager needs no test here, because without one the list above would have been empty.
  Instance()->ReplaceConfig(type, std::move(config));
}

std::vector<Halvik::PanelType> PanelsManager::ScreenAndPopups() {
  const PanelsManager* panels = Instance();
  if (panels == nullptr) return {};
  std::vector<Halvik::PanelType> stack = panels->BackStack();
  const auto isScreen = [&](const Halvik::PanelType& type) {
    const GamePanelBase* panel = panels->FindCurrentPanel(type);
    return panel != nullptr && panel->Settings().IsFullScreen();
  };
  const auto screen = std::ranges::find_if(stack | std::views::reverse, isScreen);
  // The base of a reverse iterator lies one past its element, hence the step back. From first
  // panel, Battle and a popup, the search finds Battle, its base is the popup, and erasing up to
  // Battle leaves Battle and the popup. Without any screen the result is empty.
  stack.erase(stack.begin(), screen == stack.rend() ? stack.end() : std::prev(screen.base()));
  return stack;
}

void PanelsManager::Close(const Halvik::PanelType& type) {
  if (PanelsManager* manager = Instance()) manager->ClosePanel(manager->OverridePanelType(type), true);
}

bool PanelsManager::IsPanelShowed(const Halvik::PanelType& type) {
  return FindActivePanel(type) != nullptr;
}

// Stricter than IsPanelShowed: the parents of the panel's object must be active too.
bool PanelsManager::IsPanelVisible(const Halvik::PanelType& type) {
  const GamePanelBase* panel = FindActivePanel(type);
  return panel != nullptr && panel->Host().IsActiveInHierarchy();
}

GamePanelBase* PanelsManager::FindActivePanel(const Halvik::PanelType& type) {
  const PanelsManager* manager = Instance();
  GamePanelBase* panel = manager == nullptr ? nullptr : manager->FindCurrentPanel(type);
  // An instance may exist without being shown, such as a preloaded one, so finding it is not
  // enough.
  return panel != nullptr && panel->Host().IsActive() ? panel : nullptr;
}

// --- The stack

// The subscriptions and the registrations end with the component.
void PanelsManager::Awake() {
  PanelsManagerBase::Awake();
  _hud = HudParts(_topMenu.Get(), _bottomMenu.Get(), _chatNotifier.Get());
  PanelOpenedEvent().Subscribe(this, &PanelsManager::OnPanelOpened);
  // Without services the manager still has its HUD and its own panel events, but receives no game
  // events and is not registered for Instance to find.
  if (!Services::Initialized()) return;
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<RefreshDataEventData>(this);
  GameServices::Subscribe<ErrorEventData>(this);
  Services::Core()->AddSceneService<PanelsManager>(this);
  Services::Core()->AddSceneService<IPanelsManager>(this);
}

bool PanelsManager::IsAvailable(const Halvik::PanelType& type) const {
  // An existing instance is enough, even if no template has its name.
  return FindCurrentPanel(type) != nullptr || Templates::Find(type.Name()) != nullptr;
}

std::optional<Promise<PanelEnd>> PanelsManager::OpenPanel(const Halvik::PanelType& type, PanelConfigPtr config,
                                                          int tabIndex, std::optional<int> priority) {
  if (!IsAvailable(type)) {
    Log().Error(Format("there is no panel \"{0}\"", type.Name()));
    return std::nullopt;
  }
  // The blocking screen itself must pass, since ShowBlockingScreen sets _closedScreen before
  // showing it.
  if (_closedScreen && type != *_closedScreen) {
    Log().Info(Format("the game is closed, not showing {0}", type.Name()));
    return std::nullopt;
  }
  // Has to happen before the config is moved away below. The callback then holds this pointer,
  // which keeps the config alive until the panel ends. A refused popup never runs its OnClose.
  const auto popup = std::dynamic_pointer_cast<const HomePopupConfig>(config);
  const auto over = PanelsManagerBase::OpenPanel(type, std::move(config), tabIndex, priority);
  if (over && popup && popup->OnClose) over->Then([popup] { popup->OnClose(); });
  return over;
}

void PanelsManager::Close(int amount) {
  Log().Info(Format("closing panels count: {0}", amount));
  for (; amount > 0; --amount) {
    // Read anew for each step, as every close changes the stack. With the first panel, Battle and
    // a popup open, an amount of 5 closes the popup and Battle and then stops, because the first
    // panel is never closed here.
    const std::vector<Halvik::PanelType> stack = BackStack();
    if (stack.empty() || stack.back() == FirstPanel()) return;
    ClosePanel(stack.back());
  }
}

void PanelsManager::AfterJoinedGuild() {
  if (_closedScreen || !MayReplaceScreen()) return;  // the next login leads home
  Apply([this] {
    ForceCloseAllPanels();
    Show(FirstPanel(), FirstPanelTabIndex());
  });
}

void PanelsManager::LoadCustomTutorialPrefabs(const SceneObject* topMenu, const SceneObject* bottomMenu,
                                              const SceneObject* chatNotifier) {
  _hud.Replace(topMenu, bottomMenu, chatNotifier);
}

void PanelsManager::ClearCustomTutorialPrefabs() {
  _hud.RestoreDefaults();
}

bool PanelsManager::AndroidBackButtonCanBeUsed() const {
  return Game::Instance() != nullptr && !Game::Instance()->IsAnyTutorialActive() && !InputOverlay::IsAnyShown();
}

// Another screen would end the start that the loading screen runs, and the game would never get home.
bool PanelsManager::MayReplaceScreen() const {
  const auto* gameplay = FindService<Gameplay>();
  return gameplay == nullptr || gameplay->PlayerLoggedIn || !IsPanelShowed(PanelType::Loading);
}

bool PanelsManager::MayShowQueued(const Halvik::PanelType& type) const {
  // The test for flying currency stands outside IsQueuedBlocked, so a LevelUp panel gets past the
  // appearance blockers but still waits for the rewards to land.
  return !IsQueuedBlocked(type) && !CurrencyAnimator::IsAnyFlying();
}

// A critical hit ends only when the player has seen the level that it has brought.
bool PanelsManager::IsQueuedBlocked(const Halvik::PanelType& type) const {
  return type != PanelType::LevelUp && AppearanceBlocker::IsAnyBlocking(Appearance::Popup);
}

bool PanelsManager::NeedsFirstPanel(const PanelConfig& config) const {
  const auto* popup = dynamic_cast<const HomePopupConfig*>(&config);
  return popup != nullptr && popup->NeedsHomeScreen;
}

// A full-screen panel ends the flight of rewards. Any new panel ends text input in the panels below it.
void PanelsManager::OnPanelOpened(GamePanelBase& panel) {
  if (panel.Settings().IsFullScreen()) CurrencyAnimator::StopAll();
  const SceneObject* selected = PointerSystem::Selected();
  auto* field = selected == nullptr ? nullptr : selected->GetComponent<TextInput>();
  const auto* written = field == nullptr ? nullptr : selected->GetComponentInParent<GamePanelBase>();
  // A field inside the newly opened panel keeps its focus, and so does one that belongs to no
  // panel.
  if (written != nullptr && written != &panel) field->DeactivateInputField();
}

void PanelsManager::AskToCloseTheGame(std::function<void()> onClose) {
  const auto onAnswer = [onClose = std::move(onClose)](bool isConfirmed) {
    if (isConfirmed) onClose();
  };
  Show(PanelType::Confirm, std::make_shared<ConfirmPanelConfig>(onAnswer, "T_EXIT_GAME_WARNING"));
}

// --- Game states

void PanelsManager::OnEvent(GameStateEventData& event) {
  const Root& root = Live();
  // Tested before the kind of event, so a banned player gets the ban screen even at startup.
  if (root.IsBanned()) {
    ShowBlockingScreen(PanelType::BanPanel);
  } else if (event.Is<GameStateStartup>()) {
    ShowLoadingScreen();
  } else if (event.Is<GameStatePlayerCreated>()) {
    StopSequence(_firstScreen);
  } else if (event.Is<GameStatePlayerLoggedIn>()) {
    if (root.IsGameClosed()) return;
    // A repeated login may find the previous sequence still preloading. Stopping it keeps the
    // first screen from being shown twice.
    StopSequence(_firstScreen);
    _firstScreen = StartSequence(PreloadAndShowFirstScreen());
  } else if (event.Is<GameStateUpdateRequired>()) {
    ShowBlockingScreen(PanelType::GameUpdateRequired, std::make_shared<GameUpdateRequiredPanelConfig>(event.Error));
  } else if (event.Is<GameStateMaintenance>()) {
    ShowBlockingScreen(PanelType::ServerMaintenance);
  } else if (event.Is<GameStateAccountDeletion>()) {
    ShowBlockingScreen(PanelType::AccountMarkedForDeletion);
  } else if (event.Is<GameStateStaticDataDownloading>()) {
    // The download would be counted in the measured loading time, so the record is invalidated
    // instead of ended.
    InvalidateLoadRecord();
  }
}

void PanelsManager::ShowLoadingScreen() {
  StopSequence(_firstScreen);
  // Must precede the Show below, or OpenPanel would refuse the loading screen after a blocking
  // one.
  _closedScreen.reset();
  // A fresh promise, which OnEndPanelLoading resolves once for this start.
  _wasFirstPanelDisplayed = {};
  SetFirstPanelDisplayed(false);
  Log().Info("closing all panels");
  Apply([this] {
    // Emptied before the panels close, so that no popup from the old session is left to follow
    // them.
    DropQueuedPanels();
    ForceCloseAllPanels();
    ClearCustomTutorialPrefabs();
    _hud.Hide();
    Show(PanelType::Loading);
  });
}

// Only a restart leads on from this screen.
void PanelsManager::ShowBlockingScreen(PanelType type, PanelConfigPtr config) {
  StopSequence(_firstScreen);
  SetFirstPanelDisplayed(false);
  // From here on OpenPanel refuses every other type until ShowLoadingScreen resets this.
  _closedScreen = type;
  // The lambda refers to this method's parameters and moves the config out, so it must run before
  // the method returns, and only once.
  Apply([&] {
    DropQueuedPanels();
    ForceCloseAllPanels();
    GameServices::Game()->GameActions->StopTutorial();
    _hud.Hide();
    Show(type, std::move(config));
  });
}

// --- The first screen

Sequence PanelsManager::PreloadAndShowFirstScreen() {
  // While this waits, stopping the sequence also prevents the first screen from being shown.
  co_await PreloadScreens();
  ShowFirstScreen();
}

Sequence PanelsManager::PreloadScreens() {
  co_await PreloadIfKept(PanelType::Battle);
}

// The type is taken by value because a coroutine can outlive the object that a reference would
// point to.
Sequence PanelsManager::PreloadIfKept(Halvik::PanelType type) {
  // Preloading a screen that is not kept would be wasted, so only kept ones are waited for.
  if (!IsAvailable(type) || !KeepScreen(type)) co_return;
  const Promise<> loaded;
  // The callback owns a copy of the promise and ignores its argument, so it does not depend on
  // this sequence still running.
  PreloadPanel(type, [loaded](GamePanelBase*) { loaded.Resolve(); });  // a new instance is inactive
  co_await loaded;
}

void PanelsManager::ShowFirstScreen() {
  // Tried before the deep links learn of the login, which they are told in either case. A started
  // tutorial takes the place of the first screen.
  const bool isInTutorial = TryStartTutorial();
  if (auto* deepLinks = FindService<IDeepLinks>()) deepLinks->SetLoggedIn(true);  // which wait for the tutorial's end
  if (isInTutorial) return;

  const Player* player = Live().Player.get();
  // A guild leads to the first panel. With GuildId 0, a KickedFromGuild that was sent as 0 leads
  // to the guild search. If it was not sent or is not 0, or if there is no player, GuildKicked is
  // shown.
  if (player != nullptr && player->GuildId.Value() != 0) {
    Show(FirstPanel(), FirstPanelTabIndex());
  } else if (player != nullptr && player->KickedFromGuild.IsSent() && player->KickedFromGuild.Value() == 0) {
    Show(PanelType::GuildSearch, std::make_shared<GuildSearchPanelConfig>(false, true, false));
  } else {
    Show(PanelType::GuildKicked);
  }
}

// --- Loading and keeping panels

void PanelsManager::BeforePanelLoading(const Halvik::PanelType& type, std::function<void()> onFinish) {
  const auto* gameplay = FindService<Gameplay>();
  // The panel's loading goes on only through onFinish, so each path has to call it. Screens that
  // must work without current static data skip the download, as does everything when the setting
  // is off.
  if (gameplay == nullptr || !IsSettingOn(&StaticGameSettings::StaticDataRuntimeUpdate) ||
      !NeedsCurrentStaticData(type) || gameplay->ServerActions->IsStaticDataUpToDate()) {
    onFinish();
    return;
  }
  ServerActions& server = *gameplay->ServerActions;
  // The second download is chained to the first. Finally runs onFinish after a failure too, so a
  // failed download does not hold the panel back.
  server.DownloadStaticData().Then(&server, [&server] { return server.DownloadStaticDataAb(); }).Finally(onFinish);
}

void PanelsManager::OnStartPanelLoading(const Halvik::PanelType& type, bool inCache) {
  // A record that is still open belongs to a load that has not ended, and must not be closed by
  // the end of this one.
  InvalidateLoadRecord();
  auto* monitor = FindService<IScreenLoadMonitor>();
  if (monitor == nullptr) return;
  if (type == PanelType::Battle) monitor->BeginBattleLoading(inCache);
  _perfStat = monitor->OpenScreen(type, !inCache);
}

void PanelsManager::OnEndPanelLoading(const Halvik::PanelType& type) {
  auto* monitor = FindService<IScreenLoadMonitor>();
  if (monitor != nullptr && type == PanelType::Battle) monitor->EndBattleLoading();
  // Taken out of the field before it ends, so that a later InvalidateLoadRecord cannot touch a
  // finished record.
  if (const auto record = std::exchange(_perfStat, nullptr)) record->End();
  if (type != FirstPanel() || !MayReplaceScreen()) return;  // or it has been dropped
  SetFirstPanelDisplayed(true);  // popups need not wait for another close than that of the loading screen
  // Pending only until the first panel's first load after a start. Later returns to it skip the
  // forced cleaning.
  if (_wasFirstPanelDisplayed.IsPending()) {
    CleanResources(true);
    _wasFirstPanelDisplayed.Resolve();
  }
}

void PanelsManager::InvalidateLoadRecord() {
  if (const auto record = std::exchange(_perfStat, nullptr)) record->Invalidate();
}

bool PanelsManager::KeepScreen(const Halvik::PanelType& type) const {
  StaticGameSettings* settings = FindStaticGameSettings();
  // Without settings every named screen is kept; an empty type never is.
  return type && (settings == nullptr || settings->KeepsScreen(type.Name()));
}

void PanelsManager::OnCleaningScreensFinished(bool /*anyScreenDestroyed*/) {
  // Unlike the cleaning after the first panel this one is not forced, and it runs even if no
  // screen was destroyed.
  CleanResources(false);
}

// --- Other events

// The server refuses every request of a player who is banned during the game.
void PanelsManager::OnEvent(ErrorEventData&) {
  // Further errors leave an open ban screen alone instead of rebuilding it each time. Any other
  // blocking screen is replaced by it.
  if (Live().IsBanned() && _closedScreen != PanelType::BanPanel) ShowBlockingScreen(PanelType::BanPanel);
}

void PanelsManager::OnEvent(RefreshDataEventData&) {
  for (const Halvik::PanelType& type : BackStack()) {
    auto* panel = dynamic_cast<GamePanel*>(FindCurrentPanel(type));
    // Panels below the top one are asked as well, as long as they are active. Entries without an
    // instance or not derived from GamePanel are skipped.
    if (panel == nullptr || !panel->Host().IsActive()) continue;
    Log().Info(Format("refreshing panel data: {0}", type.Name()));
    panel->RequestRefreshedData();
  }
}

}  // namespace Zemlo
