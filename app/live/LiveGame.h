#pragma once

#include "game/flow/Game.h"

namespace Halvik {
class GameNetworkClient;
}

namespace Wavecrest {

// The game with a real network client. Registered as a service so that it outlives its callers during shutdown.
class LiveGame : public Game, public IEventListener<GameStateEventData> {
 public:
  LiveGame();

  // Creates the game and its services, and starts connecting.
  static std::shared_ptr<LiveGame> Create();
  // Runs the startup sequence from connection to login, as a loading screen would.
  void Begin();

  INetworkClient& NetworkClient() override;
  IConnectionStatus& ConnectionStatus() override;
  std::string VersionString() const override;
  Halvik::Version Version() const override { return Halvik::Version::Parse(VersionString()); }

  void OnEvent(GameStateEventData& event) override;

 protected:
  void InitializeNetworkClient() override;
  void AddMessageParamsUnLogged(NetworkMessage& message) override;
  void AddMessageParamsLogged(NetworkMessage& message) override;

 private:
  using Game::OnEvent;
  const std::shared_ptr<GameNetworkClient> _client;
};

}  // namespace Wavecrest
