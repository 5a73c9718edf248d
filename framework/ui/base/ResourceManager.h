#pragma once

#include <concepts>
#include <string>

#include "engine/scene/SceneObject.h"
#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik {

// Makes and destroys copies of view templates. Another one may be registered in its place.
class IResourceManager : public ICustomService {
 public:
  // With the name of the original.
  virtual IWeakObservable<const std::string>& BeforeInstantiate() = 0;
  virtual IWeakObservable<const std::string>& AfterInstantiate() = 0;

  // With `worldPositionStays` the copy lies where the original does, else at the same place within its new parent.
  virtual SceneObject& Instantiate(const SceneObject& source, SceneObject* parent, bool worldPositionStays) = 0;
  // Switched off, to be set up before its components wake.
  virtual SceneObject& InstantiateInactive(const SceneObject& source, SceneObject* parent) = 0;
  virtual void Destroy(SceneObject& object) = 0;
};

// The one that is in use.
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
