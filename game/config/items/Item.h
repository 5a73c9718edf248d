#pragma once

#include <cstdint>

#include "parts/core/contracts/PlayerContracts.h"

namespace Zemlo {

// An inventory entry: an item and the amount owned.
class Item : public Bridge, public IPlayerItem {
 public:
  std::uint64_t Key = 0;
  std::uint64_t Id = 0;  // key in StaticItems
  std::int64_t Amount = 0;

  void SetKey(std::uint64_t key) { Key = key; }
  std::uint64_t StaticItemId() const override { return Id; }
  std::int64_t ItemAmount() const override { return Amount; }
};

}  // namespace Zemlo
