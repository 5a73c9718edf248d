#pragma once

#include <functional>
#include <memory>

#include "server/FaultInjector.h"
#include "server/Options.h"

namespace Server {

struct World;

// A small game server for playing and testing on one machine: it listens on loopback only. Works on a thread of its
// own from construction to destruction.
class GameServer {
 public:
  explicit GameServer(Options options);  // throws when it cannot listen or read its world
  ~GameServer();

  std::uint16_t Port() const;
  FaultInjector Faults;

  // On the server's thread; they return when it is done.
  void WithWorld(const std::function<void(World&)>& action);
  void CatchUp();  // with a clock that was stepped; by itself the world does so some time later

 private:
  friend class Server::FaultInjector;
  struct Impl;
  void Invoke(const std::function<void(Impl&)>& action);

  std::unique_ptr<Impl> _impl;
};

}  // namespace Server
