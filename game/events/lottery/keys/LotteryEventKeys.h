#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "parts/core/counters/InventoryUpdates.h"

namespace Zemlo {

class ItemSlot;
class LotteryEventKeysUpdatesProcessor;

// The player's keys for a lottery event. A key that opens a chest is taken at once. Keys from a chest are added when
// they land here.
class LotteryEventKeys : public Component {
 public:
  // Makes the counters show all keys.
  struct UpdateExecute : DataUpdateExecute {
    UpdateExecute() : DataUpdateExecute(std::vector<std::int32_t>()) { ExecuteAll = true; }
  };

  LotteryEventKeys();
  ~LotteryEventKeys() override;

  void Setup(std::uint64_t eventKeysId);

 protected:
  void OnDisable() override;

 private:
  friend struct LotteryEventKeysType;

  void OnStateUpdated() { SetupKeys(_eventKeysId); }
  void SetupKeys(std::uint64_t keysSkinId);

  Ref<ItemSlot> _keys;

  std::unique_ptr<LotteryEventKeysUpdatesProcessor> _updatesProcessor;
  std::uint64_t _eventKeysId = 0;
};

}  // namespace Zemlo
