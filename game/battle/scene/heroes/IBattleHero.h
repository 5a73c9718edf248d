#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/math/Vector2.h"

namespace Engine {
class SceneObject;
}

namespace Zemlo {

// An instruction to the views that play an attack.
struct PerformAttackData {
  virtual ~PerformAttackData() = default;
};

// The attacker runs to a place, and back after a while.
struct MoveData : PerformAttackData {
  explicit MoveData(Vector2 targetPosition) : TargetPosition(targetPosition) {}

  Vector2 TargetPosition;                    // world
  float MoveBackToInitialPositionDelay = 0;  // seconds, in addition to the time that an attack takes
  bool MoveBackInstant = false;
  std::function<void()> OnMovingBackCallback;
};

struct PerformAttackConfig {
  std::int64_t AttackerId = 0;
  std::vector<std::shared_ptr<const PerformAttackData>> Data;
  std::function<void()> OnFinish;  // called at the blow
};

struct GetHitConfig {
  std::int64_t TargetId = 0;
};

// Anything that attacks or is hit in a battle scene.
class IBattleHero {
 public:
  virtual std::int64_t FighterId() const = 0;   // 0 if it shows no fighter
  virtual SceneObject* AttackSpot() const = 0;  // where an attacker aims; may be null
  virtual void PerformAttack(std::shared_ptr<const PerformAttackConfig> config) = 0;
  virtual void GetHit(std::shared_ptr<const GetHitConfig> config) = 0;

 protected:
  ~IBattleHero() = default;
};

}  // namespace Zemlo
