#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/core/ILogger.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/core/util/threading/ConcurrentQueue.h"
#include "framework/net/ConnectionSettings.h"
#include "framework/net/DataParser.h"
#include "framework/net/NetworkMessage.h"
#include "framework/net/WebSocket.h"

namespace Halvik {

// Assigns connection ids from 1; 0 means no connection.
struct ClientCounter {
  static std::int32_t GetNextId();
};

// One connection to the game server. Large frames are parsed concurrently on pool threads and small ones on the socket
// thread; results are delivered in arrival order. Main thread only, except for OnText and OnBinary.
class WebSocketClient final : public IWebSocketListener, public std::enable_shared_from_this<WebSocketClient> {
 public:
  // Called on the parsing thread.
  using OnDataReceived = std::function<void(std::shared_ptr<NetworkResponse>)>;

  WebSocketClient(std::string serverUrl, const std::shared_ptr<ILogger>& logger,
                  std::shared_ptr<IBackgroundWorker> backgroundWorker, std::shared_ptr<DataParser> parser,
                  const WebClientConfig& config, OnDataReceived onDataReceived);

  const std::int32_t ID;
  bool IsConnected() const;
  std::int32_t StatusCode() const { return _statusCode; }  // of the last upgrade response, or 0
  bool IsDownloading() const { return _webSocket && _webSocket->IsReceiving(); }
  bool IsUploading() const { return _webSocket && _webSocket->IsSending(); }
  bool IsParsingData() const { return _parseRequests.Count() > 0; }
  bool DeviceChanged() const { return _deviceChanged; }  // another device took over the account

  std::atomic<std::int32_t> MessageParsingTimeoutMs{0};  // 0 uses the pool's default

  // Each callback runs at most once, and only one of onCloseOnce and onErrorOnce runs.
  void Connect(std::function<void()> onOpenOnce, std::function<void()> onCloseOnce, std::function<void()> onErrorOnce);
  // Closes permanently. Data that arrives later is dropped.
  void Close();
  // Messages are queued until the connection opens. Returns false if the message will not be sent.
  bool Send(const WebSocketMessage& message);

  void OnUpgradeResponse(const UpgradeResponse& response) override;
  void OnOpen() override;
  void OnClosed(std::uint16_t code, const std::string& reason) override;
  void OnError(const std::string& reason) override;
  void OnText(std::string message) override;
  void OnBinary(std::string bytes) override;

 private:
  static constexpr std::size_t SmallFrame = 16 * 1024;

  enum class Frame { Text, Binary };

  // A received frame, queued to preserve arrival order.
  struct ParseRequest {
    std::atomic<bool> IsFinished{false};
    std::shared_ptr<NetworkResponse> Response;  // null if parsing failed
  };

  void SendNow(const std::string& bytes);
  void Receive(std::string frame, Frame kind);
  void Parse(ParseRequest& request, std::string_view frame, Frame kind);
  void DeliverParsedFrames();
  void LogReceived(std::string_view frame, Frame kind) const;
  std::string ForLog(std::string_view message, std::int32_t maxLength) const;
  void Forget();

  const std::string _serverUrl;
  const WebClientConfig _config;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IBackgroundWorker> _backgroundWorker;
  const std::shared_ptr<DataParser> _parser;
  const OnDataReceived _onDataReceived;

  std::unique_ptr<WebSocket> _webSocket;
  std::function<void()> _onOpenOnce;
  std::function<void()> _onCloseOnce;
  std::function<void()> _onErrorOnce;
  std::vector<std::string> _sendQueue;
  std::int32_t _statusCode = 0;
  UpgradeResponse _lastUpgrade;

  std::atomic<bool> _isClosed{false};
  std::atomic<bool> _deviceChanged{false};
  ConcurrentQueue<std::shared_ptr<ParseRequest>> _parseRequests;
  std::mutex _deliveryLock;
};

}  // namespace Halvik
