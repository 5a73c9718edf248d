#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A thread-safe journal of recent connection activity, attached to connection warnings.
struct ConnectionDebugger {
  static void Log(std::string_view message);
  static std::string GetLog();
};

// Masks account credentials in a JSON message so that it can be logged. `otherKey` names one more value to mask.
std::string MaskSecrets(std::string_view json, std::string_view otherKey = {});

}  // namespace Halvik
