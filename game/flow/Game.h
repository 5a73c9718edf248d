#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/AnalyticsParameters.h"
#include "framework/net/INetworkClient.h"
#include "framework/net/NetworkEvents.h"
#include "game/flow/EventData.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/DataProvider.h"
#include "game/model/session/Answers.h"
#include "game/model/session/Tutorial.h"

namespace Halvik {
template <class TRoot>
class IDataUpdateListener;
struct NetworkClientSetup;
}  // namespace Halvik

namespace Halvik::DevConsole {
class IShell;
}

namespace Zemlo {

class BattleDataHandler;
class PlayerHandler;
class SeverCommandResponseConnector;
namespace Logic {
class DataHandler;
}

// The root object of the game. Owns the data, the local settings and the player actions, and resynchronizes with the
// server in one of three ways:
// - soft reload, while a player is logged in: keeps the data and logs in again;
// - background restore, after the app was suspended: requests only what changed;
// - full restart, in all other cases: starts from the loading screen.
// The product subclasses it and supplies the network client. Main thread only.
class Game : public Tracked,
             public ITutorialState,
             public IEventListener<PlayerLoggedInEventData>,
             public IEventListener<ForceInit>,
             public IEventListener<WebSocketClientRecreateEventData> {
 public:
  ~Game() override;

  static Game* Instance();  // the most recently created game, or null
  static std::shared_ptr<ILogger> Log();

  // Call these in order. Initialize connects once the static data is loaded.
  void CreateData(std::shared_ptr<ILocalDataStorage> storage, std::shared_ptr<CredentialStore> credentials);
  virtual Promise<> Initialize();
  Promise<> AfterInitialized() const { return _initialized; }

  virtual INetworkClient& NetworkClient() = 0;
  virtual IConnectionStatus& ConnectionStatus() = 0;
  bool IsAnyTutorialActive() const override { return false; }
  virtual std::string VersionString() const { return {}; }
  virtual Halvik::Version Version() const { return {{0, 0, 0, 0}}; }

  const std::shared_ptr<ILogger> Logger;
  std::shared_ptr<LocalDataManager> LocalData;
  std::shared_ptr<Zemlo::DataProvider> DataProvider;
  const std::shared_ptr<Zemlo::Gameplay> Gameplay;
  std::shared_ptr<Zemlo::BattleDataHandler> BattleDataHandler;
  const std::shared_ptr<Halvik::AnalyticsParameters> AnalyticsParameters;

  bool IsPlayerLoggedIn() const;
  void Restart();
  void Reload(std::function<void()> onFinish = {});  // `onFinish` runs after reconnecting, when login starts
  void RestoreCommunication();                       // call after losing the connection
  void OnAppPause(bool paused);

  void UpdatePlayerData();
  void StopTutorial();
  void ClearData();

  // Sets up the developer console. Does nothing if developer tools are disabled.
  void SetupCommands(const std::shared_ptr<DevConsole::IShell>& shell);
  void ConnectConsoleOutput();  // prints server command responses in the shell
  std::weak_ptr<DevConsole::IShell> CommandShell;

  void OnEvent(PlayerLoggedInEventData& event) override;
  void OnEvent(ForceInit& forceInit) override;
  void OnEvent(WebSocketClientRecreateEventData& event) override;

 protected:
  Game();

  // Initializes the network client with ConnectionSetup().
  virtual void InitializeNetworkClient() = 0;
  NetworkClientSetup ConnectionSetup();
  virtual IDataUpdateListener<Root>* GetDataUpdateListener();  // receives each message before the merge
  // Add the common request parameters, before and after login respectively.
  virtual void AddMessageParamsUnLogged(NetworkMessage&) {}
  virtual void AddMessageParamsLogged(NetworkMessage&) {}

  virtual std::shared_ptr<Root> CreateRoot();
  virtual std::shared_ptr<StaticData> CreateStaticData();
  virtual std::shared_ptr<LocalDataManager> CreateLocalManager(std::shared_ptr<ILocalDataStorage> storage,
                                                               std::shared_ptr<CredentialStore> credentials);
  // Extension points for the product's features.
  virtual PlayerOffers::AdditionalOffers GetAdditionalOffers() { return {}; }
  virtual GiftsInventory::TimestampsProviders GetTimedGiftsTimestampProviders() { return {}; }
  virtual std::shared_ptr<GiftsInventory> CreateGiftsInventory();

 private:
  enum class RecoveryMode { None, Reload, Restart };  // each mode includes the previous one

  void RestartInternal(RecoveryMode mode);
  void RestartFromScratch();
  void LogInAgain();
  void BackgroundRestore();

  const Promise<> _initialized;
  std::shared_ptr<Logic::DataHandler> _dataHandler;
  std::shared_ptr<PlayerHandler> _playerHandler;
  std::shared_ptr<SeverCommandResponseConnector> _serverAnswers;  // null unless the console is connected
  // Both persist across reconnection attempts and pauses. Downgrading a pending restart to a reload would merge another
  // account into the previous account's data.
  RecoveryMode _pendingRecovery = RecoveryMode::None;
  std::vector<std::function<void()>> _onReloaded;
  bool _isInBackground = false;
};

}  // namespace Zemlo
