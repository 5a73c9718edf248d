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

// Base class of all controls. Handles interactability and the pressed and disabled appearance.
class Selectable : public Component,
                   public ICanvasGroupListener,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IPointerExitHandler {
 public:
  // True if its own flag is set and all enclosing canvas groups allow interaction.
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
  // Applies the appearance of a state, instantly or with a short animation.
  virtual void DoStateTransition(VisualState state, bool isInstant);
  // The scale while pressed, used if the template sets neither a pressed scale nor a pressed sprite.
  virtual float DefaultPressedScale() const { return 1; }

 private:
  friend struct SelectableType;

  Graphic* Target() const;
  void ShowTint(const std::optional<Color>& tint);
  void ShowSprite(const std::shared_ptr<Sprite>& sprite);
  void ShowGrey(bool isGrey);
  void ShowDrop(float drop);
  void ShowScale(float share, bool isInstant);

  bool _isInteractable = true;
  Ref<Graphic> _target;  // defaults to the host's graphic
  std::optional<Color> _pressedTint;
  std::optional<Color> _disabledTint;  // defaults to greyscale
  std::shared_ptr<Sprite> _pressedSprite;
  std::shared_ptr<Sprite> _disabledSprite;
  std::optional<float> _pressedScale;
  Ref<SceneObject> _face;  // content that moves down with the pressed sprite
  float _pressedDrop = 6;

  VisualState _state = VisualState::Normal;
  bool _isPressed = false;
  bool _isInside = false;

  // The target's original value and the override. The original is restored only if nothing else changed the value.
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
