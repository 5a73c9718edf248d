/*
 * Registers the background loader types, and makes each template instance a child of the loader's
 * host with an added BackgroundInstance.
 */
#include "game/shell/widgets/BackgroundLoader.h"

namespace Zemlo {

TYPE(BackgroundInstance, Component) {}
TYPE(BackgroundBundleLoader, ObjectLoader) {}
TYPE(BackgroundLoader, MultiObjectLoaderBase) {}

Ref<BackgroundInstance> BackgroundBundleLoader::InstantiateInstance(SceneObject* asset) {
  return &ResourceManager::Instantiate(*asset, &Host()).AddComponent<BackgroundInstance>();
}

}  // namespace Zemlo
