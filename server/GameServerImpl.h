#pragma once

#include <thread>

#include "server/GameServer.h"
#include "server/game/RequestRouter.h"
#include "server/net/SocketServer.h"

namespace Server {

// The server's components. Once the server thread has started, only that thread may use them.
struct GameServer::Impl {
  explicit Impl(Server::Options options) : Options(std::move(options)) {}

  const Server::Options Options;
  FaultPlan Plan;
  RequestRouter Router{Options, Plan};
  Server::SocketServer SocketServer{Options, Router, Plan};
  std::thread Thread;
};

}  // namespace Server
