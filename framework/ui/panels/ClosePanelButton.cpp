#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/panels/GamePanelBase.h"

namespace Halvik {

// Makes the button on its object close the panel that it is part of. For shared frames, which cannot refer to the
// panel that uses them.
class ClosePanelButton : public Component {
  void Awake() override {
    if (auto* button = Host().GetComponent<Button>()) button->Clicked.Add(this, &ClosePanelButton::ClosePanel);
  }
  void ClosePanel() {
    if (auto* panel = Host().GetComponentInParent<GamePanelBase>()) panel->Close();
  }
};

TYPE(ClosePanelButton, Component) {
  Requires<Button>();
}

}  // namespace Halvik
