#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// Counts the messages of one socket. A test driver compares the counts with the server's to learn that nothing is in
// transit. Update a member only after the event that it reports has been posted.
struct SocketTraffic {
  std::atomic<std::uint16_t> LocalPort{0};  // 0 while connecting
  std::atomic<std::int64_t> Sent{0};
  std::atomic<std::int64_t> Received{0};
  std::atomic<bool> IsClosed{false};

  // Main thread only.
  static std::shared_ptr<SocketTraffic> Create();
  static std::vector<std::shared_ptr<SocketTraffic>> OfOpenSockets();
};

}  // namespace Engine
