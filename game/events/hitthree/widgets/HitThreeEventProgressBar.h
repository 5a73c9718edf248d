/*
 * Declares a progress bar component that reacts to two sources. Game events tell it when points,
 * the schedule or the player's level change, and the LoopingInertProgressBar reports its own
 * movement through the private handlers, which are attached while the component is enabled. Both
 * sides read the same three event pointers, which are replaced together when the data is loaded.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/progress/LoopingInertProgressBar.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/hitthree/model/HitThreeTimes.h"
#include "game/events/hitthree/model/StaticHitThreeEvents.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/contracts/ShellUpdateEvents.h"

namespace Engine {
class Graphic;
class Label;
}  // namespace Engine

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class HitThreeEventPanelButton;
class HitThreeEventRewardsBadge;
class HitThreeEventRewardsPresenter;
class TweenComposite;

// The player's way to the next milestone of the running event. It moves when the result of a roll is shown, one loop
// for each milestone.
class HitThreeEventProgressBar : public ListeningTo<Component, RollResultEventData, HitThreeEventUpdateData,
                                                    DiceRollEventData, PlayerLevelChangedEventData, Season> {
 public:
  void OnEvent(RollResultEventData&) override;
  void OnEvent(HitThreeEventUpdateData&) override;
  void OnEvent(DiceRollEventData& event) override;
  // A new level can change just the lock, so the bar and its data are left as they are.
  void OnEvent(PlayerLevelChangedEventData&) override { Unlock(); }
  void OnEvent(Season&) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  // The TYPE block in the source file takes the addresses of private members, which needs this
  // access.
  friend struct HitThreeEventProgressBarType;

  void Setup();
  void Unlock();
  bool UpdateData();
  void SetupView();
  void UpdateProgress(bool instant);
  // Returns a value from 0 to MilestonesCount(), with the whole part counting finished milestones.
  float GetCurrentProgress(std::uint64_t points) const;
  void SetupRewards(std::int32_t milestone);
  void SetupPoints(std::uint64_t points);
  std::int32_t MilestonesCount() const;

  void OnProgressUpdate(LoopingInertProgressBar::Progress progress);
  void OnEdgeReached(int edge);
  void OnCompleted();

  Ref<MultiSwitch> _isActiveSwitch;
  Ref<LoopingInertProgressBar> _progressBar;
  Ref<Graphic> _progressBarColor;
  // May be missing in the scene, like _thresholdPoints and _badge, so each use has to test it
  // first.
  Ref<Label> _points;
  Ref<TextSetter> _thresholdPoints;
  Ref<HitThreeEventRewardsPresenter> _rewardsPresenter;
  Ref<HitThreeEventPanelButton> _hitThreeEventPanelButton;
  Ref<TweenComposite> _onThresholdReachedAnimation;
  Ref<HitThreeEventRewardsBadge> _badge;
  Event<> _onThresholdReached;
  BoolMultiSwitchProperty _isUnlocked;
  Ref<TextSetter> _requiredLevel;

  // These three may be read without a null test while _initialized is true; UpdateData returns
  // true just when it has found all of them.
  std::shared_ptr<SeasonHitThreeEvent> _event;
  std::shared_ptr<StaticHitThreeEvent> _staticEvent;
  std::shared_ptr<StaticHitThreeEventReward> _staticRewards;
  bool _initialized = false;       // it follows the player's rolls
  bool _waitingForResult = false;  // a roll has started, and its result is not shown yet
};

}  // namespace Zemlo
