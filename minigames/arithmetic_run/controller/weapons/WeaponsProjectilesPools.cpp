/*
 * Lends views from prefab pools and counts who still needs each pool. _registered leads from a
 * template to its pool, while _instances leads from a lent view to the pool it came from, so a
 * view finds its way back even after its template is unregistered. Setup must come first: without
 * pools RegisterTemplate does nothing, and GetInstance then returns null.
 */
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesPools.h"

namespace Zemlo::ArithmeticRun {

void WeaponsProjectilesPools::Setup(PrefabsPools* prefabsPools, SceneObject* poolsParent) {
  _prefabsPools = prefabsPools;
  _poolsParent = poolsParent;
}

void WeaponsProjectilesPools::RegisterTemplate(SceneObject* original, std::uint32_t warmUp) {
  if (original == nullptr || !_prefabsPools) return;
  // A known template is only counted, and warmUp is ignored. After two registrations the count is
  // 2, so the first UnregisterTemplate leaves 1 and the pool stays.
  if (const auto known = _registered.find(original->InstanceId()); known != _registered.end()) {
    ++known->second.AmountRegistered;
    return;
  }
  const PoolPtr pool = _prefabsPools->GetOrInstantiatePool(original, _poolsParent.Get(), original->Name());
  if (pool == nullptr) return;
  pool->WarmUp(warmUp);
  _registered[original->InstanceId()] = {pool};
}

void WeaponsProjectilesPools::UnregisterTemplate(const SceneObject* original) {
  const auto known = original == nullptr ? _registered.end() : _registered.find(original->InstanceId());
  // The count goes down only if the template was found.
  if (known == _registered.end() || --known->second.AmountRegistered > 0) return;
  // The copy keeps the pool alive after its entry is erased. The entry must go first, because
  // DestroyIfUnused looks for it.
  const PoolPtr pool = known->second.Pool;
  _registered.erase(known);
  DestroyIfUnused(pool);
}

SceneObject* WeaponsProjectilesPools::GetInstance(const SceneObject* original, SceneObject* parent) {
  const auto known = original == nullptr ? _registered.end() : _registered.find(original->InstanceId());
  SceneObject* object = known == _registered.end() ? nullptr : known->second.Pool->GetOrCreate(parent);
  if (object == nullptr) return nullptr;
  object->SetActive(false);
  _instances[object->InstanceId()] = known->second.Pool;
  return object;
}

void WeaponsProjectilesPools::Return(SceneObject& object) {
  const auto instance = _instances.find(object.InstanceId());
  // A view that is returned twice is no longer listed the second time and is ignored.
  if (instance == _instances.end()) return;
  const PoolPtr pool = instance->second;
  _instances.erase(instance);
  if (!object.IsDestroyed()) pool->Return(&object);
  DestroyIfUnused(pool);
}

void WeaponsProjectilesPools::DestroyIfUnused(const PoolPtr& pool) const {
  // Relies on the pool's ID being the key of its template in _registered. Whichever comes last,
  // the final unregistration or the final returned view, destroys the pool.
  if (!_registered.contains(pool->ID()) && pool->GetDispatchedObjects().empty()) pool->DestroyPool();
}

void WeaponsProjectilesPools::ClearPools() {
  _instances.clear();
  // The map is emptied before the first pool is destroyed.
  for (const auto& [id, wrapper] : std::exchange(_registered, {})) wrapper.Pool->DestroyPool();
}

}  // namespace Zemlo::ArithmeticRun
