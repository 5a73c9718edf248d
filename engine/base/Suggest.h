#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// Returns a hint such as " (sprite?)" if one of the names is similar, otherwise an empty string.
std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& names);

}  // namespace Engine
