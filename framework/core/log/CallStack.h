#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The functions that led to this call, one a line, innermost first, without the `skip` innermost ones.
std::string CallStack(int skip = 1);

}  // namespace Halvik
