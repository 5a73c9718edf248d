#pragma once

#include <memory>

#include "parts/dormant/cooking/model/data/PlayerIdle.h"
#include "parts/dormant/cooking/model/data/PlayerMiniGames.h"

// The live data that a host must provide. Its GameplayModel implements these interfaces, and its Contracts() include
// PlayerIdle. The accessors return null for data that has not been received.

namespace Parts {

class ICookingMiniGamesGameplayModel {
 public:
  virtual ~ICookingMiniGamesGameplayModel() = default;

  virtual std::shared_ptr<Parts::PlayerMiniGames> PlayerMiniGames() const = 0;
  virtual std::shared_ptr<Parts::PlayerMiniGameResult> PlayerMiniGameResult() const = 0;
};

class ICookingRecipesGameplayModel : public ICookingMiniGamesGameplayModel {
 public:
  virtual std::shared_ptr<Parts::PlayerIdle> PlayerIdle() const = 0;
  virtual std::shared_ptr<Parts::StartingRewardsAdded> StartingRewardsAdded() const = 0;
  virtual std::shared_ptr<Parts::PlayerIdleCollect> PlayerIdleCollect() const = 0;
};

}  // namespace Parts
