#pragma once

#include <functional>
#include <string>

#include "engine/math/Vector3.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/panels/GamePanel.h"
#include "game/tutorial/runner/targets/CanvasLift.h"

namespace Engine {
class Label;
}

namespace Zemlo {

struct TutorialTip {
  std::string TranslationTag;
  bool ShowButton = false;
  bool ShowArrow = false;
  Vector2 Pivot;                              // of the box
  std::function<Vector3()> PositionProvider;  // on screen; called again when the screen is resized
  Ref<SceneObject> CanvasRoot;                // what the tip is about; drawn above the tutorial's input blocker
};

struct TutorialBoxMessageConfig : PanelConfig {
  TutorialBoxMessageConfig() = default;
  explicit TutorialBoxMessageConfig(TutorialTip tip) : Tip(std::move(tip)) {}

  TutorialTip Tip;
};

// The coach explains something on the screen below. There is only one such box.
class TutorialBoxMessage : public ListeningTo<ConfiguredPanel<TutorialBoxMessageConfig>, TutorialStoppedEventData> {
 public:
  static void ShowPanelOrReconfigure(TutorialTip tip);

  void OnEvent(TutorialStoppedEventData&) override { Close(); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TutorialBoxMessageType;

  void Place();
  void OnResized() { StartSequence(PlaceAfterLayout()); }
  Sequence PlaceAfterLayout();

  Ref<Label> _message;
  Ref<MultiSwitch> _buttonSwitch;
  Ref<MultiSwitch> _arrowSwitch;
  Ref<SceneObject> _content;
  TutorialCanvasData _canvasData;
  CanvasLift _lift;
};

}  // namespace Zemlo
