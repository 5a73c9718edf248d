#pragma once

#include <string_view>
#include <typeinfo>

#include "engine/base/Namespaces.h"

namespace Engine {

// Readable C++ type names for logs and template errors. The strings are valid for the lifetime of the process.
std::string_view FullTypeName(const std::type_info& type);   // "Zemlo.Model.Player"
std::string_view ShortTypeName(const std::type_info& type);  // "Player", "Map<Int64, Guild>"

template <class T>
std::string_view ShortTypeName() {
  static const std::string_view name = ShortTypeName(typeid(T));
  return name;
}

}  // namespace Engine
