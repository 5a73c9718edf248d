#pragma once

#include <functional>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

namespace Engine {
class CanvasGroup;
class GraphicRaycaster;
class ScrollView;
class TweenAnimation;
}  // namespace Engine

namespace Halvik {

class ScrolledSlots;
class Slots;

enum class PanelAnimation {
  Standard,  // fades; a popup also scales its descendant named "card"
  Fade,
  None,
};

// A screen or popup managed by the panel stack. It reads its config in Setup and may close itself at any time, even
// there. Derive from GamePanel or ConfiguredPanel.
//
// Setup comes before the panel is activated. At the first showing its fields are set, but Awake has not run, and
// neither sequences nor animators do: start those in OnEnable, which follows. A panel that closes itself in Setup is
// never enabled. Setup may also be called on an active panel, for example when it returns to the top. See
// PanelsManagerBase on when panels are destroyed.
//
// The base adds a CanvasGroup if the template has none, and uses it to fade the panel, to hide it while it is covered
// and to block its input while it is covered or closing.
class GamePanelBase : public Component {
 public:
  // The name is that of the panel's template. The number is known once the panel was requested by an enumeration value.
  PanelType Type() const;
  int PanelTypeValue() const { return Type().Value(); }
  virtual const PanelSettings& Settings() const = 0;

  // Called each time the panel is shown, and when it returns to the top.
  virtual void Setup(const PanelConfigPtr& config, int tabIndex);

  virtual void Close();  // unless its settings forbid it
  void ForceClose();
  virtual void OnAndroidBackButton();

  bool IsVisible() const;
  bool TakesInput() const;
  virtual bool ShouldPlayMusic() const { return true; }
  Engine::GraphicRaycaster& GraphicRaycaster();

  // Replaces the close action until the panel is shown again.
  using CloseAction = std::function<void(const PanelType&)>;
  void OverrideCloseAction(CloseAction action);

  // --- For the stack
  void SetType(const PanelType& type);
  void SetCloseAction(CloseAction action) { _closeAction = std::move(action); }
  void SetupShowing(int showing, const PanelConfigPtr& config, int tabIndex);
  virtual void GenerateSettings(const PanelConfig& config) = 0;
  virtual void ChangeVisibility(bool visible);
  // Destroys the slots of the panel's lists and scrolls the panel back to its start, where a new instance would be.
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
  // For Setup and OnEnable: true if a panel above this one has closed, so that what the player did here should stay.
  // Only the stack updates it.
  bool IsSetUpAgain() const { return _isSetUpAgain; }

  // By default the template's `_showAnimation` or `_hideAnimation`, or else its `_animation`.
  virtual Tween GenerateShowTween();
  virtual Tween GenerateHideTween();

  void OnDestroy() override;

 private:
  friend struct GamePanelBaseType;

  bool StartAnimation(Tween tween, std::function<void()> onFinish, bool instant);
  Tween Play(TweenAnimation& animation);
  Tween Animate(float from, float to, float seconds);
  void SetOpenShare(float share);
  CanvasGroup& Group();

  PanelAnimation _animation = PanelAnimation::Standard;
  Ref<TweenAnimation> _showAnimation;
  Ref<TweenAnimation> _hideAnimation;

  PanelType _type;
  CloseAction _closeAction;
  int _showing = 0;
  const PanelConfig* _shownConfig = nullptr;  // only for comparison
  bool _isSetUpAgain = false;
  Tween _currentTween;
  bool _isHiding = false;
  int _showCount = 0;
  bool _isVisible = true;
  float _opacity = 1;  // while it is visible
  Ref<CanvasGroup> _canvasGroup;
  Ref<SceneObject> _card;  // set while the standard animation scales it
  Vector2 _cardScale;      // as the template has it
  bool _areListsCached = false;
  std::vector<Ref<Slots>> _slotsToClear;
  std::vector<Ref<ScrolledSlots>> _scrolledSlotsToClear;
  std::vector<Ref<ScrollView>> _scrollViews;
};

// A panel with settings of class T, which its template sets as `_settings`.
//
//   class HelpPanel : public GamePanel<> {};
//   TYPE(HelpPanel, GamePanel<>) {}
template <class T = PanelSettings>
class GamePanel : public GamePanelBase {
 public:
  const T& Settings() const override { return _settings; }
  void GenerateSettings(const PanelConfig& config) override { _settings.GenerateSettings(config, Host()); }

 protected:
  GamePanel() { static_cast<void>(Registration); }

  T _settings;

 private:
  struct Table : TypeBuilder<GamePanel> {
    explicit Table(Engine::Type& type) : TypeBuilder<GamePanel>(type) {}
    void Build() { this->Field("_settings", &GamePanel::_settings); }
  };
  static inline const TypeRegistration Registration = RegisterType<GamePanel, GamePanelBase, Table>();
};

}  // namespace Halvik
