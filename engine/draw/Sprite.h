#pragma once

#include <memory>
#include <string>

#include "engine/base/Object.h"
#include "engine/draw/Texture.h"
#include "engine/math/Rect.h"

namespace Engine {

// The widths of the four edges that keep their size when a sprite is stretched.
struct Border {
  float Left = 0;
  float Top = 0;
  float Right = 0;
  float Bottom = 0;

  constexpr bool IsNone() const { return Left == 0 && Top == 0 && Right == 0 && Bottom == 0; }
  constexpr bool operator==(const Border&) const = default;
};

// "28 28 28 36": left, top, right, bottom. A single number applies to all four.
bool ParseText(std::string_view text, Border& value);
std::string WriteText(const Border& value);

// A named region of a texture.
class Sprite : public Object {
 public:
  // `area` is in texture pixels from the TOP left corner; `scale` is pixels per canvas unit.
  Sprite(std::string name, std::shared_ptr<const Texture> page, const Rect& area, const Border& border = {},
         Vector2 pivot = {0.5f, 0.5f}, float scale = 1);
  // Covers the whole texture.
  explicit Sprite(std::shared_ptr<const Texture> page);

  const std::string& Name() const { return _name; }
  const std::shared_ptr<const Texture>& Page() const { return _page; }
  const Rect& Area() const { return _area; }
  float Scale() const { return _scale; }

  // In canvas units.
  Vector2 Size() const { return _area.Size() / _scale; }
  const Border& Edges() const { return _edges; }
  Vector2 Pivot() const { return _pivot; }

  // Maps a point of the sprite, from (0, 0) at the lower left to (1, 1) at the upper right, to texture coordinates.
  Vector2 Map(Vector2 share) const { return {_uv.X + _uv.Width * share.X, _uv.Y + _uv.Height * share.Y}; }

 private:
  std::string _name;
  std::shared_ptr<const Texture> _page;
  Rect _area;
  Rect _uv;  // negative height, because texture Y points down
  Border _edges;
  Vector2 _pivot;
  float _scale;
};

// Looks up a sprite by name, as Sprites::Find does: "icons/gem".
bool ParseText(std::string_view text, std::shared_ptr<Sprite>& value);
std::string WriteText(const std::shared_ptr<Sprite>& value);

}  // namespace Engine
