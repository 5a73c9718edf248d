#pragma once

#include <memory>

#include "parts/dormant/cooking/model/data/CookingContracts.h"
#include "parts/dormant/homeroll/model/HomeMove.h"
#include "parts/dormant/homeroll/model/Raid.h"
#include "parts/dormant/homeroll/model/Sabotage.h"

namespace Parts {

// The live data that a host must provide. Its GameplayModel implements this interface, and its Contracts() include
// PlayerMiniGames. The accessors return the objects that the server's answers are merged into, or null before the first
// one.
class IHomeRollGameplayModel : public ICookingMiniGamesGameplayModel {
 public:
  virtual std::shared_ptr<Parts::HomeMove> HomeMove() const = 0;
  virtual std::shared_ptr<Parts::SabotageResult> SabotageResult() const = 0;
  virtual std::shared_ptr<Parts::RaidResult> RaidResult() const = 0;
};

}  // namespace Parts
