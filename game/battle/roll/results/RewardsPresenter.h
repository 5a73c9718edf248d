#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/math/Vector2.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/battle/BattleEvents.h"

namespace Zemlo {

class AttackRewardPresenter;
class CritRewardPresenter;
class RewardSounds;

// Shows the result of a roll over the dice, and releases what it won: energy and shields with the result, experience
// and score with the attack or when a popup has been closed.
class RewardsPresenter : public Component {
 public:
  using Result = std::shared_ptr<RollResultEventData>;

  // For the two events of the roll button.
  void OnRollResultInstant(const Result& data);
  void OnRollResult(const Result& data);
  // Shows the score of a critical hit or a special attack after its panel has closed.
  void ShowCritResult(std::int64_t amount);

  // Returns true while the player has to choose who receives a gift that a roll has won.
  static bool HasGiftToSend();

 protected:
  void OnDisable() override;

 private:
  friend struct RewardsPresenterType;

  RollSlotType ShownType(const RollResultEventData& data) const;
  void ShowAmount(std::int64_t amount);
  void SetupPanels(const Result& data);
  // Returns false if the rest of the result is not shown.
  bool Give(const RollResultEventData& data, RollSlotType type);
  void ReleaseXpAndScore(const RollResultEventData& data);
  Vector2 StartPoint() const;

  Ref<MultiSwitch> _slots;  // the state is a RollSlotType
  std::vector<Ref<TextSetter>> _amounts;
  Ref<SceneObject> _animationStartPosition;  // where winnings fly from
  Ref<MultiSwitch> _smallCoins;              // the number of Xp symbols
  Ref<MultiSwitch> _bigCoins;                // the number of BigXp symbols
  Ref<CritRewardPresenter> _critRewardPresenter;
  Ref<AttackRewardPresenter> _attackRewardPresenter;
  bool _strictBigXpRecognition = false;  // BigXp needs three equal symbols
  Ref<RewardSounds> _rewardSounds;
  BoolMultiSwitchProperty _isDamageCapped;
};

// Switches an effect of the scene by the reward of a roll.
class RollThreeEffects : public Component {
 public:
  void OnRollResult(const RewardsPresenter::Result& data);

 protected:
  void OnDisable() override;

 private:
  friend struct RollThreeEffectsType;

  Ref<MultiSwitch> _slots;  // the state is a RollSlotType
};

}  // namespace Zemlo
