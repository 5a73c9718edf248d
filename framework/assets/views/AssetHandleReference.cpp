#include "framework/assets/views/AssetHandleReference.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(AssetHandleReference, Component) {}

AssetHandleReference& AssetHandleReference::GetOrCreate(SceneObject& object) {
  auto* existing = object.GetComponent<AssetHandleReference>();
  return existing != nullptr ? *existing : object.AddComponent<AssetHandleReference>();
}

}  // namespace Halvik
