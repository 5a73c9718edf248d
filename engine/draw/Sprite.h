#pragma once

#include <memory>
#include <string>

#include "engine/base/Object.h"
#include "engine/draw/Texture.h"
#include "engine/math/Rect.h"

namespace Engine {

// Widths of the four edges that keep their size when a sprite is stretched.
struct Border {
  float Left = 0;
  float Top = 0;
  float Right = 0;
  float Bottom = 0;

  constexpr bool IsNone() const { return Left == 0 && Top == 0 && Right == 0 && Bottom == 0; }
  constexpr bool operator==(const Border&) const = default;
};

// "28 28 28 36": left, top, right, bottom; one number counts for all.
bool ParseText(std::string_view text, Border& value);
std::string WriteText(const Border& value);

// A named piece of a texture.
class Sprite : public Object {
 public:
  // `area` in pixels of the texture, measured from its TOP left corner; `scale` = pixels for one unit on the canvas.
  Sprite(std::string name, std::shared_ptr<const Texture> page, const Rect& area, const Border& border = {},
         Vector2 pivot = {0.5f, 0.5f}, float scale = 1);
  // The whole texture.
  explicit Sprite(std::shared_ptr<const Texture> page);

  const std::string& Name() const { return _name; }
  const std::shared_ptr<const Texture>& Page() const { return _page; }
  const Rect& Area() const { return _area; }
  float Scale() const { return _scale; }

  // In units of the canvas.
  Vector2 Size() const { return _area.Size() / _scale; }
  const Border& Edges() const { return _edges; }
  Vector2 Pivot() const { return _pivot; }

  // Texture coordinates, 0 to 1, of the lower left (0, 0) to the upper right (1, 1) corner of the sprite.
  Vector2 Map(Vector2 share) const { return {_uv.X + _uv.Width * share.X, _uv.Y + _uv.Height * share.Y}; }

 private:
  std::string _name;
  std::shared_ptr<const Texture> _page;
  Rect _area;
  Rect _uv;  // its height is negative: textures count downwards
  Border _edges;
  Vector2 _pivot;
  float _scale;
};

// By name, as Sprites::Find knows them: "icons/gem".
bool ParseText(std::string_view text, std::shared_ptr<Sprite>& value);
std::string WriteText(const std::shared_ptr<Sprite>& value);

}  // namespace Engine
