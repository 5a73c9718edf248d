/*
 * Turns shapes, sprites and lines into one shared list of vertices and indices, split into batches
 * that each have one texture, blend mode, grey setting and clip. The drawing methods transform
 * positions by the current matrix, put the tint into the vertices and get their batch from
 * BatchFor, which extends the last one if its state matches. A batch covers a contiguous run of
 * indices, so it must be opened before its indices are added, and no other batch may be opened in
 * between. Append and AppendPart copy other lists in, with and without the current transform and
 * clip.
 */
#include "engine/draw/DrawList.h"

#include <array>
#include <numbers>

#include "engine/base/Enum.h"

namespace Engine {

ENUM(BlendMode, Normal, Additive);
ENUM_AS(FillMethods, Fill::Method, Horizontal, Vertical, Radial);
ENUM_AS(FillSides, Fill::Side, Left, Bottom, Right, Top);

namespace {

std::uint8_t ToByte(float part) {
  // Adding 0.5 rounds to the nearest value instead of down: 0.5 becomes 128, not 127.
  return static_cast<std::uint8_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f);
}
Pixel ToPixel(const Color& color) {
  return {ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A)};
}
Pixel TintOf(const Paint& paint) {
  return ToPixel(paint.IsGrey ? paint.Tint.Grey() : paint.Tint);
}

// Picks the mip level for `density` texels per screen pixel. Atlas padding allows at most two halvings.
const std::shared_ptr<const Texture>& PageFor(const Sprite& sprite, float density) {
  // Densities count texels per pixel of area, so 3.4 is about 1.84 texels per pixel along each
  // axis. The second limit is four times the first because each halving leaves a quarter of the
  // texels.
  constexpr float HalfSizeDensity = 3.4f;
  constexpr float QuarterSizeDensity = 13.6f;
  if (density < HalfSizeDensity) return sprite.Page();
  return density < QuarterSizeDensity ? sprite.Page()->Half() : sprite.Page()->Half()->Half();
}
const std::shared_ptr<const Texture>& PageFor(const Sprite& sprite, const Rect& rect, const Matrix& transform) {
  // The absolute value covers mirrored transforms, and the minimum of one pixel below avoids a
  // division by zero. A 200x200 sprite drawn at 50x50 pixels has a density of 40000 / 2500 = 16
  // and uses the quarter-size page.
  const float drawn = std::abs(rect.Width * rect.Height * transform.Area());
  return PageFor(sprite, sprite.Area().Width * sprite.Area().Height / std::max(drawn, 1.f));
}

std::uint8_t Multiply(std::uint8_t a, std::uint8_t b) {
  // Adding 127 rounds to the nearest value. 255 leaves the other factor unchanged.
  return static_cast<std::uint8_t>((a * b + 127) / 255);
}
Pixel Multiply(Pixel a, Pixel b) {
  return {Multiply(a.R, b.R), Multiply(a.G, b.G), Multiply(a.B, b.B), Multiply(a.A, b.A)};
}

// Returns the point where a ray from the centre of the unit square meets its edge.
Vector2 EdgeAt(float angle) {
  const Vector2 direction{std::cos(angle), std::sin(angle)};
  // Dividing by the larger component stretches the ray until that component reaches 0.5. At 45
  // degrees the result is the corner (1, 1).
  return Vector2{0.5f, 0.5f} + direction * (0.5f / std::max(std::abs(direction.X), std::abs(direction.Y)));
}

