#pragma once

#include <cstdint>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// The socket between a test driver and the TestAgent of a running program. A message is a list of strings.
class DriverChannel {
 public:
  using Message = std::vector<std::string>;

  // Returns a socket that is connected to this loopback port. Throws std::system_error.
  static int ConnectTo(std::uint16_t port);

  explicit DriverChannel(int socket);  // takes ownership
  ~DriverChannel();

  // Thread-safe. Does nothing once the peer has gone. With `hasMore`, the message travels with the next one.
  void Send(const Message& message, bool hasMore = false);
  // Blocks. Returns nothing once the peer has gone; throws if the socket has a receive timeout and it expires.
  std::optional<Message> Receive();

 private:
  bool ReceiveBytes(void* into, std::size_t count);

  const int _socket;
  std::mutex _sendLock;
  std::string _received;
  std::size_t _read = 0;  // of the received bytes
};

}  // namespace Engine
