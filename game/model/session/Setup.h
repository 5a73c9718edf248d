#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"
#include "game/model/league/DivisionPromotion.h"
#include "parts/core/contracts/SeasonContracts.h"

namespace Zemlo {

// Game rules sent by the server at login.
class Setup : public Bridge, public ISetup {
 public:
  Primitive<std::int32_t> GuildCreateCostGems;
  Primitive<std::int32_t> GuildMembersCount;  // maximum
  std::shared_ptr<Array<std::int32_t>> LinePoints;
  Primitive<float> SkirmishBon;
  Primitive<std::string> AssetsUrl;
  Primitive<std::int32_t> EnergyLimit;
  Primitive<std::int32_t> EnergyLimitPass;  // with a season pass
  Primitive<std::int32_t> EnergyRenewIntervalSeconds;
  Primitive<std::int32_t> EnergyRenewIntervalPassSeconds;
  Primitive<std::string> AvatarUrl;
  Primitive<std::int32_t> SkirmishEnergy;
  Primitive<std::int32_t> RatePopupEnergy;
  Primitive<std::int32_t> ChatMaxLen;
  Primitive<std::int32_t> LinesCount;  // lines per battle
  Primitive<std::int32_t> NextEnergyGainAmount;
  Primitive<std::int32_t> TutorialNextEnergyGainAmount;
  std::shared_ptr<Zemlo::DivisionPromotionSetup> DivisionPromotionSetup;
  Primitive<bool> ShowPrivacyPolicyPrompt;

  // Lines without configured points are worth 1.
  std::int32_t GetLinePoints(std::int32_t lineIndex) const;
  // Returns the lines worth `pointsForLine`, last line first.
  std::vector<std::int32_t> GetRegularLinesOrder(std::int32_t pointsForLine) const;
  std::int32_t GetEnergyLimit(bool hasPass) const override { return (hasPass ? EnergyLimitPass : EnergyLimit).Value(); }
};

}  // namespace Zemlo
