#pragma once

#include "engine/controls/Selectable.h"
#include "engine/controls/SlideDirection.h"
#include "engine/scene/Event.h"

namespace Engine {

// Selects a value in a range with a draggable handle. The fill extends up to the handle.
class Slider : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
 public:
  float Value() const { return _value; }
  void SetValue(float value);
  void SetValueSilently(float value);
  float NormalizedValue() const;
  void SetNormalizedValue(float share);
  void SetRange(float min, float max);
  void SetWholeNumbers(bool hasWholeNumbers);
  Event<float> ValueChanged;

  void OnPointerDown(Pointer& pointer) override;
  void OnInitializePotentialDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;

 protected:
  void OnEnable() override;
  void OnFieldsChanged() override;

 private:
  friend struct SliderType;

  float Fitting(float value) const;
  SceneObject* Track() const;
  void Show();

  float _min = 0;
  float _max = 1;
  float _value = 0;
  bool _hasWholeNumbers = false;
  SlideDirection _direction = SlideDirection::LeftToRight;
  Ref<SceneObject> _fill;    // its parent is the fill area
  Ref<SceneObject> _handle;  // its parent is the track

  float _grip = 0;  // offset from the pointer to the handle's centre, as a fraction of the track
};

}  // namespace Engine
