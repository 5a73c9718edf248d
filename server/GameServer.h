#pragma once

#include <functional>
#include <memory>

#include "server/FaultInjector.h"
#include "server/Options.h"

namespace Server {

struct World;

// A small game server for local play and tests. It listens on loopback only and runs on its own thread from
// construction to destruction.
class GameServer {
 public:
  explicit GameServer(Options options);  // throws if it cannot listen or load the world
  ~GameServer();

  std::uint16_t Port() const;
  FaultInjector Faults;

  // These run on the server thread and block until they are done.
  void WithWorld(const std::function<void(World&)>& action);
  void CatchUp();  // ticks now, e.g. after a test has stepped the clock

 private:
  friend class Server::FaultInjector;
  struct Impl;
  void Invoke(const std::function<void(Impl&)>& action);

  std::unique_ptr<Impl> _impl;
};

}  // namespace Server
