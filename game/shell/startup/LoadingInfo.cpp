/*
 * Switches an element on and off by the top of the panel manager's back stack. It waits until the
 * manager is created, subscribes to its opening and closing events, and reads the stack afresh at
 * each of them.
 */
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Shows an element only while the loading screen is the topmost panel.
class LoadingInfo : public Component {
 protected:
  void Awake() override {
    if (!Services::Initialized()) return;
    Services::Core()->OnServiceCreated<PanelsManager>().Then(this, [this](PanelsManager* panels) {
      // Set before the subscriptions, since Refresh reads it.
      _panels = panels;
      panels->PanelOpenedEvent().Subscribe(this, &LoadingInfo::Refresh);
      panels->PanelClosedEvent().Subscribe(this, &LoadingInfo::Refresh);
    });
  }

 private:
  friend struct LoadingInfoType;

  void Refresh(GamePanelBase& /*changed*/) {
    const auto stack = _panels->BackStack();
    // An empty stack leaves the element as it was.
    if (!stack.empty()) _element->SetActive(stack.back() == PanelType::Loading);
  }

  Ref<SceneObject> _element;
  Ref<PanelsManager> _panels;
};

TYPE(LoadingInfo, Component) {
  Field("_element", &LoadingInfo::_element);
}

}  // namespace Zemlo
