#pragma once

#include <map>
#include <utility>
#include <vector>

#include "parts/core/controller/DataHandler.h"

namespace Parts {

// Tells by how much each merge changed what the player owns.
class InventoryDataHandler : public DataHandler {
 public:
  void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) override;

 private:
  // As of the last update: every entry, and the amounts by item.
  std::vector<std::pair<std::uint64_t, std::int64_t>> _entries;
  std::map<std::uint64_t, std::int64_t> _currentInventory;
};

}  // namespace Parts
