#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// A first template for a component class, to go on from: an object for each reference of its table, a button for each
// handler, and the names of what else can be set. Throws when there is no such class.
std::string NewTemplate(std::string_view className);

}  // namespace Engine
