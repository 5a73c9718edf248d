/*
 * Registers TouchArea as a Graphic with no fields of its own.
 */
#include "engine/controls/TouchArea.h"

#include "engine/base/Type.h"

namespace Engine {

TYPE(TouchArea, Graphic) {}

}  // namespace Engine
