/*
 * Keeps a number within a range and shows it as the length of a fill and the place of a handle.
 * Pointer input becomes a fraction of the track, then a value in SetNormalizedValue, and ends in
 * SetValue, which raises ValueChanged if the fitted value differs from the one before. Show
 * derives the layout from the fields alone, so enabling the slider or changing its fields
 * refreshes it without an event.
 */
#include "engine/controls/Slider.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

TYPE(Slider, Selectable) {
  Field("min", &Slider::_min);
  Field("max", &Slider::_max);
  Field("value", &Slider::_value);
  Field("wholeNumbers", &Slider::_hasWholeNumbers);
  Field("direction", &Slider::_direction);
  Field("fill", &Slider::_fill).Unless("handle");
  Field("handle", &Slider::_handle).Optional();
  Event("onValueChanged", &Slider::ValueChanged);
  Handler("SetValue", &Slider::SetValue);
}

void Slider::SetValue(float value) {
  const float before = _value;
  SetValueSilently(value);
  if (_value != before) ValueChanged.Invoke(_value);
}
void Slider::SetValueSilently(float value) {
  _value = Fitting(value);
  Show();
}

float Slider::NormalizedValue() const {
  // Equal ends would divide by zero. A descending range works too: from 10 to 0, the value 7.5
  // gives -2.5 / -10 = 0.25.
  return _max == _min ? 0 : std::clamp((_value - _min) / (_max - _min), 0.f, 1.f);
}
void Slider::SetNormalizedValue(float share) {
  SetValue(_min + (_max - _min) * share);
}
void Slider::SetRange(float min, float max) {
  _min = min;
  _max = max;
  SetValue(_value);
}
void Slider::SetWholeNumbers(bool hasWholeNumbers) {
  _hasWholeNumbers = hasWholeNumbers;
  SetValue(_value);
}

float Slider::Fitting(float value) const {
  // A NaN would pass into the layout and differ from itself in SetValue, so the present value
  // stays.
  if (std::isnan(value)) return _value;
  if (_hasWholeNumbers) value = std::round(value);
  // Clamping comes after rounding, so a bound wins over whole numbers: with a maximum of 2.5, the
  // value 2.5 rounds to 3 and returns to 2.5.
  return std::max(std::min(value, std::max(_min, _max)), std::min(_min, _max));
}

SceneObject* Slider::Track() const {
  const Ref<SceneObject>& moved = _handle ? _handle : _fill;
  return moved ? moved->Parent() : nullptr;
}

void Slider::OnPointerDown(Pointer& pointer) {
  Selectable::OnPointerDown(pointer);
  if (!IsPressed() || Track() == nullptr) return;
  const bool isOnHandle = _handle && _handle->Rect().ContainsWorldPoint(pointer.Position);
  // Pressing the handle beside its centre must not move it: at 0.5, pressed at 0.53, the grip is
  // -0.03 and OnDrag gets 0.5 again. Elsewhere the handle jumps to the pointer.
  _grip = isOnHandle ? NormalizedValue() - ShareAlong(_direction, *Track(), pointer.Position) : 0;
  OnDrag(pointer);
}
void Slider::OnInitializePotentialDrag(Pointer& pointer) {
  pointer.HasDragThreshold = false;
}
void Slider::OnDrag(Pointer& pointer) {
  if (!IsPressed() || Track() == nullptr) return;
  SetNormalizedValue(std::clamp(ShareAlong(_direction, *Track(), pointer.Position) + _grip, 0.f, 1.f));
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  Show();
}
void Slider::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  Show();
}

void Slider::Show() {
  const float share = NormalizedValue();
  if (_fill) StretchAlong(_direction, *_fill, 0, share);
  if (_handle) PlaceAlong(_direction, *_handle, share);
}

}  // namespace Engine
