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

// Copies of one template that are used again. They are handed out as they were returned, that is switched off.
class IPrefabPool {
 public:
  virtual ~IPrefabPool() = default;

  virtual std::int32_t ID() const = 0;  // of the template
  virtual const std::string& Name() const = 0;

  virtual SceneObject* GetOrCreate(SceneObject* parent) = 0;
  virtual void Return(SceneObject* object) = 0;
  virtual void ReturnAll() = 0;
  virtual std::vector<Ref<SceneObject>> GetDispatchedObjects() const = 0;

  // Makes copies ahead until there are so many in all.
  virtual void WarmUp(std::uint32_t amount) = 0;
  virtual void DestroyFreeInstancesToValue(std::uint32_t value) = 0;
  // With all copies, also those in use. The pool is gone afterwards; asking for it anew makes another one.
  virtual void DestroyPool() = 0;
  virtual void SetOnDestroyPoolAction(std::function<void()> action) = 0;
};

// One pool for each template, whoever asks first.
class PrefabsPools : public ICustomService, public Tracked {
 public:
  explicit PrefabsPools(const std::shared_ptr<ILogger>& logger = nullptr);

  // None without a template. Parent and name count for whoever asks first.
  std::shared_ptr<IPrefabPool> GetOrInstantiatePool(SceneObject* prefab, SceneObject* poolParent, std::string name);
  void DestroyPool(std::int32_t id) { _pools.erase(id); }

 private:
  std::map<std::int32_t, std::shared_ptr<IPrefabPool>> _pools;
  std::shared_ptr<ILogger> _logger;
};

}  // namespace Halvik
