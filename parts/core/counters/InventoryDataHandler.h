#pragma once

#include <map>

#include "parts/core/controller/DataHandler.h"

namespace Parts {

// Tells by how much each merge changed what the player owns.
class InventoryDataHandler : public DataHandler {
 public:
  void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) override;

 private:
  std::map<std::uint64_t, std::int64_t> _currentInventory;  // amounts as of the last update
};

}  // namespace Parts
