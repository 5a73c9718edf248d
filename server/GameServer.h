#pragma once

#include <functional>
#include <memory>

#include "server/Mischief.h"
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
  Server::Mischief Mischief;

  // On the server's thread; they return when it is done.
  void Look(const std::function<void(World&)>& at);
  void CatchUp();  // with a clock that was stepped; by itself the world does so some time later

 private:
  friend class Server::Mischief;
  struct Parts;
  void Do(const std::function<void(Parts&)>& action);

  std::unique_ptr<Parts> _parts;
};

}  // namespace Server