// Returns the triangle fan of a radial fill in the unit square: the centre, then points along the edge.
std::vector<Vector2> SliceOfSquare(const Fill& fill) {
  constexpr float QuarterTurn = std::numbers::pi_v<float> / 2;
  // Angles grow counterclockwise from the right, so Left is half a turn and Bottom three quarters.
  // The order must match Fill::Side.
  constexpr float StartAngles[] = {2 * QuarterTurn, 3 * QuarterTurn, 0, QuarterTurn};  // indexed by Side
  const float start = StartAngles[static_cast<int>(fill.From)];
  const float sweep = std::min(fill.Amount, 1.f) * 4 * QuarterTurn;
  const float sign = fill.IsClockwise ? -1.f : 1.f;

  std::vector<Vector2> points{{0.5f, 0.5f}, EdgeAt(start)};
  // The corners of the square lie an eighth of a turn from the start and then every quarter turn.
  // They need their own points, or the fan would cut them off. An amount of 0.5 sweeps half a turn
  // and passes two corners, which gives five points with the centre, start and end.
  for (float corner = QuarterTurn / 2; corner < sweep; corner += QuarterTurn)
    points.push_back(EdgeAt(start + sign * corner));
  points.push_back(EdgeAt(start + sign * sweep));
  return points;
}

}  // namespace

void DrawList::Clear() {
  _transform = {};
  _clip = NoClip;
  _outerClips.clear();
  _vertices.clear();
  _indices.clear();
  _batches.clear();
}

void DrawList::Reserve(std::size_t quads) {
  // Makes room on top of what the list already holds, at four vertices and six indices per quad.
  _vertices.reserve(_vertices.size() + quads * 4);
  _indices.reserve(_indices.size() + quads * 6);
}

void DrawList::PushClip(const Rect& area) {
  // Saving the whole outer clip lets PopClip restore it, which could not be worked out from the
  // intersection.
  _outerClips.push_back(_clip);
  _clip = _clip.Intersection(area);
}

void DrawList::PopClip() {
  // Needs a matching PushClip, because back() requires a non-empty stack.
  _clip = _outerClips.back();
  _outerClips.pop_back();
}

// Only the last batch is a candidate: joining an earlier one would change the drawing order of
// overlapping shapes. The returned reference is valid until the next batch is added, as the vector
// may then move its elements.
DrawBatch& DrawList::BatchFor(const std::shared_ptr<const Texture>& page, const Paint& paint, const Rect& clip) {
  if (!_batches.empty()) {
    DrawBatch& last = _batches.back();
    if (last.Page == page && last.Blend == paint.Blend && last.IsGrey == paint.IsGrey && last.Clip == clip) return last;
  }
  return _batches.emplace_back(page, paint.Blend, paint.IsGrey, clip, static_cast<std::uint32_t>(_indices.size()), 0);
}

// Rebases indices that count from 0 to the place of their vertices in this list: with firstVertex
// 8, the triangle 0, 1, 2 becomes 8, 9, 10. `batch` must be the last batch, since the indices go
// to the end of the list.
void DrawList::AddIndices(DrawBatch& batch, std::span<const std::uint32_t> indices, std::size_t firstVertex) {
  const std::size_t first = _indices.size();
  _indices.resize(first + indices.size());
  for (std::size_t i = 0; i < indices.size(); ++i) {
    _indices[first + i] = static_cast<std::uint32_t>(firstVertex) + indices[i];
  }
  batch.IndexCount += static_cast<std::uint32_t>(indices.size());
}

// Counts its indices towards the last batch, so the caller must have called BatchFor first. The
// corners run counterclockwise from `low`, and the two triangles share the diagonal from `low` to
// `high`.
void DrawList::AddQuad(Vector2 low, Vector2 high, Vector2 lowUv, Vector2 highUv, Pixel tint) {
  // Hot path: most geometry is added here.
  const auto first = static_cast<std::uint32_t>(_vertices.size());
  const Vertex corners[] = {{_transform.Point(low), tint, lowUv},
                            {_transform.Point({high.X, low.Y}), tint, {highUv.X, lowUv.Y}},
                            {_transform.Point(high), tint, highUv},
                            {_transform.Point({low.X, high.Y}), tint, {lowUv.X, highUv.Y}}};
  const std::uint32_t indices[] = {first, first + 1, first + 2, first, first + 2, first + 3};
  _vertices.insert(_vertices.end(), std::begin(corners), std::end(corners));
  _indices.insert(_indices.end(), std::begin(indices), std::end(indices));
  _batches.back().IndexCount += 6;
}

