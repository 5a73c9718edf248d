/*
 * Turns a pixel area of a texture page into a sprite with ready texture coordinates, and converts
 * borders to and from text. Border widths are stored in canvas units, but the area stays in
 * pixels.
 */
#include "engine/draw/Sprite.h"

#include <fmt/format.h>

#include "engine/base/Values.h"

namespace Engine {

Sprite::Sprite(std::string name, std::shared_ptr<const Texture> page, const Rect& area, const Border& border,
               Vector2 pivot, float scale)
    : _name(std::move(name)),
      _page(std::move(page)),
      _area(area),
      _edges{border.Left / scale, border.Top / scale, border.Right / scale, border.Bottom / scale},
      _pivot(pivot),
      _scale(scale) {
  const auto width = static_cast<float>(_page->Width());
  const auto height = static_cast<float>(_page->Height());
  // The origin is the area's lower left corner. On a page of 100 x 200, the area {10, 20, 30, 40}
  // gives {0.1, 0.3, 0.3, -0.2}, so Map({1, 1}) is (0.4, 0.1).
  _uv = {area.X / width, (area.Y + area.Height) / height, area.Width / width, -area.Height / height};
}

Sprite::Sprite(std::shared_ptr<const Texture> page)
    : Sprite(page->Name(), page, {0, 0, static_cast<float>(page->Width()), static_cast<float>(page->Height())}) {}

bool ParseText(std::string_view text, Border& value) {
  std::vector<float> numbers;
  if (!ReadTextForm(text, numbers) || (numbers.size() != 1 && numbers.size() != 4)) return false;
  // Repeats a single number: "5" becomes 5 5 5 5. Four numbers stay as they are.
  numbers.resize(4, numbers.front());
  value = {numbers[0], numbers[1], numbers[2], numbers[3]};
  return true;
}
std::string WriteText(const Border& value) {
  return fmt::format("{} {} {} {}", value.Left, value.Top, value.Right, value.Bottom);
}

}  // namespace Engine
