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

// A screen or popup. The stack shows and closes it; the panel reads its config in Setup and may close itself at any
// time, also there. To be hidden while it is active it needs a CanvasGroup on its object.
class GamePanelBase : public Component {
 public:
  virtual PanelType Type() const = 0;
  int PanelTypeValue() const { return Type().Value(); }
  virtual const PanelSettings& Settings() const = 0;

  // Called for each showing, and again when the panel comes back to the top.
  virtual void Setup(const PanelConfigPtr& config, int tabIndex);

  virtual void Close();  // unless its settings forbid it
  void ForceClose();
  virtual void OnAndroidBackButton();

  bool IsVisible() const;
  virtual bool ShouldPlayMusic() const { return true; }
  Engine::GraphicRaycaster& GraphicRaycaster();

  // Replaces what closing does, until the stack shows the panel anew.
  using CloseAction = std::function<void(const PanelType&)>;
  void OverrideCloseAction(CloseAction action);

  // --- For the stack ---
  void SetCloseAction(CloseAction action) { _closeAction = std::move(action); }
  virtual void GenerateSettings(const PanelConfig& config) = 0;
  virtual void ChangeVisibility(bool visible);
  // Lets go of what its lists show.
  virtual void Clean();
  // Visible from this call on. False when the panel has no such animation: then nobody calls `onFinish`.
  bool StartShowAnimation(std::function<void()> onFinish, bool instant);
  int ShowCount() const { return _showCount; }
  // Invisible at the end.
  bool StartHideAnimation(std::function<void()> onFinish);
  bool IsHiding() const { return _isHiding; }
  // Whatever moves jumps to its end, with all that follows from that.
  void FinishAnimation();

 protected:
  // What moves when the panel shows or hides; none by default.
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
  Ref<CanvasGroup> _canvasGroup;  // known since its visibility was first changed
  bool _areListsCached = false;
  std::vector<Ref<Slots>> _slotsToClear;
  std::vector<Ref<ScrolledSlots>> _scrolledSlotsToClear;
};

// A panel with settings of a class of its own. Whoever derives from it names them in his table:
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
