/*
 * Builds the default list of contracts for publishing changed data, outside the header because
 * Contract::Of applies typeid and a dynamic cast, which need the complete interface types.
 */
#include "parts/core/model/GameplayModel.h"

#include "parts/core/contracts/BattleContracts.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/contracts/RewardContracts.h"
#include "parts/core/contracts/SeasonContracts.h"

namespace Parts {

std::vector<GameplayModel::Contract> GameplayModel::Contracts() const {
  return {Contract::Of<Connection::Model::ServerTimestamp>(),
          Contract::Of<IPlayer>(),
          Contract::Of<ISeason>(),
          Contract::Of<IChestResult>(),
          Contract::Of<IPlayerInventory>(),
          Contract::Of<IBattleLog>(),
          Contract::Of<ISetup>()};
}

}  // namespace Parts
