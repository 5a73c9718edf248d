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
#include "framework/net/HalvikLogFileOutput.h"

namespace Halvik {

struct WebSocketSettings {
  std::string Url;  // ws:// or wss://

  std::chrono::milliseconds ConnectTimeout{10'000};  // covers DNS, TCP and TLS together
  std::chrono::milliseconds UpgradeTimeout{10'000};

  // The idle timeout. A ping is sent after half of it.
  std::chrono::milliseconds IdleTimeout{60'000};

  int CompressionLevel = 6;
  int CompressionWindowBits = 15;
  std::size_t MinCompressedSize = 256;  // shorter messages are not compressed

  std::size_t MaxMessageSize = 64 * 1024 * 1024;
  std::string TrustedCertificates;                 // a PEM file that replaces the system's CA certificates
  std::shared_ptr<const HalvikLogFileOutput> Log;  // optional
};

// The HTTP response to the upgrade request. The status is 101 on success.
struct UpgradeResponse {
  std::int32_t StatusCode = 0;
  std::vector<std::pair<std::string, std::string>> Headers;
  std::chrono::milliseconds Latency{0};
};

class IWebSocketListener {
 public:
  // Called on the main thread, in order. The last call is always OnClosed or OnError.
  virtual void OnUpgradeResponse(const UpgradeResponse& response) = 0;
  virtual void OnOpen() = 0;
  virtual void OnClosed(std::uint16_t code, const std::string& reason) = 0;  // the server sent a close frame
  virtual void OnError(const std::string& reason) = 0;                       // any other end of the connection

  // Called on the socket thread, so that parsing does not wait for the next frame.
  virtual void OnText(std::string message) = 0;
  virtual void OnBinary(std::string bytes) = 0;

 protected:
  ~IWebSocketListener() = default;
};

// A single-use connection. Main thread only. The destructor closes it; after that, the listener receives only messages
// that arrive before the closing handshake completes.
class WebSocket {
 public:
  enum class State { Connecting, Open, Closed };

  // Starts connecting. Throws std::invalid_argument if the URL is not a WebSocket URL.
  WebSocket(const WebSocketSettings& settings, std::weak_ptr<IWebSocketListener> listener,
            std::shared_ptr<IDispatcher> dispatcher);
  ~WebSocket();

  State GetState() const;
  void Send(std::string bytes);  // as one binary message

  // True while a message is partially transferred.
  bool IsReceiving() const;
  bool IsSending() const;

 private:
  class EventChannel;
  class Connection;

  std::shared_ptr<EventChannel> _channel;
  std::shared_ptr<Connection> _connection;
};

}  // namespace Halvik
