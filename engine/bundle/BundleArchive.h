#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

using BundleEntries = std::map<std::string, std::string, std::less<>>;  // content by path

// Unpacks a ZIP archive in memory. A path is a file name, optionally in one folder, made of letters, digits and "_-.".
// Throws std::runtime_error on any other path, a repeated path, damaged data, or too many or too large entries.
BundleEntries UnpackBundle(std::string_view archive);

}  // namespace Engine
