#pragma once

#include <vector>

#include "engine/math/Vector3.h"
#include "engine/scene/Event.h"
#include "framework/core/ICustomService.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Engine {
class ParticleEffect;
class SpaceView;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

class ArmyUnit;
class PlayAnimationBase;

class IUnitDeadEffectsView : public ICustomService {
 public:
  virtual void OnPlayerUnitDead(Vector3 position, const ArmyUnit& unitTemplate) = 0;
  virtual void OnEnemyUnitDead(Vector3 position, const ArmyUnit& unitTemplate) = 0;
};

// Something that is seen where a unit falls.
class UnitDeadEffectView : public Component {
 public:
  virtual void SpawnEffect(Vector3 position, bool isPlayer, const ArmyUnit& unitTemplate) = 0;
};

class UnitDeadEffectsView : public Component, public IUnitDeadEffectsView {
 public:
  void OnPlayerUnitDead(Vector3 position, const ArmyUnit& unitTemplate) override;
  void OnEnemyUnitDead(Vector3 position, const ArmyUnit& unitTemplate) override;

  Event<> UnitDied;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct UnitDeadEffectsViewType;
  void SpawnEffects(Vector3 position, bool isPlayer, const ArmyUnit& unitTemplate);

  std::vector<Ref<UnitDeadEffectView>> _effects;
};

// Emits a few particles of each effect below it. They are drawn over the space, where the unit was seen.
class UnitDeadBloodEffects : public UnitDeadEffectView {
 public:
  void SpawnEffect(Vector3 position, bool isPlayer, const ArmyUnit& unitTemplate) override;

 private:
  friend struct UnitDeadBloodEffectsType;

  std::int32_t _emitCount = 5;
  Ref<SpaceView> _view;
  std::vector<Ref<ParticleEffect>> _particles;
};

// Lets a copy of the unit fall.
class UnitDeadAnimatorEffect : public UnitDeadEffectView {
 public:
  void SpawnEffect(Vector3 position, bool isPlayer, const ArmyUnit& unitTemplate) override;

 protected:
  void OnDisable() override;

 private:
  friend struct UnitDeadAnimatorEffectType;

  Ref<SceneObject> _container;
  std::vector<Ref<SceneObject>> _fallen;
};

// Plays on the copy of a unit that falls.
class ArmyUnitOnDeadAnimation : public Component {
 public:
  Promise<> PlayAnimation();

 private:
  friend struct ArmyUnitOnDeadAnimationType;

  Ref<PlayAnimationBase> _playAnimation;
  MultiSwitchProperty<bool> _onDead;
};

}  // namespace Zemlo::ArithmeticRun
