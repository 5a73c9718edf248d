#pragma once

#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

class Component;
class Type;

// Some fields name content that their component looks for only when it needs it: a style, a controller, a sound.
// Throws with what is missing or does not fit.
using ContentCheck = void (*)(Component& component, std::string_view name);

// None for all other fields.
ContentCheck FindContentCheck(const Type& type, std::string_view field);

}  // namespace Engine
