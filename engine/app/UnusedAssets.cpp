#include "engine/app/UnusedAssets.h"

#include "engine/app/Resources.h"
#include "engine/bundle/BundleContent.h"
#include "engine/ui/Sprites.h"

namespace Engine {

void UnloadUnusedAssets() {
  BundleContent::UnloadUnused();
  Resources::UnloadUnused();  // before the atlases, because settings hold sprites
  Sprites::UnloadUnused();
}

}  // namespace Engine
