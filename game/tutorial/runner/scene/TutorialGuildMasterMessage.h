#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Animator;
class Label;
}  // namespace Engine

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

struct TutorialGuildMasterMessageConfig {
  std::string Tag;  // of the text
  std::string Msg;  // shown if the tag has no text
  bool ShowDark = false;
  bool ShowDialogueButton = true;
  bool ShowCloseButton = false;
};

// A speech box above everything else, with a character that talks. A service of its own type. It closes with the
// tutorial at the latest.
class TutorialGuildMasterMessage : public ListeningTo<Component, TutorialStoppedEventData>, public ICustomService {
 public:
  void Show(const TutorialGuildMasterMessageConfig& config);
  void Disable();

  void OnEvent(TutorialStoppedEventData&) override { Disable(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TutorialGuildMasterMessageType;

  Ref<MultiSwitch> _switch;
  Ref<MultiSwitch> _darkSwitch;
  Ref<Label> _label;
  Ref<MultiSwitch> _dialogueButtonSwitch;
  Ref<MultiSwitch> _closeButtonSwitch;
  Ref<Animator> _messageAnimator;
  Tween _labelFadeAnimation;
};

}  // namespace Zemlo
