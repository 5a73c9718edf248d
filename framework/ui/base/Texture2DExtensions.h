#pragma once

#include <cstdint>

#include "engine/draw/Texture.h"

namespace Halvik::Texture2DExtensions {

// Returns a texture's memory size, for size-limited caches. All textures use four bytes per pixel.
inline std::int64_t GetMemoryUsageBytes(const Texture* texture) {
  return texture == nullptr ? 0 : std::int64_t{4} * texture->Width() * texture->Height();
}

}  // namespace Halvik::Texture2DExtensions
