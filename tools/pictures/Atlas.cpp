/*
 * Packs pictures into larger page images and writes these as PNG files, with a JSON description of
 * where each picture lies; a single picture can also be written alone. Pack decides the places
 * before the pages have pixels, Copy fills them from cairo's surfaces, and WritePng converts a
 * page in place and saves it. All copying into a page must therefore be finished before it is
 * written.
 */
#include "tools/pictures/Atlas.h"

#include <algorithm>
#include <cstdint>
#include <fstream>
#include <stdexcept>

#include <fmt/format.h>
#include <png.h>

namespace {

constexpr int MaxPage = 1024;  // the renderer decodes whole pages, but all that a screen lacks at the same time
// Edge pixels are repeated into the padding so that texture filtering does not bleed in neighbouring pictures.
constexpr int Padding = 2;

using Pixel = std::uint32_t;

// The corner of the picture itself; its padding lies outside, also to the left and above.
struct Place {
  size_t page = 0;
  int x = 0, y = 0;
};

struct Page {
  int width = 0, height = 0;
  std::vector<Pixel> pixels;

  Pixel& At(int x, int y) { return pixels[size_t(y) * width + x]; }
};

// Shelf packing. The pictures must be sorted by decreasing height.
std::vector<Place> Pack(const std::vector<Picture>& pictures, std::vector<Page>& pages) {
  std::vector<Place> places;
  int x = 0, y = 0, rowHeight = 0;
  pages.emplace_back();
  for (const Picture& picture : pictures) {
    const int width = picture.width + 2 * Padding, height = picture.height + 2 * Padding;
    // A picture wider than a page still gets a row: at x = 0 a padded width of 1104 is compared
    // with itself, and the page grows to 1104.
    if (x + width > std::max(MaxPage, width)) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    // At y = 0 even a picture that is too high stays, since a new page would not help.
    if (y > 0 && y + height > MaxPage) {
      pages.emplace_back();
      x = y = rowHeight = 0;
    }
    places.push_back({pages.size() - 1, x + Padding, y + Padding});
    x += width;
    rowHeight = std::max(rowHeight, height);
    pages.back().width = std::max(pages.back().width, x);
    pages.back().height = y + rowHeight;
  }
  // Sizes are final only now. The new pixels are zero, so gaps between pictures are transparent.
  for (Page& page : pages) page.pixels.resize(size_t(page.width) * page.height);
  return places;
}

void Copy(const Picture& picture, Page& page, const Place& place, int padding) {
  const auto* source = reinterpret_cast<const Pixel*>(cairo_image_surface_get_data(picture.surface.get()));
  // Cairo gives the stride in bytes and may pad its rows, so it can exceed the picture's width.
  const int stride = cairo_image_surface_get_stride(picture.surface.get()) / int(sizeof(Pixel));
  for (int y = -padding; y < picture.height + padding; ++y) {
    const Pixel* row = source + std::clamp(y, 0, picture.height - 1) * stride;
    for (int x = -padding; x < picture.width + padding; ++x)
      page.At(place.x + x, place.y + y) = row[std::clamp(x, 0, picture.width - 1)];
  }
}

// Converts cairo's premultiplied BGRA to straight RGBA.
void Straighten(Page& page) {
  for (Pixel& pixel : page.pixels) {
    const Pixel alpha = pixel >> 24;
    if (alpha == 0) continue;
    const auto part = [&](int shift) {
      // Adding half of alpha rounds to the nearest value: a part of 64 at alpha 128 gives (16320 +
      // 64) / 128 = 128.
      return std::min<Pixel>(255, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha);
    };
    pixel = part(16) | part(8) << 8 | part(0) << 16 | alpha << 24;
  }
}

// Bleeds colour into the transparent pixels around shapes, which prevents dark fringes when scaling.
void SpreadColours(Page& page) {
  if (std::find(page.pixels.begin(), page.pixels.end(), 0) == page.pixels.end()) return;
  for (int round = 0; round < 2; ++round) {
    // Reading from a copy makes each round spread by one pixel; in place, colour would run on
    // along the scan.
    const Page before = page;
    for (int y = 1; y + 1 < page.height; ++y) {
      const Pixel* row = &before.pixels[size_t(y) * page.width];
      for (int x = 1; x + 1 < page.width; ++x) {
        if (row[x] != 0) continue;
        // The last coloured neighbour in this list wins, and its alpha is cleared so that the
        // pixel stays invisible.
        for (const Pixel near : {row[x - 1], row[x + 1], row[x - page.width], row[x + page.width]})
          if (near != 0) page.At(x, y) = near & 0xFFFFFF;
      }
    }
  }
}

void WritePng(const std::filesystem::path& path, Page& page) {
  // This must come first: it skips pixels with zero alpha, so colours spread earlier would keep
  // cairo's channel order.
  Straighten(page);
  SpreadColours(page);
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = page.width;
  image.height = page.height;
  image.format = PNG_FORMAT_RGBA;
  if (!png_image_write_to_file(&image, path.c_str(), 0, page.pixels.data(), 0, nullptr))
    throw std::runtime_error(fmt::format("{}: {}", path.string(), image.message));
}

}  // namespace

void WriteAtlas(const std::filesystem::path& folder, const std::string& name, double scale,
                std::vector<Picture> pictures) {
  // Sorted before packing, because places and pictures share their index from here on. Equal
  // heights keep the caller's order.
  std::stable_sort(pictures.begin(), pictures.end(), [](auto& a, auto& b) { return a.height > b.height; });
  std::vector<Page> pages;
  const std::vector<Place> places = Pack(pictures, pages);
  for (size_t i = 0; i < pictures.size(); ++i) Copy(pictures[i], pages[places[i].page], places[i], Padding);

  std::string files, sprites;
  for (size_t i = 0; i < pages.size(); ++i) {
    const std::string file = fmt::format("{}-{}.png", name, i);
    files += fmt::format("{}\"{}\"", i ? "," : "", file);
    WritePng(folder / file, pages[i]);
  }
  for (size_t i = 0; i < pictures.size(); ++i) {
    const auto& [pictureName, border, pivot, surface, width, height] = pictures[i];
    sprites += fmt::format(R"({}"{}":{{"page":{},"x":{},"y":{},"w":{},"h":{},"border":[{}],"pivot":[{}]}})",
                           i ? ",\n" : "", pictureName, places[i].page, places[i].x, places[i].y, width, height,
                           fmt::join(border, ","), fmt::join(pivot, ","));
  }
  const auto path = folder / (name + ".json");
  std::ofstream description(path);
  description << fmt::format("{{\"pages\":[{}],\"scale\":{},\"sprites\":{{\n{}\n}}}}\n", files, scale, sprites);
  // Catches a failed opening as well as a failed write, as the stream keeps its error state.
  if (!description.flush()) throw std::runtime_error(fmt::format("cannot write {}", path.string()));
}

void WritePicture(const std::filesystem::path& file, const Picture& picture) {
  Page page{picture.width, picture.height, std::vector<Pixel>(size_t(picture.width) * picture.height)};
  Copy(picture, page, {}, 0);
  WritePng(file, page);
}
