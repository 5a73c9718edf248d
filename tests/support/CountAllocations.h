#pragma once

#include <functional>

#include <gtest/gtest.h>
#include <sanitizer/allocator_interface.h>

// Null in programs that are built without a sanitizer.
#pragma weak __sanitizer_install_malloc_and_free_hooks

// A test that counts allocations must be skipped if this returns false.
inline bool CanCountAllocations() {
  return __sanitizer_install_malloc_and_free_hooks != nullptr;
}

// Returns how many blocks of memory `action` allocates on this thread.
inline int CountAllocations(const std::function<void()>& action) {
  static thread_local int count = 0;
  static const int hooks = __sanitizer_install_malloc_and_free_hooks([](const volatile void*, std::size_t) { ++count; },
                                                                     [](const volatile void*) {});
  EXPECT_NE(hooks, 0);
  count = 0;
  action();
  return count;
}
