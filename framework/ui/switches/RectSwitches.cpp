/*
 * Defines switches that write one value per state to the rect of a target object. Those made with
 * VALUE_SWITCH need a single setter call, because ValueSwitch checks the index and the target
 * before it calls Apply. The offset and dimension switches read the rect first, since they may
 * replace only a part of what the setter takes. Field names are given as strings because the
 * templates use different names for the target and the list.
 */
#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/ValueSwitch.h"

// Switches that move, resize and rotate an object.

namespace Halvik {

VALUE_SWITCH(MultiSwitchAnchoredPosition, SceneObject, "_rectTransform", Vector2, "_objects") {
  target.Rect().SetAnchoredPosition(value);
}
VALUE_SWITCH(MultiSwitchLocalPosition, SceneObject, "_transform", Vector2, "_objects") {
  target.Rect().SetLocalPosition(value);
}
VALUE_SWITCH(MultiSwitchWorldPosition, SceneObject, "_transform", Vector2, "_objects") {
  target.Rect().SetWorldPosition(value);
}
// SetOffsets takes both corners, so the current maximum is passed back and only the minimum
// changes. An object can therefore have this switch and MultiSwitchOffsetMax without one undoing
// the other.
VALUE_SWITCH(MultiSwitchOffsetMin, SceneObject, "_rectTransform", Vector2, "_objects") {
  target.Rect().SetOffsets(value, target.Rect().OffsetMax());
}
VALUE_SWITCH(MultiSwitchOffsetMax, SceneObject, "_rectTransform", Vector2, "_objects") {
  target.Rect().SetOffsets(target.Rect().OffsetMin(), value);
}
VALUE_SWITCH(MultiSwitchPivot, SceneObject, "_rectTransform", Vector2, "_objects") {
  target.Rect().SetPivot(value);
}
VALUE_SWITCH(MultiSwitchScale, SceneObject, "_transform", Vector2, "_objects") {
  target.Rect().SetScale(value);
}
VALUE_SWITCH(MultiSwitchRotation, SceneObject, "_rectTransform", float, "_zRotations") {
  target.Rect().SetRotation(value);
}

struct AnchorPointData {
  Vector2 Min;
  Vector2 Max;
};
TYPE(AnchorPointData, void) {
  Field("Min", &AnchorPointData::Min);
  Field("Max", &AnchorPointData::Max);
}
VALUE_SWITCH(MultiSwitchAnchorPoint, SceneObject, "_rectTransform", AnchorPointData, "_objects") {
  target.Rect().SetAnchors(value.Min, value.Max);
}

struct RectTransformConfig {
  Vector2 SizeDelta;
  Vector2 AnchoredPosition;
};
TYPE(RectTransformConfig, void) {
  Field("_sizeDelta", &RectTransformConfig::SizeDelta);
  Field("_anchoredPosition", &RectTransformConfig::AnchoredPosition);
}
// Sets size and anchored position together, with one flag per axis to choose between the state's
// value and the current one. It is written out because VALUE_SWITCH has no place for the four
// extra fields.
class MultiSwitchRectTransformDimensions : public ValueSwitch<SceneObject, RectTransformConfig> {
  friend struct MultiSwitchRectTransformDimensionsType;

  void Apply(SceneObject& target, const RectTransformConfig& value) override {
    RectTransform& rect = target.Rect();
    const Vector2 size = rect.SizeDelta();
    // With a current size of (100, 40), a state's size of (200, 60) and only the X flag set, the
    // result is (200, 40).
    rect.SetSizeDelta(
        {_controlSizeDeltaX ? value.SizeDelta.X : size.X, _controlSizeDeltaY ? value.SizeDelta.Y : size.Y});
    // Read after the size is set, so an axis that is not controlled keeps the position the rect
    // has at that point.
    const Vector2 position = rect.AnchoredPosition();
    rect.SetAnchoredPosition({_controlAnchoredPositionX ? value.AnchoredPosition.X : position.X,
                              _controlAnchoredPositionY ? value.AnchoredPosition.Y : position.Y});
  }

  bool _controlSizeDeltaX = true;
  bool _controlSizeDeltaY = true;
  bool _controlAnchoredPositionX = true;
  bool _controlAnchoredPositionY = true;
};
TYPE(MultiSwitchRectTransformDimensions, BasicMultiSwitch) {
  using Switch = MultiSwitchRectTransformDimensions;
  // The target and the values are declared in ValueSwitch, which has no table of its own here, so
  // each concrete switch registers them itself.
  Field("_rectTransform", &Switch::_target);
  Field("_objects", &Switch::_values);
  Field("_controlSizeDeltaX", &Switch::_controlSizeDeltaX);
  Field("_controlSizeDeltaY", &Switch::_controlSizeDeltaY);
  Field("_controlAnchoredPositionX", &Switch::_controlAnchoredPositionX);
  Field("_controlAnchoredPositionY", &Switch::_controlAnchoredPositionY);
}

}  // namespace Halvik
