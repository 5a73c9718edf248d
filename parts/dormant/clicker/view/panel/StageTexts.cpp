/*
 * Two extensions of the stage view turn stage events into text. Both subscribe in SetupInternal
 * and unsubscribe in Unsubscribe, which the base calls before it stores the next stage, so the two
 * lists of events must match. One mirrors the numbers of the running stage; the other fills the
 * gap between stages, announcing the coming one and raising an event to hide the announcement when
 * it starts.
 */
#include <cmath>

#include "framework/ui/base/TextSetter.h"
#include "parts/dormant/clicker/view/panel/StageGame.h"

namespace Parts::ClickerMiniGames {

// Shows the state of the running stage. Each text is optional.
class StageGameTextExtension : public StageGameExtensionBase {
 protected:
  void SetupInternal() override {
    // The index counts from 0 and the text from 1, so the first of three stages is passed as 1 and
    // 3.
    if (_stageNumberText) _stageNumberText->SetText(StageIndex() + 1, StageCount());
    // The same texts serve one stage after another, so what the last one left is reset before the
    // new stage can send anything.
    Show(_stageIsStartedText, false);
    Show(_stageIsEndedText, false);
    ShowScore(0);
    ShowBonus(0);
    ShowTime(0);
    if (!StageGame()) return;
    StageGame()->OnStartedEvent().Subscribe(this, &StageGameTextExtension::ShowStarted);
    StageGame()->OnEndedEvent().Subscribe(this, &StageGameTextExtension::ShowEnded);
    StageGame()->ScoreChangedEvent().Subscribe(this, &StageGameTextExtension::ShowScore);
    StageGame()->BonusChangedEvent().Subscribe(this, &StageGameTextExtension::ShowBonus);
    StageGame()->TotalTimeChangedEvent().Subscribe(this, &StageGameTextExtension::ShowTime);
  }

  void Unsubscribe() override {
    if (!StageGame()) return;
    StageGame()->OnStartedEvent().Unsubscribe(this, &StageGameTextExtension::ShowStarted);
    StageGame()->OnEndedEvent().Unsubscribe(this, &StageGameTextExtension::ShowEnded);
    StageGame()->ScoreChangedEvent().Unsubscribe(this, &StageGameTextExtension::ShowScore);
    StageGame()->BonusChangedEvent().Unsubscribe(this, &StageGameTextExtension::ShowBonus);
    StageGame()->TotalTimeChangedEvent().Unsubscribe(this, &StageGameTextExtension::ShowTime);
  }

 private:
  friend struct StageGameTextExtensionType;

  // A template, because the texts take flags, floats and whole numbers, and each needs the same
  // check for a text that is not assigned.
  template <class T>
  static void Show(const Ref<TextSetter>& text, const T& value) {
    if (text) text->SetText(value);
  }
  void ShowStarted() { Show(_stageIsStartedText, true); }
  void ShowEnded() { Show(_stageIsEndedText, true); }
  void ShowScore(float score) { Show(_scoreText, score); }
  void ShowBonus(float bonus) { Show(_bonusText, bonus); }
  void ShowTime(float time) {
    // Both times are built from whole seconds, so they change at the same moment. With a duration
    // of 30.5 and a time of 12.7, the texts get 12 and 30 - 12 = 18; once the duration is passed,
    // the time left stays at 0.
    const float whole = std::floor(time);
    // Without a stage the duration counts as 0. With one, the ShowTime(0) in SetupInternal already
    // shows the full duration as time left.
    const float duration = StageGame() ? std::trunc(StageGame()->Config().GameDuration()) : 0;
    Show(_totalTimeText, static_cast<std::int32_t>(whole));
    Show(_leftTimeToEndText, std::max(0.0f, duration - whole));
  }

  Ref<TextSetter> _stageNumberText;
  Ref<TextSetter> _totalTimeText;
  Ref<TextSetter> _leftTimeToEndText;
  Ref<TextSetter> _stageIsStartedText;
  Ref<TextSetter> _stageIsEndedText;
  Ref<TextSetter> _scoreText;
  Ref<TextSetter> _bonusText;
};

TYPE(StageGameTextExtension, StageGameExtensionBase) {
  Field("_stageNumberText", &StageGameTextExtension::_stageNumberText).Optional();
  Field("_totalTimeText", &StageGameTextExtension::_totalTimeText).Optional();
  Field("_leftTimeToEndText", &StageGameTextExtension::_leftTimeToEndText).Optional();
  Field("_stageIsStartedText", &StageGameTextExtension::_stageIsStartedText).Optional();
  Field("_stageIsEndedText", &StageGameTextExtension::_stageIsEndedText).Optional();
  Field("_scoreText", &StageGameTextExtension::_scoreText).Optional();
  Field("_bonusText", &StageGameTextExtension::_bonusText).Optional();
}

// Announces the next stage when one ends, until it starts.
class ShowNextStageText : public StageGameExtensionBase {
 protected:
  void OnEnable() override {
    _onInitEvent.Invoke();
    if (!_ignoreFirstStage) Announce(1);  // whatever the previous game ended with
  }
  void SetupInternal() override {
    if (!StageGame()) return;
    StageGame()->OnStartedEvent().Subscribe(this, &ShowNextStageText::OnStarted);
    StageGame()->OnEndedEvent().Subscribe(this, &ShowNextStageText::OnEnded);
  }
  void Unsubscribe() override {
    if (!StageGame()) return;
    StageGame()->OnStartedEvent().Unsubscribe(this, &ShowNextStageText::OnStarted);
    StageGame()->OnEndedEvent().Unsubscribe(this, &ShowNextStageText::OnEnded);
  }

 private:
  friend struct ShowNextStageTextType;

  void OnStarted() {
    // The first stage has an announcement to hide only if OnEnable made one, which depends on the
    // same flag.
    if (StageIndex() > 0 || !_ignoreFirstStage) _hideEvent.Invoke();
  }
  void OnEnded() {
    // The next index is StageIndex() + 1 and its number is one higher, so the end of the stage at
    // index 0 announces 2.
    if (!IsLastStage()) Announce(StageIndex() + 2);
  }
  void Announce(std::int32_t number) {
    // The number is set before the event, so whatever _showEvent reveals already carries it.
    _stageText->SetText(number);
    _showEvent.Invoke();
  }

  Ref<TextSetter> _stageText;
  bool _ignoreFirstStage = true;
  Event<> _onInitEvent;
  Event<> _showEvent;
  Event<> _hideEvent;
};

TYPE(ShowNextStageText, StageGameExtensionBase) {
  // Not optional, because Announce uses it without a check.
  Field("_stageText", &ShowNextStageText::_stageText);
  Field("_ignoreFirstStage", &ShowNextStageText::_ignoreFirstStage);
  Event("_onInitEvent", &ShowNextStageText::_onInitEvent);
  Event("_showEvent", &ShowNextStageText::_showEvent);
  Event("_hideEvent", &ShowNextStageText::_hideEvent);
}

}  // namespace Parts::ClickerMiniGames
