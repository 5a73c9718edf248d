/*
 * Fills a picture with an opaque checkerboard of magenta and dark grey squares, 8 pixels wide and
 * high.
 */
#include "engine/draw/MissingPicture.h"

namespace Engine {

Picture MissingPicture(int width, int height) {
  Picture picture(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      picture.At(x, y) = (x / 8 + y / 8) % 2 == 0 ? Pixel{255, 0, 220, 255} : Pixel{40, 40, 40, 255};
    }
  }
  return picture;
}

}  // namespace Engine
