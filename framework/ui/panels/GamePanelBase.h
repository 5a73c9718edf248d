#pragma once

#include <functional>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

namespace Engine {
class CanvasGroup;
class GraphicRaycaster;
}  // namespace Engine

namespace Halvik {

class ScrolledSlots;
class Slots;

// A screen or popup managed by the panel stack. It reads its config in Setup and may close itself at any time,
// including in Setup. It needs a CanvasGroup to be hidden while active.
class GamePanelBase : public Component {
 public:
  virtual PanelType Type() const = 0;
  int PanelTypeValue() const { return Type().Value(); }
  virtual const PanelSettings& Settings() const = 0;

  // Called each time the panel is shown, and when it returns to the top.
  virtual void Setup(const PanelConfigPtr& config, int tabIndex);

  virtual void Close();  // unless its settings forbid it
  void ForceClose();
  virtual void OnAndroidBackButton();

  bool IsVisible() const;
  virtual bool ShouldPlayMusic() const { return true; }
  Engine::GraphicRaycaster& GraphicRaycaster();

  // Replaces the close action until the panel is shown again.
  using CloseAction = std::function<void(const PanelType&)>;
  void OverrideCloseAction(CloseAction action);

  // --- For the stack ---
  void SetCloseAction(CloseAction action) { _closeAction = std::move(action); }
  virtual void GenerateSettings(const PanelConfig& config) = 0;
  virtual void ChangeVisibility(bool visible);
  // Destroys the slots of the panel's lists.
  virtual void Clean();
  // Makes the panel visible. Returns false, and never calls `onFinish`, if there is no show animation.
  bool StartShowAnimation(std::function<void()> onFinish, bool instant);
  int ShowCount() const { return _showCount; }
  // Makes the panel invisible when the animation ends.
  bool StartHideAnimation(std::function<void()> onFinish);
  bool IsHiding() const { return _isHiding; }
  // Completes the running animation immediately, including its callbacks.
  void FinishAnimation();

 protected:
  // The show and hide animations. By default there is no animation.
  virtual Tween GenerateShowTween() { return {}; }
  virtual Tween GenerateHideTween() { return {}; }

  void OnDestroy() override;

 private:
  friend struct GamePanelBaseType;

  bool StartAnimation(Tween tween, std::function<void()> onFinish, bool instant);

  CloseAction _closeAction;
  Tween _currentTween;
  bool _isHiding = false;
  int _showCount = 0;
  Ref<CanvasGroup> _canvasGroup;  // cached by ChangeVisibility
  bool _areListsCached = false;
  std::vector<Ref<Slots>> _slotsToClear;
  std::vector<Ref<ScrolledSlots>> _scrolledSlotsToClear;
};

// A panel with settings of type T. A subclass must register them:
//
//   TYPE(ConfirmPanel, GamePanelBase) { Field("_settings", &ConfirmPanel::_settings); }
template <class T>
class GamePanel : public GamePanelBase {
 public:
  const T& Settings() const override { return _settings; }
  void GenerateSettings(const PanelConfig& config) override { _settings.GenerateSettings(config, Host()); }

 protected:
  T _settings;
};

}  // namespace Halvik
