/*
 * Keeps the views of one obstacle type in step with the stretches of the lane. The level
 * controller calls it as a level spawner with a start and a length; it picks the obstacles of its
 * type in that stretch, creates their views and later destroys them. A map from view to instance
 * id links the two sides, so that controllers can get from a touched view back to its obstacle.
 */
#pragma once

#include <map>

#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/ObstaclesPositionController.h"

namespace Zemlo::ArithmeticRun {

// Creates the views of one kind of obstacle when the lane reaches them. TObstacle is its class, TObstacleData the
// interface that the view is set up with, and TBehaviour the view's component.
template <class TObstacle, class TObstacleData, class TBehaviour>
class ObstaclesSpawner : public ILevelSpawner, public IEventListener<RootUpdatedEventData>, public Tracked {
 public:
  ObstaclesSpawner(std::shared_ptr<IRoot> root, SceneObject* spawnRoot, ObstaclesPositionController* positions)
      : _root(std::move(root)), _spawnRoot(spawnRoot), _obstaclesPositionController(positions) {}

  // Call it for each level.
  void Init(LevelController& levelController) {
    Services::Core()->EventsHub->Subscribe<RootUpdatedEventData>(this);
    levelController.AddLevelSpawner(*this);
  }

  // Returns null for a view that is unknown or already removed.
  std::shared_ptr<TObstacle> GetData(const TBehaviour* view) const {
    const auto spawned = _spawned.find(view);
    if (spawned == _spawned.end()) return nullptr;
    // The map holds only the id, and the obstacle is looked up in the current root's level. The
    // result is also null if that id belongs to an obstacle of another type.
    return std::dynamic_pointer_cast<TObstacle>(_root->Data()->Level()->GetObstacle(spawned->second.InstanceId));
  }

  void SpawnElements(float startDistance, float length) override {
    const std::shared_ptr<ILevel> level = _root->Data()->Level();
    for (const auto& obstacle : level->Obstacles()) {
      const auto own = std::dynamic_pointer_cast<TObstacle>(obstacle);
      if (own == nullptr || HasView(*own)) continue;  // one that moves may arrive here before its stretch
      const float distance = own->LevelPosition().Y;
      // The end is excluded: a stretch from 10 with length 5 takes 10 and 14.9 but leaves 15 to
      // the stretch that starts there.
      if (distance >= startDistance && distance < startDistance + length) Spawn(own);
    }
  }

  void DespawnElements(float startDistance, float length) override {
    // Goes by where the obstacle is now, not where it was spawned, so one that moves leaves with
    // the stretch it has reached. A view whose obstacle is no longer found stays until DespawnAll.
    DespawnIf([&](const TBehaviour* view) {
      const std::shared_ptr<TObstacle> obstacle = GetData(view);
      if (obstacle == nullptr) return false;
      const float distance = obstacle->LevelPosition().Y;
      return distance >= startDistance && distance <= startDistance + length;
    });
  }

  void DespawnAll() override {
    DespawnIf([](const TBehaviour*) { return true; });
  }

  void OnEvent(RootUpdatedEventData& data) override {
    // Later lookups must use the new root, or they would search the level of the old one.
    if (data.Data != nullptr) _root = data.Data;
  }

 private:
  struct Spawned {
    std::int32_t InstanceId;
    Ref<TBehaviour> View;
  };

  bool HasView(const TObstacle& obstacle) const {
    return std::ranges::any_of(_spawned,
                               [&](const auto& entry) { return entry.second.InstanceId == obstacle.InstanceId(); });
  }
  void Spawn(const std::shared_ptr<TObstacle>& obstacle) {
    const IStaticObstacle* entry = _root->StaticData().Obstacles().GetConfig(obstacle->StaticId());
    SceneObject* original = entry == nullptr ? nullptr : entry->Asset()->Loaded();
    if (original == nullptr) return;
    // Created inactive, so that a template without the right component can be destroyed again
    // without ever having been active.
    SceneObject& object = ResourceManager::InstantiateInactive(*original, _spawnRoot.Get());
    auto* view = object.GetComponent<TBehaviour>();
    if (view == nullptr) {
      Services::Log()->Error("the template " + original->Name() + " does not show this kind of obstacle");
      ResourceManager::Destroy(object);
      return;
    }
    object.SetActive(true);
    // Registered before Setup, so that GetData already knows the view if Setup leads to a call of
    // it.
    _spawned[view] = {obstacle->InstanceId(), view};
    if (_obstaclesPositionController) _obstaclesPositionController->AddObstacle(obstacle->InstanceId());
    view->Setup(obstacle);
  }

  template <class F>
  void DespawnIf(F condition) {
    // Loops over a copy, because erasing the current entry would invalidate the iterator, and
    // destroying a view may lead to further changes of the map.
    const std::map<const TBehaviour*, Spawned> now = _spawned;
    for (const auto& [key, spawned] : now) {
      if (!condition(key)) continue;
      if (_obstaclesPositionController) _obstaclesPositionController->RemoveObstacle(spawned.InstanceId);
      // Erased before the view is destroyed, so that GetData returns null for it from then on.
      _spawned.erase(key);
      if (spawned.View) ResourceManager::Destroy(spawned.View->Host());
    }
  }

  std::shared_ptr<IRoot> _root;
  std::map<const TBehaviour*, Spawned> _spawned;
  const Ref<SceneObject> _spawnRoot;
  const Ref<ObstaclesPositionController> _obstaclesPositionController;
};

}  // namespace Zemlo::ArithmeticRun
