/*
 * Draws an image everywhere except over the mask's rectangle, by drawing it four times under clips
 * that surround the hole. LateUpdate watches the mask and asks for a redraw when its rectangle
 * changes.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"

namespace Zemlo {

// An image with a hole where another object's rectangle is, such as a shade around a highlighted button.
class CutoutImage : public Image {
  friend struct CutoutImageType;

  static constexpr float FarAway = 1e5f;

  void LateUpdate() override {
    // No mask counts as a version of its own, so gaining or losing the mask also redraws.
    const auto version = _mask ? std::optional(_mask->Rect().Version()) : std::nullopt;
    if (std::exchange(_maskVersion, version) != version) MarkChanged();
  }

  void Draw(DrawList& list, const Paint& paint) override {
    if (!_mask) {
      Image::Draw(list, paint);
      return;
    }
    // Starts inside out, so the first corner sets both bounds.
    Vector2 low{FarAway, FarAway};
    Vector2 high{-FarAway, -FarAway};
    for (const Vector2 corner : _mask->Rect().WorldCorners()) {
      const Vector2 point = list.Transform().Point(Host().Rect().ToLocal(corner));
      low = {std::min(low.X, std::round(point.X)), std::min(low.Y, std::round(point.Y))};
      high = {std::max(high.X, std::round(point.X)), std::max(high.Y, std::round(point.Y))};
    }
    // The four sides meet without overlapping, or a translucent image would be darker where two
    // met. For a hole from (100, 50) to (300, 90), left and right are only 40 high.
    const Rect below{-FarAway, -FarAway, 2 * FarAway, low.Y + FarAway};
    const Rect above{-FarAway, high.Y, 2 * FarAway, FarAway};
    const Rect left{-FarAway, low.Y, low.X + FarAway, high.Y - low.Y};
    const Rect right{high.X, low.Y, FarAway, high.Y - low.Y};
    for (const Rect& side : {below, above, left, right}) {
      list.PushClip(side);
      Image::Draw(list, paint);
      list.PopClip();
    }
  }

  Ref<SceneObject> _mask;
  std::optional<std::uint32_t> _maskVersion;
};

TYPE(CutoutImage, Image) {
  Field("_mask", &CutoutImage::_mask).Optional();
}

}  // namespace Zemlo
