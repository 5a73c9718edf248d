/*
 * Shows a tip beside what it explains and keeps it in place when the screen size changes.
 * ShowPanelOrReconfigure() wraps the tip in a config, OnSetup() fills the views from it, and
 * Place() asks the tip's provider for the position at setup and again a frame after a resize.
 * Resizes are heard only while the panel is enabled.
 */
#include "game/tutorial/initial/panels/TutorialBoxMessage.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Label.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(TutorialBoxMessage, GamePanel) {
  Field("_message", &TutorialBoxMessage::_message);
  Field("_buttonSwitch", &TutorialBoxMessage::_buttonSwitch);
  Field("_arrowSwitch", &TutorialBoxMessage::_arrowSwitch);
  Field("_content", &TutorialBoxMessage::_content);
  Field("_canvasData", &TutorialBoxMessage::_canvasData);
}

void TutorialBoxMessage::ShowPanelOrReconfigure(TutorialTip tip) {
  const auto config = std::make_shared<Config>(std::move(tip));
  if (PanelsManager::IsPanelShowed(TutorialPanelType::TutorialBoxMessage)) {
    PanelsManager::Instance()->ReplaceConfig(TutorialPanelType::TutorialBoxMessage, config);
  } else {
    PanelsManager::Show(TutorialPanelType::TutorialBoxMessage, config);
  }
}

void TutorialBoxMessage::OnSetup(const Config& config, int /*tabIndex*/) {
  const TutorialTip& tip = config.Tip;
  _message->SetText(ClientStringsExt::Translate(tip.TranslationTag));
  _buttonSwitch->SetState(tip.ShowButton);
  _arrowSwitch->SetState(tip.ShowArrow);
  _content->Rect().SetPivot(tip.Pivot);
  Place();
  // An open box that gets a new config may still hold the root of the previous tip, so that is
  // dropped first. A tip without a root then leaves nothing lifted.
  _lift.Drop();
  if (tip.CanvasRoot) _lift.Lift(*tip.CanvasRoot, _canvasData);
}

void TutorialBoxMessage::Place() {
  const Vector3 position = CurrentConfig().Tip.PositionProvider();
  _content->Rect().SetWorldPosition({position.X, position.Y});
}

Sequence TutorialBoxMessage::PlaceAfterLayout() {
  // Gives the layout a frame to follow the new screen size before the provider is asked again.
  co_await NextFrame();
  Place();
}

void TutorialBoxMessage::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  Screen::Resized().Add(this, &TutorialBoxMessage::OnResized);
}

void TutorialBoxMessage::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  Screen::Resized().Remove(this, &TutorialBoxMessage::OnResized);
  // However the box goes away, the lifted root must not stay lifted.
  _lift.Drop();
}

}  // namespace Zemlo
