/*
 * Ties the guard to its base Component in the engine's type description.
 */
#include "framework/assets/handles/AssetDestroyGuard.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(AssetDestroyGuard, Component) {}

}  // namespace Halvik
