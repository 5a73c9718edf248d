#pragma once

#include <cstdint>

#include "parts/core/contracts/PlayerContracts.h"

namespace Zemlo {

// The player's season pass progress.
class PlayerSeasonPassData : public Bridge, public IPlayerSeasonPassData {
 public:
  Primitive<std::int32_t> Points;
  Primitive<std::int32_t> PointsRank;
  // Bit 0 is the first tier.
  Primitive<std::int32_t> TakenNormal;
  Primitive<std::int32_t> TakenPremium;
  Primitive<std::int64_t> ExpireTs;
  Primitive<std::int32_t> FinalPremiumRewardsClaimed;
  Primitive<std::int32_t> FinalFreeRewardsClaimed;

  bool IsPremiumActive(std::int64_t timestamp) const override { return timestamp < ExpireTs.Value(); }
  bool IsTaken(std::int32_t no, bool premium) const;
  std::int32_t GetMaxTakenNo(bool premium) const;  // 0 if no tier was claimed
  // Marks a tier as claimed before the server confirms it.
  void SetAsTaken(std::int32_t no, bool premium);

 private:
  std::uint32_t Taken(bool premium) const {
    return static_cast<std::uint32_t>((premium ? TakenPremium : TakenNormal).Value());
  }
};

}  // namespace Zemlo
