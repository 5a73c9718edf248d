#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"

namespace Engine {

enum class BlendMode : std::uint8_t { Normal, Additive };

struct Paint {
  Color Tint = Colors::White;
  BlendMode Blend = BlendMode::Normal;
  bool IsGrey = false;
};

// Describes a partly filled sprite. `Amount` ranges from 0 to 1.
struct Fill {
  enum class Method : std::uint8_t { Horizontal, Vertical, Radial };
  // The side where the fill starts. A radial fill starts at the middle of that edge.
  enum class Side : std::uint8_t { Left, Bottom, Right, Top };

  Method Way = Method::Horizontal;
  Side From = Side::Left;
  bool IsClockwise = true;
  float Amount = 1;
};

struct LinePoint {
  Vector2 Position;
  float Width = 1;
  Color Tint = Colors::White;
};

struct Vertex {
  Vector2 Position;
  Pixel Tint;
  Vector2 Uv;  // 0 to 1, Y down
};

// The triangles of one draw call.
struct DrawBatch {
  std::shared_ptr<const Texture> Page;  // null for a solid colour
  BlendMode Blend = BlendMode::Normal;
  bool IsGrey = false;
  Rect Clip;
  std::uint32_t FirstIndex = 0;
  std::uint32_t IndexCount = 0;
};

// The geometry of a frame or of a cached part of one, in pixels from the lower left corner.
class DrawList {
 public:
  void Clear();
  bool IsEmpty() const { return _indices.empty(); }
  void Reserve(std::size_t quads);

  // Sets the transform for subsequent draw calls.
  void SetTransform(const Matrix& transform) { _transform = transform; }
  const Matrix& Transform() const { return _transform; }

  // Clips to the intersection of all pushed rectangles. Not affected by SetTransform.
  void PushClip(const Rect& area);
  void PopClip();
  // Returns false if the area is entirely clipped.
  bool Shows(const Rect& area) const { return area.Overlaps(_clip); }

  void DrawBox(const Rect& rect, const Paint& paint = {});
  void DrawSprite(const Sprite& sprite, const Rect& rect, const Paint& paint = {});
  // Draws a region of a texture, given by the UVs of its lower left and upper right corners.
  void DrawPiece(const std::shared_ptr<const Texture>& page, const Rect& rect, Vector2 lowUv, Vector2 highUv,
                 const Paint& paint = {});
  // The ellipse inside `rect`, with a smooth edge, cut out of the sprite or in plain colour if `sprite` is null.
  void DrawEllipse(const Sprite* sprite, const Rect& rect, const Paint& paint = {});
  // Draws a nine-slice sprite. The borders shrink proportionally if the rectangle is too small.
  void DrawSliced(const Sprite& sprite, const Rect& rect, const Paint& paint = {}, float borderScale = 1);
  // Horizontal and vertical fills slice a sprite with borders, so its far border appears only when nearly full.
  void DrawFilled(const Sprite& sprite, const Rect& rect, const Fill& fill, const Paint& paint = {});
  // Draws an antialiased polyline. An optional `sprite` is stretched along it from left to right.
  void DrawLine(std::span<const LinePoint> points, bool isClosed = false, const Paint& paint = {},
                const Sprite* sprite = nullptr);

  // Draws indexed triangles. Indices are relative to `vertices`; vertex colours are multiplied by the tint.
  void DrawTriangles(const std::shared_ptr<const Texture>& page, std::span<const Vertex> vertices,
                     std::span<const std::uint32_t> indices, const Paint& paint = {});
  // Appends another list using the current transform and clip. Its own clip rectangles stay axis-aligned.
  void Append(const DrawList& other, const Color& tint = Colors::White);

  // A position in the list. Two marks delimit a range.
  struct Mark {
    std::uint32_t Vertex = 0;
    std::uint32_t Index = 0;

    constexpr bool operator==(const Mark&) const = default;
  };
  Mark End() const;
  // Copies a range of another list without transforming or clipping it.
  void AppendPart(const DrawList& other, const Mark& from, const Mark& to);

  std::span<const Vertex> Vertices() const { return _vertices; }
  std::span<const std::uint32_t> Indices() const { return _indices; }
  std::span<const DrawBatch> Batches() const { return _batches; }

 private:
  // Returns the last batch if it is compatible, otherwise starts a new one.
  DrawBatch& BatchFor(const std::shared_ptr<const Texture>& page, const Paint& paint, const Rect& clip);
  // Adds a quad with the current transform.
  void AddQuad(Vector2 low, Vector2 high, Vector2 lowUv, Vector2 highUv, Pixel tint);
  // Draws the part of a sliced sprite that is inside `window`.
  void DrawSlices(const Sprite& sprite, const Rect& rect, const Rect& window, const Paint& paint, float borderScale);
  void AddIndices(DrawBatch& batch, std::span<const std::uint32_t> indices, std::size_t firstVertex);

  static constexpr Rect NoClip{-1e6f, -1e6f, 2e6f, 2e6f};

  Matrix _transform;
  Rect _clip = NoClip;
  std::vector<Rect> _outerClips;
  std::vector<Vertex> _vertices;
  std::vector<std::uint32_t> _indices;
  std::vector<DrawBatch> _batches;
};

}  // namespace Engine
