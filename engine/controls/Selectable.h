#pragma once

#include <memory>
#include <optional>

#include "engine/animation/Tween.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/draw/Sprite.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace Engine {

class Graphic;

enum class VisualState { Normal, Pressed, Disabled };

// Base of all controls: whether it works, and how it looks and gives way under a finger.
class Selectable : public Component,
                   public ICanvasGroupListener,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IPointerExitHandler {
 public:
  // Its own flag, and that of all groups around it.
  bool IsInteractable() const;
  void SetInteractable(bool isInteractable);

  VisualState State() const { return _state; }
  bool IsPressed() const { return _isPressed; }

  void Select();

  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnPointerEnter(Pointer& pointer) override;
  void OnPointerExit(Pointer& pointer) override;
  void OnCanvasGroupChanged() override { RefreshState(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

  void RefreshState();
  // Shows a state; at once, or with the short movement that fingers expect.
  virtual void DoStateTransition(VisualState state, bool isInstant);
  // While it is pressed, unless its template says so or has a sprite for that.
  virtual float UsualPressedScale() const { return 1; }

 private:
  friend struct SelectableType;

  Graphic* Target() const;
  void ShowTint(const std::optional<Color>& tint);
  void ShowSprite(const std::shared_ptr<Sprite>& sprite);
  void ShowGrey(bool isGrey);
  void ShowDrop(float drop);
  void ShowScale(float share, bool isInstant);

  bool _isInteractable = true;
  Ref<Graphic> _target;  // none: that of its own object
  std::optional<Color> _pressedTint;
  std::optional<Color> _disabledTint;  // none: grey
  std::shared_ptr<Sprite> _pressedSprite;
  std::shared_ptr<Sprite> _disabledSprite;
  std::optional<float> _pressedScale;
  Ref<SceneObject> _face;  // what lies on a button whose pressed sprite sinks, and sinks with it
  float _pressedDrop = 6;

  VisualState _state = VisualState::Normal;
  bool _isPressed = false;
  bool _isInside = false;

  // What the target had before it showed another state, and what it was given instead: what others set since stays.
  template <class T>
  struct Replaced {
    T Before;
    T Shown;
  };
  std::optional<Replaced<Color>> _replacedTint;
  std::optional<Replaced<std::shared_ptr<Sprite>>> _replacedSprite;
  bool _isGreyed = false;
  float _dropped = 0;
  float _scaleShare = 1;
  Tween _scaling;
};

}  // namespace Engine
