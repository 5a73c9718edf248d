/*
 * Converts between a scroll value and the place of a handle on its track: Show lays the handle
 * out, OnDrag computes the value back from the pointer, and SetValue reports changes.
 */
#include "engine/controls/Scrollbar.h"

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

TYPE(Scrollbar, Selectable) {
  Field("value", &Scrollbar::_value);
  Field("handleSize", &Scrollbar::_size);
  Field("direction", &Scrollbar::_direction);
  Field("handle", &Scrollbar::_handle);
  Event("onValueChanged", &Scrollbar::ValueChanged);
}

void Scrollbar::SetValue(float value) {
  const float before = _value;
  Show(value, _size);
  // Compares after clamping, so dragging on past an end stays silent.
  if (_value != before) ValueChanged.Invoke(_value);
}

void Scrollbar::Show(float value, float size) {
  _value = std::clamp(value, 0.f, 1.f);
  _size = std::clamp(size, 0.f, 1.f);
  // The handle travels only over what it leaves free: value 0.5 with size 0.2 covers 0.4 to 0.6.
  const float start = _value * (1 - _size);
  if (_handle) StretchAlong(_direction, *_handle, start, start + _size);
}

float Scrollbar::ShareAt(Vector2 screenPoint) const {
  return ShareAlong(_direction, *_handle->Parent(), screenPoint);
}

void Scrollbar::OnPointerDown(Pointer& pointer) {
  Selectable::OnPointerDown(pointer);
  if (!IsPressed() || !_handle) return;
  const float middle = _value * (1 - _size) + _size / 2;
  // Keeps a gripped handle from jumping; a press beside it centers it on the pointer.
  _grip = _handle->Rect().ContainsWorldPoint(pointer.Position) ? middle - ShareAt(pointer.Position) : 0;
  OnDrag(pointer);
}
void Scrollbar::OnInitializePotentialDrag(Pointer& pointer) {
  pointer.HasDragThreshold = false;
}
void Scrollbar::OnDrag(Pointer& pointer) {
  // A full-size handle has no travel, and the division below would be by zero.
  if (!IsPressed() || !_handle || _size >= 1) return;
  SetValue((ShareAt(pointer.Position) + _grip - _size / 2) / (1 - _size));
}

void Scrollbar::OnEnable() {
  Selectable::OnEnable();
  Show(_value, _size);
}
void Scrollbar::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  Show(_value, _size);
}

}  // namespace Engine
