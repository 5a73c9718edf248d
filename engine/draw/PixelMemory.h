#pragma once

#include <cstddef>
#include <cstdlib>
#include <new>

#include "engine/base/Namespaces.h"

namespace Engine {

// As malloc, but asks the system to map a large block in large pages. On some systems, mapping the memory of a picture
// in small pages takes longer than decoding it.
void* AllocatePixels(std::size_t bytes);

template <class T>
struct PixelAllocator {
  using value_type = T;

  PixelAllocator() = default;
  template <class U>
  PixelAllocator(const PixelAllocator<U>&) {}

  T* allocate(std::size_t count) {
    void* const memory = AllocatePixels(count * sizeof(T));
    if (memory == nullptr) throw std::bad_alloc();
    return static_cast<T*>(memory);
  }
  void deallocate(T* memory, std::size_t) { std::free(memory); }

  bool operator==(const PixelAllocator&) const = default;
};

}  // namespace Engine
