#pragma once

#include <cstdint>
#include <string_view>

#include "engine/draw/Picture.h"

namespace Engine {

inline constexpr std::uint32_t MaxBoundedPngSide = 4096;

// Decodes a PNG that came from outside the app. The size is checked before any pixel is allocated. Throws
// std::runtime_error if the file is not a PNG, is damaged, or is wider or higher than `maxSide`.
Picture DecodeBoundedPng(std::string_view file, std::uint32_t maxSide = MaxBoundedPngSide);

}  // namespace Engine
