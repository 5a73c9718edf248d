#pragma once

#include <cstdint>

#include "framework/data/Map.h"

namespace Zemlo {

// The number of guilds promoted from and demoted from a division after the season, e.g. [3,4].
class DivisionPromotion : public Bridge {
 public:
  static constexpr std::int32_t GUILDS_IN_DIVISION = 16;

  std::int32_t Key = 0;  // division number
  std::int32_t PromoteCount = 0;
  std::int32_t DemoteCount = 0;

  void SetKey(std::int32_t key) { Key = key; }
};

class DivisionPromotionSetup : public Map<std::int32_t, DivisionPromotion> {};

}  // namespace Zemlo
