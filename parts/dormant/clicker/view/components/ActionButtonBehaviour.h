#pragma once

#include <functional>

#include "engine/controls/Selectable.h"
#include "engine/scene/Event.h"

namespace Parts::ClickerMiniGames {

// The button that steers a stage. While the stage is in progress, each press is followed by exactly one release, at the
// latest when the pointer leaves the button.
class ActionButtonBehaviour : public Selectable {
 public:
  void Setup(std::function<bool()> isInProgress, std::function<void()> clickStart, std::function<void()> clickEnd);

  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnPointerExit(Pointer& pointer) override;

 protected:
  float DefaultPressedScale() const override { return 0.95f; }
  void OnDestroy() override { Setup({}, {}, {}); }

 private:
  friend struct ActionButtonBehaviourType;
  bool IsInProgress() const { return _isInProgress && _isInProgress(); }
  void Release();

  Event<> _onStartEvent;
  Event<> _onEndEvent;

  bool _isHolding = false;
  std::function<bool()> _isInProgress;
  std::function<void()> _clickStart;
  std::function<void()> _clickEnd;
};

}  // namespace Parts::ClickerMiniGames
