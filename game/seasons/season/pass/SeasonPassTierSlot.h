#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/season/StaticSeasonPass.h"

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class ItemSpawner;

// A tier of the season pass. The player collects its free and its premium reward separately.
class SeasonPassTierSlot : public Component {
 public:
  using TierPtr = std::shared_ptr<SeasonPassTier>;

  void Setup(const TierPtr& tier);
  // Fills the tier's part of the bar, which reaches half way to its neighbours.
  void SetupProgressBar(std::int32_t previousTierPoints, std::int32_t nextTierPoints, std::int32_t points);

  const TierPtr& Tier() const { return _tier; }

 private:
  friend struct SeasonPassTierSlotType;
  using ItemSlots = std::vector<Ref<ItemSpawner>>;

  static void SetupRewards(const ItemSlots& slots, const Configs& rewards, bool isTaken);
  float FilledShare(std::int32_t previous, std::int32_t next, std::int32_t points) const;

  void OnClaimNormal();
  void OnClaimPremium();
  void TryClaim(bool premium);
  void Claim(bool premium);
  Configs Rewards(bool premium) const;

  Ref<TextSetter> _required;
  ItemSlots _normalRewards;
  ItemSlots _premiumRewards;
  Ref<MultiSwitch> _claimNormalSwitch;
  Ref<MultiSwitch> _claimPremiumSwitch;
  Ref<MultiSwitch> _lockSwitch;     // 1: the premium rewards need the pass
  Ref<MultiSwitch> _reachedSwitch;  // 1: the player has enough points
  Ref<SceneObject> _progressBarBackground;
  Ref<SceneObject> _progressBarForeground;
  BoolMultiSwitchProperty _repeatingReward;
  BoolMultiSwitchProperty _enteringInfiniteRewards;
  Ref<TextSetter> _claimButtonLabel;  // how often a repeating reward can be collected, from 2 up
  Ref<TextSetter> _claimFreeButtonLabel;

  TierPtr _tier;
};

}  // namespace Zemlo
