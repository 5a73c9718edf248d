// TextLayout: mesh generation.
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"

namespace Engine {

namespace {

constexpr float MaxGlyphSize = 200;    // pixels; larger glyphs are scaled up from this size
constexpr float MaxSubpixelSize = 48;  // subpixel positioning is used up to this size
constexpr float IconHeight = 1.1f;     // in em
constexpr float IconBottom = -0.2f;

// Rounds up to one of a few steps, so that animated texts share their glyphs.
float CoarseZoom(float zoom) {
  // Steps are half powers of two, each about 1.41 times the last. A zoom of 1.2 gives log2 0.26,
  // doubled 0.53, rounded up to 1, halved to 0.5, so 1.41.
  return std::exp2(std::ceil(std::log2(zoom) * 2) / 2);
}

}  // namespace

void TextLayout::SetPaint(const TextPaint& paint) {
  if (paint == _paint) return;
  _paint = paint;
  // Zero marks the mesh as stale, and Draw rebuilds it on its next call. The arranged lines stay
  // valid, since paint does not move characters.
  _meshZoom = 0;
}

void TextLayout::SetVisibleCharacters(std::size_t count) {
  if (count == _visibleCharacters) return;
  _visibleCharacters = count;
  _meshZoom = 0;
}

void TextLayout::SetCharacterTints(std::vector<Color> tints) {
  if (tints == _tints) return;
  _tints = std::move(tints);
  _meshZoom = 0;
}

bool TextLayout::Draw(DrawList& list, const Color& tint) const {
  Arrange();
  const Matrix transform = list.Transform();
  const float zoom = transform.Zoom();
  // The negated test also catches NaN. Zero must not get further, because the code below takes the
  // zoom's logarithm and divides by the mesh's zoom.
  if (!(zoom > 0)) return true;

  // Avoid rasterising every intermediate size during a scale animation, which may also stand still for a frame. The
  // last zoom is negative while it changes. Growing text is built larger in advance.
  const bool isSame = std::abs(zoom - std::abs(_lastZoom)) < zoom * 1e-4f;
  // Going from 1 to 1.1 stores -1.1. A second draw at 1.1 stores +1.1 but still counts as moving,
  // and the third is at rest and builds the exact size. The first draw ever is at rest, so it is
  // sharp at once.
  const bool isResting = _lastZoom == 0 || (isSame && _lastZoom > 0);
  // A stale mesh gives 0, which triggers a rebuild both at rest and in motion, so _meshZoom is
  // above zero when it is divided by below.
  const float stretch = _meshZoom > 0 ? zoom / _meshZoom : 0;
  if (isResting && std::abs(stretch - 1) > 1e-4f) BuildMesh(zoom);
  if (!isResting && stretch < 0.4f) BuildMesh(CoarseZoom(zoom));
  // With a mesh built at 1, a zoom of 1.4 asks for CoarseZoom(1.96), which is 2. That mesh then
  // serves until the zoom passes 2.6.
  if (!isResting && stretch > 1.3f) BuildMesh(CoarseZoom(zoom * 1.4f));
  _lastZoom = isResting || isSame ? zoom : -zoom;

  Matrix pixels{transform.Right / _meshZoom, transform.Up / _meshZoom, transform.Origin};
  const bool isSharp = std::abs(zoom - _meshZoom) < zoom * 1e-4f;
  // Glyphs sit on whole pixels inside the mesh, so a fractional origin would blur them again.
  // Rounding helps only if mesh pixels match screen pixels and the axes are not rotated.
  if (isSharp && transform.IsUpright())
    pixels.Origin = {std::round(transform.Origin.X), std::round(transform.Origin.Y)};
  list.SetTransform(pixels);
  list.Append(_mesh, tint);
  list.SetTransform(transform);
  return isSharp;
}

Color TextLayout::TintOf(std::size_t character) const {
  const TextRun& run = RunOf(_shaped->Characters[character]);
  // A run's own tint replaces the paint's colour but is still multiplied by its alpha, so fading
  // the paint fades coloured runs too.
  Color tint = run.Tint ? run.Tint->WithAlpha(run.Tint->A * _paint.Tint.A) : _paint.Tint;
  tint.A *= run.Alpha;
  return character < _tints.size() ? tint * _tints[character] : tint;
}

// Reads _shaped, _places and _lines directly, so Arrange must have run first, as it has in Draw.
void TextLayout::BuildMesh(float zoom) const {
  _mesh.Clear();
  _meshZoom = zoom;
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  const std::size_t count = std::min(characters.size(), _visibleCharacters);
  _mesh.Reserve(count);

  // Draws one pass over the visible characters. With a cover, its colour replaces each character's
  // own but keeps that character's alpha, so shadows and outlines fade along with their text.
  // Icons appear only in the pass without a cover.
  const auto drawAll = [&](Vector2 offset, float outline, const Color* cover) {
    for (std::size_t i = 0; i < count; ++i) {
      const TextCharacter& character = characters[i];
      const Place& place = _places[i];
      // Cut-off characters have line -1, which must not reach the index into _lines.
      if (place.Line < 0) continue;
      const TextRun& run = RunOf(character);
      const float size = SizeOf(character, _fontSize);
      const Vector2 pen = Vector2{place.X, _lines[static_cast<std::size_t>(place.Line)].BaseY} + offset;
      const Color own = TintOf(i);
      const Color tint = cover == nullptr ? own : cover->WithAlpha(cover->A * own.A);
      if (run.Icon >= 0) {
        if (cover == nullptr) {
          DrawIcon(run, {pen.X, pen.Y + IconBottom * size, place.Width, IconHeight * size}, zoom, tint);
        }
        continue;
      }
      // Blanks skip their glyphs but not the rules below, so an underline continues beneath
      // spaces.
      for (std::uint32_t glyph = 0; glyph < character.GlyphCount && !character.IsBlank; ++glyph) {
        DrawGlyph(_shaped->Glyphs[character.FirstGlyph + glyph], pen, size, zoom, outline, tint);
      }
      const auto drawRule = [&](float y) {
        // Both edges are rounded, not the width, so neighbours that share an edge meet without a
        // gap or overlap. Edges at 10.4 and 20.6 give a left of 10 and a width of 11, and the next
        // box starts at 21.
        const float left = std::round(pen.X * zoom);
        const float height = std::max(std::round(_style.Font->UnderlineHeight() * size * zoom), 1.f);
        _mesh.DrawBox(
            {left, std::round((pen.Y + y * size) * zoom), std::round((pen.X + place.Width) * zoom) - left, height},
            {tint});
      };
      if (run.IsUnderlined) drawRule(_style.Font->UnderlineY());
      if (run.IsStruck) drawRule(0.28f);
    }
  };
  // Passes run from back to front. The shadow is widened by the outline so that it matches the
  // outlined shape.
  if (_paint.ShadowOffset != Vector2{}) drawAll(_paint.ShadowOffset, _paint.OutlineWidth, &_paint.ShadowTint);
  if (_paint.OutlineWidth > 0) drawAll({}, _paint.OutlineWidth, &_paint.OutlineTint);
  drawAll({}, 0, nullptr);

  for (const Line& line : _lines) {
    // The ellipsis waits until its whole line is revealed: with 5 visible characters, a line
    // ending at 8 does not show it yet.
    if (!line.EllipsisX || line.End > _visibleCharacters) continue;
    const Color tint = line.End > line.Begin ? TintOf(line.End - 1) : _paint.Tint;
    float x = *line.EllipsisX;
    for (const ShapedGlyph& glyph : _style.Font->Shape("…", _style.IsBold, _style.IsItalic, false)) {
      DrawGlyph(glyph, {x, line.BaseY}, _fontSize, zoom, 0, tint);
      x += glyph.Advance * _fontSize;
    }
  }
}

void TextLayout::DrawGlyph(const ShapedGlyph& glyph, Vector2 pen, float size, float zoom, float outline,
                           const Color& tint) const {
  const Vector2 at = (pen + glyph.Offset * size) * zoom;
  const float pixels = size * zoom;
  if (glyph.Face == nullptr) {  // no usable font: draw a placeholder box
    _mesh.DrawBox({at.X, at.Y, glyph.Advance * pixels * 0.8f, pixels * 0.6f}, {tint});
    return;
  }
  // A 500 pixel glyph is rasterised at 200 and stretched 2.5 times. Its outline is scaled by
  // 200/500 beforehand, so it ends up at the requested width.
  const float drawn = std::min(pixels, MaxGlyphSize);
  const bool isFine = pixels <= MaxSubpixelSize;
  // Small text snaps to quarter pixels: 10.3 becomes 10.25, stored as whole pixel 10 and a Shift4
  // of 1. Each glyph thus needs at most four shifted images per look.
  const float x = isFine ? std::floor(at.X * 4 + 0.5f) / 4 : std::round(at.X);
  const bool isColored = glyph.Face->IsColored();
  if (isColored && outline > 0) return;
  const GlyphLook look{.Size64 = static_cast<std::uint32_t>(drawn * 64 + 0.5f),
                       .Outline64 = static_cast<std::uint16_t>(outline * zoom * drawn / pixels * 64 + 0.5f),
                       .Shift4 = static_cast<std::uint8_t>(isColored ? 0 : (x - std::floor(x)) * 4),
                       .IsThickened = glyph.IsThickened,
                       .IsSlanted = glyph.IsSlanted};
  const GlyphAtlas::Entry& entry = GlyphAtlas::Shared().Find(*glyph.Face, glyph.Glyph, look);
  if (entry.Page == nullptr) return;
  const float stretch = pixels / drawn;
  const Vector2 origin{std::floor(x), std::round(at.Y)};
  // The entry's area is relative to the glyph's origin at the drawn size, hence the stretch.
  // Coloured glyphs take only the tint's alpha, to keep their own colours.
  _mesh.DrawPiece(entry.Page,
                  {origin.X + entry.Area.X * stretch, origin.Y + entry.Area.Y * stretch, entry.Area.Width * stretch,
                   entry.Area.Height * stretch},
                  entry.LowUv, entry.HighUv, {isColored ? Colors::White.WithAlpha(tint.A) : tint});
}

void TextLayout::DrawIcon(const TextRun& run, const Rect& box, float zoom, const Color& tint) const {
  const std::string& name = _rich.Icons[static_cast<std::size_t>(run.Icon)];
  // Without an icon set, or if the name is not found, a plain box fills the icon's place.
  const auto icon = _style.Font->Icons() == nullptr ? nullptr : _style.Font->Icons()->Find(name);
  const Rect pixels{box.X * zoom, box.Y * zoom, box.Width * zoom, box.Height * zoom};
  const Paint paint{Colors::White.WithAlpha(tint.A)};
  icon == nullptr ? _mesh.DrawBox(pixels, paint) : _mesh.DrawSprite(*icon, pixels, paint);
}

}  // namespace Engine
