#pragma once

#include <memory>
#include <vector>

#include "engine/base/Object.h"

namespace Engine {
class SceneObject;
class Sprite;
}  // namespace Engine

namespace Halvik {

class AssetBundleWrapper;

// A loaded object: a Sprite, Texture or SpriteAtlas, a data asset (any other subclass of Object), or a view template.
// A template is an inactive prototype SceneObject whose pointer has a deleter that destroys it.
using AssetObject = std::shared_ptr<Object>;
using AssetObjects = std::vector<AssetObject>;

// What a file loader or a cache hands to a handle.
class IAssetResource {
 public:
  virtual ~IAssetResource() = default;

  // Returns the open bundle that the objects came from, or null.
  virtual std::shared_ptr<AssetBundleWrapper> AssetBundle() const { return nullptr; }

  // Returns the single held object, or null if it is not a T or the resource holds an array.
  template <class T = Object>
  std::shared_ptr<T> Get() const {
    const auto isMatch = [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; };
    return std::dynamic_pointer_cast<T>(Find(isMatch));
  }
  // Returns the held array; empty for a single object.
  virtual AssetObjects GetArray() const { return {}; }

  // Closes the bundle, if any. The loaded objects stay usable. A second call does nothing.
  virtual void Release() {}

 protected:
  using Filter = bool (*)(const Object&);
  virtual AssetObject Find(Filter /*isMatch*/) const { return nullptr; }
};

// Marks a request that produced nothing.
class EmptyResource final : public IAssetResource {
 public:
  static const std::shared_ptr<IAssetResource>& Instance();
};

// Base class of the resources that keep a bundle open. Main thread only.
class AssetResource : public IAssetResource {
 public:
  std::shared_ptr<AssetBundleWrapper> AssetBundle() const override { return _bundle; }
  void Release() override;

 protected:
  explicit AssetResource(std::shared_ptr<AssetBundleWrapper> bundle) : _bundle(std::move(bundle)) {}

 private:
  std::shared_ptr<AssetBundleWrapper> _bundle;
};

// One object of any kind. `bundle` may be null.
class AssetResourceObject : public AssetResource {
 public:
  AssetResourceObject(AssetObject resource, std::shared_ptr<AssetBundleWrapper> bundle)
      : AssetResource(std::move(bundle)), Resource(std::move(resource)) {}

  const AssetObject Resource;

 protected:
  AssetObject Find(Filter isMatch) const override;
};

// One view template.
class AssetResourceSceneObject final : public AssetResourceObject {
 public:
  AssetResourceSceneObject(std::shared_ptr<SceneObject> resource, std::shared_ptr<AssetBundleWrapper> bundle);
};

// Several objects of one bundle.
class AssetResourceObjects final : public AssetResource {
 public:
  AssetResourceObjects(AssetObjects resource, std::shared_ptr<AssetBundleWrapper> bundle)
      : AssetResource(std::move(bundle)), Resource(std::move(resource)) {}

  AssetObjects GetArray() const override { return Resource; }

  const AssetObjects Resource;
};

// A sprite from a PNG file or a memory cache.
class AssetResourceSprite final : public IAssetResource {
 public:
  // `origin` is the cached texture or atlas that the sprite stands for. Get returns it when asked for its kind.
  explicit AssetResourceSprite(std::shared_ptr<Sprite> resource, AssetObject origin = nullptr)
      : Resource(std::move(resource)), _origin(std::move(origin)) {}

  const std::shared_ptr<Sprite> Resource;

 protected:
  AssetObject Find(Filter isMatch) const override;

 private:
  const AssetObject _origin;
};

}  // namespace Halvik
