#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Returns the call stack, one frame per line, innermost first, omitting the first `skip` frames.
std::string CallStack(int skip = 1);

}  // namespace Halvik
