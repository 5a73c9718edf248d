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

// A picture that shows from one side on, as far as `Amount` (0 to 1) goes.
struct Fill {
  enum class Method : std::uint8_t { Horizontal, Vertical, Radial };
  // Where it begins. Radial: the middle of that edge, then clockwise or not.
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
  Vector2 Uv;  // 0 to 1, downwards
};

// Triangles that are drawn with one call.
struct DrawBatch {
  std::shared_ptr<const Texture> Page;  // none: plain colour
  BlendMode Blend = BlendMode::Normal;
  bool IsGrey = false;
  Rect Clip;
  std::uint32_t FirstIndex = 0;
  std::uint32_t IndexCount = 0;
};

// What one frame, or one unchanged part of it, looks like. Its units are pixels, from the lower left corner.
class DrawList {
 public:
  void Clear();
  bool IsEmpty() const { return _indices.empty(); }
  void Reserve(std::size_t quads);

  // Where the rectangles and points of the following calls lie.
  void SetPlace(const Matrix& place) { _place = place; }
  const Matrix& Place() const { return _place; }

  // Only what all pushed rectangles have in common shows. Not moved by SetPlace.
  void PushClip(const Rect& area);
  void PopClip();
  // False for what would be clipped away as a whole.
  bool Shows(const Rect& area) const { return area.Overlaps(_clip); }

  void DrawBox(const Rect& rect, const Paint& paint = {});
  void DrawSprite(const Sprite& sprite, const Rect& rect, const Paint& paint = {});
  // Any piece of a texture, given by its coordinates at the lower left and the upper right corner.
  void DrawPiece(const std::shared_ptr<const Texture>& page, const Rect& rect, Vector2 lowUv, Vector2 highUv,
                 const Paint& paint = {});
  // Corners keep their size, edges are stretched along their length. Borders shrink together when there is no room.
  void DrawSliced(const Sprite& sprite, const Rect& rect, const Paint& paint = {}, float borderScale = 1);
  // Sideways and upwards, a sprite with borders is sliced: its far end shows when all is full.
  void DrawFilled(const Sprite& sprite, const Rect& rect, const Fill& fill, const Paint& paint = {});
  // A smooth line through the points; `sprite` runs along it, from left to right, where given.
  void DrawLine(std::span<const LinePoint> points, bool isClosed = false, const Paint& paint = {},
                const Sprite* sprite = nullptr);

  // Any triangles: three indices each, counted from the first of these vertices. Their colours are multiplied.
  void DrawTriangles(const std::shared_ptr<const Texture>& page, std::span<const Vertex> vertices,
                     std::span<const std::uint32_t> indices, const Paint& paint = {});
  // Another list, moved by this one's place and clipped by its clip; the other's own clips stay upright.
  void Append(const DrawList& other, const Color& tint = Colors::White);

  // Where the next triangle goes: a part of the list lies between two of these.
  struct Mark {
    std::uint32_t Vertex = 0;
    std::uint32_t Index = 0;

    constexpr bool operator==(const Mark&) const = default;
  };
  Mark End() const;
  // A part of another list as it is there, neither moved nor clipped again.
  void AppendPart(const DrawList& other, const Mark& from, const Mark& to);

  std::span<const Vertex> Vertices() const { return _vertices; }
  std::span<const std::uint32_t> Indices() const { return _indices; }
  std::span<const DrawBatch> Batches() const { return _batches; }

 private:
  // The latest batch if more can go into it, else a new one.
  DrawBatch& BatchFor(const std::shared_ptr<const Texture>& page, const Paint& paint, const Rect& clip);
  // A rectangle of the current place with a sprite's, or no, piece on it: both given by their corners.
  void AddQuad(Vector2 low, Vector2 high, Vector2 lowUv, Vector2 highUv, Pixel tint);
  // The part of a sliced sprite that a window shows.
  void DrawSlices(const Sprite& sprite, const Rect& rect, const Rect& window, const Paint& paint, float borderScale);
  void AddIndices(DrawBatch& batch, std::span<const std::uint32_t> indices, std::size_t firstVertex);

  static constexpr Rect NoClip{-1e6f, -1e6f, 2e6f, 2e6f};

  Matrix _place;
  Rect _clip = NoClip;
  std::vector<Rect> _outerClips;
  std::vector<Vertex> _vertices;
  std::vector<std::uint32_t> _indices;
  std::vector<DrawBatch> _batches;
};

}  // namespace Engine
