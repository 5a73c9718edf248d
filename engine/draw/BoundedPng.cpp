#include "engine/draw/BoundedPng.h"

#include <stdexcept>

namespace Engine {

Picture DecodeBoundedPng(std::string_view file, std::uint32_t maxSide) {
  // The signature, then the length and type of the header chunk, which begins with the width and the height.
  constexpr std::string_view start{"\x89PNG\r\n\x1a\n\0\0\0\x0dIHDR", 16};
  if (!file.starts_with(start) || file.size() < start.size() + 8) throw std::runtime_error("not a PNG file");
  for (const std::size_t offset : {start.size(), start.size() + 4}) {
    std::uint32_t side = 0;
    for (const char byte : file.substr(offset, 4)) side = side << 8 | static_cast<std::uint8_t>(byte);
    if (side > maxSide) throw std::runtime_error("the picture is too large");
  }
  return Picture::Decode(file);
}

}  // namespace Engine
