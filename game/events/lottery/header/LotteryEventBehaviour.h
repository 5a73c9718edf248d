#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/lottery/model/LotteryEvents.h"
#include "game/events/lottery/model/StaticLotteryEvents.h"
#include "game/flow/RefreshedOn.h"

namespace Halvik {
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class AnimatedCounter;

// Shows a part of a lottery event.
class LotteryEventBehaviourExtension : public Component {
 public:
  virtual void Setup(const StaticLotteryEvent& staticEvent, const PlayerLotteryEvent& playerEvent,
                     const SeasonLotteryEvent* seasonEvent) = 0;
};

// Shows a lottery event. Each screen chooses its extensions.
class LotteryEventBehaviour : public Component {
 public:
  void Setup();  // the running event
  void Setup(std::uint32_t eventId);

 private:
  friend struct LotteryEventBehaviourType;

  void SetupTimer(const SeasonLotteryEvent* seasonEvent) const;

  BoolMultiSwitchProperty _isActive;
  BoolMultiSwitchProperty _isCompleted;
  BoolMultiSwitchProperty _isUnlimited;
  Ref<GenericTimerBehaviour> _timer;
  std::vector<Ref<LotteryEventBehaviourExtension>> _extensions;
};

// The player's points. They can be held back until an animation has brought them here.
class LotteryEventBehaviourRankingExtension : public ListeningTo<LotteryEventBehaviourExtension, PlayerLotteryEvents> {
 public:
  void Setup(const StaticLotteryEvent& staticEvent, const PlayerLotteryEvent& playerEvent,
             const SeasonLotteryEvent* seasonEvent) override;
  void OnEvent(PlayerLotteryEvents&) override { ShowPoints(); }

  void HoldPoints() { _isHeld = true; }
  void ReleasePoints();

 protected:
  void OnDisable() override;

 private:
  friend struct LotteryEventBehaviourRankingExtensionType;

  void ShowPoints();

  Ref<AnimatedCounter> _points;

  std::uint32_t _eventId = 0;
  bool _isHeld = false;
};

}  // namespace Zemlo
