#pragma once

#include "framework/ui/base/TextSetter.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Halvik {
class AssetImage;
}

// The views of rewards that are not items. Each has a template of its name.

namespace Zemlo {

// The view of a reward that is only an amount.
class AmountItem : public ItemBase {
 protected:
  friend struct AmountItemType;
  Ref<TextSetter> _amount;
};

template <class TConfig>
class ResourceItem : public AmountItem {
 public:
  bool IsValid(const IItemConfig& config) const override { return dynamic_cast<const TConfig*>(&config) != nullptr; }
  void Setup(IItemConfig& config) override {
    _amount->SetText(dynamic_cast<const TConfig&>(config).Amount);
    SetupExtensions(config);
  }
};

class AttackPointsItem : public ResourceItem<AttackPointsConfig> {};
class EnergyItem : public ResourceItem<EnergyConfig> {};
class GemItem : public ResourceItem<GemConfig> {};
class SeasonPointsItem : public ResourceItem<SeasonPointsConfig> {};
class SoftCurrencyItem : public ResourceItem<SoftCurrencyConfig> {};

// Experience, given as points or as a percentage of the player's level.
class XpItem : public AmountItem {
 public:
  bool IsValid(const IItemConfig& config) const override;
  void Setup(IItemConfig& config) override;
};

// A picture with an amount.
class IconSlot : public AmountItem {
 public:
  bool IsValid(const IItemConfig& config) const override;
  void Setup(IItemConfig& config) override;

 private:
  friend struct IconSlotType;
  Ref<AssetImage> _image;
};

// A feature that the reward unlocks.
class FeatureRewardItem : public ItemBase {
 public:
  bool IsValid(const IItemConfig& config) const override;
  void Setup(IItemConfig& config) override;

 private:
  friend struct FeatureRewardItemType;
  Ref<TextSetter> _name;
  Ref<AssetImage> _icon;
  Ref<SceneObject> _noIcon;  // shown instead
};

}  // namespace Zemlo
