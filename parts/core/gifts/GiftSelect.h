#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"
#include "parts/core/gifts/GiftTypes.h"

namespace Parts {

// A gift that can be sent to another player.
class GiftToSend : public Bridge {
 public:
  Primitive<GiftType> Type;
  Primitive<std::int64_t> Amount;
  Primitive<std::int64_t> PlayerId;  // the recipient
  std::int32_t Index = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

// The gifts to choose from after a roll.
class GiftSelect : public Array<GiftToSend> {
 public:
  std::shared_ptr<GiftToSend> GetSelection(std::int32_t index) const { return Get(index); }
};

}  // namespace Parts
