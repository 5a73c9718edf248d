#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Engine {
class Label;
}

// Add-ons for item views and item spawners.

namespace Zemlo {

// Gives the flags on the same object an animator to control.
class ItemAnimatorExtension : public ItemExtension {
 public:
  void Setup(IItemConfig&) override {}
  Engine::Animator* Animator() const { return _animator.Get(); }

 private:
  friend struct ItemAnimatorExtensionType;
  Ref<Engine::Animator> _animator;
};

// Shows a property of an item through a switch and a bool parameter of the animator.
class ItemFlagExtension : public ItemExtension {
 protected:
  void Show(const std::string& parameter, bool isOn);

 private:
  friend struct ItemFlagExtensionType;
  Ref<MultiSwitch> _switch;
  Ref<ItemAnimatorExtension> _animator;
};

// Marks items that the player has not seen yet.
class ItemIsNewExtension : public ItemFlagExtension {
 public:
  void Setup(IItemConfig& config) override;

 protected:
  virtual bool IsNewItem(const ItemConfig& config) const;
};

class ItemIsLegendaryExtension : public ItemFlagExtension {
 public:
  void Setup(IItemConfig& config) override;
};

class ItemIsDuplicateExtension : public ItemExtension {
 public:
  void Setup(IItemConfig& config) override;

 private:
  friend struct ItemIsDuplicateExtensionType;
  Ref<MultiSwitch> _duplicateSwitch;
};

class ItemIsTakenExtension : public ItemExtension {
 public:
  void Setup(IItemConfig& config) override;

 private:
  friend struct ItemIsTakenExtensionType;
  Ref<MultiSwitch> _takenSwitch;
};

// Shows what a reward would have been without its cap.
class CappedAmountItemExtension : public ItemExtension {
 public:
  void Setup(IItemConfig& config) override;

 private:
  friend struct CappedAmountItemExtensionType;
  BoolMultiSwitchProperty _isCapped;
  Ref<TextSetter> _uncappedAmount;
};

// Marks experience that is worth whole levels.
class ItemIsLevelUpExtension : public ItemExtension {
 public:
  void Setup(IItemConfig& config) override;

 private:
  friend struct ItemIsLevelUpExtensionType;
  // `amount` in units of which `level` make a level.
  void Show(std::uint64_t amount, std::uint64_t level);

  Ref<MultiSwitch> _levelUpSwitch;
  Ref<TextSetter> _levelUpText;
};

std::string ItemNameTag(const IItemConfig& config);  // empty if it has no name

// Writes the name of an item, without the lines that explain it. Amounts of energy, gems and the like need none, nor do
// cards, whose picture has the name on it.
class ItemNameExtension : public ItemExtension {
 public:
  void Setup(IItemConfig& config) override;

 private:
  friend struct ItemNameExtensionType;
  Ref<Label> _name;
};

// Shows the item's name in a tooltip.
class ItemTooltipExtension : public ItemExtension {
 public:
  void Setup(IItemConfig& config) override;

 private:
  friend struct ItemTooltipExtensionType;
  void ShowTooltip();

  Ref<SceneObject> _customSpawnPosition;
  std::string _nameTag;
};

}  // namespace Zemlo
