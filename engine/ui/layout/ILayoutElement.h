#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

// Size requirements on one axis. Flexible is a weight for sharing out leftover space.
struct LayoutNeeds {
  float Min = 0;
  float Preferred = 0;
  float Flexible = 0;

  bool operator==(const LayoutNeeds&) const = default;
};

// A component that reports size requirements for its object. A negative size means unset. Among several on one object,
// the highest priority wins, then the largest size.
class ILayoutElement {
 public:
  static constexpr float Unset = -1;

  // Called before that axis's sizes are read, children first.
  virtual void CalculateLayoutInputHorizontal() {}
  virtual void CalculateLayoutInputVertical() {}

  virtual float MinWidth() const { return Unset; }
  virtual float PreferredWidth() const { return Unset; }
  virtual float FlexibleWidth() const { return Unset; }
  virtual float MinHeight() const { return Unset; }
  virtual float PreferredHeight() const { return Unset; }
  virtual float FlexibleHeight() const { return Unset; }
  virtual int LayoutPriority() const { return 0; }
  virtual bool IgnoresLayout() const { return false; }  // parents do not arrange the object

 protected:
  ~ILayoutElement() = default;
};

// A component that positions its object or its children. Widths are set before heights are calculated.
class ILayoutController {
 public:
  virtual void SetLayoutHorizontal() = 0;
  virtual void SetLayoutVertical() = 0;

 protected:
  ~ILayoutController() = default;
};

// Sizes its own object. Runs before controllers that arrange the children.
class ILayoutSelfController : public ILayoutController {
 protected:
  ~ILayoutSelfController() = default;
};

}  // namespace Engine
