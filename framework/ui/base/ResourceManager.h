#pragma once

#include <concepts>
#include <string>

#include "engine/scene/SceneObject.h"
#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

// Instantiates and destroys view templates. A custom implementation may be registered as a service.
class IResourceManager : public ICustomService {
 public:
  // Both events receive the source object's name.
  virtual IWeakObservable<const std::string>& BeforeInstantiate() = 0;
  virtual IWeakObservable<const std::string>& AfterInstantiate() = 0;

  // With `worldPositionStays` the copy keeps the source's world position, otherwise its local position.
  virtual SceneObject& Instantiate(const SceneObject& source, SceneObject* parent, bool worldPositionStays) = 0;
  // Creates an inactive copy, so that it can be set up before its components awake.
  virtual SceneObject& InstantiateInactive(const SceneObject& source, SceneObject* parent) = 0;
  virtual void Destroy(SceneObject& object) = 0;
};

// Static access to the current resource manager.
struct ResourceManager {
  static IResourceManager& GetInstance();

  static SceneObject& Instantiate(const SceneObject& source, SceneObject* parent, bool worldPositionStays = false);
  // The whole object is copied.
  template <std::derived_from<Component> T>
  static T& Instantiate(const T& source, SceneObject* parent, bool worldPositionStays = false) {
    return *Instantiate(source.Host(), parent, worldPositionStays).template GetComponent<T>();
  }
  static SceneObject& InstantiateInactive(const SceneObject& source, SceneObject* parent);
  static void Destroy(SceneObject& object) { GetInstance().Destroy(object); }
};

}  // namespace Halvik
