#pragma once

#include <memory>

#include "parts/core/items/ItemExtensionsCollection.h"

namespace Parts {

// The common interface of rewards and item amounts.
class IItemConfig : public std::enable_shared_from_this<IItemConfig> {
 public:
  virtual ~IItemConfig() = default;

  ItemExtensionsCollection Extensions;

  // Returns true if both describe the same thing, so that their amounts can be summed.
  virtual bool IsSameAs(const IItemConfig& other) const = 0;
  // Returns a new config with the summed amount, or this one if they cannot be combined.
  virtual std::shared_ptr<IItemConfig> CombineWith(const IItemConfig& other) = 0;
};

using ItemConfigs = std::vector<std::shared_ptr<IItemConfig>>;

}  // namespace Parts
