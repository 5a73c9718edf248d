/*
 * Builds the game's data and services, opens the connection and brings the session back after it
 * is lost. CreateData must run before Initialize, which reads the data provider, and connecting
 * waits until the stored static data has been loaded or has failed to load. Recovery takes one of
 * three paths: a restart drops all data and begins at startup, a reload keeps the data and logs in
 * again, and a background restore does a lighter catch-up when the app returns. _pendingRecovery
 * remembers the strongest recovery that is still unfinished.
 */
#include "game/flow/Game.h"

#include "engine/base/Format.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/IDevTools.h"
#include "framework/diagnostics/console/CommandsStorage.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/staticdata/Storage.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameStates.h"
#include "game/flow/battle/BattleDataHandler.h"
#include "game/flow/console/SeverCommandResponseConnector.h"
#include "game/flow/gifts/GiftsDataHandler.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/flow/start/GameActions.h"
#include "game/model/DataHandler.h"
#include "game/model/Root.h"
#include "game/net/RequestFacts.h"
#include "game/net/StartRequests.h"
#include "services/payments/IStoreClient.h"
#include "services/platform/CredentialStore.h"

namespace Zemlo {

namespace {

// A static inside a function is built on first use, so it does not depend on the order in which
// globals are initialized.
Ref<Game>& Current() {
  static Ref<Game> current;
  return current;
}

template <class TEvent>
void Raise() {
  Services::Core()->EventsHub->Rise(std::make_shared<TEvent>());
}

class LocalRequestFacts : public IRequestFacts {
 public:
  explicit LocalRequestFacts(std::shared_ptr<LocalDataManager> localData) : _localData(std::move(localData)) {}

  std::string PreferredLanguage() const override { return _localData->PreferredLanguage->Get(); }
  std::string Token() const override { return _localData->Token->Get(); }
  bool FirstGameStartEver() const override { return _localData->FirstGameStartEver->Get(); }
  std::string CurrencyParamName() const override {
    // The store is optional and is looked up on each call, so one registered later is still found.
    const auto* store = Services::Core()->TryGetService<IStoreClient>();
    return store ? store->CurrencyParamName() : "";
  }
  std::string CurrencyCode() const override {
    const auto* store = Services::Core()->TryGetService<IStoreClient>();
    return store ? store->CurrencyCode() : "";
  }

