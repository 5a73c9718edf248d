#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shop/wheel/model/WheelData.h"

namespace Engine {
class Animator;
class Graphic;
class Label;
}  // namespace Engine
namespace Halvik {
class GenericTimerBehaviour;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

struct WheelAnimationFinishedEventArgs;
class PlayerWheelPiece;
class ResizeWheelSlots;
class WheelController;
class WheelGraphicsLoader;

// Shows one wheel and turns it to the slots that the server has chosen. The clips start and stop the wheel, and call
// OnRollAnimationFinished at the end of each ending; under them, `_rewardRotator` puts the won slot at the top.
class WheelScreen : public Component {
 public:
  void SetWheel(std::int64_t id);
  void RefreshData(bool fullRefresh);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct WheelScreenType;

  void ShowSlots(const WheelData& wheel);
  void ShowWheel(const WheelData& wheel);
  void UpdateRemainingRolls();

  void OnRollStarted();
  void OnRollResult(WheelResult& result);
  void OnRollFinished(WheelAnimationFinishedEventArgs&);
  void OnRollFailed();
  void OnRollAnimationFinished();  // called by clips

  Sequence ShowEndingLater();
  Sequence ShowNextReward(bool wasJackpot);
  Sequence FinishPresentation();
  void RotateToReward(std::int32_t index, std::int32_t durationMS, std::int32_t delayMS);
  void ShowWin(const std::vector<Ref<SceneObject>>* win);
  Color ColorOf(std::int32_t quality) const;

  Ref<PlayerWheelPiece> _playerWheel;
  Ref<GenericTimerBehaviour> _timer;
  BoolMultiSwitchProperty _isActive;  // while the wheel is open
  Ref<Slots> _rewards;
  Ref<ResizeWheelSlots> _resizeWheel;
  Ref<SceneObject> _rewardRotator;
  std::vector<Ref<SceneObject>> _normalWin;
  std::vector<Ref<SceneObject>> _fastNormalWin;  // of ten spins
  std::vector<Ref<SceneObject>> _jackpotWin;
  BoolMultiSwitchProperty _isRolling;
  Ref<SceneObject> _centerPoint;
  Ref<Animator> _animator;
  std::int32_t _endingCount = 1;
  std::int32_t _rollDurationMinMS = 0;
  std::int32_t _rollDurationMaxMS = 0;
  Ref<Label> _remainingRolls;
  std::int32_t _fakeRotationDurationMS = 1000;
  std::int32_t _fakeFastRotationDelayMS = 100;
  std::int32_t _fakeFastRotationDurationMS = 100;
  std::vector<Ref<Graphic>> _finalRewardGraphics;  // get the colour of the won slot
  std::vector<Color> _qualityToColor;
  std::int32_t _delayRewardsPopupRollMS = 0;  // after the last slot
  std::int32_t _delayFastNormalRewardMS = 0;  // between the slots of ten spins
  std::int32_t _delayFastJackpotMS = 0;
  BoolMultiSwitchProperty _onlyForKeys;
  Ref<TextSetter> _title;
  BoolMultiSwitchProperty _showOnlyX1Button;
  Ref<WheelGraphicsLoader> _graphicsLoader;
  BoolMultiSwitchProperty _hasMilestones;

  std::int64_t _wheelId = 0;
  std::int32_t _slotsCount = 0;  // of the last result
  std::size_t _rewardsCount = 0;
  std::deque<WheelResultReward> _rewardIndexesToShow;
};

}  // namespace Zemlo
