/*
 * Shows what is seen where a unit dies. A death reported for either side goes through SpawnEffects
 * to the effects in _effects, and UnitDied is raised after them. One effect emits particles at the
 * point of the screen where the unit stood. Another activates a copy of the unit, plays the death
 * animation on it and destroys it when that animation ends. The component that receives the deaths
 * offers itself as a scene service while it is enabled.
 */
#include "minigames/arithmetic_run/view/army/UnitDeadEffects.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "engine/space/SpaceView.h"
#include "engine/ui/graphic/ParticleEffect.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/view/army/ArmyUnit.h"
#include "minigames/arithmetic_run/view/effects/PlayAnimation.h"

namespace Zemlo::ArithmeticRun {

TYPE(UnitDeadEffectView, Component) {}
TYPE(UnitDeadEffectsView, Component) {
  Field("_effects", &UnitDeadEffectsView::_effects);
  Event("onUnitDead", &UnitDeadEffectsView::UnitDied);
}
TYPE(UnitDeadBloodEffects, UnitDeadEffectView) {
  Field("_emitCount", &UnitDeadBloodEffects::_emitCount);
  Field("_view", &UnitDeadBloodEffects::_view);
}
TYPE(UnitDeadAnimatorEffect, UnitDeadEffectView) {
  Field("_container", &UnitDeadAnimatorEffect::_container);
}
TYPE(ArmyUnitOnDeadAnimation, Component) {
  Field("_playAnimation", &ArmyUnitOnDeadAnimation::_playAnimation).Optional();
  Field("_onDead", &ArmyUnitOnDeadAnimation::_onDead);
}

void UnitDeadEffectsView::OnEnable() {
  // The first one enabled becomes the service; a second one leaves it in place.
  if (FindService<IUnitDeadEffectsView>() == nullptr) Services::Core()->AddSceneService<IUnitDeadEffectsView>(this);
}
void UnitDeadEffectsView::OnDisable() {
  // Only the registered instance may remove the service, otherwise disabling a second one would
  // take it from the first.
  if (FindService<IUnitDeadEffectsView>() == this) Services::Core()->RemoveService<IUnitDeadEffectsView>(this);
}

void UnitDeadEffectsView::OnPlayerUnitDead(Vector3 position, const ArmyUnit& unitTemplate) {
  SpawnEffects(position, true, unitTemplate);
}
void UnitDeadEffectsView::OnEnemyUnitDead(Vector3 position, const ArmyUnit& unitTemplate) {
  SpawnEffects(position, false, unitTemplate);
}

void UnitDeadEffectsView::SpawnEffects(Vector3 position, bool isPlayer, const ArmyUnit& unitTemplate) {
  for (const Ref<UnitDeadEffectView>& effect : _effects) {
    if (effect) effect->SpawnEffect(position, isPlayer, unitTemplate);
  }
  UnitDied.Invoke();
}

void UnitDeadBloodEffects::SpawnEffect(Vector3 position, bool /*isPlayer*/, const ArmyUnit& /*unitTemplate*/) {
  // The particle effects are collected at the first death and reused afterwards, so children added
  // later are not picked up.
  if (_particles.empty()) {
    for (ParticleEffect* particles : Host().GetComponentsInChildren<ParticleEffect>()) {
      _particles.emplace_back(particles);
    }
  }
  // There is no value when the position can't be seen on the screen, and then nothing is emitted.
  const std::optional<Vector2> seenAt = _view->ToScreen(position);
  if (!seenAt) return;
  for (const Ref<ParticleEffect>& particles : _particles) {
    if (particles) particles->Emit(_emitCount, particles->Host().Rect().ToLocal(*seenAt));
  }
}

void UnitDeadAnimatorEffect::SpawnEffect(Vector3 position, bool /*isPlayer*/, const ArmyUnit& unitTemplate) {
  // The copy stays inactive until its parts are disabled and it stands in its place, so it never
  // shows up or acts as a live unit in between.
  SceneObject& copy = ResourceManager::InstantiateInactive(unitTemplate.Host(), _container.Get());
  // Only its look falls: it must neither march on nor touch anything.
  for (Component* part : copy.GetComponentsInChildren<Component>(true)) {
    if (dynamic_cast<ArmyUnit*>(part) != nullptr || dynamic_cast<Collider*>(part) != nullptr) part->SetEnabled(false);
  }
  // Remembered before anything can return early, so that OnDisable also finds a copy that has no
  // death animation.
  _fallen.emplace_back(&copy);
  SpaceTransform::Of(copy)->SetWorldPosition(position);
  copy.SetActive(true);
  auto* animation = copy.GetComponentInChildren<ArmyUnitOnDeadAnimation>();
  if (animation == nullptr) return;
  // The copy leaves the list before it is destroyed. The Ref is tested because OnDisable may have
  // destroyed the copy while the animation was running.
  animation->PlayAnimation().Then(this, [this, fallen = Ref(&copy)] {
    std::erase(_fallen, fallen);
    if (fallen) ResourceManager::Destroy(*fallen);
  });
}

void UnitDeadAnimatorEffect::OnDisable() {
  // The exchange empties the member first, so a callback that erases from _fallen can't disturb
  // this loop.
  for (const Ref<SceneObject>& fallen : std::exchange(_fallen, {})) {
    if (fallen) ResourceManager::Destroy(*fallen);
  }
}

Promise<> ArmyUnitOnDeadAnimation::PlayAnimation() {
  // The switch is set even without an animation to play; the promise is then resolved from the
  // start and the caller has nothing to wait for.
  _onDead.SetValue(true);
  return _playAnimation ? _playAnimation->Play() : Promise<>::Resolved();
}

}  // namespace Zemlo::ArithmeticRun
