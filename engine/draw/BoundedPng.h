#pragma once

#include <string_view>

#include "engine/draw/Picture.h"

namespace Engine {

inline constexpr int MaxBoundedPngSide = 4096;

// Decodes a PNG that came from outside the app. The size is checked before any pixel is allocated. Throws
// std::runtime_error if the file is not a PNG, is damaged, or is wider or higher than MaxBoundedPngSide.
Picture DecodeBoundedPng(std::string_view file);

}  // namespace Engine
