/*
 * Draws sprites and raw textures into the rectangle of their object. Image::Draw tests for a round
 * shape first, then for a missing sprite, and only then looks at the kind. Most Image setters only
 * request a redraw, but a new sprite also marks the layout dirty, because the preferred size comes
 * from it. RawImage works on a texture directly and shows either all of it or a piece.
 */
#include "engine/ui/graphic/Image.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/RawImage.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

ENUM(ImageKind, Sliced, Tiled, Filled);

TYPE(Image, Graphic) {
  Field("sprite", &Image::_sprite);
  Field("kind", &Image::_kind);
  Field("preserveAspect", &Image::_preservesAspect);
  Field("round", &Image::_isRound);
  Field("tileOffset", &Image::_tileOffset);
  Field("borderScale", &Image::_borderScale);
  Field("fillMethod", &Image::_fillMethod);
  Field("fillFrom", &Image::_fillFrom);
  Field("fillClockwise", &Image::_fillsClockwise);
  Field("fillAmount", &Image::_fillAmount);
}

namespace {

// Returns the largest rectangle with the aspect ratio of `shape`, centred in `area`.
Rect Inscribe(Vector2 shape, const Rect& area) {
  // Written as a negation so that NaN is caught along with zero and negative sizes, before the
  // divisions below.
  if (!(shape.X > 0) || !(shape.Y > 0)) return area;
  // The smaller ratio wins, so both sides fit: a 200 by 100 shape in a 100 by 100 area is scaled
  // by 0.5 to 100 by 50, with 25 free above and below.
  const Vector2 size = shape * std::min(area.Width / shape.X, area.Height / shape.Y);
  return {area.Center().X - size.X / 2, area.Center().Y - size.Y / 2, size.X, size.Y};
}

}  // namespace

void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
  if (_sprite == sprite) return;
  _sprite = std::move(sprite);
  // Not just MarkChanged, since the preferred size depends on the sprite.
  OnFieldsChanged();
}
void Image::SetKind(ImageKind kind) {
  _kind = kind;
  MarkChanged();
}
void Image::SetTileOffset(Vector2 offset) {
  if (_tileOffset == offset) return;
  _tileOffset = offset;
  MarkChanged();
}
void Image::SetPreservesAspect(bool preservesAspect) {
  _preservesAspect = preservesAspect;
  MarkChanged();
}
void Image::SetRound(bool isRound) {
  _isRound = isRound;
  MarkChanged();
}
void Image::SetFillAmount(float amount) {
  // Clamped before the comparison, so setting 1.5 on a full image changes nothing.
  amount = std::clamp(amount, 0.f, 1.f);
  if (_fillAmount == amount) return;
  _fillAmount = amount;
  MarkChanged();
}
void Image::SetFilling(Fill::Method method, Fill::Side from, bool isClockwise) {
  // Also switches the kind, so no separate SetKind call is needed. The fill amount stays as it is.
  _kind = ImageKind::Filled;
  _fillMethod = method;
  _fillFrom = from;
  _fillsClockwise = isClockwise;
  MarkChanged();
}

void Image::SetNativeSize() {
  if (_sprite != nullptr) Host().Rect().SetSize(_sprite->Size());
}
// A sliced sprite needs room only for its borders.
float Image::PreferredWidth() const {
  if (_sprite == nullptr) return 0;
  const Border& edges = _sprite->Edges();
  // Borders of 12 and 8 give a preferred width of 20, however wide the sprite is. Without borders
  // it is the full sprite width.
  return edges.IsNone() ? _sprite->Size().X : edges.Left + edges.Right;
}
float Image::PreferredHeight() const {
  if (_sprite == nullptr) return 0;
  const Border& edges = _sprite->Edges();
  return edges.IsNone() ? _sprite->Size().Y : edges.Top + edges.Bottom;
}
void Image::OnFieldsChanged() {
  MarkChanged();
  Layout::MarkDirty(Host());
}

