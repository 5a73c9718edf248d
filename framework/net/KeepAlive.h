#pragma once

#include <optional>

#include "framework/net/INetworkClient.h"

namespace Halvik {

// Sends a no-op request when the connection has been idle for a while.
class KeepAlive {
 public:
  static constexpr int DELAY_SECONDS = 15;

  KeepAlive(const IConnectionStatus& status, INetworkClient& client) : _status(status), _client(client) {}

  bool Enabled = true;

  void Start();
  void Cancel() { _pingAt.reset(); }
  void Tick();

 private:
  const IConnectionStatus& _status;
  INetworkClient& _client;
  std::optional<double> _pingAt;  // seconds since start-up
};

}  // namespace Halvik
