#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

// Sizes on one axis: at least, if there is room, and its share of what is left then.
struct LayoutNeeds {
  float Min = 0;
  float Preferred = 0;
  float Flexible = 0;

  bool operator==(const LayoutNeeds&) const = default;
};

// A component that says how large its object should be. A negative size says nothing. Of several on one object the
// highest priority counts, and among equal ones the largest size.
class ILayoutElement {
 public:
  static constexpr float Unset = -1;

  // Asked before the sizes of that axis; children were asked before.
  virtual void CalculateLayoutInputHorizontal() {}
  virtual void CalculateLayoutInputVertical() {}

  virtual float MinWidth() const { return Unset; }
  virtual float PreferredWidth() const { return Unset; }
  virtual float FlexibleWidth() const { return Unset; }
  virtual float MinHeight() const { return Unset; }
  virtual float PreferredHeight() const { return Unset; }
  virtual float FlexibleHeight() const { return Unset; }
  virtual int LayoutPriority() const { return 0; }

 protected:
  ~ILayoutElement() = default;
};

// A component that gives others, or its own object, their places. Widths are settled before heights are asked for.
class ILayoutController {
 public:
  virtual void SetLayoutHorizontal() = 0;
  virtual void SetLayoutVertical() = 0;

 protected:
  ~ILayoutController() = default;
};

// Sizes its own object; runs before those that arrange its children.
class ILayoutSelfController : public ILayoutController {
 protected:
  ~ILayoutSelfController() = default;
};

}  // namespace Engine
