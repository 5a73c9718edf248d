#pragma once

#include <thread>

#include "server/GameServer.h"
#include "server/game/Hall.h"
#include "server/wire/Wire.h"

namespace Server {

// What a server is made of. Used on the server's thread only, once that runs.
struct GameServer::Parts {
  explicit Parts(Server::Options options) : Options(std::move(options)) {}

  const Server::Options Options;
  MischiefPlan Plan;
  Server::Hall Hall{Options, Plan};
  Server::Wire Wire{Options, Hall, Plan};
  std::thread Thread;
};

}  // namespace Server
