#pragma once

#include "engine/ui/graphic/Graphic.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

enum class ImageKind {
  Sliced,  // nine-slice if the sprite has borders, otherwise stretched
  Tiled,
  Filled,  // partly filled, for progress bars and timers
};

// Draws a sprite, or a solid rectangle if it has none.
class Image : public Graphic, public ILayoutElement {
 public:
  const std::shared_ptr<Sprite>& CurrentSprite() const { return _sprite; }
  void SetSprite(std::shared_ptr<Sprite> sprite);
  void SetKind(ImageKind kind);
  // Shifts the tiles to the right and up, in tiles.
  void SetTileOffset(Vector2 offset);
  Vector2 TileOffset() const { return _tileOffset; }
  void SetPreservesAspect(bool preservesAspect);
  // Shows only the ellipse inside the rectangle, as for avatars. The kind and the borders are then ignored.
  void SetRound(bool isRound);

  float FillAmount() const { return _fillAmount; }
  void SetFillAmount(float amount);  // 0 to 1
  // A radial fill starts at the middle of the `from` edge.
  void SetFilling(Fill::Method method, Fill::Side from, bool isClockwise = true);

  void SetNativeSize() override;
  float PreferredWidth() const override;
  float PreferredHeight() const override;

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  void OnFieldsChanged() override;

 private:
  friend struct ImageType;

  void DrawTiles(DrawList& list, const Rect& area, const Paint& paint) const;

  std::shared_ptr<Sprite> _sprite;
  ImageKind _kind = ImageKind::Sliced;
  bool _preservesAspect = false;
  bool _isRound = false;
  Vector2 _tileOffset;
  float _borderScale = 1;
  Fill::Method _fillMethod = Fill::Method::Horizontal;
  Fill::Side _fillFrom = Fill::Side::Left;
  bool _fillsClockwise = true;
  float _fillAmount = 1;
};

}  // namespace Engine