void DrawList::DrawBox(const Rect& rect, const Paint& paint) {
  BatchFor(nullptr, paint, _clip);
  AddQuad(rect.LowerLeft(), rect.UpperRight(), {}, {}, TintOf(paint));
}

void DrawList::DrawSprite(const Sprite& sprite, const Rect& rect, const Paint& paint) {
  DrawPiece(PageFor(sprite, rect, _transform), rect, sprite.Map({0, 0}), sprite.Map({1, 1}), paint);
}

void DrawList::DrawPiece(const std::shared_ptr<const Texture>& page, const Rect& rect, Vector2 lowUv, Vector2 highUv,
                         const Paint& paint) {
  BatchFor(page, paint, _clip);
  AddQuad(rect.LowerLeft(), rect.UpperRight(), lowUv, highUv, TintOf(paint));
}

void DrawList::DrawSliced(const Sprite& sprite, const Rect& rect, const Paint& paint, float borderScale) {
  if (sprite.Edges().IsNone()) {
    DrawSprite(sprite, rect, paint);
    return;
  }
  DrawSlices(sprite, rect, rect, paint, borderScale);
}

void DrawList::DrawSlices(const Sprite& sprite, const Rect& rect, const Rect& window, const Paint& paint,
                          float borderScale) {
  // The four slice boundaries along one axis, as positions in the rectangle and as fractions of the sprite.
  struct Cuts {
    std::array<float, 4> Place;
    std::array<float, 4> Share;
    // Clips the slice that starts at `cut` to the window. Returns false if nothing is left.
    bool Piece(int cut, float windowLow, float windowHigh, float& low, float& high, float& lowShare,
               float& highShare) const {
      const float length = Place[cut + 1] - Place[cut];
      low = std::max(Place[cut], windowLow);
      high = std::min(Place[cut + 1], windowHigh);
      // Skips empty slices as well as those outside the window, and so guarantees that `length` is
      // positive in the division below.
      if (!(low < high)) return false;
      // Moves the sprite fractions along with the clipped ends, so the image is cut off and not
      // squeezed. If a slice from 10 to 30 shows fractions 0.25 to 0.75 and the window ends at 20,
      // the upper fraction becomes 0.75 - 10 * 0.025 = 0.5.
      const float share = (Share[cut + 1] - Share[cut]) / length;
      lowShare = Share[cut] + (low - Place[cut]) * share;
      highShare = Share[cut + 1] - (Place[cut + 1] - high) * share;
      return true;
    }
  };
  const auto cut = [&](float start, float length, float near, float far, float size) -> Cuts {
    const float needed = (near + far) * borderScale;
    // Shrinks both borders by the same factor if they do not fit. Two borders of 10 in a length of
    // 10 get scale 0.5, so the cuts are at 0, 5, 5 and 10 and the middle slice is empty. The
    // fractions do not depend on the scale.
    const float scale = needed > length ? borderScale * length / needed : borderScale;
    return {{start, start + near * scale, start + length - far * scale, start + length},
            {0, near / size, 1 - far / size, 1}};
  };
  const Border& edges = sprite.Edges();
  const Cuts x = cut(rect.X, rect.Width, edges.Left, edges.Right, sprite.Size().X);
  const Cuts y = cut(rect.Y, rect.Height, edges.Bottom, edges.Top, sprite.Size().Y);

  const float zoom = borderScale / sprite.Scale();
  const bool isStretched = edges.IsNone();
  // Without borders the whole sprite stretches with the rectangle, so the density follows from the
  // drawn area. With borders the corners keep their own scale whatever the size of the rectangle,
  // so the density follows from that scale. The lower limit avoids a division by zero.
  BatchFor(isStretched ? PageFor(sprite, rect, _transform)
                       : PageFor(sprite, 1 / std::max(zoom * zoom * std::abs(_transform.Area()), 1e-6f)),
           paint, _clip);
  const Pixel tint = TintOf(paint);
  Vector2 low, high, lowShare, highShare;
  for (int row = 0; row < 3; ++row) {
    if (!y.Piece(row, window.Y, window.Top(), low.Y, high.Y, lowShare.Y, highShare.Y)) continue;
    for (int column = 0; column < 3; ++column) {
      if (!x.Piece(column, window.X, window.Right(), low.X, high.X, lowShare.X, highShare.X)) continue;
      AddQuad(low, high, sprite.Map(lowShare), sprite.Map(highShare), tint);
    }
  }
}

