#pragma once

#include <cstdint>

#include "engine/math/Saturated.h"
#include "parts/core/items/IItemConfig.h"

namespace Parts {

// An amount of one item, for features that do not depend on the game's reward types.
class ItemConfig : public IItemConfig {
 public:
  ItemConfig(std::uint64_t id, std::int64_t amount) : Id(id), Amount(amount) {}

  const std::uint64_t Id;
  const std::int64_t Amount;

  bool IsSameAs(const IItemConfig& other) const override {
    const auto* item = dynamic_cast<const ItemConfig*>(&other);
    return item != nullptr && item->Id == Id && item->Amount == Amount;
  }
  std::shared_ptr<IItemConfig> CombineWith(const IItemConfig& other) override {
    const auto* item = dynamic_cast<const ItemConfig*>(&other);
    if (item == nullptr || item->Id != Id) return shared_from_this();
    return std::make_shared<ItemConfig>(Id, SaturatedSum(Amount, item->Amount));
  }
};

}  // namespace Parts
