/*
 * Shows a message box with text that fades in, and reveals its buttons when the fade is done.
 * While enabled, the component is registered as a service and listens for the end of the tutorial,
 * which closes the box. Show() starts a fade that a later Show() or Disable() stops.
 */
#include "game/tutorial/runner/scene/TutorialGuildMasterMessage.h"

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(TutorialGuildMasterMessage, Component) {
  Field("_switch", &TutorialGuildMasterMessage::_switch);
  Field("_darkSwitch", &TutorialGuildMasterMessage::_darkSwitch);
  Field("_label", &TutorialGuildMasterMessage::_label).With<CanvasGroup>();
  Field("_dialogueButtonSwitch", &TutorialGuildMasterMessage::_dialogueButtonSwitch);
  Field("_closeButtonSwitch", &TutorialGuildMasterMessage::_closeButtonSwitch);
  Field("_messageAnimator", &TutorialGuildMasterMessage::_messageAnimator).Optional();
  Handler("Disable", &TutorialGuildMasterMessage::Disable);
}

namespace {

constexpr float FadeSeconds = 1;

}  // namespace

void TutorialGuildMasterMessage::OnEnable() {
  if (Services::Initialized()) Services::Core()->AddSceneService<TutorialGuildMasterMessage>(this);
  ListeningWhileEnabled::OnEnable();
}

void TutorialGuildMasterMessage::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  GameServices::RemoveService<TutorialGuildMasterMessage>(this);
}

void TutorialGuildMasterMessage::Show(const TutorialGuildMasterMessageConfig& config) {
  _switch->SetState(true);
  if (_messageAnimator) _messageAnimator->SetTrigger("open");
  _darkSwitch->SetState(config.ShowDark);
  // Buttons from an earlier message are hidden until this one's fade completes, one second later
  // in unscaled time.
  _dialogueButtonSwitch->SetState(false);
  _closeButtonSwitch->SetState(false);

  std::string text;
  auto* localization = GameServices::Localization();
  // The lookup needs both a tag and a localization service. With an empty Tag, or one that has no
  // translation, Msg is shown.
  const bool hasText = !config.Tag.empty() && localization != nullptr && localization->TryTranslate(text, config.Tag);
  _label->SetText(hasText ? text : config.Msg);

  // Used without a null check, so the label's object must have a CanvasGroup.
  auto* group = _label->Host().GetComponent<CanvasGroup>();
  const auto showButtons = [this, dialogue = config.ShowDialogueButton, close = config.ShowCloseButton] {
    _dialogueButtonSwitch->SetState(dialogue);
    _closeButtonSwitch->SetState(close);
  };
  // Without this, a second Show() during the fade would leave two tweens writing the same alpha.
  _labelFadeAnimation.Kill();
  _labelFadeAnimation = Tween::FromTo(group, 0.f, 1.f, FadeSeconds, [group](float alpha) { group->SetAlpha(alpha); })
                            .SetUnscaled()
                            .OnComplete(showButtons);
}

void TutorialGuildMasterMessage::Disable() {
  _labelFadeAnimation.Kill();
  _switch->SetState(false);
}

}  // namespace Zemlo
