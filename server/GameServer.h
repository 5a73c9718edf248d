#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "server/FaultInjector.h"
#include "server/Options.h"
#include "server/net/Connection.h"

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
  std::vector<ConnectionTraffic> Traffic();
  // Handles a request without a connection and returns the answer, which is also pushed to the player if online. The
  // player is ignored for "unlogged/" tasks. Throws if the request is refused.
  Json Ask(Int player, const std::string& task, Json parameters = Json::object());
  Int CreatePlayer();  // as a first login does
  HttpResponse Fetch(const HttpRequest& request);

 private:
  friend class Server::FaultInjector;
  struct Impl;
  void Invoke(const std::function<void(Impl&)>& action);

  std::unique_ptr<Impl> _impl;
};

}  // namespace Server
