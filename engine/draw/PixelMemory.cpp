/*
 * Takes blocks from malloc below 4 MB and aligned to 2 MB pages from there on; free releases both
 * kinds.
 */
#include "engine/draw/PixelMemory.h"

#include <sys/mman.h>

namespace Engine {

void* AllocatePixels(std::size_t bytes) {
  constexpr std::size_t largePage = 2 << 20;
  if (bytes < 2 * largePage) return std::malloc(bytes);
  void* memory = nullptr;
  if (posix_memalign(&memory, largePage, bytes) != 0) return nullptr;
  madvise(memory, bytes / largePage * largePage, MADV_HUGEPAGE);
  return memory;
}

}  // namespace Engine
