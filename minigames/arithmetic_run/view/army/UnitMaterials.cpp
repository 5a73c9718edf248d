/*
 * Gives units a picture that depends on their state and side. When a unit changes its behaviour,
 * ArmyUnitMaterialBased asks the MaterialsProvider service for a sprite, and the provider picks
 * one at random from the matching entries. The image's object is active only while there is a
 * sprite to show. The service is looked up at each change, so a unit may be enabled before the
 * provider is.
 */
#include "minigames/arithmetic_run/view/army/UnitMaterials.h"

#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/view/army/ArmyUnit.h"

namespace Zemlo::ArithmeticRun {

TYPE(MaterialProvider, Component) {
  Field("_state", &MaterialProvider::_state);
  Field("_enemy", &MaterialProvider::_enemy);
  Field("_material", &MaterialProvider::_material);
}
TYPE(MaterialsProvider, Component) {
  Field("_materials", &MaterialsProvider::_materials);
}
TYPE(ArmyUnitMaterialBased, Component) {
  Field("_unit", &ArmyUnitMaterialBased::_unit);
  Field("_renderer", &ArmyUnitMaterialBased::_renderer);
  Field("_enemy", &ArmyUnitMaterialBased::_enemy);
}

void MaterialsProvider::OnEnable() {
  if (FindService<MaterialsProvider>() == nullptr) Services::Core()->AddSceneService<MaterialsProvider>(this);
}
void MaterialsProvider::OnDisable() {
  if (FindService<MaterialsProvider>() == this) Services::Core()->RemoveService<MaterialsProvider>(this);
}

std::shared_ptr<Sprite> MaterialsProvider::GetMaterial(ArmyUnitState state, bool enemy) {
  // The matches are gathered once for each pair of state and side. An empty result is kept too, so
  // later changes to _materials have no effect on a pair that was already asked for.
  const auto [cached, isNew] = _cache.try_emplace({state, enemy});
  std::vector<Ref<MaterialProvider>>& matching = cached->second;
  if (isNew) {
    for (const Ref<MaterialProvider>& material : _materials) {
      if (material && material->State() == state && material->Enemy() == enemy) matching.push_back(material);
    }
  }
  if (matching.empty()) return nullptr;
  // The index is used without a check, so the upper bound has to be exclusive: three matches need
  // 0, 1 or 2.
  const int index = Random::Shared().Integer(0, static_cast<int>(matching.size()));
  return matching[static_cast<std::size_t>(index)]->Material();
}

void ArmyUnitMaterialBased::OnEnable() {
  _renderer->Host().SetActive(_renderer->CurrentSprite() != nullptr);  // an image without a sprite would be a box
  _unit->OnBehaviourChanged.Add(this, &ArmyUnitMaterialBased::OnBehaviourChanged);
}
void ArmyUnitMaterialBased::OnDisable() {
  // The unit may already be gone when this is disabled, and then there is nothing to unsubscribe
  // from.
  if (_unit) _unit->OnBehaviourChanged.Remove(this, &ArmyUnitMaterialBased::OnBehaviourChanged);
}

void ArmyUnitMaterialBased::OnBehaviourChanged(ArmyUnitState state) {
  auto* materials = FindService<MaterialsProvider>();
  // A missing provider is treated like a missing look: the sprite becomes null and the image is
  // hidden.
  const std::shared_ptr<Sprite> material = materials == nullptr ? nullptr : materials->GetMaterial(state, _enemy);
  _renderer->SetSprite(material);
  _renderer->Host().SetActive(material != nullptr);
}

}  // namespace Zemlo::ArithmeticRun
