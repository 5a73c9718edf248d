#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

struct WebSocketSettings {
  std::string Url;  // ws:// or wss://

  std::chrono::milliseconds ConnectTimeout{10'000};  // for finding the host, TCP and TLS together
  std::chrono::milliseconds UpgradeTimeout{10'000};

  // A server that says nothing for so long is given up. Halfway it is pinged.
  std::chrono::milliseconds IdleTimeout{60'000};

  int CompressionLevel = 6;
  int CompressionWindowBits = 15;
  std::size_t MinCompressedSize = 256;  // shorter messages are sent as they are

  std::size_t MaxMessageSize = 64 * 1024 * 1024;
  std::string TrustedCertificates;  // a PEM file in the place of the system's
};

// The server's answer to the request that opens a WebSocket: 101 when it agrees.
struct UpgradeResponse {
  std::int32_t StatusCode = 0;
  std::vector<std::pair<std::string, std::string>> Headers;
  std::chrono::milliseconds Latency{0};
};

class IWebSocketListener {
 public:
  // On the main thread, in the order in which it happened. One of the last two is always the end.
  virtual void OnUpgradeResponse(const UpgradeResponse& response) = 0;
  virtual void OnOpen() = 0;
  virtual void OnClosed(std::uint16_t code, const std::string& reason) = 0;  // the server said goodbye
  virtual void OnError(const std::string& reason) = 0;                       // anything else that ended it

  // On the sockets' own thread, so that reading a message need not wait for the next frame.
  virtual void OnText(std::string message) = 0;
  virtual void OnBinary(std::string bytes) = 0;

 protected:
  ~IWebSocketListener() = default;
};

// One connection, used once. Main thread only. Destroying it closes it; nothing is told from then on but messages that
// arrive until the server agrees.
class WebSocket {
 public:
  enum class State { Connecting, Open, Closed };

  // Starts connecting. Throws std::invalid_argument when the address is no WebSocket's.
  WebSocket(const WebSocketSettings& settings, std::weak_ptr<IWebSocketListener> listener,
            std::shared_ptr<IDispatcher> dispatcher);
  ~WebSocket();

  State GetState() const;
  void Send(std::string bytes);  // as one binary message

  // In the middle of a message.
  bool IsReceiving() const;
  bool IsSending() const;

 private:
  class EventChannel;
  class Connection;
  template <class TStream>
  class ConnectionOver;

  std::shared_ptr<EventChannel> _channel;
  std::shared_ptr<Connection> _connection;
};

std::string_view NameOf(WebSocket::State state);

}  // namespace Halvik
