#pragma once

#include <map>
#include <utility>
#include <vector>

#include "parts/core/controller/DataHandler.h"

namespace Parts {

// Raises an event with the inventory changes of each merge.
class InventoryDataHandler : public DataHandler {
 public:
  void OnDataRootUpdated(GameplayModel& model, std::int32_t updateNumber) override;

 private:
  // The state after the last update: raw entries, and total amounts by item id.
  std::vector<std::pair<std::uint64_t, std::int64_t>> _entries;
  std::map<std::uint64_t, std::int64_t> _currentInventory;
};

}  // namespace Parts
