#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/core/ICustomService.h"
#include "framework/core/util/ObjectsPool.h"

namespace Halvik {

// A pool of reusable instances of one template. Reused instances are handed out inactive.
class IPrefabPool {
 public:
  virtual ~IPrefabPool() = default;

  virtual std::int32_t ID() const = 0;  // the template's instance id
  virtual const std::string& Name() const = 0;

  virtual SceneObject* GetOrCreate(SceneObject* parent) = 0;
  virtual void Return(SceneObject* object) = 0;
  virtual void ReturnAll() = 0;
  virtual std::vector<Ref<SceneObject>> GetDispatchedObjects() const = 0;

  // Preallocates instances until there are `amount` in total.
  virtual void WarmUp(std::uint32_t amount) = 0;
  virtual void DestroyFreeInstancesToValue(std::uint32_t value) = 0;
  // Destroys the pool and all its instances, including those in use. A later request creates a new pool.
  virtual void DestroyPool() = 0;
  virtual void SetOnDestroyPoolAction(std::function<void()> action) = 0;
};

// Keeps one shared pool per template.
class PrefabsPools : public ICustomService, public Tracked {
 public:
  explicit PrefabsPools(const std::shared_ptr<ILogger>& logger = nullptr);

  // Returns null if `prefab` is null. The parent and name apply only when the pool is created.
  std::shared_ptr<IPrefabPool> GetOrInstantiatePool(SceneObject* prefab, SceneObject* poolParent, std::string name);
  void DestroyPool(std::int32_t id) { _pools.erase(id); }

 private:
  std::map<std::int32_t, std::shared_ptr<IPrefabPool>> _pools;
  std::shared_ptr<ILogger> _logger;
};

}  // namespace Halvik
