/*
 * Copies pictures into a grid whose cells are as wide as the first picture and as high as the
 * tallest, with gaps between the cells but none around the edge.
 */
#include "engine/driver/PictureGrid.h"

#include <algorithm>
#include <stdexcept>

namespace Engine {

Picture JoinIntoGrid(std::span<const Picture> pictures, int columns) {
  if (pictures.empty()) throw std::runtime_error("no pictures");
  constexpr int Gap = 8;
  const int count = static_cast<int>(pictures.size());
  // Rounds up, so that a last row in part filled counts: 5 pictures in 2 columns give (5 + 2 - 1)
  // / 2 = 3 rows. The number of columns must not be 0.
  const int rows = (count + columns - 1) / columns;
  const int width = pictures.front().Width();
  const int height = std::ranges::max_element(pictures, {}, &Picture::Height)->Height();
  Picture grid(columns * (width + Gap) - Gap, rows * (height + Gap) - Gap, {255, 255, 255, 255});
  for (int index = 0; index < count; ++index) {
    const Picture& picture = pictures[static_cast<std::size_t>(index)];
    // A lower picture leaves white below it.
    for (int y = 0; y < std::min(height, picture.Height()); ++y) {
      std::copy_n(&picture.At(0, y), std::min(width, picture.Width()),
                  &grid.At(index % columns * (width + Gap), index / columns * (height + Gap) + y));
    }
  }
  return grid;
}

}  // namespace Engine
