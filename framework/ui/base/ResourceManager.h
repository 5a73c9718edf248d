#pragma once

#include <string>

#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

// Makes and destroys copies of view templates. Another one may be registered in its place.
class IResourceManager : public ICustomService {
 public:
  // With the name of the original.
  virtual IWeakObservable<const std::string>& BeforeInstantiate() = 0;
  virtual IWeakObservable<const std::string>& AfterInstantiate() = 0;

  virtual SceneObject& Instantiate(const SceneObject& source, SceneObject* parent, bool isActive) = 0;
  virtual void Destroy(SceneObject& object) = 0;
};

// The one that is in use.
struct ResourceManager {
  static IResourceManager& GetInstance();

  static SceneObject& Instantiate(const SceneObject& source, SceneObject* parent);
  // Switched off, to be set up before its components wake.
  static SceneObject& InstantiateInactive(const SceneObject& source, SceneObject* parent);
  static void Destroy(SceneObject& object) { GetInstance().Destroy(object); }
};

}  // namespace Halvik
