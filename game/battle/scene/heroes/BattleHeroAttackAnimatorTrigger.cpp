/*
 * Translates changed attack and hit properties into triggers of an Animator, and carries the blow
 * of the attack clip back to the property that started it. OnPropertyChanged therefore has to see
 * an attack before OnAttackPerformed has anything to report to.
 */
#include "engine/animation/Animator.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// Starts the clips "attack" and "hit" of a hero's animator.
class BattleHeroAttackAnimatorTrigger : public Collectable {
  friend struct BattleHeroAttackAnimatorTriggerType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    if (auto* attack = dynamic_cast<PerformAttackProperty*>(property.Get())) {
      // Kept for OnAttackPerformed, which gets no property from the clip.
      _performAttackProperty = attack;
      SetupTrigger("attack");
    } else if (dynamic_cast<GetHitProperty*>(property.Get()) != nullptr) {
      SetupTrigger("hit");
    }
  }

  void SetupTrigger(const std::string& name) {
    if (!_animator || !_animator->IsRunning()) return;
    // Clears a trigger that is still waiting before it is set for the new request.
    _animator->ResetTrigger(name);
    _animator->SetTrigger(name);
  }

  // Called by the attack clip at the blow.
  void OnAttackPerformed() {
    if (_performAttackProperty) _performAttackProperty->OnPerformed();
  }

  Ref<Animator> _animator;
  Ref<PerformAttackProperty> _performAttackProperty;
};

TYPE(BattleHeroAttackAnimatorTrigger, Collectable) {
  Field("_animator", &BattleHeroAttackAnimatorTrigger::_animator);
  Handler("OnPropertyChanged", &BattleHeroAttackAnimatorTrigger::OnPropertyChanged);
  Handler("OnAttackPerformed", &BattleHeroAttackAnimatorTrigger::OnAttackPerformed);
}

}  // namespace Zemlo
