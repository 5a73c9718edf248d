#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"
#include "parts/core/gifts/GiftTypes.h"

namespace Parts {

// A gift that the player may send to another one.
class GiftToSend : public Bridge {
 public:
  Primitive<GiftType> Type;
  Primitive<std::int64_t> Amount;
  Primitive<std::int64_t> PlayerId;  // who gets it
  std::int32_t Index = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

// The choice of them that a roll gave.
class GiftSelect : public Array<GiftToSend> {
 public:
  std::shared_ptr<GiftToSend> GetSelection(std::int32_t index) const { return Get(index); }
};

}  // namespace Parts
