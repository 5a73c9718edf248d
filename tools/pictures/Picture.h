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
  std::array<double, 4> border{};  // left, top, right, bottom: what a nine-slice does not stretch
  std::array<double, 2> pivot{0.5, 0.5};
  Surface surface;
  int width = 0, height = 0;
};

// Draws one SVG. It is one picture named like the file, or several when its root element says so:
//   data-border="28 28 28 36"       nine-slice border, in units of the SVG
//   data-pivot="0.5 1"              centre of turns and growth, as parts of the size
//   data-colors="green #1 #2; blue #3 #4"
//                                   name_green as drawn, name_blue with colour #3 for #1 and #4 for #2;
//                                   a file called season_@_key is season_green_key and season_blue_key
//   data-layers="base rim"          name_base and name_rim, each drawn from the group with that id alone
// <image href="icons/coin.svg"/> shows another SVG, named from the folder `source`.
// Throws std::runtime_error with the reason when the SVG is broken or shows nothing.
std::vector<Picture> DrawPictures(const std::filesystem::path& source, const std::filesystem::path& svg, double scale);
