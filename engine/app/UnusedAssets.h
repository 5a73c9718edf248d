#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {

// Frees the atlases, settings and bundle prototypes that only the engine's caches still hold. Main thread only.
void UnloadUnusedAssets();

}  // namespace Engine
