#pragma once

#include <map>

#include "framework/ui/base/PrefabsPools.h"

namespace Zemlo::ArithmeticRun {

// Reuses the views of projectiles. A template must be registered while something may use it.
class WeaponsProjectilesPools {
 public:
  void Setup(PrefabsPools* prefabsPools, SceneObject* poolsParent);

  // Each registration needs its own UnregisterTemplate. The first one creates `warmUp` views in advance.
  void RegisterTemplate(SceneObject* original, std::uint32_t warmUp);
  void UnregisterTemplate(const SceneObject* original);

  // Returns an inactive view, or null if its template is not registered.
  SceneObject* GetInstance(const SceneObject* original, SceneObject* parent);
  // Takes a view back and clears the reference. Null and unknown views are ignored.
  template <class T>
  void ReturnInstance(Ref<T>& view) {
    if (view) Return(view->Host());
    view = nullptr;
  }
  void ClearPools();

 private:
  struct PoolWrapper {
    std::shared_ptr<IPrefabPool> Pool;
    int AmountRegistered = 1;
  };
  using PoolPtr = std::shared_ptr<IPrefabPool>;

  void Return(SceneObject& object);
  void DestroyIfUnused(const PoolPtr& pool) const;

  Ref<PrefabsPools> _prefabsPools;
  Ref<SceneObject> _poolsParent;
  std::map<std::int32_t, PoolWrapper> _registered;  // by instance id of the template
  std::map<std::int32_t, PoolPtr> _instances;       // by instance id of the view
};

}  // namespace Zemlo::ArithmeticRun
