#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

class GiftSlotRewards;

// Shows one aspect of the gift in a GiftSlot.
class GiftSlotExtension : public Component {
 public:
  virtual void Setup(const std::shared_ptr<Gift>& gift) = 0;
};

enum class GiftRewardsType { NonInteractable, Usable, Claimable };

// The rewards of a gift, with the button that collects them. Features whose gifts are collected differently derive
// from it and override Collect:
//
//   void Collect() override {
//     if (CanBeCollected()) ...
//   }
class RewardsGiftSlotExtension : public GiftSlotExtension {
 public:
  void Setup(const std::shared_ptr<Parts::Gift>& gift) override;
  virtual void Collect();

 protected:
  // Tells the player if the gift has expired.
  bool CanBeCollected() const;
  // `onCollected` runs when the server has granted the rewards. The gift is empty by then.
  void CollectInternal(std::function<void()> onCollected = {});

  std::shared_ptr<Parts::Gift> Gift;

 private:
  friend struct RewardsGiftSlotExtensionType;

  void SetupRewards();
  void CollectAttackPoints();

  EnumMultiSwitchProperty<GiftRewardsType> _rewardsType;
  Ref<GiftSlotRewards> _rewards;
  Ref<SceneObject> _rewardsInitialPosition;  // where the rewards fly from
  std::string _collectSound = "event:/reward/gift";

  bool _collected = false;
};

}  // namespace Zemlo
