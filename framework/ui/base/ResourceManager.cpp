/*
 * Routes the copying and destruction of objects through one replaceable manager. The static
 * functions ask GetInstance on every call, so a manager registered later takes effect from the
 * next call. The default manager makes its copies inside Observed, which raises one event before
 * the copy and one after it.
 */
#include "framework/ui/base/ResourceManager.h"

#include "engine/base/FunctionRef.h"
#include "framework/core/FindService.h"

namespace Halvik {

namespace {

class ResourceManagerInstance : public IResourceManager {
 public:
  IWeakObservable<const std::string>& BeforeInstantiate() override { return _before; }
  IWeakObservable<const std::string>& AfterInstantiate() override { return _after; }

  SceneObject& Instantiate(const SceneObject& source, SceneObject* parent, bool worldPositionStays) override {
    return Observed(source, [&] {
      if (!worldPositionStays) return &source.Clone(parent);
      // The copy stays inactive until it has the source's world transform, so its components do
      // not awake in the wrong place.
      SceneObject& copy = source.CloneInactive(parent);
      copy.Rect().SetWorldTransform(source.Rect().ToWorld());
      copy.SetActive(source.IsActive());
      return &copy;
    });
  }
  SceneObject& InstantiateInactive(const SceneObject& source, SceneObject* parent) override {
    return Observed(source, [&] { return &source.CloneInactive(parent); });
  }
  void Destroy(SceneObject& object) override { object.Destroy(); }

 private:
  SceneObject& Observed(const SceneObject& source, FunctionRef<SceneObject*()> makeCopy) {
    // Copied, so that both events carry the same name even if a handler renames the source.
    const std::string name = source.Name();
    _before.Raise(name);
    SceneObject& copy = *makeCopy();
    _after.Raise(name);
    return copy;
  }

  WeakEvent<const std::string> _before;
  WeakEvent<const std::string> _after;
};

}  // namespace

IResourceManager& ResourceManager::GetInstance() {
  if (auto* registered = FindService<IResourceManager>()) return *registered;
  // Until the services exist, a separate static instance is used. Its subscribers are not carried
  // over to the one registered later.
  if (!Services::Initialized()) {
    static ResourceManagerInstance withoutServices;
    return withoutServices;
  }
  auto made = std::make_shared<ResourceManagerInstance>();
  Services::Core()->AddService<IResourceManager>(made);
  return *made;
}

SceneObject& ResourceManager::Instantiate(const SceneObject& source, SceneObject* parent, bool worldPositionStays) {
  return GetInstance().Instantiate(source, parent, worldPositionStays);
}
SceneObject& ResourceManager::InstantiateInactive(const SceneObject& source, SceneObject* parent) {
  return GetInstance().InstantiateInactive(source, parent);
}

}  // namespace Halvik
