#pragma once

#include <cstdint>
#include <string>

#include "framework/data/Array.h"

namespace Parts {

// The tags of one battle line.
class BattleTags : public Array<std::string> {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }
};

class BattleTagLines : public Array<BattleTags> {};

}  // namespace Parts
