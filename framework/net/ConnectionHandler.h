#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "framework/net/GameDataWarehouse.h"
#include "framework/net/WebSocketClient.h"

namespace Halvik {

// Developer settings of a connection.
class IConnectionDevSettings {
 public:
  virtual void SetDelayMilliseconds(std::int32_t delay) = 0;    // delays each request
  virtual void SetAlwaysEmptyResponse(bool isAlwaysEmpty) = 0;  // answers each request locally with an empty response

 protected:
  ~IConnectionDevSettings() = default;
};

// Manages a single connection. It is never reopened; each new connection gets a new handler.
class ConnectionHandler final : public IConnectionDevSettings, public Tracked {
 public:
  // Open is called once. At most one of the others is called, when the connection ends without Close.
  struct Callbacks {
    std::function<void()> Open;
    std::function<void()> Close;
    std::function<void()> Error;
    std::function<void()> ServerDown;     // the gateway answered with HTTP 502
    std::function<void()> DeviceChanged;  // the account is now in use on another device
  };

  ConnectionHandler(const std::shared_ptr<ILogger>& logger, INetworkSettingsProvider& settings, Callbacks callbacks,
                    std::shared_ptr<DataParser> parser, const WebClientConfig& config,
                    std::shared_ptr<GameDataWarehouse> warehouse);
  ~ConnectionHandler() { Close(); }

  std::int32_t Id() const { return _webSocketClient ? _webSocketClient->ID : 0; }
  bool IsConnected() const { return _webSocketClient && _webSocketClient->IsConnected(); }
  bool IsBusy() const;

  void Close();  // calls no callback
  bool Send(const WebSocketMessage& message);
  void Tick();
  void SetMessageParsingTimeout(std::int32_t milliseconds);  // 0: the default

  void SetDelayMilliseconds(std::int32_t delay) override { _delayMilliseconds = delay; }
  void SetAlwaysEmptyResponse(bool isAlwaysEmpty) override { _alwaysEmptyResponse = isAlwaysEmpty; }

 private:
  static constexpr std::int32_t HTTP_SERVER_DOWN = 502;

  void PingThenConnect(const std::string& url);
  void Connect();
  void OnOpen();
  void OnEnd(std::function<void()> Callbacks::* usual);

  std::shared_ptr<ILogger> _logger;
  Callbacks _callbacks;
  std::shared_ptr<DataParser> _parser;
  std::shared_ptr<GameDataWarehouse> _warehouse;
  std::shared_ptr<WebSocketClient> _webSocketClient;

  struct Delayed {
    double At = 0;  // milliseconds since start-up
    WebSocketMessage Message;
  };
  std::optional<Delayed> _delayed;  // at most one request is in flight
  std::int32_t _delayMilliseconds = 0;
  bool _alwaysEmptyResponse = false;
};

}  // namespace Halvik
