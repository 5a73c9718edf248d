#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Zemlo {

// Sizes a bonus field to its share of the bar.
class BonusSize : public Component {
 public:
  virtual void Setup(float min, float max) = 0;
};

class BonusSizeHeight : public BonusSize {
 public:
  void Setup(float min, float max) override;
};

// A field of the bar that wins a bonus.
class BonusView : public Component {
 public:
  virtual void SetupRange(float min, float max);

 private:
  friend struct BonusViewType;
  Ref<BonusSize> _bonusSize;
};

// Draws a bonus bar: a cursor that moves along the bar, and the fields that win. Positions are ratios of the bar's
// period. On a bouncing bar the cursor reaches the end in the first half of the period and returns in the second. A
// press on the bar stops it at once; a click would come too late.
class BonusBarView : public Component, public IPointerDownHandler {
 public:
  // Receives the number of the field and its view.
  using CustomBonusSetup = std::function<void(std::int32_t index, BonusView& bonus)>;

  WeakEvent<> OnUserClicked;
  bool Bouncing = false;

  void StartPlaying();
  virtual void SetValue(float ratio) = 0;
  virtual void Stop(float ratio);

  void SetBonus(float min, float max, const CustomBonusSetup& customSetup = {});
  void ClearBonuses();

  // Shows a lost bar, or a won one in the look of its intensity, and calls `onFinish` after a delay.
  void ShowResult(bool isWin, std::optional<std::int32_t> winIntensity, std::function<void()> onFinish);

  void OnPointerDown(Pointer&) override { OnClick(); }

  // Converts a ratio to a position on the bar, from 0 to 1.
  static float CalculateRatio(float ratio, bool bounce);

 protected:
  float ToPosition(float ratio) const { return CalculateRatio(ratio, Bouncing); }
  virtual void SetupBonusPosition(BonusView& /*bonus*/, float /*position*/) {}

  void Awake() override { StartPlaying(); }

 private:
  friend struct BonusBarViewType;
  void OnClick() { OnUserClicked.Raise(); }

  BoolMultiSwitchProperty _isPlaying;
  NumberMultiSwitchProperty _successSwitch;  // -1 playing, 0 lost, 1 won, or the intensity of the win
  Ref<BonusView> _template;
  Ref<SceneObject> _bonusViewParent;
  float _animationDelaySeconds = 1.2f;

  std::vector<Ref<BonusView>> _bonusViews;
};

}  // namespace Zemlo
