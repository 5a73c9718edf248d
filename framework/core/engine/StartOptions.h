#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// What the command line says to modules that main() does not know: --server HOST:PORT is Get("server").
class StartOptions {
 public:
  static void Set(std::string name, std::string value);
  // Empty when it was not given.
  static const std::string& Get(std::string_view name);
};

}  // namespace Halvik
