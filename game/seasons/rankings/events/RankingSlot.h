#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/seasons/rankings/events/IRankingController.h"

namespace Zemlo {

struct RankingSlotConfig {
  std::int64_t Score = 0;
  std::int32_t Place = 0;  // from 1; 0 if there is none
  std::int64_t RankingEntryId = 0;
  bool IsMyRankingEntryId = false;
  ItemConfigs Rewards;
  std::shared_ptr<const RankingSlotConfigExtension> AdditionalData;  // may be null
};

// Shows a part of a ranking's entry, such as the player's name.
class RankingSlotExtension : public Component {
 public:
  virtual void Setup(const RankingSlotConfig& config) = 0;
};

// An entry of an event's ranking.
class RankingSlot : public Component {
 public:
  RankingSlot() : _place(&Medals) {}

  void Setup(const RankingSlotConfig& config);
  void OpenTooltip();  // lists the rewards

 private:
  friend struct RankingSlotType;

  static const InRangeOrDefaultResolver Medals;  // only the first three places have a state

  BoolMultiSwitchProperty _isMyRankingId;
  BoolMultiSwitchProperty _hasReward;
  NumberMultiSwitchProperty _place;
  Ref<TextSetter> _score;
  Ref<TextSetter> _placeLabel;
  Ref<SceneObject> _itemsTooltipSpawnPosition;  // without it, the slot shows no rewards
  Ref<SceneObject> _itemsTooltipAlignment;
  std::vector<Ref<RankingSlotExtension>> _extensions;

  ItemConfigs _rewards;
};

}  // namespace Zemlo
