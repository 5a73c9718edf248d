#pragma once

#include <array>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include <cairo.h>

using Surface = std::shared_ptr<cairo_surface_t>;

Surface NewSurface(int width, int height);

struct Picture {
  std::string name;
  std::array<double, 4> border{};  // nine-slice border: left, top, right, bottom
  std::array<double, 2> pivot{0.5, 0.5};
  Surface surface;
  int width = 0, height = 0;
};

// Renders an SVG to one picture named after the file, or to several, depending on the root element's attributes:
//   data-border="28 28 28 36"       nine-slice border, in SVG units
//   data-pivot="0.5 1"              pivot, as fractions of the size
//   data-colors="green #1 #2; blue #3 #4"
//                                   name_green as drawn, name_blue with #1 replaced by #3 and #2 by #4;
//                                   a file named season_@_key yields season_green_key and season_blue_key
//   data-layers="base rim"          name_base and name_rim, each rendered from the group with that id
// <image href="icons/coin.svg"/> embeds another SVG by its path relative to `source`.
// Throws std::runtime_error if the SVG is invalid or renders as empty.
std::vector<Picture> DrawPictures(const std::filesystem::path& source, const std::filesystem::path& svg, double scale);
