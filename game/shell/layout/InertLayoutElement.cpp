/*
 * Reports layout sizes that trail behind those of _element. Each layout pass calls Follow, which
 * moves a stored size one step towards its target, and LateUpdate marks the layout dirty while a
 * size still differs, so that another pass comes. This loop ends by itself once the four sizes
 * match. Flexible sizes are passed through without smoothing.
 */
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Zemlo {

// Asks for the size of a layout group, but follows its changes smoothly.
class InertLayoutElement : public Component, public ILayoutElement {
 public:
  enum class OperationMode { ConstantSpeed = 0, ConstantDuration = 1 };

  void CalculateLayoutInputHorizontal() override {
    // Without an element the sizes keep their last values.
    if (!_element) return;
    Follow(_minWidth, _element->MinWidth());
    Follow(_preferredWidth, _element->PreferredWidth());
  }
  void CalculateLayoutInputVertical() override {
    if (!_element) return;
    Follow(_minHeight, _element->MinHeight());
    Follow(_preferredHeight, _element->PreferredHeight());
  }

  float MinWidth() const override { return _minWidth.Current; }
  float PreferredWidth() const override { return _preferredWidth.Current; }
  float FlexibleWidth() const override { return _element ? _element->FlexibleWidth() : Unset; }
  float MinHeight() const override { return _minHeight.Current; }
  float PreferredHeight() const override { return _preferredHeight.Current; }
  float FlexibleHeight() const override { return _element ? _element->FlexibleHeight() : Unset; }
  int LayoutPriority() const override { return _layoutPriority; }

 private:
  friend struct InertLayoutElementType;

  struct Size {
    float Current = 0;
    float LastStable = 0;       // where the running change began
    std::int32_t MovedAt = -1;  // layout may run several times in one frame
  };

  void OnEnable() override { Layout::MarkDirty(Host()); }
  void OnDisable() override { Layout::MarkDirty(Host()); }

  // Keeps the layout running until the sizes have caught up.
  void LateUpdate() override {
    if (!_element) return;
    // Comparing floats exactly works here because the clamp in Follow returns the target itself
    // once it is within one step.
    if (MinWidth() != _element->MinWidth() || PreferredWidth() != _element->PreferredWidth() ||
        MinHeight() != _element->MinHeight() || PreferredHeight() != _element->PreferredHeight()) {
      Layout::MarkDirty(Host());
    }
  }

  void Follow(Size& size, float target) const {
    // The frame number is stored as it is compared, so a size moves at most once per frame.
    // Otherwise additional layout passes in a frame would speed up the change.
    if (size.Current != target && std::exchange(size.MovedAt, Time::FrameCount()) != Time::FrameCount()) {
      // The distance is measured from where the change began, not from Current, so in
      // ConstantDuration mode the speed stays the same during the whole change instead of dropping
      // near the target.
      const float speed = SpeedFor(std::abs(size.LastStable - target));
      const float step = speed > 0 ? speed * Time::DeltaTime() : std::numeric_limits<float>::infinity();
      // From 100 to 300 at 400 units per second, a frame of 0.1 seconds moves the size by 40, to
      // 140. An infinite step reaches the target at once.
      size.Current = std::clamp(target, size.Current - step, size.Current + step);
    }
    if (size.Current == target) size.LastStable = target;
  }

  // 0 means at once.
  float SpeedFor(float distance) const {
    if (_selectedMode == OperationMode::ConstantSpeed) return std::abs(_lerpSpeed);
    // A distance of 200 and a duration of 0.5 seconds give 400 units per second. A duration of 0
    // is caught before the division.
    return _lerpDuration == 0 ? 0 : std::abs(distance / _lerpDuration);
  }

  Ref<LayoutGroup> _element;
  int _layoutPriority = 0;
  OperationMode _selectedMode = OperationMode::ConstantSpeed;
  float _lerpSpeed = 0;  // units per second
  float _lerpDuration = 0;

  Size _minWidth, _preferredWidth, _minHeight, _preferredHeight;
};

ENUM_AS(InertLayoutModeNames, InertLayoutElement::OperationMode, ConstantSpeed, ConstantDuration);

TYPE(InertLayoutElement, Component) {
  Field("_element", &InertLayoutElement::_element);
  Field("_layoutPriority", &InertLayoutElement::_layoutPriority);
  Field("_selectedMode", &InertLayoutElement::_selectedMode);
  Field("_lerpSpeed", &InertLayoutElement::_lerpSpeed);
  Field("_lerpDuration", &InertLayoutElement::_lerpDuration);
}

}  // namespace Zemlo