void Image::Draw(DrawList& list, const Paint& paint) {
  if (_isRound) {
    // The sprite may be null here, so its size is read only after a check.
    list.DrawEllipse(_sprite.get(), _sprite && _preservesAspect ? Inscribe(_sprite->Size(), Area()) : Area(), paint);
    return;
  }
  if (_sprite == nullptr) {
    list.DrawBox(Area(), paint);
    return;
  }
  // Applies to all three kinds, so tiles and fills also stay inside the fitted rectangle.
  const Rect area = _preservesAspect ? Inscribe(_sprite->Size(), Area()) : Area();
  if (_kind == ImageKind::Tiled) {
    DrawTiles(list, area, paint);
    return;
  }
  if (_kind == ImageKind::Filled) {
    list.DrawFilled(*_sprite, area, {_fillMethod, _fillFrom, _fillsClockwise, _fillAmount}, paint);
    return;
  }
  list.DrawSliced(*_sprite, area, paint, _borderScale);
}

void Image::DrawTiles(DrawList& list, const Rect& area, const Paint& paint) const {
  constexpr float MaxTiles = 10000;
  const Vector2 size = _sprite->Size();
  // Sizes that aren't positive would keep the loops below from advancing. The limit bounds the
  // work: 5 by 5 tiles in a 1000 by 1000 area would make 40000, so the sprite is stretched once
  // instead.
  if (!(size.X > 0) || !(size.Y > 0) || area.Width / size.X * (area.Height / size.Y) > MaxTiles) {
    list.DrawSprite(*_sprite, area, paint);
    return;
  }
  const auto firstTile = [](float offset) { return offset - std::ceil(offset); };  // where it begins: above -1, up to 0
  // An offset of 0.25 gives -0.75, so a tile 40 wide starts at -30. The next one starts at 10,
  // which shifts the pattern right by a quarter tile.
  const Vector2 first{firstTile(_tileOffset.X) * size.X, firstTile(_tileOffset.Y) * size.Y};
  for (float y = first.Y; y < area.Height; y += size.Y) {
    for (float x = first.X; x < area.Width; x += size.X) {
      // Tile positions are relative to the area's lower left corner. Tiles that cross an edge are
      // cut to the part inside.
      const Rect shown = Rect{x, y, size.X, size.Y}.Intersection({0, 0, area.Width, area.Height});
      // The cut is carried over to the sprite as fractions: a tile 40 wide starting at -30 shows
      // its last 10 units, from 0.75 to 1.
      list.DrawPiece(_sprite->Page(), {area.X + shown.X, area.Y + shown.Y, shown.Width, shown.Height},
                     _sprite->Map({(shown.X - x) / size.X, (shown.Y - y) / size.Y}),
                     _sprite->Map({(shown.Right() - x) / size.X, (shown.Top() - y) / size.Y}), paint);
    }
  }
}

// --- RawImage

TYPE(RawImage, Graphic) {
  Field("texture", &RawImage::_texture);
  Field("piece", &RawImage::_piece);
  Field("round", &RawImage::_isRound);
}

void RawImage::SetTexture(std::shared_ptr<Texture> texture) {
  if (_texture == texture) return;
  _texture = std::move(texture);
  MarkChanged();
}
// The piece is in fractions of the texture with Y pointing up: {0, 0.5, 1, 0.5} is the upper half.
void RawImage::SetPiece(const Rect& piece) {
  _piece = piece;
  MarkChanged();
}
void RawImage::SetRound(bool isRound) {
  _isRound = isRound;
  MarkChanged();
}
void RawImage::SetNativeSize() {
  if (_texture == nullptr) return;
  Host().Rect().SetSize({static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())});
}

void RawImage::Draw(DrawList& list, const Paint& paint) {
  if (_isRound) {
    // DrawEllipse takes a pointer to a sprite, so the temporary one is kept in a local until the
    // call is done. The piece isn't used for round images.
    const std::optional<Sprite> whole = _texture ? std::make_optional<Sprite>(_texture) : std::nullopt;
    list.DrawEllipse(whole ? &*whole : nullptr, Area(), paint);
    return;
  }
  if (_texture == nullptr) {
    list.DrawBox(Area(), paint);
    return;
  }
  // Drawing as a sprite uses mip levels, which avoids aliasing when scaled down.
  if (_piece == Rect{0, 0, 1, 1}) {
    list.DrawSprite(Sprite(_texture), Area(), paint);
    return;
  }
  // Texture Y points down.
  list.DrawPiece(_texture, Area(), {_piece.Left(), 1 - _piece.Bottom()}, {_piece.Right(), 1 - _piece.Top()}, paint);
}

}  // namespace Engine