void DrawList::DrawFilled(const Sprite& sprite, const Rect& rect, const Fill& fill, const Paint& paint) {
  // Written as a negation so that NaN is rejected too.
  if (!(fill.Amount > 0)) return;
  if (fill.Way != Fill::Method::Radial) {
    const bool fromFarSide = fill.From == Fill::Side::Right || fill.From == Fill::Side::Top;
    const float amount = std::min(fill.Amount, 1.f);
    const Vector2 shown = fill.Way == Fill::Method::Horizontal ? Vector2{amount, 1} : Vector2{1, amount};
    // The offset of the visible part as a share of the rectangle. A horizontal fill of 0.25 from
    // the right has `shown` (0.25, 1) and `hidden` (0.75, 0), so the window is the right quarter.
    const Vector2 hidden = fromFarSide ? Vector2{1, 1} - shown : Vector2{};
    DrawSlices(sprite, rect, Rect::FromCorners(rect.At(hidden), rect.At(hidden + shown)), paint, 1);
    return;
  }
  // A full radial fill is the plain rectangle, for which one quad is enough.
  if (fill.Amount >= 1) {
    DrawSprite(sprite, rect, paint);
    return;
  }

  DrawBatch& batch = BatchFor(PageFor(sprite, rect, _transform), paint, _clip);
  const std::vector<Vector2> slice = SliceOfSquare(fill);
  const std::size_t first = _vertices.size();
  for (const Vector2 share : slice) {
    // The same share selects both the place and the texel, so the fill uncovers the image without
    // distorting it.
    _vertices.push_back({_transform.Point(rect.At(share)), TintOf(paint), sprite.Map(share)});
  }
  for (std::uint32_t i = 2; i < slice.size(); ++i) AddIndices(batch, std::array{0u, i - 1, i}, first);
}

