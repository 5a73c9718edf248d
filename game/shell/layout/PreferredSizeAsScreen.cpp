/*
 * Sizes a layout element from the rectangle of _parent when the component awakes. The base class
 * holds the ratio and the references, and the two derived classes choose height or width and add a
 * minimum. Since only Awake reads the rectangle, it must have its size by then, and later changes
 * are not followed.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Zemlo {

// Sets a layout element's preferred size, once, to a share of another object's size.
class PreferredSizeAsScreen : public Component {
 protected:
  PreferredSizeAsScreen() = default;

  // A minimum of 0 or less is no minimum.
  float Share(float size, float min) const { return min > 0 ? std::max(size * _ratio, min) : size * _ratio; }

  Ref<LayoutElement> _layoutElement;
  Ref<SceneObject> _parent;

 private:
  friend struct PreferredSizeAsScreenType;

  float _ratio = 1;
};

class PreferredHeightAsScreen : public PreferredSizeAsScreen {
  friend struct PreferredHeightAsScreenType;

  // For a parent 800 high and a ratio of 0.5, a minimum of 500 gives 500, and a minimum of 0 gives
  // 400.
  void Awake() override { _layoutElement->SetPreferredHeight(Share(_parent->Rect().Height(), _minHeight)); }

  // A length in the units of the parent's rectangle, not a share of it.
  float _minHeight = 0;
};

class PreferredWidthAsScreen : public PreferredSizeAsScreen {
  friend struct PreferredWidthAsScreenType;

  void Awake() override { _layoutElement->SetPreferredWidth(Share(_parent->Rect().Width(), _minWidth)); }

  float _minWidth = 0;
};

TYPE(PreferredSizeAsScreen, Component) {
  Field("_layoutElement", &PreferredSizeAsScreen::_layoutElement);
  Field("_parent", &PreferredSizeAsScreen::_parent);
  Field("_ratio", &PreferredSizeAsScreen::_ratio);
}
TYPE(PreferredHeightAsScreen, PreferredSizeAsScreen) {
  Field("_minHeight", &PreferredHeightAsScreen::_minHeight);
}
TYPE(PreferredWidthAsScreen, PreferredSizeAsScreen) {
  Field("_minWidth", &PreferredWidthAsScreen::_minWidth);
}

}  // namespace Zemlo
