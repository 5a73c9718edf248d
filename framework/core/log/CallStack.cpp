/*
 * Turns the calling thread's stack into readable text. CallStack collects raw return addresses and
 * has NameOfAddress name each one; DescribeAddress does the costly lookup when an address is first
 * seen, and the result is shared by all threads under one lock.
 */
#include "framework/core/log/CallStack.h"

#include <cstdlib>
#include <mutex>
#include <unordered_map>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include "engine/base/Format.h"

namespace Halvik {

namespace {

std::string DescribeAddress(void* address) {
  Dl_info place{};
  if (dladdr(address, &place) == 0 || place.dli_fname == nullptr) return Format("{0:X}", std::uintptr_t(address));
  if (place.dli_sname != nullptr) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, &status),
                                                std::free);
    // Names that are not mangled, such as those of C functions, fail to demangle and are used as
    // they are.
    return status == 0 ? name.get() : place.dli_sname;
  }
  // The offset from the load address stays the same wherever the module is loaded. Without a
  // slash, npos + 1 is 0 and the whole name is kept.
  const std::string_view file = place.dli_fname;
  return Format("{0}+{1:X}", file.substr(file.rfind('/') + 1),
                static_cast<char*>(address) - static_cast<char*>(place.dli_fbase));
}

// Cached: symbol lookup is about 100 times slower than the stack walk, and call sites repeat.
std::string NameOfAddress(void* address) {
  static std::mutex lock;
  static std::unordered_map<void*, std::string> names;
  std::scoped_lock guard(lock);
  auto [at, isNew] = names.try_emplace(address);
  if (isNew) at->second = DescribeAddress(address);
  return at->second;
}

}  // namespace

std::string CallStack(int skip) {
  void* addresses[64];
  const int count = backtrace(addresses, std::size(addresses));
  std::string text;
  // Index 0 is CallStack itself, so a skip of 1 starts at its caller.
  for (int i = skip; i < count; ++i) text += "  at " + NameOfAddress(addresses[i]) + "\n";
  return text;
}

}  // namespace Halvik
