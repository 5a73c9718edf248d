#include "framework/ui/base/ResourceManager.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"

namespace Halvik {

namespace {

class ResourceManagerInstance : public IResourceManager {
 public:
  IWeakObservable<const std::string>& BeforeInstantiate() override { return _before; }
  IWeakObservable<const std::string>& AfterInstantiate() override { return _after; }

  SceneObject& Instantiate(const SceneObject& source, SceneObject* parent, bool isActive) override {
    const std::string name = source.Name();
    _before.Raise(name);
    SceneObject& copy = isActive ? source.Clone(parent) : source.CloneInactive(parent);
    _after.Raise(name);
    return copy;
  }
  void Destroy(SceneObject& object) override { object.Destroy(); }

 private:
  WeakEvent<const std::string> _before;
  WeakEvent<const std::string> _after;
};

}  // namespace

IResourceManager& ResourceManager::GetInstance() {
  if (auto* registered = FindService<IResourceManager>()) return *registered;
  if (!Services::Initialized()) {
    static ResourceManagerInstance withoutServices;
    return withoutServices;
  }
  auto made = std::make_shared<ResourceManagerInstance>();
  Services::Core()->AddService<IResourceManager>(made);
  return *made;
}

SceneObject& ResourceManager::Instantiate(const SceneObject& source, SceneObject* parent) {
  return GetInstance().Instantiate(source, parent, true);
}
SceneObject& ResourceManager::InstantiateInactive(const SceneObject& source, SceneObject* parent) {
  return GetInstance().Instantiate(source, parent, false);
}

}  // namespace Halvik
