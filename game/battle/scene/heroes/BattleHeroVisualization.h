#pragma once

#include <functional>

#include "game/shell/binding/Property.h"

namespace Zemlo {

// The body of a hero view.
class BattleHeroVisualization : public Collectable {
 public:
  SceneObject* AttackSpot() const { return _attackSpot.Get(); }
  // Where the hero's label stands.
  SceneObject* FollowData() const { return _followData.Get(); }

  virtual bool IsLoading() const { return false; }
  // Runs the action as soon as the hero is loaded.
  void AfterLoading(std::function<void()> action);

 private:
  friend struct BattleHeroVisualizationType;

  Sequence WaitForLoading(std::function<void()> action);

  Ref<SceneObject> _attackSpot;
  Ref<SceneObject> _followData;
};

}  // namespace Zemlo
