#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/engine/CallDelayer.h"
#include "framework/net/GameNetworkClient.h"
#include "framework/net/NetworkEvents.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "server/GameServer.h"
#include "tests/framework/core/CoreFixture.h"

namespace Zemlo {

// A game with a connection, and no screens.
class PlainGame : public Game {
 public:
  explicit PlainGame(std::shared_ptr<const ConnectionSettings> settings)
      : Client(std::make_shared<GameNetworkClient>(std::move(settings), [this] { Restart(); })) {}

  INetworkClient& NetworkClient() override { return *Client; }
  IConnectionStatus& ConnectionStatus() override { return *Client; }
  bool IsAnyTutorialActive() const override { return false; }
  std::string VersionString() const override { return "1.0.0"; }

  const std::shared_ptr<GameNetworkClient> Client;
  std::string RefusedRequest;  // goes out without a login

 protected:
  void InitializeNetworkClient() override { Client->Initialize(Logger, ConnectionSetup()); }
  void AddMessageParamsUnLogged(NetworkMessage& message) override { message.Add("version", VersionString()); }
  void AddMessageParamsLogged(NetworkMessage& message) override;
};

// What the screens around a start do: the loading screen starts the game, and who was created is logged in. Writes down
// which states the game went through.
class PlainShell : public Tracked,
                   public IEventListener<GameStateEventData>,
                   public IEventListener<RefreshDataEventData> {
 public:
  explicit PlainShell(Game& game);
  void ShowLoadingScreen();

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(RefreshDataEventData&) override { States.push_back("Refresh"); }

  std::string TakeStates();  // "PlayerCreated PlayerLoggedIn"
  std::vector<std::string> States;

 private:
  Game& _game;
};

// A phone with the game on it, beside a real server, on one clock that a test steps. The game may end and start again;
// what the phone remembers stays.
class GameTest : public testing::Test {
 protected:
  GameTest();
  ~GameTest() override;

  void StartServer(std::uint16_t port = 0);
  void StartGame();  // shows the loading screen
  void EndGame();
  void LogIn();  // from the start to a player who can play

  void Frame(double seconds = 0.001);
  void Pass(double seconds);  // with nothing on its way
  template <class F>
  bool FramesUntil(F condition, int seconds = 20) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      Frame();
    }
    return true;
  }
  bool IsAnswered(const Promise<>& answer) {
    return FramesUntil([&] { return !answer.IsPending(); }) && answer.IsResolved();
  }
  bool IsLoggedIn() const { return Phone->Game.IsPlayerLoggedIn(); }
  Root& Live() const { return *Phone->Game.DataProvider->Root; }
  Gameplay& Play() const { return *Phone->Game.Gameplay; }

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
  bool IsDeveloper = false;
  std::unique_ptr<Server::GameServer> Server;
  std::unique_ptr<Run> Phone;

 private:
  std::shared_ptr<ServiceLocator> MakeCore(Run& run);
};

}  // namespace Zemlo
