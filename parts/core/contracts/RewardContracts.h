#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "parts/core/items/IItemConfig.h"

namespace Parts {

class IReward {
 public:
  virtual ~IReward() = default;
  virtual std::shared_ptr<IItemConfig> GetSingleItem() const = 0;
  virtual const ItemConfigs& GetAllItems() = 0;
};

class IWheelReward : public IReward {
 public:
  virtual std::int32_t Index() const = 0;  // the field of the wheel
};

// What the last chest or wheel gave.
class IChestResult {
 public:
  virtual ~IChestResult() = default;
  virtual std::vector<std::shared_ptr<IWheelReward>> GetAllRewards() const = 0;
  virtual void Clear() = 0;
};

}  // namespace Parts
