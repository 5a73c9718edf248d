/*
 * Reuses instances of prefabs, with one pool for each prefab, found by the prefab's instance id. A
 * PrefabPool supplies the callbacks that create, check, reset and destroy instances, while
 * ObjectsPool tracks which are free and which are handed out. Returned instances are deactivated
 * and go back under the pool's parent. Destroying a pool clears it, runs the owner's action and
 * then removes it from the registry.
 */
#include "framework/ui/base/PrefabsPools.h"

#include "framework/core/Services.h"
#include "framework/ui/base/ResourceManager.h"

namespace Halvik {

namespace {

class PrefabPool : public IPrefabPool {
 public:
  PrefabPool(SceneObject& prefab, SceneObject* poolParent, std::shared_ptr<ILogger> logger, PrefabsPools& registry,
             std::string name)
      : _id(prefab.InstanceId()),
        _name(std::move(name)),
        _template(&prefab),
        _poolParent(poolParent),
        _logger(std::move(logger)),
        _registry(&registry),
        _pool(_logger, {.Create = [this] { return Create(); },
                        .Destroy = [](const Ref<SceneObject>& object) { ResourceManager::Destroy(*object); },
                        .Validate = [](const Ref<SceneObject>& object) { return !object->IsDestroyed(); },
                        .BeforeReturn = [this](const Ref<SceneObject>& object) { ResetInstance(*object); }}) {
    _logger->Info(Format("initializing prefab pool, id {0}", _id));
  }

  std::int32_t ID() const override { return _id; }
  const std::string& Name() const override { return _name; }

  SceneObject* GetOrCreate(SceneObject* parent) override {
    const Ref<SceneObject> object = _pool.GetOrCreate();
    if (!object) {
      _logger->Warning(Format("Can't get or create instance from pool id: {0} because returned instance is null", _id));
      return nullptr;
    }
    // With no parent given, the object stays where it is.
    if (parent != nullptr && object->Parent() != parent) object->SetParentInPlace(parent);
    return object.Get();
  }
  void Return(SceneObject* object) override {
    if (object != nullptr) _pool.Return(object);
  }
  void ReturnAll() override { _pool.ReturnAll(); }
  std::vector<Ref<SceneObject>> GetDispatchedObjects() const override { return _pool.GetDispatchedObjects(); }

  void WarmUp(std::uint32_t amount) override {
    if (amount == 0) return;
    const std::size_t free = _pool.FreeItemsCount();
    const std::size_t dispatched = _pool.DispatchedItemsCount();
    // The amount is a target for the whole pool, including objects in use. With 3 free and 2
    // dispatched, an amount of 5 creates nothing and 8 creates 3. This check also keeps the
    // subtraction below from wrapping around.
    if (free + dispatched >= amount) {
      _logger->Info(Format("skipping warm up amount {0}, objects already created, free={1} dispatched={2}", amount,
                           free, dispatched),
                    _template.Get());
      return;
    }
    // Create reads this flag, so objects made in advance start inactive. It is reset right
    // afterwards, because those made on demand by GetOrCreate must be active.
    _deactivateOnInstantiate = true;
    const std::uint32_t made = _pool.WarmUp(amount - static_cast<std::uint32_t>(free + dispatched));
    _deactivateOnInstantiate = false;
    _logger->Info(Format("warm up pool, amount: {0} (current:{1})", made, free + dispatched));
  }
  void DestroyFreeInstancesToValue(std::uint32_t value) override { _pool.TrimFreeInstancesToValue(value); }

  void DestroyPool() override {
    _pool.ClearAll();
    // The action is taken out before it is called, so it runs at most once even if it destroys the
    // pool again.
    if (const auto action = std::exchange(_onDestroyAction, nullptr)) action();
    _logger->Info(Format("destroying pool id: {0}", _id));
    // Unregister only once, since the id may later belong to another pool. This call may destroy the pool.
    if (const Ref<PrefabsPools> registry = std::exchange(_registry, nullptr)) registry->DestroyPool(_id);
  }
  void SetOnDestroyPoolAction(std::function<void()> action) override { _onDestroyAction = std::move(action); }

 private:
  Ref<SceneObject> Create() {
    if (!_template) return nullptr;
    return _deactivateOnInstantiate ? &ResourceManager::InstantiateInactive(*_template, _poolParent.Get())
                                    : &ResourceManager::Instantiate(*_template, _poolParent.Get());
  }
  void ResetInstance(SceneObject& object) {
    // Deactivated before the move, so that the object is never active under the pool's parent on
    // its way back.
    object.SetActive(false);
    if (object.Parent() != _poolParent.Get()) object.SetParentInPlace(_poolParent.Get());
  }

  const std::int32_t _id;
  const std::string _name;
  const Ref<SceneObject> _template;
  const Ref<SceneObject> _poolParent;
  const std::shared_ptr<ILogger> _logger;
  Ref<PrefabsPools> _registry;
  std::function<void()> _onDestroyAction;
  bool _deactivateOnInstantiate = false;
  // Declared last because its callbacks use the members above: it is built after them and
  // destroyed before them.
  ObjectsPool<Ref<SceneObject>> _pool;
};

}  // namespace

// Without a logger of its own, the registry writes to the common log.
PrefabsPools::PrefabsPools(const std::shared_ptr<ILogger>& logger)
    : _logger((logger ? logger : Services::Log())->GetWrapper("PREFABS_POOLS")) {}

std::shared_ptr<IPrefabPool> PrefabsPools::GetOrInstantiatePool(SceneObject* prefab, SceneObject* poolParent,
                                                                std::string name) {
  if (prefab == nullptr) return nullptr;
  // Creates an empty slot for a new prefab, and the reference lets the code below fill it. For a
  // known prefab the existing pool is returned, and the given parent and name are ignored.
  std::shared_ptr<IPrefabPool>& pool = _pools[prefab->InstanceId()];
  if (pool) {
    _logger->Info("prefabs pool already initialized");
  } else {
    pool = std::make_shared<PrefabPool>(*prefab, poolParent, _logger, *this, std::move(name));
  }
  return pool;
}

}  // namespace Halvik
