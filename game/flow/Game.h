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
#include "game/flow/Gameplay.h"
#include "game/flow/rewards/GiftsInventory.h"
#include "game/flow/rewards/PlayerOffers.h"
#include "game/flow/settings/EventData.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/DataProvider.h"
#include "game/model/session/Answers.h"
#include "game/model/session/Tutorial.h"

namespace Halvik {
template <class TRoot>
class IDataUpdateListener;
struct NetworkClientSetup;
}  // namespace Halvik

namespace Zemlo {

class BattleDataHandler;
class IShell;
class PlayerHandler;
class SeverCommandResponseConnector;
namespace Logic {
class DataHandler;
}

// The root of the game: it owns the data, the settings of this device and everything that a player can do, and brings
// the client back to the state of the server after it was lost. That is a soft reload while a player is logged in,
// which keeps the data and logs in again; a restore after the game slept, which asks only for what has changed; and a
// full restart in all other cases, which begins with the loading screen. The product derives its own game and gives it
// a connection. Main thread only.
class Game : public Tracked,
             public ITutorialState,
             public IEventListener<PlayerLoggedInEventData>,
             public IEventListener<ForceInit>,
             public IEventListener<WebSocketClientRecreateEventData> {
 public:
  ~Game() override;

  static Game* Instance();  // the newest one that lives; or none
  static std::shared_ptr<ILogger> Log();

  // Sets the game up, in this order. `Initialize` connects once the configuration is in its place.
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
  void Reload(std::function<void()> onFinish = {});  // told when the next connection stands and the login begins
  void RestoreCommunication();                       // after the connection was lost
  void OnAppPause(bool paused);

  void UpdatePlayerData();
  void StopTutorial();
  void ClearData();

  // The developer console; nothing in a build for players.
  void SetupCommands(const std::shared_ptr<IShell>& shell);
  void ConnectConsoleOutput();  // from now on the shell prints what the server says to commands
  std::weak_ptr<IShell> CommandShell;

  void OnEvent(PlayerLoggedInEventData& event) override;
  void OnEvent(ForceInit& forceInit) override;
  void OnEvent(WebSocketClientRecreateEventData& event) override;

 protected:
  Game();

  // Gives the connection what it needs to know: ConnectionSetup().
  virtual void InitializeNetworkClient() = 0;
  NetworkClientSetup ConnectionSetup();
  virtual IDataUpdateListener<Root>* GetDataUpdateListener();  // sees each message before it is merged
  // What every request carries, before the login and after it.
  virtual void AddMessageParamsUnLogged(NetworkMessage&) {}
  virtual void AddMessageParamsLogged(NetworkMessage&) {}

  virtual std::shared_ptr<Root> CreateRoot();
  virtual std::shared_ptr<StaticData> CreateStaticData();
  virtual std::shared_ptr<LocalDataManager> CreateLocalManager(std::shared_ptr<ILocalDataStorage> storage,
                                                               std::shared_ptr<CredentialStore> credentials);
  // What the product's features add.
  virtual PlayerOffers::AdditionalOffers GetAdditionalOffers() { return {}; }
  virtual GiftsInventory::TimestampsProviders GetTimedGiftsTimestampProviders() { return {}; }
  virtual std::shared_ptr<GiftsInventory> CreateGiftsInventory();

 private:
  enum class RecoveryMode { None, Reload, Restart };  // each does all that the one before it does

  void RestartInternal(RecoveryMode mode);
  void RestartFromScratch();
  void LogInAgain();
  void BackgroundRestore();

  const Promise<> _initialized;
  std::shared_ptr<Logic::DataHandler> _dataHandler;
  std::shared_ptr<PlayerHandler> _playerHandler;
  std::shared_ptr<SeverCommandResponseConnector> _serverAnswers;  // none for players
  // Both wait for a connection, however many attempts and pauses that takes: a restart that became a reload on the way
  // would pour another account into the data of the last one.
  RecoveryMode _pendingRecovery = RecoveryMode::None;
  std::vector<std::function<void()>> _onReloaded;
  bool _isInBackground = false;
};

}  // namespace Zemlo
