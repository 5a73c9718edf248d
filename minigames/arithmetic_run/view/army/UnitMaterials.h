#pragma once

#include <map>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

class ArmyUnit;

// A look for the units of one side in one state.
class MaterialProvider : public Component {
 public:
  ArmyUnitState State() const { return _state; }
  bool Enemy() const { return _enemy; }
  const std::shared_ptr<Sprite>& Material() const { return _material; }

 private:
  friend struct MaterialProviderType;

  ArmyUnitState _state = ArmyUnitState::Idle;
  bool _enemy = false;
  std::shared_ptr<Sprite> _material;
};

class MaterialsProvider : public Component, public ICustomService {
 public:
  // Picks one of the looks for this state at random. Returns null if there is none.
  std::shared_ptr<Sprite> GetMaterial(ArmyUnitState state, bool enemy);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct MaterialsProviderType;

  std::vector<Ref<MaterialProvider>> _materials;
  std::map<std::pair<ArmyUnitState, bool>, std::vector<Ref<MaterialProvider>>> _cache;
};

// Changes a picture of the unit with its state.
class ArmyUnitMaterialBased : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ArmyUnitMaterialBasedType;

  void OnBehaviourChanged(ArmyUnitState state);

  Ref<ArmyUnit> _unit;
  Ref<Image> _renderer;
  bool _enemy = false;
};

}  // namespace Zemlo::ArithmeticRun
