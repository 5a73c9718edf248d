#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

// Returns a starting template for a component class that passes the template check: an object for each required
// reference, whatever those need in turn, a button for each handler, and a comment that lists what else can be set.
// Throws if there is no such class.
//
// A class table may provide the outline with Skeleton(). In it, <Self> stands for the component, <Objects/> for the
// generated objects, and an empty `panel` attribute marks a panel.
std::string NewTemplate(std::string_view className);

}  // namespace Engine
