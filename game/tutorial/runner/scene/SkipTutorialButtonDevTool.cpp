/*
 * Shows a button for skipping the running tutorial and asks for confirmation before sending the
 * request. Refresh() follows the tutorial events and sets the button, Skip() opens the
 * confirmation panel, and Confirm() closes it and sends the action.
 */
#include "framework/core/FindService.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerActions.h"
#include "game/shell/contracts/services/ITutorialManager.h"

namespace Zemlo {

// Lets a tester skip the tutorial, provided that the server allows it. The server then restarts the game.
class SkipTutorialButtonDevTool : public RefreshedOn<Component, TutorialStepChangedDataSet, TutorialStoppedEventData> {
 protected:
  void OnEnable() override {
    // The panel starts closed, whatever state the scene left it in.
    Decline();
    RefreshedOn::OnEnable();
  }

 private:
  friend struct SkipTutorialButtonDevToolType;

  static bool IsSkipEnabled() {
    const auto* tutorials = FindService<ITutorialManager>();
    // An active tutorial is needed even in the editor. Outside the editor, the live setting must
    // also be 1 or more.
    if (tutorials == nullptr || !tutorials->IsAnyTutorialActive()) return false;
    return DeviceInfo::IsEngineEditor() || (Live().SkipTutorialButtonEnabled.Value() >= 1);
  }

  void Refresh() override {
    const bool isEnabled = IsSkipEnabled();
    _switch->SetState(isEnabled);
    // Closes an open panel when skipping stops being possible, but never opens one.
    if (!isEnabled) Decline();
  }

  // The condition is checked again, since it may have changed after the last refresh.
  void Skip() { ChangeActive(_confirmPanel, IsSkipEnabled()); }
  void Decline() { ChangeActive(_confirmPanel, false); }
  void Confirm() {
    Decline();
    GameServices::Game()->PlayerActions->SkipTutorial({});
  }

  Ref<MultiSwitch> _switch;
  Ref<SceneObject> _confirmPanel;
};

TYPE(SkipTutorialButtonDevTool, Component) {
  Field("_switch", &SkipTutorialButtonDevTool::_switch);
  Field("_confirmPanel", &SkipTutorialButtonDevTool::_confirmPanel);
  Handler("Skip", &SkipTutorialButtonDevTool::Skip);
  Handler("Confirm", &SkipTutorialButtonDevTool::Confirm);
  Handler("Decline", &SkipTutorialButtonDevTool::Decline);
}

}  // namespace Zemlo
