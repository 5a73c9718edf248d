#pragma once

#include <chrono>
#include <functional>
#include <memory>

#include "server/FaultInjector.h"
#include "server/Options.h"
#include "server/net/Connection.h"

namespace Server {

// The server's sockets: WebSocket and HTTP on one loopback port, plain or TLS.
class SocketServer {
 public:
  SocketServer(const Options& options, IConnectionListener& listener, FaultPlan& faults);  // throws if it cannot listen
  ~SocketServer();

  std::uint16_t Port() const;
  void Every(std::chrono::milliseconds interval, std::function<void()> action);
  void Run();  // runs the event loop on the calling thread until Stop

  void Stop();                              // thread-safe
  void Post(std::function<void()> action);  // thread-safe

 private:
  struct Sockets;
  std::unique_ptr<Sockets> _sockets;
};

}  // namespace Server
