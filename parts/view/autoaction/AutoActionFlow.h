#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Button;
}
namespace Halvik {
class MultiSwitch;
class ProgressBar;
}  // namespace Halvik

namespace Parts {

class AutoActionFlow;

// A button and the flow to play after it is pressed. A null flow ends the automation.
class AutoActionStep : public Component {
 public:
  Engine::Button* Button() const { return _button.Get(); }
  AutoActionFlow* NextFlow() const { return _nextFlow.Get(); }
  // The action runs after every click, manual or automatic.
  void OnUserClick(std::function<void(AutoActionStep&)> action) { _onUserClick = std::move(action); }
  void InvokeUserClick();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct AutoActionStepType;
  void OnClicked();

  Ref<Engine::Button> _button;
  Ref<AutoActionFlow> _nextFlow;
  std::function<void(AutoActionStep&)> _onUserClick;
  bool _isPressing = false;
};

// Shows the time left before the automatic choice.
class AutoActionProgressView : public Component {
 public:
  void ChangeState(bool isWaiting);
  virtual void Setup(float progress) = 0;

 private:
  friend struct AutoActionProgressViewType;
  Ref<MultiSwitch> _state;
};

class AutoActionProgressBar : public AutoActionProgressView {
 public:
  void Setup(float progress) override;

 private:
  friend struct AutoActionProgressBarType;
  Ref<ProgressBar> _progressBar;
};

// A set of buttons. If the player does not choose in time, a random one is pressed automatically.
class AutoActionFlow : public Component {
 public:
  using OnNextFlow = std::function<void(AutoActionFlow* flow)>;
  void Play(OnNextFlow nextFlow);

 protected:
  void Update() override;
  void OnDisable() override { StopWaiting(); }

 private:
  friend struct AutoActionFlowType;
  void OnClick(AutoActionStep& step);
  OnNextFlow StopWaiting();  // returns the pending callback

  std::vector<Ref<AutoActionStep>> _buttons;
  Ref<AutoActionProgressView> _progressView;
  float _autoActionDelay = 0;  // seconds in which the player could have chosen

  float _waited = 0;
  OnNextFlow _nextFlow;  // set while waiting for a click
};

// Plays a screen's flows in sequence if auto actions are enabled when the screen is shown.
class AutoActionController : public Component {
 public:
  static bool IsEnabled();

 protected:
  void OnEnable() override;
  void OnDisable() override { _current = nullptr; }

 private:
  friend struct AutoActionControllerType;
  void NextFlow(AutoActionFlow* flow);

  Ref<AutoActionFlow> _init;
  Ref<AutoActionFlow> _current;
};

}  // namespace Parts
