/*
 * Fires the registered weapons and owns their projectiles from the first animation to the return
 * to the pools. A level step lets weapons whose interval has passed create instance sets; a set
 * plays its create animation, then gets its projectile, which ages until it expires or hits
 * something. DestroyProjectile takes the set off the list, plays the end animation if wanted and
 * gives the views back. Membership in the list of instances tells the delayed callbacks whether a
 * set still counts. Weapons must be registered after Init, which clears them.
 */
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(WeaponsProjectilesController, ArithmeticRunController) {
  Field("_projectilesContainer", &WeaponsProjectilesController::_projectilesContainer);
  Field("_projectilesPoolsContainer", &WeaponsProjectilesController::_projectilesPoolsContainer);
  Field("_poolSizePerElement", &WeaponsProjectilesController::_poolSizePerElement);
}

namespace {

// The spread is stored as across, along, up.
Vector3 DrawSpread(Vector3 spread) {
  // Swaps the last two parts: a stored spread of 1, 4, 2 gives x within 1, y within 2 and z within
  // 4. The draws come from the level's random source, so their order decides which number goes to
  // which axis.
  Random& random = LevelRandom();
  const float x = random.Float(-spread.X, spread.X);
  const float y = random.Float(-spread.Z, spread.Z);
  return {x, y, random.Float(-spread.Y, spread.Y)};
}

}  // namespace

// The parameter is moved into the first member, so the others must read from that member, and it
// has to stay declared before them.
WeaponProjectileInstanceData::WeaponProjectileInstanceData(
    std::shared_ptr<const WeaponProjectileSpawnTemplateData> weapon)
    : WeaponTemplateData(std::move(weapon)),
      SpreadOffset(DrawSpread(WeaponTemplateData->WeaponProjectile->Spread())),
      ProjectileLifeSpawn(WeaponTemplateData->WeaponProjectile->LifeSpan()) {}

void WeaponsProjectilesController::Init(Controller::Game& /*game*/) {
  ServiceLocator& services = *Services::Core();
  if (!services.HasService<IWeaponsProjectilesController>()) {
    services.AddSceneService<IWeaponsProjectilesController>(this);
  }
  // Views still in use go back before the pools are set up again.
  Cleanup();
  _pools.Setup(FindService<PrefabsPools>(), _projectilesPoolsContainer.Get());
}

void WeaponsProjectilesController::OnDestroy() {
  Cleanup();
  ArithmeticRunController::OnDestroy();
  if (FindService<IWeaponsProjectilesController>() == this) {
    Services::Core()->RemoveService<IWeaponsProjectilesController>(this);
  }
}

void WeaponsProjectilesController::RegisterTemplate(std::shared_ptr<WeaponProjectileSpawnTemplateData> weapon) {
  // Registering a weapon twice would make it fire twice per interval.
  if (std::ranges::find(_weapons, weapon) != _weapons.end()) return;
  const IStaticWeaponProjectile& config = *weapon->WeaponProjectile;
  for (SceneObject* original :
       {config.WeaponProjectilePrefab(), config.CreateAnimationPrefab(), config.DestroyAnimationPrefab()}) {
    _pools.RegisterTemplate(original, _poolSizePerElement);
  }
  _weapons.push_back(std::move(weapon));
}

void WeaponsProjectilesController::UnregisterTemplate(
    const std::shared_ptr<WeaponProjectileSpawnTemplateData>& weapon) {
  // An unknown weapon must not touch the pools. Projectiles of the removed weapon live on, as
  // their sets share its data.
  if (std::erase(_weapons, weapon) == 0) return;
  const IStaticWeaponProjectile& config = *weapon->WeaponProjectile;
  for (const SceneObject* original :
       {config.WeaponProjectilePrefab(), config.CreateAnimationPrefab(), config.DestroyAnimationPrefab()}) {
    _pools.UnregisterTemplate(original);
  }
}

void WeaponsProjectilesController::StepLevel(float seconds) {
  const ILevelState& state = *Data()->LevelState();
  if (!state.IsStarted()) return;
  // A finished level gets no new volleys, but the projectiles in the air keep ageing.
  if (!state.IsFinished()) {
    const auto now = _weapons;  // a listener may change the weapons
    for (const auto& weapon : now) CreateProjectileFromTemplate(weapon, seconds);
  }
  CheckLifespan(seconds);
}

void WeaponsProjectilesController::CreateProjectileFromTemplate(
    const std::shared_ptr<WeaponProjectileSpawnTemplateData>& weapon, float seconds) {
  // A weapon whose spawn position is gone neither fires nor gathers time.
  if (!weapon->SpawnProjectilePosition) return;
  weapon->LastTimeGeneratedProjectile += seconds;
  const IStaticWeaponProjectile& config = *weapon->WeaponProjectile;
  if (weapon->LastTimeGeneratedProjectile < config.SpawnInterval() || config.WeaponProjectilePrefab() == nullptr)
    return;
  // The surplus is dropped: with an interval of 0.5, firing at 0.6 still means a further 0.5
  // seconds of waiting. So a weapon fires at most one volley per step, however long the step is.
  weapon->LastTimeGeneratedProjectile = 0;
  for (std::int32_t i = 0; i < config.ProjectilesPerInterval(); ++i) {
    const auto set = std::make_shared<InstanceSet>(std::make_shared<WeaponProjectileInstanceData>(weapon));
    // Listed before the animation starts, so that Cleanup can reach the set. If that happens while
    // the animation runs, the callback no longer finds it and creates no projectile.
    _instances.push_back(set);
    PlayCreateAnimation(*set).Then(this, [this, set] {
      if (std::ranges::find(_instances, set) != _instances.end()) CreateProjectile(*set);
    });
  }
}

