/*
 * Starts a server and lets four client threads send fifty chat messages each, while the main
 * thread queues pushes and reads the world at the same time.
 */
#include <thread>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/game/World.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {

// Clients run on their own threads while the test reads the world and injects pushes.
TEST(GameServerThreads, ConcurrentClientsAndFaultInjectionAreSafe) {
  GameServer server({.Speed = 50, .LineSeconds = 60});
  std::vector<std::thread> players;
  for (int player = 0; player < 4; ++player)
    players.emplace_back([&] {
      Client client(server.Port());
      client.Login();
      for (int count = 0; count < 50; ++count) {
        Json answer = client.Ask("logged/chat/addchat", {{"msg", std::to_string(count)}});
        EXPECT_TRUE(answer.contains("chat")) << answer;
      }
    });
  for (int count = 0; count < 100; ++count) {
    server.Faults.Push(R"({"onids":[]})");
    server.WithWorld([](World& world) { EXPECT_FALSE(world.Guilds.empty()); });
  }
  // The threads use the server by reference, so they must end before it is destroyed; destroying a
  // thread that is still joinable would end the program.
  for (auto& player : players) player.join();
}

}  // namespace Server::Tests
