#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ICallDelayer.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/WhileAlive.h"

namespace Zemlo {

// Shows or hides an object some time after this component is enabled.
class DelayedVisibility : public Component {
 protected:
  DelayedVisibility() = default;

  // Replaces the change that an earlier enabling has scheduled.
  void SetActiveAfter(int milliseconds, const Ref<SceneObject>& object, bool isActive) {
    auto change = WhileAlive(this, [this, turn = ++_turn, object, isActive] {
      if (turn == _turn && object) object->SetActive(isActive);
    });
    if (milliseconds < 1) {
      change();
    } else if (Services::Initialized() && Services::Core()->CallDelayer) {
      Services::Core()->CallDelayer->TryToDelayCall(milliseconds, change);
    }
  }

  int _delayMilliseconds = 0;

 private:
  friend struct DelayedVisibilityType;

  int _turn = 0;
};

// The delay is multiplied by the object's position among its siblings, so the items of a list appear one by one.
class ShowObjectWithDelayInSiblings : public DelayedVisibility {
  friend struct ShowObjectWithDelayInSiblingsType;

  void OnEnable() override { SetActiveAfter(_delayMilliseconds * Host().SiblingIndex(), _objectToShow, true); }

  Ref<SceneObject> _objectToShow;
};

class HideWithDelay : public DelayedVisibility {
  void OnEnable() override { SetActiveAfter(_delayMilliseconds, &Host(), false); }
};

TYPE(DelayedVisibility, Component) {
  Field("_delayMilliseconds", &DelayedVisibility::_delayMilliseconds);
}
TYPE(ShowObjectWithDelayInSiblings, DelayedVisibility) {
  Field("_objectToShow", &ShowObjectWithDelayInSiblings::_objectToShow);
}
TYPE(HideWithDelay, DelayedVisibility) {}

}  // namespace Zemlo
