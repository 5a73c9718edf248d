/*
 * Declares a scrollbar whose value and handle size are both shares from 0 to 1, with a quiet way
 * for ScrollView to set them.
 */
#pragma once

#include "engine/controls/Selectable.h"
#include "engine/controls/SlideDirection.h"
#include "engine/scene/Event.h"

namespace Engine {

// Shows and controls the scroll position. Works on its own or with a ScrollView.
class Scrollbar : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
 public:
  float Value() const { return _value; }  // 0 to 1
  void SetValue(float value);
  Event<float> ValueChanged;

  void OnPointerDown(Pointer& pointer) override;
  void OnInitializePotentialDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;

 protected:
  void OnEnable() override;
  void OnFieldsChanged() override;

 private:
  friend struct ScrollbarType;
  friend class ScrollView;

  // Clamps and displays both without raising ValueChanged.
  void Show(float value, float size);
  float ShareAt(Vector2 screenPoint) const;

  float _value = 0;
  float _size = 0.2f;
  SlideDirection _direction = SlideDirection::BottomToTop;
  Ref<SceneObject> _handle;

  // Offset from the pointer to the handle's middle, as a share of the track; set on each accepted
  // press.
  float _grip = 0;
};

}  // namespace Engine
