#pragma once

#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

class Component;
class Type;

// Validates a field that names lazily loaded content, such as a style, controller or sound. Throws if the content is
// missing or invalid.
using ContentCheck = void (*)(Component& component, std::string_view name);

// Returns null if the field has no check.
ContentCheck FindContentCheck(const Type& type, std::string_view field);

}  // namespace Engine
