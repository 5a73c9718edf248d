/*
 * Creates the characters of a crowd and settles their fights with the player and with projectiles.
 * The collision methods work out a damage and pass it to ChangeCharacterState, which applies it
 * and starts the death animation; where the player is involved, the score drops by the same
 * amount. A dead character stays in the scene until its animation ends, so each of these methods
 * ignores the dead first. `_instances` records which characters belong to which crowd view until
 * they are removed.
 */
#include "minigames/arithmetic_run/controller/obstacles/CrowdController.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"
#include "minigames/arithmetic_run/view/obstacles/CrowdBehaviour.h"

namespace Zemlo::ArithmeticRun {

TYPE(CrowdController, ObstaclesControllerBase) {}

void CrowdController::CreateCrowd(CrowdBehaviour& crowdView) {
  const std::shared_ptr<CrowdData> crowd = GetData(crowdView);
  const CrowdCharacterBehaviour* original = crowdView.CrowdCharacterPrefab();
  if (crowd == nullptr || original == nullptr) return;
  Crowd& created = _instances.emplace_back(&crowdView);
  for (const std::shared_ptr<ICrowdCharacterData>& character : crowd->CrowdCharacters()) {
    // The copy stays inactive until it has its place and its data, so it does not become active
    // half set up.
    SceneObject& object = ResourceManager::InstantiateInactive(original->Host(), &crowdView.Host());
    auto* view = object.GetComponent<CrowdCharacterBehaviour>();
    created.Characters.emplace_back(view);
    SpaceTransform::Of(object)->SetPosition(character->SpawnPosition());
    view->Setup(crowdView, character);
    object.SetActive(true);
  }
}

// Only drops the record; the scene objects are not destroyed here.
void CrowdController::DestroyCrowd(const CrowdBehaviour& crowdView) {
  std::erase_if(_instances, [&](const Crowd& crowd) { return crowd.View == &crowdView; });
}

void CrowdController::ResolvePlayerCollision(CrowdCharacterBehaviour& characterView) {
  if (characterView.CrowdCharacterData()->IsDead()) return;
  IPlayerArmyView* army = PlayerArmy();
  // Without an army view the character costs its full health. Otherwise the units in contact
  // count: 3 of them with a threshold of 5 make a damage of 15 for the character and for the
  // score.
  const std::int32_t damage =
      army == nullptr ? std::abs(characterView.CrowdCharacterData()->CrowdCharacterHealth())
                      : army->GetCollisionsCount(*characterView.Collider(), true) * army->ArmySpawnUnitThreshold();
  if (damage == 0) return;
  ChangeCharacterState(characterView, damage);
  Score().TryAddScore(-damage);
}

void CrowdController::ResolveWeaponProjectileHit(WeaponProjectileBehaviour* projectile,
                                                 CrowdCharacterBehaviour& characterView) {
  if (characterView.CrowdCharacterData()->IsDead() || !CanHit(projectile)) return;
  ChangeCharacterState(characterView, DamageOf(*projectile));
  DestroyProjectile(projectile);
}

void CrowdController::ResolveOnCharacterBehindPlayer(CrowdCharacterBehaviour& characterView) {
  if (StaticLevel() == nullptr || !StaticLevel()->Player()->CrowdBehindDamagePlayer()) return;
  if (characterView.CrowdCharacterData()->IsDead()) return;
  // The damage equals the remaining health, so the score pays for exactly what the character had
  // left.
  const std::int32_t damage = std::abs(characterView.CrowdCharacterData()->CrowdCharacterHealth());
  ChangeCharacterState(characterView, damage);
  Score().TryAddScore(-damage);
}

// Expects a living character, as a second call on a dead one would start the death animation
// again. The sign of the damage does not matter.
void CrowdController::ChangeCharacterState(CrowdCharacterBehaviour& characterView, std::int32_t damage) {
  ICrowdCharacterData& character = *characterView.CrowdCharacterData();
  character.ApplyDamage(std::abs(damage));
  if (!character.IsDead()) return;
  // The crowd may move on, but the character stays where it fell.
  SpaceTransform& place = *SpaceTransform::Of(characterView.Host());
  // The position is saved before the change of parent and set again afterwards, so the character
  // does not jump.
  const Vector3 position = place.WorldPosition();
  characterView.Host().SetParent(SpawnRoot());
  place.SetWorldPosition(position);
  const Ref<CrowdCharacterBehaviour> fallen = &characterView;
  characterView.PlayDeathAnimation().Then(this, [this, fallen] { RemoveInstance(fallen); });
}

void CrowdController::RemoveInstance(const Ref<CrowdCharacterBehaviour>& characterView) {
  // The crowd of the character is not known here, so all of them are searched.
  for (Crowd& crowd : _instances) std::erase(crowd.Characters, characterView);
  // The object may already be gone when the animation ends.
  if (characterView) ResourceManager::Destroy(characterView->Host());
}

void CrowdController::Cleanup() {
  // The list is emptied before anything is destroyed, so a call to DestroyCrowd in the meantime
  // cannot change the list that this loop walks through.
  for (const Crowd& crowd : std::exchange(_instances, {})) {
    for (const Ref<CrowdCharacterBehaviour>& character : crowd.Characters) {
      if (character) ResourceManager::Destroy(character->Host());
    }
  }
}

}  // namespace Zemlo::ArithmeticRun
