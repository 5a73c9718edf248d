#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/animation/Animator.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {
class Slots;
}

namespace Zemlo {

class DailyLoginReward;

// One day on the board of daily rewards.
struct DailyRewardSlot {
  enum class SlotState { Claimed = 0, ToClaimToday = 1, Future = 2 };

  std::shared_ptr<DailyLoginReward> Reward;
  SlotState State = SlotState::Future;
  std::int32_t DayNo = 1;  // 1 to 7
  bool IsNext = false;     // the first one to come, if nothing can be collected today
};

class DailyRewardDisplay : public Component {
 public:
  void Setup(const DailyRewardSlot& slot);
  // Plays the collect animation. `onFinished` is called only by the day that was claimable.
  void OnClaim(std::function<void()> onFinished);

 protected:
  void OnEnable() override;

 private:
  friend struct DailyRewardDisplayType;
  void OnAnimationFinished();

  Ref<Slots> _rewardSlots;
  Ref<TextSetter> _dayTextSetter;
  Ref<MultiSwitch> _stateSwitch;
  Ref<MultiSwitch> _isNextSwitch;
  Ref<SceneObject> _rewardsParent;
  float _scaleAmountForMultipleRewards = 1;
  Ref<Animator> _animator;

  DailyRewardSlot::SlotState _state = DailyRewardSlot::SlotState::Future;
  std::function<void()> _onClaimAnimationFinished;
};

}  // namespace Zemlo