void DrawList::DrawLine(std::span<const LinePoint> points, bool isClosed, const Paint& paint, const Sprite* sprite) {
  if (points.size() < 2) return;
  // A closed line visits its first point twice, because the end of the last segment needs a
  // different position along the sprite than the start of the first. Three points give four
  // cross-sections and three segments.
  const std::size_t count = points.size() + (isClosed ? 1 : 0);
  const auto at = [&](std::size_t i) -> const LinePoint& { return points[i % points.size()]; };
  const auto directionFrom = [&](std::size_t i) {
    // Directions are taken after the transform, so that the offsets across the line can be
    // measured in pixels.
    return _transform.Direction(at(i + 1).Position - at(i).Position).Normalized();
  };

  float total = 0;
  for (std::size_t i = 0; i + 1 < count; ++i) total += Distance(at(i).Position, at(i + 1).Position);

  DrawBatch& batch = BatchFor(sprite == nullptr ? nullptr : sprite->Page(), paint, _clip);
  const std::size_t first = _vertices.size();
  const float zoom = _transform.Zoom();
  float walked = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const bool hasBefore = i > 0 || isClosed;
    const bool hasAfter = i + 1 < count || isClosed;
    const Vector2 after = hasAfter ? directionFrom(i) : directionFrom(i - 1);
    // Adding the number of points before subtracting 1 keeps the unsigned index from wrapping at i
    // = 0, and `at` then finds the last point. An open end uses its only neighbouring segment for
    // both directions.
    const Vector2 before = hasBefore ? directionFrom(i + points.size() - 1) : after;
    // A mitre join, limited so that sharp corners do not form spikes.
    const Vector2 middle = (before.TurnedLeft() + after.TurnedLeft()).Normalized();
    // The dot product is the cosine of half the turn, and dividing by it keeps the width constant
    // through the bend. A right-angled turn gives about 1.41, and the limit of 0.4 allows at most
    // 2.5.
    const float stretch = 1 / std::max(Dot(middle, after.TurnedLeft()), 0.4f);

    // The outermost pixel fades out for antialiasing. Lines thinner than a pixel are drawn fainter.
    const float half = at(i).Width * zoom / 2;
    // The fade is one pixel wide and centred on the true edge: a width of 4 pixels is solid up to
    // 1.5 from the middle and clear at 2.5. Below one pixel the solid core has no width, and a
    // width of 0.5 gets half the alpha.
    const float inner = std::max(half - 0.5f, 0.f);
    Color tint = paint.Tint * at(i).Tint;
    if (half < 0.5f) tint.A *= half * 2;
    const Pixel solid = ToPixel(paint.IsGrey ? tint.Grey() : tint);
    // Keeps the colour, so that blending between the vertices changes only the alpha and the rim
    // does not darken.
    const Pixel clear{solid.R, solid.G, solid.B, 0};

    const Vector2 position = _transform.Point(at(i).Position);
    // If all points coincide, the total is 0 and must not be a divisor.
    const float share = total > 0 ? walked / total : 0;
    const auto uv = [&](float across) { return sprite == nullptr ? Vector2{} : sprite->Map({share, across}); };
    _vertices.push_back({position + middle * ((inner + 1) * stretch), clear, uv(1)});
    _vertices.push_back({position + middle * (inner * stretch), solid, uv(1)});
    _vertices.push_back({position - middle * (inner * stretch), solid, uv(0)});
    _vertices.push_back({position - middle * ((inner + 1) * stretch), clear, uv(0)});
    if (i + 1 < count) walked += Distance(at(i).Position, at(i + 1).Position);
  }
  for (std::size_t i = 0; i + 1 < count; ++i) {
    for (std::uint32_t band = 0; band < 3; ++band) {
      // Each point has four vertices across the line, so band + 4 is the same vertex at the next
      // point. The three bands are the fading rim, the solid core and the other rim.
      AddIndices(batch, std::array{band, band + 1, band + 5, band, band + 5, band + 4}, first + i * 4);
    }
  }
}

void DrawList::DrawEllipse(const Sprite* sprite, const Rect& rect, const Paint& paint) {
  // The geometric mean of both half-axes: 200 by 50 pixels counts as a radius of 50.
  const float radius = std::sqrt(std::abs(rect.Width * rect.Height * _transform.Area())) / 2;  // in pixels
  if (!(radius > 0)) return;
  // Enough segments to stay within a tenth of a pixel of the true outline.
  const auto segments = static_cast<std::uint32_t>(std::clamp(7 * std::sqrt(radius), 12.f, 192.f));
  const float opaqueShare = std::max(1 - 1 / radius, 0.f);  // the outermost pixel fades out

  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  // Vertices stay white and untransformed here, because DrawTriangles applies the transform and
  // the tint.
  const auto add = [&](Vector2 direction, std::uint8_t alpha) {
    const Vector2 share = Vector2{0.5f, 0.5f} + direction * 0.5f;
    vertices.push_back({{rect.X + rect.Width * share.X, rect.Y + rect.Height * share.Y},
                        {255, 255, 255, alpha},
                        sprite == nullptr ? Vector2{} : sprite->Map(share)});
  };
  add({}, 255);
  for (std::uint32_t segment = 0; segment < segments; ++segment) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(segment) / static_cast<float>(segments);
    const Vector2 direction{std::cos(angle), std::sin(angle)};
    add(direction * opaqueShare, 255);
    add(direction, 0);
    const std::uint32_t inner = 1 + 2 * segment;
    // Vertex 0 is the centre, followed by an inner and an outer vertex per segment. The modulo
    // closes the ring: with 12 segments, the last one has `inner` 23 and `next` 1.
    const std::uint32_t next = 1 + 2 * ((segment + 1) % segments);
    indices.insert(indices.end(), {0, inner, next, inner, inner + 1, next + 1, inner, next + 1, next});
  }
  DrawTriangles(sprite == nullptr ? nullptr : PageFor(*sprite, rect, _transform), vertices, indices, paint);
}

