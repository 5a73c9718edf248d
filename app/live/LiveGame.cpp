/*
 * Builds the game around a real network client and drives it from start-up to login. Create
 * registers the services, creates the data and begins initialization; Begin waits for that,
 * fetches the startup config and starts the game. Later state events come back through OnEvent,
 * which repeats the startup or logs the player in. The stored token decides whether that login
 * happens and is also sent with logged messages.
 */
#include "app/live/LiveGame.h"

#include "engine/app/Application.h"
#include "framework/core/engine/StartOptions.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/ui/text/ILocalization.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameStates.h"
#include "game/flow/start/GameActions.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "services/platform/CredentialStore.h"

namespace Wavecrest {

namespace {

class SeasonBattles : public IBattleLogic {
 public:
  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override {
    return std::make_unique<BattleActions>(battle);
  }
  std::optional<std::int64_t> GetBattleToUseAttackPoints() override { return {}; }
};

// Returns the build's connection settings, with the address overridden by the "server" start option.
std::shared_ptr<const ConnectionSettings> Servers() {
  // Works on a copy, so the override does not alter the settings that ConnectionSettings::Get
  // returns.
  auto settings = std::make_shared<ConnectionSettings>(*ConnectionSettings::Get());
  const std::string& server = StartOptions::Get("server");
  if (server.empty()) return settings;
  // Every entry gets the same address, so the override holds whichever entry is used.
  for (auto& each : settings->Servers) {
    each.WebService = "ws://" + server + "/";
    each.Http = "http://" + server + "/";
  }
  return settings;
}

}  // namespace

LiveGame::LiveGame() : _client(std::make_shared<GameNetworkClient>(Servers(), [this] { Restart(); })) {}

std::shared_ptr<LiveGame> LiveGame::Create() {
  ServiceLocator& core = *Services::Core();
  core.AddService<IBattleLogic>(std::make_shared<SeasonBattles>());
  auto game = std::make_shared<LiveGame>();
  core.AddService<LiveGame>(game);
  game->CreateData(JsonFileLocalDataStorage::Create(core, LocalDataManager::StorePrefix, LocalDataManager::StorePath),
                   CredentialStore::Create(core, CredentialStore::UserKeyFile(Application::ProductName())));
  // StaticData is read through the game's DataProvider, so CreateData has to run first.
  const auto texts = game->DataProvider->StaticData->ClientStrings;
  core.AddService<ILocalization>(texts);
  // The lambda holds its own shared pointer to the texts, so they still exist when initialization
  // completes.
  game->Initialize().Then(game.get(), [texts] { texts->Preload(); });  // startup already needs texts
  core.EventsHub->Subscribe<GameStateEventData>(game.get());
  return game;
}

void LiveGame::Begin() {
  AfterInitialized().Then(this, [this] {
    Gameplay->GameActions->GetStartupConfig([this](bool isSuccess) {
      if (!isSuccess) return;  // the page shows the error; the next restart retries
      // Cleared only after the config has arrived, so a failed first attempt still counts as the
      // first start.
      LocalData->FirstGameStartEver->Set(false);
      Gameplay->GameActions->Start();
    });
  });
}

void LiveGame::OnEvent(GameStateEventData& event) {
  if (event.Is<GameStateStartup>()) Begin();
  // Without a token (e.g. during maintenance) this would create new players in an endless loop.
  if (event.Is<GameStatePlayerCreated>() && !LocalData->Token->Get().empty())
    Gameplay->GameActions->CreateOrLoginPlayer();
}

INetworkClient& LiveGame::NetworkClient() {
  return *_client;
}
IConnectionStatus& LiveGame::ConnectionStatus() {
  return *_client;
}
std::string LiveGame::VersionString() const {
  return Application::Version();
}

void LiveGame::InitializeNetworkClient() {
  _client->Initialize(Logger, ConnectionSetup());
}
void LiveGame::AddMessageParamsUnLogged(NetworkMessage& message) {
  message.Add("version", VersionString());
}
void LiveGame::AddMessageParamsLogged(NetworkMessage& message) {
  // Logged messages carry everything that unlogged ones do, plus the token, which is read anew for
  // each message.
  AddMessageParamsUnLogged(message);
  message.Add("token", LocalData->Token->Get());
}

}  // namespace Wavecrest
