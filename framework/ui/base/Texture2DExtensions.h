#pragma once

#include <cstdint>

#include "engine/draw/Texture.h"

namespace Halvik::Texture2DExtensions {

// What a texture costs, for caches that have a limit. All textures have four bytes a pixel here.
inline std::int64_t GetMemoryUsageBytes(const Texture* texture) {
  return texture == nullptr ? 0 : std::int64_t{4} * texture->Width() * texture->Height();
}

}  // namespace Halvik::Texture2DExtensions