void DrawList::DrawTriangles(const std::shared_ptr<const Texture>& page, std::span<const Vertex> vertices,
                             std::span<const std::uint32_t> indices, const Paint& paint) {
  // Returns before BatchFor, which would otherwise leave an empty batch.
  if (indices.empty()) return;
  DrawBatch& batch = BatchFor(page, paint, _clip);
  const Pixel tint = TintOf(paint);
  const std::size_t first = _vertices.size();
  for (const Vertex& vertex : vertices) {
    _vertices.push_back({_transform.Point(vertex.Position), Multiply(vertex.Tint, tint), vertex.Uv});
  }
  AddIndices(batch, indices, first);
}

// `other` must be a different list, because inserting a vector's own range into itself is
// undefined.
void DrawList::Append(const DrawList& other, const Color& tint) {
  const std::size_t first = _vertices.size();
  const Pixel factor = ToPixel(tint);
  const bool isTinted = factor != Pixel{255, 255, 255, 255};
  _vertices.insert(_vertices.end(), other._vertices.begin(), other._vertices.end());
  for (Vertex& vertex : std::span(_vertices).subspan(first)) {
    vertex.Position = _transform.Point(vertex.Position);
    if (isTinted) vertex.Tint = Multiply(vertex.Tint, factor);
  }
  for (const DrawBatch& batch : other._batches) {
    // NoClip is not transformed, since a transform that scales down would turn it into a real
    // limit.
    const Rect clip = batch.Clip == NoClip ? _clip : _clip.Intersection(_transform.Bounds(batch.Clip));
    // Passes no tint, as the vertices already carry it.
    AddIndices(BatchFor(batch.Page, {.Blend = batch.Blend, .IsGrey = batch.IsGrey}, clip),
               std::span(other._indices).subspan(batch.FirstIndex, batch.IndexCount), first);
  }
}

DrawList::Mark DrawList::End() const {
  return {static_cast<std::uint32_t>(_vertices.size()), static_cast<std::uint32_t>(_indices.size())};
}

void DrawList::AppendPart(const DrawList& other, const Mark& from, const Mark& to) {
  // Moves indices from their place in `other` to their place here. If the range starts at vertex
  // 100 and lands at 40, index 105 becomes 45. The indices of the range must refer only to
  // vertices inside it.
  const std::size_t shift = _vertices.size() - from.Vertex;  // unsigned wraparound cancels out when added to an index
  _vertices.insert(_vertices.end(), other._vertices.begin() + from.Vertex, other._vertices.begin() + to.Vertex);
  auto batch = std::ranges::upper_bound(other._batches, from.Index, {}, &DrawBatch::FirstIndex);
  // The search finds the first batch that starts after the mark, so the one before it may contain
  // the mark. With batches starting at 0, 60 and 90 and a mark at 70, this steps back to 60.
  if (batch != other._batches.begin()) --batch;
  for (; batch != other._batches.end() && batch->FirstIndex < to.Index; ++batch) {
    const std::uint32_t first = std::max(batch->FirstIndex, from.Index);
    const std::uint32_t end = std::min(batch->FirstIndex + batch->IndexCount, to.Index);
    // The batch stepped back to can end exactly at the mark, which leaves nothing to copy.
    if (first >= end) continue;
    AddIndices(BatchFor(batch->Page, {.Blend = batch->Blend, .IsGrey = batch->IsGrey}, batch->Clip),
               std::span(other._indices).subspan(first, end - first), shift);
  }
}

}  // namespace Engine
