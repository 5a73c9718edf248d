/*
 * Builds a trigger name from a stage's visualization type, sets it on the listed animators and
 * then passes the name on through an event.
 */
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/scene/Event.h"
#include "parts/dormant/clicker/model/stage/IStageGame.h"

namespace Parts::ClickerMiniGames {

// Sets the trigger of a stage's look, such as "T2" for slicing.
class SetStageAnimatorsTrigger : public Component {
 public:
  void SetTrigger(Ref<IStageGameBase> stageGame) {
    if (!stageGame) return;
    // The name uses the number of the enum value, so renumbering the enum breaks the match with
    // the triggers in the animators, while renaming a value does not.
    const std::string trigger =
        _triggerPrefix + std::to_string(static_cast<std::int32_t>(stageGame->Config().VisualizationType()));
    for (const Ref<Animator>& animator : _animators) {
      if (animator) animator->SetTrigger(trigger);
    }
    // This fires even if the list of animators is empty.
    _triggerAnimatorEvent.Invoke(trigger);
  }

 private:
  friend struct SetStageAnimatorsTriggerType;

  std::string _triggerPrefix = "T";
  std::vector<Ref<Animator>> _animators;
  Event<std::string> _triggerAnimatorEvent;
};

TYPE(SetStageAnimatorsTrigger, Component) {
  Field("_triggerPrefix", &SetStageAnimatorsTrigger::_triggerPrefix);
  Field("_animators", &SetStageAnimatorsTrigger::_animators);
  Event("_triggerAnimatorEvent", &SetStageAnimatorsTrigger::_triggerAnimatorEvent);
  Handler("SetTrigger", &SetStageAnimatorsTrigger::SetTrigger);
}

}  // namespace Parts::ClickerMiniGames
