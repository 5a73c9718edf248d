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
  virtual std::int32_t Index() const = 0;  // the wheel segment
};

// The rewards from the last chest or wheel.
class IChestResult {
 public:
  virtual ~IChestResult() = default;
  virtual std::vector<std::shared_ptr<IWheelReward>> GetAllRewards() const = 0;
  virtual void Clear() = 0;
};

}  // namespace Parts