 private:
  const std::shared_ptr<LocalDataManager> _localData;
};

}  // namespace

Game* Game::Instance() {
  return Current().Get();
}

std::shared_ptr<ILogger> Game::Log() {
  // Null while there is no game, so callers have to check the result.
  return Instance() ? Instance()->Logger : nullptr;
}

Game::Game()
    : Logger(Services::Core()->Logger->GetWrapper("GAME")),
      Gameplay(std::make_shared<Zemlo::Gameplay>(*this)),
      AnalyticsParameters(std::make_shared<Halvik::AnalyticsParameters>()) {
  Current() = this;
}

Game::~Game() = default;

// Setup.

void Game::CreateData(std::shared_ptr<ILocalDataStorage> storage, std::shared_ptr<CredentialStore> credentials) {
  ServiceLocator& core = *Services::Core();
  core.AddService(credentials);
  // The move leaves credentials empty, which is why the service above is registered first.
  LocalData = CreateLocalManager(std::move(storage), std::move(credentials));
  LocalData->LastVersion->Set(VersionString());
  core.AddService<LocalDataManager>(LocalData);
  core.AddService<IRequestFacts>(std::make_shared<LocalRequestFacts>(LocalData));

  DataProvider = std::make_shared<Zemlo::DataProvider>(CreateRoot(), CreateStaticData());
  DataProvider->StaticData->ClientStrings->SetLang(LocalData->PreferredLanguage->Get());
  core.AddService<Zemlo::DataProvider>(DataProvider);
  core.AddService<Zemlo::Gameplay>(Gameplay);
  core.AddService<Zemlo::StaticData>(DataProvider->StaticData);
  core.AddSceneService<ITutorialState>(this);
}

std::shared_ptr<LocalDataManager> Game::CreateLocalManager(std::shared_ptr<ILocalDataStorage> storage,
                                                           std::shared_ptr<CredentialStore> credentials) {
  return std::make_shared<LocalDataManager>(Logger, std::move(storage), std::move(credentials),
                                            Services::Core()->EventsHub);
}

std::shared_ptr<Root> Game::CreateRoot() {
  return std::make_shared<Root>();
}

std::shared_ptr<StaticData> Game::CreateStaticData() {
  return std::make_shared<StaticData>();
}

std::shared_ptr<GiftsInventory> Game::CreateGiftsInventory() {
  return std::make_shared<GiftsInventory>(DataProvider, Services::Core()->EventsHub, GetTimedGiftsTimestampProviders());
}

Promise<> Game::Initialize() {
  ServiceLocator& core = *Services::Core();
  const auto root = DataProvider->Root;
  // The player is read through the root on each call, so the handler sees the current object even
  // if it is replaced.
  BattleDataHandler = BattleDataHandler::Create(Logger, [root] { return root->Player; }, core.EventsHub);
  _dataHandler = std::make_shared<Logic::DataHandler>(
      Logic::DataHandler::Listeners{BattleDataHandler, std::make_shared<GiftsDataHandler>(Logger, core.EventsHub)});
  Gameplay->BattleDataHandler = BattleDataHandler;
  Gameplay->PlayerInventory = std::make_shared<PlayerInventory>(DataProvider, LocalData, core.EventsHub);
  Gameplay->PlayerSeasonPass = std::make_shared<PlayerSeasonPass>(DataProvider, LocalData, core.EventsHub);
  Gameplay->PlayerOffers =
      std::make_shared<PlayerOffers>(DataProvider, LocalData, core.EventsHub, GetAdditionalOffers());
  Gameplay->GiftsInventory = CreateGiftsInventory();
  Gameplay->Initialize(Logger);
  if (core.ApplicationController) core.ApplicationController->AddOnApplicationPause({this, &Game::OnAppPause});
  core.AddService<Halvik::AnalyticsParameters>(AnalyticsParameters);
  _playerHandler = PlayerHandler::Create(root, [this] { UpdatePlayerData(); });
  core.EventsHub->Subscribe<ForceInit>(this);
  core.EventsHub->Subscribe<WebSocketClientRecreateEventData>(this);

  // Connect only after the stored static data is loaded, because the server updates it right away. If loading fails the
  // game still starts, and the server sends what is missing.
  auto connect = [this] {
    Logger->Info("initializing...");
    InitializeNetworkClient();
    // From here on RestartInternal accepts requests; until then it ignores them.
    _initialized.Resolve();
  };
  // Catch stands before Then, so a failed load is absorbed and the chain still goes on to connect.
  return Data::Storage::Create(DataProvider->StaticData)->Initialize().Catch(this, [] {}).Then(this, connect);
}

NetworkClientSetup Game::ConnectionSetup() {
  NetworkClientSetup setup;
  setup.Data = LiveData::Of<Root>(DataProvider->Root, GetDataUpdateListener());
  setup.AnalyticsParameters = AnalyticsParameters;
  setup.Restart = [this] { RestoreCommunication(); };
  setup.ServerTypeProvider = [this] { return LocalData->ServerType->Get(); };
  setup.UnLoggedMessageParams = [this](NetworkMessage& message) { AddMessageParamsUnLogged(message); };
  setup.LoggedMessageParams = [this](NetworkMessage& message) { AddMessageParamsLogged(message); };
  return setup;
}

IDataUpdateListener<Root>* Game::GetDataUpdateListener() {
  // The game keeps ownership. The pointer is null until Initialize has created the handler, which
  // happens before the network client is set up.
  return _dataHandler.get();
}

// Resynchronization.

bool Game::IsPlayerLoggedIn() const {
  const auto& player = DataProvider->Root->Player;
  // A token alone is not enough: the login must have finished and the live data must hold a player
  // with a real id.
  return Gameplay->PlayerLoggedIn && player && player->GetId() != 0 && !LocalData->Token->Get().empty();
}

void Game::Restart() {
  Logger->Info("game restart");
  RestartInternal(RecoveryMode::Restart);
}

void Game::Reload(std::function<void()> onFinish) {
  Logger->Info("game reload");
  // Queued and not called directly, because several reloads may overlap; the next successful
  // connection runs all that have gathered.
  if (onFinish) _onReloaded.push_back(std::move(onFinish));
  RestartInternal(RecoveryMode::Reload);
}

void Game::RestoreCommunication() {
  // Without a logged-in player there is no session to resume, so only a full restart will do.
  IsPlayerLoggedIn() ? Reload() : Restart();
}

void Game::RestartInternal(RecoveryMode mode) {
  if (_initialized.IsPending()) return;  // it has yet to connect for the first time
  // The stronger mode wins, which relies on the order None, Reload, Restart in the enum. If a
  // Restart is pending and a Reload comes in, the maximum stays Restart and isFull is true.
  _pendingRecovery = std::max(_pendingRecovery, mode);
  const bool isFull = _pendingRecovery == RecoveryMode::Restart;
  Logger->Info(Format("reload internal, full reload: {0}", isFull));
  EnterGameState<GameStateSoftReloadStarted>();
  // Startup or login steps still under way belong to the old connection.
  Gameplay->GameActions->Abandon();

  const auto finished =
      isFull ? EnterGameState<GameStateHardReloadFinished> : EnterGameState<GameStateSoftReloadFinished>;
  const auto onConnected = [this, isFull, finished] {
    finished();
    isFull ? RestartFromScratch() : LogInAgain();
    // The list is emptied first, so a callback that asks for another reload is queued for the next
    // round. The callbacks do not wait for the new login to be answered.
    for (const auto& onReloaded : std::exchange(_onReloaded, {})) onReloaded();
  };
  NetworkClient().RecreateClient("game restart", onConnected, finished);
}

void Game::RestartFromScratch() {
  // Cleared here because a restart does not wait for the login event, which clears only a pending
  // reload.
  _pendingRecovery = RecoveryMode::None;
  Gameplay->GameActions->Abandon();  // a startup in progress would lose its data midway
  Gameplay->PlayerLoggedIn = false;
  StopTutorial();
  NetworkClient().DropReceivedData();  // the new connection has received nothing yet
  // Deferred, because the callbacks now running may still read the data.
  Services::Core()->Dispatcher->TryExecuteOnMainThreadAsync([game = Ref<Game>(this)] {
    // The game may be gone by the time this runs, so the reference is checked first.
    if (game) game->ClearData();
  });
  EnterGameState<GameStateStartup>();
}

void Game::LogInAgain() {
  // Subscribed only for the coming login; the handler unsubscribes again, so later events of this
  // type are not taken for the end of a recovery.
  Services::Core()->EventsHub->Subscribe<PlayerLoggedInEventData>(this);
  Gameplay->GameActions->Start(std::make_shared<PlayerLoggedInEventData>(), {})
      .Then(this, EnterGameState<GameStateSoftReloadFinished>);
}

void Game::OnAppPause(bool paused) {
  const bool wasInBackground = std::exchange(_isInBackground, paused);
  // Only the step from background to foreground goes on. Pausing sets the flag and returns here,
  // and a resume without an earlier pause returns as well.
  if (!wasInBackground || paused) return;
  if (DataProvider->Root->IsGameClosed()) {
    Restart();  // it may have opened again
    return;
  }
  // The light restore needs a complete session. If a reload or restart is still pending, it has to
  // be carried through instead.
  IsPlayerLoggedIn() && _pendingRecovery == RecoveryMode::None ? BackgroundRestore() : RestoreCommunication();
}

// Leaves _pendingRecovery alone, so a reload or restart requested meanwhile is judged on its own.
void Game::BackgroundRestore() {
  Logger->Info("background restore internal");
  EnterGameState<GameStateBackgroundRestoreStarted>();
  Gameplay->GameActions->Abandon();

  const auto finished = EnterGameState<GameStateBackgroundRestoreFinished>;
  const auto onConnected = [this, finished] {
    finished();
    Services::Core()->EventsHub->Subscribe<PlayerLoggedInEventData>(this);
    Gameplay->GameActions->BackgroundRestore(std::make_shared<PlayerLoggedInEventData>(), finished);
  };
  NetworkClient().RecreateClient("background restore", onConnected, finished);
}

void Game::OnEvent(PlayerLoggedInEventData&) {
  // A pending Restart is kept, because a login does not replace the clearing of data that it calls
  // for.
  if (_pendingRecovery == RecoveryMode::Reload) _pendingRecovery = RecoveryMode::None;
  Services::Core()->EventsHub->Unsubscribe<PlayerLoggedInEventData>(this);
  // Raised after the login, so that open screens ask for their data within the new session.
  Raise<RefreshDataEventData>();
}

void Game::OnEvent(ForceInit& forceInit) {
  // Other values of the message are ignored.
  if (forceInit.Value() == 1) Restart();
}

// The response to a pending payment will not arrive on the new connection.
void Game::OnEvent(WebSocketClientRecreateEventData&) {
  Services::Core()->EventsHub->Rise(std::make_shared<PaymentEventData>(PaymentEventData::StateType::Finished));
}

void Game::UpdatePlayerData() {
  // Called back by the player handler, which may happen while nobody is logged in; the request is
  // then left out.
  if (IsPlayerLoggedIn()) SendRequest<Messages::PlayerVoidMessage>();
}

void Game::StopTutorial() {
  Raise<StopTutorialEventData>();
}

void Game::ClearData() {
  DataProvider->Root->Clear();
  DataProvider->StaticData->Clear();
  DataProvider->StaticData->ClientStrings->Preload();  // startup already needs texts
}

// Developer tools.

void Game::SetupCommands(const std::shared_ptr<DevConsole::IShell>& shell) {
  const auto& tools = Services::Core()->DevTools;
  // Without enabled developer tools no shell is stored, and ConnectConsoleOutput then does nothing
  // either.
  if (!tools || !tools->Enabled()) return;
  if (!shell) {
    Logger->Warning("empty shell, no commands created");
    return;
  }
  CommandShell = shell;
  if (auto* commands = DevConsole::CommandsStorage::Get()) commands->Load();
}

void Game::ConnectConsoleOutput() {
  // The shell is held weakly, so its owner decides how long it lives. SetupCommands has to store
  // it before this call.
  if (CommandShell.expired()) return;
  _serverAnswers = std::make_shared<SeverCommandResponseConnector>(CommandShell, *Services::Core()->EventsHub);
}

}  // namespace Zemlo
