#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// Generates a starter template for a component class: an object per reference field, a button per handler and a comment
// listing the other settings. Throws if the class is unknown.
std::string NewTemplate(std::string_view className);

}  // namespace Engine
