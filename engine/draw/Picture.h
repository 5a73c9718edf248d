#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

struct Pixel {
  std::uint8_t R = 0;
  std::uint8_t G = 0;
  std::uint8_t B = 0;
  std::uint8_t A = 0;

  constexpr bool operator==(const Pixel&) const = default;
};

// An RGBA image in memory, top row first, with straight (non-premultiplied) alpha.
class Picture {
 public:
  Picture() = default;
  Picture(int width, int height, Pixel fill = {});

  // Decodes a PNG or JPEG. Throws std::runtime_error for other formats and for damaged or oversized images.
  static Picture Decode(std::string_view file);
  static Picture Load(const std::string& path);
  std::string EncodePng() const;
  void Save(const std::string& path) const;

  int Width() const { return _width; }
  int Height() const { return _height; }
  bool IsEmpty() const { return _pixels.empty(); }
  std::span<const Pixel> Pixels() const { return _pixels; }
  std::span<Pixel> Pixels() { return _pixels; }
  Pixel& At(int x, int y) { return _pixels[static_cast<std::size_t>(y) * _width + x]; }
  const Pixel& At(int x, int y) const { return _pixels[static_cast<std::size_t>(y) * _width + x]; }

  Picture Resized(int width, int height) const;  // nearest-neighbour
  Picture Halved() const;                        // 2x2 box filter
  // The region is clamped to the image bounds.
  Picture Part(int x, int y, int width, int height) const;
  Picture Grey() const;

  // Reads the width and height from a PNG header. Throws if the file is not a PNG.
  static std::pair<int, int> SizeOfPng(const std::string& path);

 private:
  // Decodes eight-bit RGBA, as the build writes it, several times as fast as libpng. Returns nullopt for any other kind
  // and for damaged files.
  static std::optional<Picture> DecodeUsualPng(std::string_view file);

  int _width = 0;
  int _height = 0;
  std::vector<Pixel> _pixels;
};

}  // namespace Engine
