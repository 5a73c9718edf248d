#pragma once

#include "game/flow/Game.h"

namespace Halvik {
class GameNetworkClient;
}

namespace Wavecrest {

// The game with a connection of its own. A service, as it must outlive everything that may still call it at the end.
class LiveGame : public Game, public IEventListener<GameStateEventData> {
 public:
  LiveGame();

  // Makes the game and its services, and begins to connect.
  static std::shared_ptr<LiveGame> Create();
  // What a loading screen does: leads from the connection to a player who is logged in.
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
