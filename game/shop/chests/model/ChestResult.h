#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// A reward from a chest or a wheel.
class ChestReward : public Reward, public IWheelReward {
 public:
  Primitive<std::int32_t> RewardIndex;           // within the chest; the slot of a wheel
  Primitive<std::uint64_t> EnergyFromDuplicate;  // given instead of an item that the player already owned

  bool IsDuplicate() const override { return EnergyFromDuplicate.Value() > 0; }

  std::int32_t Index() const override { return RewardIndex.Value(); }
  std::shared_ptr<IItemConfig> GetSingleItem() const override { return Reward::GetSingleItem(); }
  const ItemConfigs& GetAllItems() override { return Reward::GetAllItems(); }
};

// What the last opening contained. Whoever shows it claims it, so that it is shown once. Clear it before each opening.
class ChestResult : public Array<ChestReward>, public IChestResult {
 public:
  bool Consumed = true;

  Configs Claim();
  std::uint64_t GetEnergyFromDuplicates() const;

  std::vector<std::shared_ptr<IWheelReward>> GetAllRewards() const override;
  void Clear() override { Array::Clear(); }

 protected:
  void OnUpdate() override { Consumed = Value().empty(); }
};

}  // namespace Zemlo
