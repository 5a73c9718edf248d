#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Gives modules access to command line options: --server HOST:PORT is Get("server").
class StartOptions {
 public:
  static void Set(std::string name, std::string value);
  // Returns an empty string if the option was not given.
  static const std::string& Get(std::string_view name);
};

}  // namespace Halvik
