#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/net/Request.h"
#include "game/seasons/rankings/events/IRankingController.h"
#include "parts/core/controller/PartController.h"

namespace Zemlo {

class Rankings;

// The live data behind the rankings. Null until the server has sent it.
class IUniversalRankingsGameplayModel {
 public:
  virtual ~IUniversalRankingsGameplayModel() = default;

  virtual std::shared_ptr<Zemlo::Rankings> Rankings() const = 0;
};

// Updates a ranking in the live data.
struct RankingGetMessage : Messages::Request<"ranking/get", Messages::Text<"type">> {
  using Request::Request;
};

// Finds the controller of any ranking.
class UniversalRankingsController : public PartController<IUniversalRankingsGameplayModel, StaticModel> {
 public:
  // Returns null if no provider knows the ranking.
  IRankingController* GetRankingController(const std::shared_ptr<const IRankingId>& rankingId);
  // The id under which the player appears in a ranking of this type.
  std::int64_t GetPlayerRankingId(UniversalRanking::RankingType rankingType) const;

 private:
  friend struct UniversalRankingsControllerType;

  std::vector<Ref<RankingControllersProviderBase>> _rankingControllerProviders;  // the first match is used

  std::vector<std::unique_ptr<IRankingController>> _rankingControllers;
};

// Provides the global rankings of the season's events: EnumRankingId<GlobalRanking>.
class GlobalRankingControllersProvider : public RankingControllersProviderBase {
 public:
  bool IsValid(const IRankingId& rankingId) const override;
  std::unique_ptr<IRankingController> CreateController(const std::shared_ptr<const IRankingId>& rankingId,
                                                       IUniversalRankingsGameplayModel& gameplayModel) override;
};

}  // namespace Zemlo
