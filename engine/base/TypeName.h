#pragma once

#include <string_view>
#include <typeinfo>

#include "engine/base/Namespaces.h"

namespace Engine {

// Readable names of C++ types, as log lines and template errors show them. The texts live as long as the process.
std::string_view FullTypeName(const std::type_info& type);   // "Zemlo.Model.Player"
std::string_view ShortTypeName(const std::type_info& type);  // "Player", "Map<Int64, Guild>"

template <class T>
std::string_view ShortTypeName() {
  static const std::string_view name = ShortTypeName(typeid(T));
  return name;
}

}  // namespace Engine
