#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Zemlo {

// On the content of a scroll view that is part of a layout: makes the view as high as the content, up to a limit.
class ScrollAreaFitter : public Component {
 protected:
  void OnEnable() override { OnRectChanged(); }
  void OnRectChanged() override { _view->SetPreferredHeight(std::min(Host().Rect().Size().Y, _maxHeight)); }

 private:
  friend struct ScrollAreaFitterType;

  Ref<LayoutElement> _view;
  float _maxHeight = 1000;
};

TYPE(ScrollAreaFitter, Component) {
  Field("_view", &ScrollAreaFitter::_view);
  Field("_maxHeight", &ScrollAreaFitter::_maxHeight);
}

}  // namespace Zemlo
