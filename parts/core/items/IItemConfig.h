#pragma once

#include <memory>

#include "parts/core/items/ItemExtensionsCollection.h"

namespace Parts {

// What every reward and every amount of an item is passed as.
class IItemConfig : public std::enable_shared_from_this<IItemConfig> {
 public:
  virtual ~IItemConfig() = default;

  ItemExtensionsCollection Extensions;

  // Whether the two stand for one thing whose amounts can be added.
  virtual bool IsSameAs(const IItemConfig& other) const = 0;
  // A new entry with both amounts; this one when they do not go together.
  virtual std::shared_ptr<IItemConfig> CombineWith(const IItemConfig& other) = 0;
};

using ItemConfigs = std::vector<std::shared_ptr<IItemConfig>>;

}  // namespace Parts
