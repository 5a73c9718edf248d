/*
 * Declares the view of a crowd and of one character in it. The crowd supplies the prefab and
 * reports its lifetime to the controller, while each character keeps its own data, its collider
 * and optional health displays. Setup must run on a character before its events count, since the
 * handlers return early without a crowd or data.
 */
#pragma once

#include "framework/ui/progress/ProgressBarBase.h"
#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

namespace Engine {
class Collider;
}
namespace Zemlo {
class AnimatedCounter;
}

namespace Zemlo::ArithmeticRun {

class CrowdCharacterBehaviour;
class PlayAnimationBase;

class CrowdBehaviour : public ObstacleBehaviour<ICrowdData> {
 public:
  const CrowdCharacterBehaviour* CrowdCharacterPrefab() const { return _crowdCharacterPrefab.Get(); }

 protected:
  void SetupInternal(std::shared_ptr<ICrowdData> data) override;
  void OnDestroy() override;

 private:
  friend struct CrowdBehaviourType;
  Ref<CrowdCharacterBehaviour> _crowdCharacterPrefab;
};

// One enemy of a crowd.
class CrowdCharacterBehaviour : public Component {
 public:
  void Setup(CrowdBehaviour& crowd, std::shared_ptr<ICrowdCharacterData> data);

  void OnWeaponProjectileHit(const Ref<Engine::Collider>& collider);
  void OnPlayerCollision();
  void OnCharacterBehindPlayer();
  Promise<> PlayDeathAnimation();

  const std::shared_ptr<ICrowdCharacterData>& CrowdCharacterData() const { return _data; }
  // Engine::Collider is written out because this method hides the plain type name inside the
  // class.
  Engine::Collider* Collider() const { return _collider.Get(); }

 private:
  friend struct CrowdCharacterBehaviourType;

  void UpdateHealth();

  Ref<PlayAnimationBase> _deathAnimation;
  Ref<Engine::Collider> _collider;
  bool _hideHealthBarWhenFull = false;
  bool _hideHealthBarOnDeathAnimation = false;
  Ref<AnimatedCounter> _healthCounter;
  Ref<ProgressBarBase> _healthBar;

  std::shared_ptr<ICrowdCharacterData> _data;
  // Health at the time of Setup, the full mark for the bar. It doesn't follow later changes.
  std::int32_t _initialHealth = 1;
  Ref<CrowdBehaviour> _crowd;
};

}  // namespace Zemlo::ArithmeticRun
