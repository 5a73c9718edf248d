/*
 * Three components around the chat's text field. One times a press and raises an event once it has
 * lasted long enough, then a second one on release. The next shows a window of characters around
 * the caret, rebuilt in each Update and moved sideways with the pointer. The last turns the
 * preferred height of the text into heights for the field and its area. They share no state; the
 * preview and the resizing are reached through handlers registered by name.
 */
#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/controls/TextInput.h"
#include "engine/text/ShapedText.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/ui/base/RectTransformExtensions.h"
#include "framework/ui/base/TextSetter.h"

namespace Zemlo {

// Raises events when the player holds a finger on the chat's text field, and when the finger is lifted.
class ChatInputFieldEvents : public Component, public IPointerDownHandler, public IPointerUpHandler {
 public:
  void OnPointerDown(Pointer&) override {
    // A new press restarts the wait, so time from an earlier press does not count.
    StopSequence(_press);
    _press = StartSequence(WaitForHolding());
  }
  void OnPointerUp(Pointer&) override {
    // Lifting the finger within the half second ends the wait before OnHolding runs, so a short
    // tap raises neither event.
    StopSequence(_press);
    if (std::exchange(_holding, false)) _onReleaseAfterHolding.Invoke();
  }
  // A release that arrives after disabling finds no hold and raises nothing.
  void OnDisable() override { _holding = false; }

 private:
  friend struct ChatInputFieldEventsType;

  Sequence WaitForHolding() {
    constexpr float HoldSeconds = 0.5f;
    co_await RealSeconds(HoldSeconds);
    OnHolding();
  }
  void OnHolding() {
    _holding = true;
    _onHolding.Invoke();
  }

  Event<> _onHolding;
  Event<> _onReleaseAfterHolding;

  bool _holding = false;
  SequenceHandle _press;
};

TYPE(ChatInputFieldEvents, Component) {
  Event("_onHolding", &ChatInputFieldEvents::_onHolding);
  Event("_onReleaseAfterHolding", &ChatInputFieldEvents::_onReleaseAfterHolding);
}

// Shows the text around the caret, which the finger covers.
class CaretPreview : public Component {
  friend struct CaretPreviewType;

  void Show() { Host().SetActive(true); }
  void Close() { Host().SetActive(false); }
  void OnDisable() override { Close(); }  // also with its screen, which may miss the release

  static std::string AddCaret() { return "<color=\"blue\">|</color>"; }

  void Update() override {
    const std::string& written = _inputField->Text();
    auto starts = CharacterStarts(written);
    // The text's size is added as a last offset, so that the length of each character in bytes,
    // the final one included, is the difference of two neighbours.
    starts.push_back(static_cast<std::uint32_t>(written.size()));
    const int length = static_cast<int>(starts.size()) - 1;
    const int caret = std::min(static_cast<int>(_inputField->CaretPosition()), length);
    // Centres the window on the caret but keeps it inside the text. With 10 visible of 30
    // characters, caret 12 gives 7 to 17, and caret 28 gives 20 to 30 instead of 23 to 33. A text
    // shorter than the window starts at 0.
    const int start = std::clamp(caret - _visibleCharacters / 2, 0, std::max(0, length - _visibleCharacters));
    const int end = std::min(start + _visibleCharacters, length);
    std::string text;
    for (int at = start; at < end; ++at) {
      if (at == caret) text += AddCaret();
      const auto index = static_cast<std::size_t>(at);
      // Characters are added one by one so that the caret can go between them. It is markup of its
      // own and does not pass through PlayerText.
      text += PlayerText(written.substr(starts[index], starts[index + 1] - starts[index]));
    }
    // The loop stops before the position behind the last character, so a caret at the end of the
    // text, or in an empty one, is added here.
    if (caret >= end) text += AddCaret();
    _label->SetText(text);
    FollowPointer();
  }

  // Stays above the finger, but never leaves the text field.
  void FollowPointer() {
    const Rect field = RectTransformExtensions::WorldRect(_inputField->Host());
    const Rect own = RectTransformExtensions::WorldRect(Host());
    const float first = field.X + own.Width / 2;
    // Limits the centre of the preview: in a field from 100 to 500, a preview 80 wide stays
    // between 140 and 460. The inner max keeps the bounds in order when the preview is wider than
    // the field, as std::clamp requires.
    const float x = std::clamp(Input::Position().X, first, std::max(first, field.Right() - own.Width / 2));
    const RectTransform& parent = Host().Parent()->Rect();
    // The anchored position is in the parent's units, so both points are converted first and their
    // difference is the distance to move.
    const float way = parent.ToLocal({x, 0}).X - parent.ToLocal({own.Center().X, 0}).X;
    Host().Rect().SetAnchoredPosition(Host().Rect().AnchoredPosition() + Vector2{way, 0});
  }

  int _visibleCharacters = 10;
  Ref<TextInput> _inputField;
  Ref<Label> _label;
};

TYPE(CaretPreview, Component) {
  Field("_visibleCharacters", &CaretPreview::_visibleCharacters);
  Field("_inputField", &CaretPreview::_inputField);
  Field("_label", &CaretPreview::_label);
  Handler("Show", &CaretPreview::Show);
  Handler("Close", &CaretPreview::Close);
}

// Makes the text field and the area around it higher for a text of several lines.
class ChatInputFieldSize : public Component {
  friend struct ChatInputFieldSizeType;

  void OnTextFieldChanged() {
    const float height = _text->PreferredSize(_text->Host().Rect().Width()).Y;
    // With the default sizes, a text 100 high gives 40 extra, so the field becomes 148 and the
    // area 224. From a text height of 200 on, the extra stays at 140.
    const float extra = std::clamp(height - _defaultTextFieldHeight, 0.f, _maxExtraHeight);
    _inputField->SetPreferredHeight(_defaultInputFieldHeight + extra);
    _area->SetPreferredHeight(_defaultAreaHeight + extra);
  }

  Ref<LayoutElement> _inputField;
  Ref<LayoutElement> _area;
  Ref<Label> _text;
  float _defaultInputFieldHeight = 108;
  float _defaultTextFieldHeight = 60;
  float _defaultAreaHeight = 184;
  float _maxExtraHeight = 140;
};

TYPE(ChatInputFieldSize, Component) {
  Field("_inputField", &ChatInputFieldSize::_inputField);
  Field("_area", &ChatInputFieldSize::_area);
  Field("_text", &ChatInputFieldSize::_text);
  Field("_defaultInputFieldHeight", &ChatInputFieldSize::_defaultInputFieldHeight);
  Field("_defaultTextFieldHeight", &ChatInputFieldSize::_defaultTextFieldHeight);
  Field("_defaultAreaHeight", &ChatInputFieldSize::_defaultAreaHeight);
  Field("_maxExtraHeight", &ChatInputFieldSize::_maxExtraHeight);
  Handler("OnTextFieldChanged", &ChatInputFieldSize::OnTextFieldChanged);
}

}  // namespace Zemlo
