#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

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

// For actions that tell success and failure apart.
inline Done Yes(const Finished& onFinished) {
  return [onFinished] { onFinished(true); };
}
inline Done No(const Finished& onFinished) {
  return [onFinished] { onFinished(false); };
}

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

  struct Request {
    std::string Name;  // "player/init"
    std::string Json;
  };
  std::vector<Request> Requests;  // all that were made
  std::string LastJsonOf(std::string_view name) const;

 protected:
  void InitializeNetworkClient() override { Client->Initialize(Logger, ConnectionSetup()); }
  void AddMessageParamsUnLogged(NetworkMessage& message) override;
  void AddMessageParamsLogged(NetworkMessage& message) override;
};

// What the screens around a start do: the loading screen starts the game, and who was created is logged in. Writes down
// which states the game went through.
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

  std::string TakeStates();  // "PlayerCreated PlayerLoggedIn"
  std::vector<std::string> States;
  bool WaitsToConnect = false;

 private:
  Game& _game;
  int _connections = 0;  // the first is made at once
};

// A phone with the game on it, beside a real server, on one clock that a test steps. The game may end and start again;
// what the phone remembers stays.
//
// While a test waits, the clock stands still but for the pause before a new connection, and it never moves while a
// request is under way: however slow the machine is, nothing runs out of time by itself. The server's own players do
// nothing while it stands, and talk only when a test wants company.
class GameTest : public testing::Test {
 protected:
  explicit GameTest(bool hasCompany = false);
  ~GameTest() override;

  void StartServer();
  void StopServer();
  void StartGame();  // shows the loading screen
  void EndGame();
  void LogIn();  // from the start to a player who can play

  void Frame(double seconds = 0);
  bool FramesUntil(const std::function<bool()>& condition);
  void WaitForState(std::string_view state);
  void Settle();                          // until each request has its outcome, and everybody has heard of it
  void Pass(double seconds);              // timers see it pass second by second
  void Skip(double seconds);              // in one frame
  void RunOutOfTime();                    // for the request that is under way
  void Push(const std::string& message);  // from the server; returns when everybody has heard of it
  // Does one thing and waits for its outcome.
  bool Succeeds(const std::function<void(Finished onFinished)>& action);
  bool IsAnswered(const Promise<>& answer) {
    return FramesUntil([&] { return !answer.IsPending(); }) && answer.IsResolved();
  }
  bool IsLoggedIn() const { return Phone->Game.IsPlayerLoggedIn(); }
  Root& Live() const { return *Phone->Game.DataProvider->Root; }
  Gameplay& Play() const { return *Phone->Game.Gameplay; }
  std::int64_t MyId() const;
  std::shared_ptr<Guild> MyGuild() const;
  std::shared_ptr<Battle> MyBattle() const;  // that is fought now
  std::int64_t AnotherGuild();               // that would take the player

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
  const bool HasCompany;
  bool IsDeveloper = false;
  std::unique_ptr<Server::GameServer> Server;
  std::unique_ptr<Run> Phone;

 private:
  static constexpr std::chrono::seconds Patience{90};  // of the machine's clock; only a test that fails waits so long

  std::shared_ptr<ServiceLocator> MakeCore(Run& run);
  void SetServerPort(std::uint16_t port);
};

}  // namespace Zemlo
