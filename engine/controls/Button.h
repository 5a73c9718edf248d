#pragma once

#include "engine/controls/Selectable.h"
#include "engine/scene/Event.h"
#include "engine/sound/AudioEventId.h"

namespace Engine {

class Button : public Selectable, public IPointerClickHandler, public ISubmitHandler {
 public:
  Event<> Clicked;
  // Simulates a click. Does nothing if the button is not interactable.
  void Press();

  void OnPointerClick(Pointer& pointer) override;
  void OnSubmit() override { Press(); }

 protected:
  float DefaultPressedScale() const override { return 0.95f; }

 private:
  friend struct ButtonType;

  AudioEventId _clickSound = AudioEventId::Of("event:/ui/click");  // empty for a silent button
  int _clickedFrame = -1;
};

// A button that raises LongPressed instead of Clicked when held.
class LongPressButton : public Button {
 public:
  Event<> LongPressed;

  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnPointerExit(Pointer& pointer) override;
  void OnPointerClick(Pointer& pointer) override;

 private:
  friend struct LongPressButtonType;
  Sequence Wait();

  float _longPressDuration = 0.5f;
  SequenceHandle _waiting;
  bool _isHandled = false;
};

}  // namespace Engine
