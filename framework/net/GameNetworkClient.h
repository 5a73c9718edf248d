#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/IMainThreadTicker.h"
#include "framework/core/WeakEvent.h"
#include "framework/data/Json.h"
#include "framework/net/AnalyticsParameters.h"
#include "framework/net/ConnectionHandler.h"
#include "framework/net/GameState.h"
#include "framework/net/INetworkClient.h"
#include "framework/net/INetworkMonitor.h"
#include "framework/net/KeepAlive.h"
#include "framework/net/WebSocketsDevTools.h"

namespace Halvik {

// Receives each update, along with the live data, before it is merged.
template <class TData>
class IDataUpdateListener {
 public:
  virtual void OnDataUpdate(TData& update, TData& live) = 0;

 protected:
  ~IDataUpdateListener() = default;
};

// The live data root, with the functions that depend on its concrete class.
struct LiveData {
  std::shared_ptr<Connection::Model::Root> Root;
  DataParser::ReadRoot Read;
  GameDataWarehouse::OnDataUpdate BeforeMerge;

  // The listener is optional and must outlive the client.
  template <class TData>
  static LiveData Of(std::shared_ptr<TData> root, IDataUpdateListener<TData>* listener = nullptr) {
    LiveData data{std::move(root), [](std::string_view json) { return Json::Deserialize<TData>(json); }, {}};
    if (listener != nullptr) {
      data.BeforeMerge = [listener](Connection::Model::Root& update, Connection::Model::Root& live) {
        listener->OnDataUpdate(static_cast<TData&>(update), static_cast<TData&>(live));
      };
    }
    return data;
  }
};

struct NetworkClientSetup {
  LiveData Data;
  std::shared_ptr<Halvik::AnalyticsParameters> AnalyticsParameters;
  std::function<void()> Restart;  // resynchronizes the game after a lost connection
  std::function<std::string()> ServerTypeProvider;
  INetworkClient::AddMessageParamsDelegate UnLoggedMessageParams;
  INetworkClient::AddMessageParamsDelegate LoggedMessageParams;
  bool CreateConnectionInstantly = true;
};

// The game server client: one connection, one queue and one request in flight. Responses are matched by request and
// connection id. A timeout restarts the game; a lost connection resynchronizes it.
class GameNetworkClient : public INetworkClient,
                          public IConnectionStatus,
                          public IMainThreadTicker,
                          public Tracked,
                          public std::enable_shared_from_this<GameNetworkClient> {
 public:
  static constexpr int RECONNECT_DELAY_MILLISECONDS = 500;
  static constexpr int SERVER_DOWN_MAINTENANCE_SECONDS = 900;

  // `gameRestart` is called after a response times out.
  GameNetworkClient(std::shared_ptr<const ConnectionSettings> settings, std::function<void()> gameRestart);
  ~GameNetworkClient() override;

  // Registers the client's services and starts connecting.
  void Initialize(const std::shared_ptr<ILogger>& logger, NetworkClientSetup setup);
  const std::shared_ptr<Connection::Model::Root>& Data() const { return _warehouse->Data(); }

  INetworkSettingsProvider& NetworkSettings() override { return *_networkSettings; }
  using INetworkClient::Send;
  Promise<ServerAnswer> Send(std::shared_ptr<NetworkMessage> message) override;
  void RecreateClient(const std::string& reason, std::function<void()> onConnectionCreatedOnce = {},
                      std::function<void()> onServerDownOnce = {}, std::function<void()> onDeviceChanged = {}) override;
  void StopClient(const std::string& reason) override;
  void DropReceivedData() override { _warehouse->DropReceivedData(); }
  bool KeepAlive() const override { return _keepAlive.Enabled; }
  void SetKeepAlive(bool isEnabled) override { _keepAlive.Enabled = isEnabled; }
  void SetMessageParsingTimeout(std::int32_t milliseconds) override;

  bool IsConnectionCreated() const override { return _connection != nullptr; }
  bool IsConnected() const override { return _connection && _connection->IsConnected(); }
  std::int32_t WaitingForRequestsCount() const override { return _inFlight ? 1 : 0; }
  std::int32_t ScheduledMessagesCount() const override { return static_cast<std::int32_t>(_queue.size()); }

  // Merges received data, then checks for timeouts.
  void Tick() override;

 private:
  struct ScheduledMessage {
    std::shared_ptr<NetworkMessage> Message;
    Promise<ServerAnswer> Answer;
    std::shared_ptr<INetworkStat> Stat;
  };
  struct RequestData {
    ScheduledMessage Scheduled;
    std::int32_t WebClientId = 0;
    double Start = 0;  // milliseconds since start-up
    std::int32_t TimeoutSeconds = 0;
    bool WaitingStatusUpdated = false;
  };
  struct PendingCreation {
    double At = 0;
    std::string Reason;
    bool SendReloadEvent = false;
  };

  void SendNext();
  void AddResponseListener(const ScheduledMessage& sent);
  void OnNetworkResponse(const NetworkResponseArrived& arrived);
  void CheckTimeout(double now);
  void NotifyMissingResponse();
  void ClearWaitingRequest();
  std::string DebugText(const RequestData& request) const;

  void CreateConnection(const std::string& reason, bool sendReloadEvent);
  void OnConnectionOpen();
  void OnConnectionClose() { StopAndRestart("connection closed"); }
  void OnMessageFailure() { StopAndRestart("message failure"); }
  void OnServerDown();
  void OnDeviceChanged();
  void StopAndRestart(const std::string& reason);
  void StopCommunication();
  template <class TException>
  bool RejectQueue();

  void BlockUserInput(bool block, const std::string& reason);
  std::string BlockingReason() const;
  void OnApplicationPause(bool isPaused);
  void OnApplicationQuit();
  std::int32_t ConnectionId() const { return _connection ? _connection->Id() : 0; }
  std::string ConnectionIdText() const { return _connection ? std::to_string(_connection->Id()) : ""; }

  const std::shared_ptr<const ConnectionSettings> _settings;
  const std::function<void()> _gameRestart;
  const std::shared_ptr<GameDataWarehouse> _warehouse;
  GameStateChanges _gameStateChanges;
  class KeepAlive _keepAlive;
  std::shared_ptr<WebSocketsDevTools> _devTools;  // null in player builds
  std::shared_ptr<ILogger> _logger;
  std::shared_ptr<INetworkSettingsProvider> _networkSettings;
  NetworkClientSetup _setup;

  std::unique_ptr<ConnectionHandler> _connection;
  std::optional<PendingCreation> _pendingCreation;
  std::optional<double> _lastCreationOrStop;
  int _recreations = 0;
  std::function<void()> _onConnectionCreatedOnce;
  std::function<void()> _onServerDownOnce;
  std::function<void()> _onDeviceChanged;
  std::optional<std::int64_t> _forcedMaintenanceEnd;
  std::int32_t _messageParsingTimeout = 0;
  bool _isTakenOver = false;  // by another device
  bool _applicationIsClosing = false;

  std::deque<ScheduledMessage> _queue;   // the front is the message in flight, if any
  std::optional<RequestData> _inFlight;  // awaiting its response
  bool _isSending = false;               // true until the response has been handled
  std::optional<double> _inputBlockedAt;
  std::int32_t _frameCheckDelay = 1;
};

// Creates the client for the build's connection settings.
struct ConnectionClientFactory {
  static std::shared_ptr<GameNetworkClient> Create(std::function<void()> restartTheGame);
};

}  // namespace Halvik
