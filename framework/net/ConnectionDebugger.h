#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A small journal of what the connection did last; warnings about it take it along. Safe on any thread.
struct ConnectionDebugger {
  static void Log(std::string_view message);
  static std::string GetLog();
};

// A message as it may be written down: keys to an account are made unreadable.
std::string MaskSecrets(std::string_view json);

}  // namespace Halvik
