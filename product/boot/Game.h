#pragma once

#include "game/flow/Game.h"

namespace Halvik {
class GameNetworkClient;
}

namespace Wavecrest {

// The product's game object. Supplies the network client, the product's settings and the parameters that every request
// carries. Features add their own root members and static groups (Data::RootMember, Data::StaticGroup).
class Game : public Zemlo::Game {
 public:
  Game();

  Promise<> Initialize() override;

  INetworkClient& NetworkClient() override;
  IConnectionStatus& ConnectionStatus() override;
  bool IsAnyTutorialActive() const override;
  std::string VersionString() const override;
  Halvik::Version Version() const override;

 protected:
  void InitializeNetworkClient() override;
  void AddMessageParamsUnLogged(NetworkMessage& message) override;
  void AddMessageParamsLogged(NetworkMessage& message) override;

  std::shared_ptr<StaticData> CreateStaticData() override;
  std::shared_ptr<Zemlo::LocalDataManager> CreateLocalManager(std::shared_ptr<ILocalDataStorage> storage,
                                                              std::shared_ptr<CredentialStore> credentials) override;
  PlayerOffers::AdditionalOffers GetAdditionalOffers() override;
  GiftsInventory::TimestampsProviders GetTimedGiftsTimestampProviders() override;

 private:
  const std::shared_ptr<GameNetworkClient> _client;
};

}  // namespace Wavecrest
