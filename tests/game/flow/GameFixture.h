#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "framework/core/engine/CallDelayer.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/net/NetworkEvents.h"
#include "game/flow/Actions.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "server/GameServer.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo {

class Battle;
class Guild;

// Adapt a Finished callback for actions with separate success and failure callbacks.
inline auto Yes(const Finished& onFinished) {
  return [onFinished](auto&&...) { onFinished(true); };
}
inline Done No(const Finished& onFinished) {
  return [onFinished] { onFinished(false); };
}

// A game with a network client and no screens.
class PlainGame : public Game {
 public:
  explicit PlainGame(std::shared_ptr<const ConnectionSettings> settings)
      : Client(std::make_shared<GameNetworkClient>(std::move(settings), [this] { Restart(); })) {}

  INetworkClient& NetworkClient() override { return *Client; }
  IConnectionStatus& ConnectionStatus() override { return *Client; }
  bool IsAnyTutorialActive() const override { return false; }
  std::string VersionString() const override { return "1.0.0"; }

  const std::shared_ptr<GameNetworkClient> Client;
  std::string RefusedRequest;  // this request is sent without a token

  struct Request {
    std::string Name;  // e.g. "player/init"
    std::string Json;
  };
  std::vector<Request> Requests;  // every request sent so far
  std::string LastJsonOf(std::string_view name) const;

 protected:
  void InitializeNetworkClient() override { Client->Initialize(Logger, ConnectionSetup()); }
  void AddMessageParamsUnLogged(NetworkMessage& message) override;
  void AddMessageParamsLogged(NetworkMessage& message) override;
};

// Stands in for the startup screens: starts the game, logs in a newly created player and records the game states.
class PlainShell : public Tracked,
                   public IEventListener<GameStateEventData>,
                   public IEventListener<RefreshDataEventData>,
                   public IEventListener<WebSocketClientRecreateEventData> {
 public:
  explicit PlainShell(Game& game);
  void ShowLoadingScreen();

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(RefreshDataEventData&) override { States.push_back("Refresh"); }
  void OnEvent(WebSocketClientRecreateEventData&) override { WaitsToConnect = ++_connections > 1; }

  std::string TakeStates();  // e.g. "PlayerCreated PlayerLoggedIn"
  std::vector<std::string> States;
  bool WaitsToConnect = false;
  bool LogsInCreatedPlayer = true;  // turn it off if the scene has a panel manager

 private:
  Game& _game;
  int _connections = 0;  // the first connection has no delay
};

// Runs the game against a real server, on a shared clock that the test steps. The game can be restarted and keeps its
// local data.
//
// While a test waits, the clock advances only for reconnection delays and never during a request, so nothing times out
// on a slow machine. Bots are idle while the clock is stopped, and chat only if `hasBots` is set.
class GameTest : public testing::Test {
 protected:
  explicit GameTest(bool hasBots = false);
  ~GameTest() override;

  // Call first in a test that restarts the server. Saving the world is slow, so it is off by default.
  void KeepWorldAcrossRestarts();
  void StartServer();
  void StopServer();
  void StartGame();  // shows the loading screen
  void EndGame();
  void LogIn();  // starts the game and waits for the login

  void Frame(double seconds = 0);
  bool FramesUntil(const std::function<bool()>& condition);
  void WaitForState(std::string_view state);
  void Settle();                          // waits until all requests finish and their events are delivered
  void Pass(double seconds);              // advances one second per frame
  void Skip(double seconds);              // advances in a single frame
  void RunOutOfTime();                    // times out the pending request
  void Push(const std::string& message);  // sends a server push and waits until it is delivered
  // Runs an action and returns whether it succeeded.
  bool Succeeds(const std::function<void(Finished onFinished)>& action);
  bool IsAnswered(const Promise<>& answer) {
    return FramesUntil([&] { return !answer.IsPending(); }) && answer.IsResolved();
  }
  bool IsLoggedIn() const { return Phone->Game.IsPlayerLoggedIn(); }
  Root& Live() const { return *Phone->Game.DataProvider->Root; }
  Gameplay& Play() const { return *Phone->Game.Gameplay; }
  std::int64_t MyId() const;
  std::shared_ptr<Guild> MyGuild() const;
  std::shared_ptr<Battle> MyBattle() const;  // the battle in progress
  std::int64_t AnotherGuild();               // a guild that the player can join

  // One run of the game.
  struct Run {
    Run(GameTest& test);
    ~Run();

    std::shared_ptr<HandDrivenApplication> Application = std::make_shared<HandDrivenApplication>();
    std::shared_ptr<ServiceLocator> Core;
    PlainGame Game;
    PlainShell Shell{Game};
  };

  TemporaryFolder Folder;
  std::shared_ptr<SteppedClock> Clock = std::make_shared<SteppedClock>(1'800'000'000);
  std::shared_ptr<ConnectionSettings> Settings = std::make_shared<ConnectionSettings>();
  std::filesystem::path ServerContent;
  const bool HasBots;
  bool IsDeveloper = false;
  std::unique_ptr<Server::GameServer> Server;
  std::unique_ptr<Run> Phone;

 private:
  static constexpr std::chrono::seconds Patience{90};  // real-time limit; reached only by failing tests

  std::shared_ptr<ServiceLocator> MakeCore(Run& run);
  void SetServerPort(std::uint16_t port);

  bool _savesWorld = false;
};

}  // namespace Zemlo
