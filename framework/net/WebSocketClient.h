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

// Numbers connections from 1 on; 0 means none.
struct ClientCounter {
  static std::int32_t GetNextId();
};

// One connection to the game server. Long frames are parsed on the threads of the pool, several at a time, short ones
// where they arrive; all are handed out in the order of their arrival. Main thread only, but for what the socket tells.
class WebSocketClient final : public IWebSocketListener, public std::enable_shared_from_this<WebSocketClient> {
 public:
  // Called on the thread that parsed.
  using OnDataReceived = std::function<void(std::shared_ptr<NetworkResponse>)>;

  WebSocketClient(std::string serverUrl, const std::shared_ptr<ILogger>& logger,
                  std::shared_ptr<IBackgroundWorker> backgroundWorker, std::shared_ptr<DataParser> parser,
                  const WebClientConfig& config, OnDataReceived onDataReceived);

  const std::int32_t ID;
  bool IsConnected() const;
  std::int32_t StatusCode() const { return _statusCode; }  // of the last upgrade; 0 before
  bool IsDownloading() const { return _webSocket && _webSocket->IsReceiving(); }
  bool IsUploading() const { return _webSocket && _webSocket->IsSending(); }
  bool IsParsingData() const { return _parseRequests.Count() > 0; }
  bool DeviceChanged() const { return _deviceChanged; }  // the server said that another device took over

  std::atomic<std::int32_t> MessageParsingTimeoutMs{0};  // 0: the pool's own limit

  // At most one of the three is called, except that a connection that opened also ends.
  void Connect(std::function<void()> onOpenOnce, std::function<void()> onCloseOnce, std::function<void()> onErrorOnce);
  // For good: what still arrives is dropped.
  void Close();
  // What is sent before the connection opens goes out first thing then. False when it will not be sent.
  bool Send(const WebSocketMessage& message);

  void OnUpgradeResponse(const UpgradeResponse& response) override;
  void OnOpen() override;
  void OnClosed(std::uint16_t code, const std::string& reason) override;
  void OnError(const std::string& reason) override;
  void OnText(std::string message) override;
  void OnBinary(std::string bytes) override;

 private:
  static constexpr std::size_t SMALL_FRAME = 16 * 1024;

  enum class Frame { Text, Binary };

  // One received frame, waiting for its turn.
  struct ParseRequest {
    std::atomic<bool> IsFinished{false};
    std::shared_ptr<NetworkResponse> Response;  // none after a failure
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