Ref<WeaponProjectileAnimationBehaviour> WeaponsProjectilesController::GetAnimation(const SceneObject* original) {
  SceneObject* object = _pools.GetInstance(original, _projectilesContainer.Get());
  return object == nullptr ? nullptr : object->GetComponent<WeaponProjectileAnimationBehaviour>();
}

Promise<> WeaponsProjectilesController::PlayCreateAnimation(InstanceSet& set) {
  const IStaticWeaponProjectile& config = set.Config();
  set.CreateAnimationInstance = GetAnimation(config.CreateAnimationPrefab());
  // Without an animation the promise is already fulfilled, so the projectile has nothing to wait
  // for.
  if (!set.CreateAnimationInstance) return Promise<>::Resolved();
  const WeaponProjectileSpawnTemplateData& weapon = *set.Data->WeaponTemplateData;
  set.CreateAnimationInstance->Host().SetActive(true);
  if (weapon.PlayCreateProjectileSound) weapon.PlayCreateProjectileSound();
  return set.CreateAnimationInstance->Setup(config.CreateProjectileAfterAnimation(), set.Data->SpreadOffset,
                                            weapon.SpawnProjectilePosition);
}

void WeaponsProjectilesController::CreateProjectile(InstanceSet& set) {
  SceneObject* object = _pools.GetInstance(set.Config().WeaponProjectilePrefab(), _projectilesContainer.Get());
  if (object == nullptr) return;
  set.ProjectileInstance = object->GetComponent<WeaponProjectileBehaviour>();
  if (!set.ProjectileInstance) return;
  set.ProjectileInstance->Setup(set.Data);  // first, so that it touches nothing at its last place
  object->SetActive(true);
}

void WeaponsProjectilesController::CheckLifespan(float seconds) {
  // Runs backwards because DestroyProjectile erases from the list. What it triggers may remove
  // more than one set, hence the check of the index.
  for (std::size_t i = _instances.size(); i-- > 0;) {
    if (i >= _instances.size()) continue;
    InstanceSet& set = *_instances[i];
    // A set that is still in its create animation has no projectile and does not age.
    if (!set.ProjectileInstance || set.Data->IsMarkedForDestroy) continue;
    set.Data->ProjectileLifeSpawn -= seconds;
    if (set.Data->ProjectileLifeSpawn > 0) continue;
    DestroyProjectile(set.ProjectileInstance.Get(), set.Config().PlayDestroyAnimationOnExpiredLifeSpan());
  }
}

void WeaponsProjectilesController::DestroyProjectile(WeaponProjectileBehaviour* projectile, bool playDestroyAnimation) {
  if (projectile == nullptr) return;
  // The set leaves the list at the first call, so a second call for the same projectile finds
  // nothing and does no harm.
  const auto found = std::ranges::find_if(
      _instances, [projectile](const InstanceSetPtr& set) { return set->ProjectileInstance.Get() == projectile; });
  if (found == _instances.end()) return;
  const InstanceSetPtr set = *found;
  _instances.erase(found);
  // The projectile was set up with this same data and so shares the mark, which CanHit relies on.
  set->Data->IsMarkedForDestroy = true;
  projectile->Stop();
  const Promise<> shown = playDestroyAnimation ? PlayDestroyAnimation(*set) : Promise<>::Resolved();
  // The callback holds the set, which is no longer listed, and so keeps its views reachable until
  // the animation ends.
  shown.Then(this, [this, set] { ReturnViews(*set); });
}

Promise<> WeaponsProjectilesController::PlayDestroyAnimation(InstanceSet& set) {
  set.DestroyAnimationInstance = GetAnimation(set.Config().DestroyAnimationPrefab());
  if (!set.DestroyAnimationInstance) return Promise<>::Resolved();
  // Read before the projectile goes back to its pool, after which its place means nothing. It goes
  // back early so that only the animation is seen.
  const Vector3 position = SpaceTransform::Of(set.ProjectileInstance->Host())->WorldPosition();
  set.DestroyAnimationInstance->Host().SetActive(true);
  _pools.ReturnInstance(set.ProjectileInstance);
  return set.DestroyAnimationInstance->Setup(true, position);
}

void WeaponsProjectilesController::ReturnViews(InstanceSet& set) {
  _pools.ReturnInstance(set.ProjectileInstance);
  _pools.ReturnInstance(set.CreateAnimationInstance);
  _pools.ReturnInstance(set.DestroyAnimationInstance);
}

void WeaponsProjectilesController::Cleanup() {
  // The list is emptied first, so that callbacks running during or after the cleanup find no set.
  const std::vector<InstanceSetPtr> instances = std::exchange(_instances, {});
  for (std::size_t i = instances.size(); i-- > 0;) ReturnViews(*instances[i]);
  _weapons.clear();
  // Comes last, since the views have to be returned while their pools still exist.
  _pools.ClearPools();
}

}  // namespace Zemlo::ArithmeticRun
