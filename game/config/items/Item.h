#pragma once

#include <cstdint>

#include "framework/data/Bridge.h"

namespace Zemlo {

// How many of an item the player owns.
class Item : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::uint64_t Id = 0;  // in the static items
  std::int64_t Amount = 0;

  void SetKey(std::uint64_t key) { Key = key; }
};

}  // namespace Zemlo
