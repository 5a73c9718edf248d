#pragma once

#include <limits>

#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Halvik {

// Asks for the height that the tallest child needs, up to a maximum, and leaves the children in place. On the view of a
// scrolling list, it makes the list as tall as its rows as long as they fit.
class ContentHeight : public Component, public ILayoutElement, public ILayoutController {
 public:
  void CalculateLayoutInputVertical() override;
  float PreferredHeight() const override { return _height; }

  // A controller, so that changes of the children also reach the groups around this object.
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct ContentHeightType;

  float _max = std::numeric_limits<float>::infinity();
  float _height = 0;
};

}  // namespace Halvik
