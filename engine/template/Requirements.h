#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

// Checks a component against the rules of its class table (see FieldRules and TypeBuilder::Requires) and returns one
// message per violation. `skipped` holds the addresses of fields whose errors have been reported already.
std::vector<std::string> FindUnmetRequirements(Component& component, const std::set<const void*>& skipped);

}  // namespace Engine
