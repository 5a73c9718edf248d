#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/battle/bonus_bar/BonusBarController.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/obstacles/BonusBarsController.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

// A field of the run's bonus bar. Its background is a part of a ring that starts where the bar does.
class ZirovBonusView : public BonusView {
 public:
  Ref<Engine::Label> Description;
  Ref<Image> Bg;
};

// Places a field at the middle of its part of an arc. The ArcPositioner is on an object above it.
class BonusSizeOnArc : public BonusSize {
 public:
  void Setup(float min, float max) override;
};

// A cursor sweeps across coloured fields, and the player wins the bonus of the one where it is stopped.
class BonusBarBehaviour : public Component {
 public:
  struct BonusData {
    float Percentage = 0;  // of the bar
    std::int32_t Value = 0;
    Engine::Color Color;
  };
  using BonusList = std::vector<std::shared_ptr<const IBonusBarBonus>>;

  // `onResultIndexChanged` is not called if the cursor was on no field.
  void Setup(std::function<void()> onFinish, std::function<void(const IBonusBarBonus&)> onResultIndexChanged);

  void StopCursor() { _barView->OnUserClicked.Raise(); }

  const BonusList& Bonuses();
  const std::vector<BonusData>& Rows() const { return _bonuses; }
  bool Bouncing() const { return _bouncing; }
  float AnimationTime() const { return _animationTime; }

 protected:
  void Update() override;
  void OnDisable() override;

 private:
  friend struct BonusBarBehaviourType;
  struct BarSettings;

  void OnResult(const std::int32_t& index);
  void SetupField(std::int32_t index, BonusView& view);

  NumberMultiSwitchProperty _selectedIndex;
  Ref<BonusBarView> _barView;
  Ref<SceneObject> _fillTransform;  // the centre of the ring
  float _descriptionOffset = 0;     // from the centre to the fields' labels
  float _animationTime = 1;         // seconds per sweep
  bool _bouncing = false;
  std::vector<BonusData> _bonuses;
  float _radialFillMin = 0.4627f;  // the ring's fill amounts at the ends of the bar
  float _radialFillMax = 0.5374f;

  std::function<void()> _onFinish;
  std::function<void(const IBonusBarBonus&)> _onResultIndexChanged;
  BonusList _bonusList;
  std::shared_ptr<FieldsBonusBarController> _controller;
  double _seconds = 0;  // in which the run was not stopped
};

// Lets the player choose a bonus with a BonusBarBehaviour, which is hidden at other times.
class BonusBarPlayer : public BonusBarResolver, public IEventListener<LevelInitializedEventData> {
 public:
  // Resolves with -1 if the cursor was on no field.
  Promise<std::int32_t> Resolve(std::shared_ptr<const IBonusBarData> bar) override;
  bool TryChooseNow() override;
  void OnEvent(LevelInitializedEventData& data) override;

 protected:
  void OnEnable() override;

 private:
  friend struct BonusBarPlayerType;
  Ref<BonusBarBehaviour> _bar;
};

}  // namespace Zemlo::ArithmeticRun
