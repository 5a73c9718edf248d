/*
 * Answers typed queries on loaded objects and closes their bundle. Get in the base class passes a
 * type test to Find, and each override here returns a held object that passes it, or null.
 */
#include "framework/assets/handles/AssetResource.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"

namespace Halvik {

const std::shared_ptr<IAssetResource>& EmptyResource::Instance() {
  static const std::shared_ptr<IAssetResource> instance = std::make_shared<EmptyResource>();
  return instance;
}

void AssetResource::Release() {
  // The member is cleared before Unload runs, so a repeated or nested Release finds null.
  if (const auto bundle = std::exchange(_bundle, nullptr)) bundle->Unload(false);
}

AssetObject AssetResourceObject::Find(Filter isMatch) const {
  return Resource && isMatch(*Resource) ? Resource : nullptr;
}

AssetResourceSceneObject::AssetResourceSceneObject(std::shared_ptr<SceneObject> resource,
                                                   std::shared_ptr<AssetBundleWrapper> bundle)
    : AssetResourceObject(std::move(resource), std::move(bundle)) {}

AssetObject AssetResourceSprite::Find(Filter isMatch) const {
  // The sprite is tested first, so Get<Object> yields it even if an origin is held.
  if (Resource && isMatch(*Resource)) return Resource;
  return _origin && isMatch(*_origin) ? _origin : nullptr;
}

}  // namespace Halvik
