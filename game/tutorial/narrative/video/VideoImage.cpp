/*
 * Draws an image through a soft circular mask without a shader. The image is split into a grid
 * whose vertices carry the mask as alpha, and the renderer blends between them. Without a material
 * or a texture, the plain RawImage drawing is used.
 */
#include "game/tutorial/narrative/video/VideoImage.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(VideoImage, RawImage) {}

namespace {

constexpr int WipeColumns = 32;
constexpr int WipeRows = 56;

float AlphaAt(const CircleWipeMaterial& material, Vector2 share, Vector2 size) {
  const float longer = std::max(size.X, size.Y);
  const Vector2 offset{(share.X - material.Center.X) * size.X / longer,
                       (share.Y - material.Center.Y) * size.Y / longer};
  const float inside = material.Radius - std::hypot(offset.X, offset.Y);
  return std::clamp(inside / std::max(material.Smoothness, 0.001f), 0.0f, 1.0f);
}

}  // namespace

// The triangles are small enough that a circle's edge looks round.
void VideoImage::Draw(DrawList& list, const Paint& paint) {
  if (!_material || CurrentTexture() == nullptr) {
    RawImage::Draw(list, paint);
    return;
  }
  const Rect area = Area();
  std::vector<Vertex> vertices;
  std::vector<std::uint32_t> indices;
  for (int row = 0; row <= WipeRows; ++row) {
    for (int column = 0; column <= WipeColumns; ++column) {
      const Vector2 share{static_cast<float>(column) / WipeColumns, static_cast<float>(row) / WipeRows};
      const float alpha = AlphaAt(*_material, share, {area.Width, area.Height});
      // The picture's V axis runs against the Y axis of the area, hence 1 - share.Y.
      vertices.push_back({.Position = {area.X + share.X * area.Width, area.Y + share.Y * area.Height},
                          .Tint = {255, 255, 255, static_cast<std::uint8_t>(std::lround(alpha * 255))},
                          .Uv = {share.X, 1 - share.Y}});
      // The last row and column only close the cells before them and start none.
      if (row == WipeRows || column == WipeColumns) continue;
      // A row has 33 vertices, so the cell at row 1, column 0 has corner 33 and above 66.
      const auto corner = static_cast<std::uint32_t>(row * (WipeColumns + 1) + column);
      const std::uint32_t above = corner + WipeColumns + 1;
      indices.insert(indices.end(), {corner, corner + 1, above, corner + 1, above + 1, above});
    }
  }
  list.DrawTriangles(CurrentTexture(), vertices, indices, paint);
}

}  // namespace Zemlo
