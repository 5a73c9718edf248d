#pragma once

#include <chrono>
#include <functional>
#include <memory>

#include "server/FaultInjector.h"
#include "server/Options.h"
#include "server/wire/Connection.h"

namespace Server {

// The server's sockets: WebSocket and HTTP on one loopback port, plain or TLS.
class Wire {
 public:
  Wire(const Options& options, IConnectionListener& listener, FaultPlan& faults);  // listens, or throws
  ~Wire();

  std::uint16_t Port() const;
  void Every(std::chrono::milliseconds interval, std::function<void()> action);
  void Run();  // makes the calling thread the server's thread, until Stop

  void Stop();                              // from any thread
  void Post(std::function<void()> action);  // from any thread

 private:
  struct Sockets;
  std::unique_ptr<Sockets> _sockets;
};

}  // namespace Server
