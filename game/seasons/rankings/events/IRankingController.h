#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Promise.h"
#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "framework/net/ServerAnswer.h"
#include "game/seasons/rankings/model/IRanking.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

class IUniversalRankingsGameplayModel;

// What a feature adds to the slots of its ranking.
struct RankingSlotConfigExtension {
  virtual ~RankingSlotConfigExtension() = default;
};

template <class T>
struct PrimitiveRankingSlotConfigExtension : RankingSlotConfigExtension {
  explicit PrimitiveRankingSlotConfigExtension(T value) : Value(std::move(value)) {}

  const T Value;
};

// Knows everything about one ranking. Places start at 1.
class IRankingController {
 public:
  virtual ~IRankingController() = default;

  virtual const IRankingId& Id() const = 0;
  virtual std::shared_ptr<IRanking> GetRanking() const = 0;  // null until the server has sent it
  virtual Promise<ServerAnswer> RefreshRanking() = 0;
  virtual IWeakObservable<>& RankingUpdatedEvent() = 0;
  virtual ItemConfigs GetReward(std::int32_t place) const = 0;
  virtual std::shared_ptr<const RankingSlotConfigExtension> GetAdditionalSlotConfigData(std::int32_t place) const = 0;
};

// Creates the controllers of one kind of ranking. A feature adds its provider to the UniversalRankingsController.
class RankingControllersProviderBase : public Component {
 public:
  virtual bool IsValid(const IRankingId& rankingId) const = 0;
  virtual std::unique_ptr<IRankingController> CreateController(const std::shared_ptr<const IRankingId>& rankingId,
                                                               IUniversalRankingsGameplayModel& gameplayModel) = 0;
};

}  // namespace Zemlo
