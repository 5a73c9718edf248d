/*
 * Connects a TextEditor with a label, the keys, the pointer and the text input of the window. User
 * edits and SetText pass through Edit, which copies the editor's text into the field, shows it and
 * then raises ValueChanged. Selecting the object starts editing and deselecting it ends editing,
 * and both paths are guarded by _isEditing because they can lead back into themselves. ShowText
 * updates the label at once, while the caret and the scrolling wait for LateUpdate.
 */
#include "engine/controls/TextInput.h"

#include <cmath>

#include <unicode/uchar.h>

#include "engine/base/Type.h"
#include "engine/base/Utf8.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerSystem.h"
#include "engine/controls/TextCaret.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/ShapedText.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {
namespace {

constexpr double DoubleTapSeconds = 0.3;
constexpr std::string_view Bullet = "\u2022";

// The field that the window collects text for. A field may end its editing after the next one has begun.
Ref<TextInput>& TextReceiver() {
  // Allocated and not freed, so that a field destroyed while the program exits can still use it.
  static auto& field = *new Ref<TextInput>;
  return field;
}

bool IsLineBreak(char32_t character) {
  return character == U'\n' || character == U'\u0085' || character == U'\u2028' || character == U'\u2029';
}

}  // namespace

ENUM(TextLines, Single, Submitting, Several);

TYPE(TextInput, Selectable) {
  Field("text", &TextInput::_text);
  Field("label", &TextInput::_label);
  Field("placeholder", &TextInput::_placeholder).Optional();
  Field("focusMark", &TextInput::_focusMark).Optional();
  Field("characterLimit", &TextInput::_characterLimit);
  Field("lines", &TextInput::_lines);
  Field("password", &TextInput::_isPassword);
  Field("readOnly", &TextInput::_isReadOnly);
  Field("selectAllOnFocus", &TextInput::_selectsAllOnFocus);
  Field("takeFocus", &TextInput::_takesFocus);
  Field("keepFocus", &TextInput::_keepsFocus);
  Field("caretBlinkRate", &TextInput::_caretBlinkRate);
  Field("caretWidth", &TextInput::_caretWidth);
  Field("caretColor", &TextInput::_caretTint);
  Field("selectionColor", &TextInput::_selectionTint);
  Event("onValueChanged", &TextInput::ValueChanged);
  Event("onSubmit", &TextInput::Submitted);
  Event("onFocus", &TextInput::Focused);
  Event("onEndEdit", &TextInput::EditEnded);
  Event("onTruncated", &TextInput::Truncated);
  Handler("SetText", &TextInput::SetText);
  Handler("Activate", &TextInput::ActivateInputField);
  Handler("Deactivate", &TextInput::DeactivateInputField);
}

// Runs one change of the editor and publishes the result. The text is stored and shown before the
// event, so a listener that reads or sets it finds the field up to date.
template <class F>
void TextInput::Edit(F change) {
  change();
  const bool isChanged = _text != _editor.Text();
  _text = _editor.Text();
  ShowText();
  if (isChanged) ValueChanged.Invoke(_text);
}

void TextInput::SetText(const std::string& text) {
  Edit([&] { _editor.SetText(Allowed(text), static_cast<std::size_t>(_characterLimit)); });
}
void TextInput::SetTextSilently(const std::string& text) {
  _editor.SetText(Allowed(text), static_cast<std::size_t>(_characterLimit));
  _text = _editor.Text();
  ShowText();
}
void TextInput::SetCharacterLimit(int limit) {
  // A negative limit would turn into a huge one in the cast to an unsigned size, so it becomes 0,
  // which means unlimited.
  _characterLimit = std::max(limit, 0);
  // Setting the text again shortens it to the new limit at once, and listeners hear of it if it
  // changed.
  SetText(_text);
}
void TextInput::SetPassword(bool isPassword) {
  _isPassword = isPassword;
  ShowText();
}

// Removes control characters and turns tabs, and line breaks in a single-line field, into spaces.
std::string TextInput::Allowed(std::string_view text) const {
  std::string allowed;
  for (std::size_t at = 0; at < text.size();) {
    const char32_t character = Utf8::Next(text, at);
    const bool isBreak = IsLineBreak(character);
    // Tabs and some line breaks are control characters themselves, so they must be recognised
    // before the filter below. A carriage return is not treated as a break and is dropped, which
    // makes one break out of "\r\n".
    if (isBreak || character == U'\t') {
      allowed += isBreak && _lines != TextLines::Single ? '\n' : ' ';
    } else if (!u_isISOControl(static_cast<UChar32>(character))) {
      Utf8::Append(allowed, character);
    }
  }
  return allowed;
}

void TextInput::ActivateInputField() {
  // OnSelect calls this method as well, so the editing may have begun by the time this returns.
  // BeginEdit then does nothing.
  PointerSystem::Select(&Host());
  BeginEdit();
}
void TextInput::BeginEdit() {
  if (_isEditing || !IsRunning() || !IsInteractable()) return;
  _isEditing = true;
  // Escape compares with this text and brings it back.
  _textBefore = _text;
  if (_label) {
    // The caret object covers the label exactly, so the boxes from the label's layout can be drawn
    // in it without conversion.
    SceneObject& object = SceneObject::Create("caret", &_label->Host());
    object.Rect().SetAnchors({0, 0}, {1, 1});
    object.Rect().SetOffsets({}, {});
    _caret = &object.AddComponent<TextCaret>();
    _caret->SetRaycastTarget(false);
  }
  if (Window* window = Screen::CurrentWindow(); window != nullptr && !_isReadOnly) {
    const auto corners = Host().Rect().WorldCorners();
    window->StartTextInput(Rect::FromCorners(corners[0], corners[2]));
    TextReceiver() = this;
  }
  // Placed at the end first, which also drops an earlier selection, before everything is selected
  // on request.
  _editor.MoveTo(_editor.CharacterCount());
  if (_selectsAllOnFocus) _editor.SelectAll();
  ShowText();
  Focused.Invoke(_text);
}
void TextInput::DeactivateInputField() {
  if (!_isEditing) return;
  // Cleared before anything else, because deselecting below can call this method again through
  // OnDeselect.
  _isEditing = false;
  _preview.clear();
  if (_caret) _caret->Host().Destroy();
  _caret = nullptr;
  // When another field has already become the receiver, the window must go on collecting text for
  // that one.
  if (TextReceiver() == this) {
    TextReceiver() = nullptr;
    if (Window* window = Screen::CurrentWindow()) window->StopTextInput();
  }
  // Ends the selection and lets the next ShowCaret scroll the label back to the beginning.
  _editor.MoveTo(0);
  ShowText();
  if (PointerSystem::Selected() == &Host()) PointerSystem::Select(nullptr);
  // Raised last, when the editing state is already reset, so a listener may start editing again.
  // The copy keeps the argument intact if it changes the text.
  EditEnded.Invoke(std::string(_text));
}

void TextInput::OnSelect() {
  ActivateInputField();
}
void TextInput::OnDeselect() {
  DeactivateInputField();
}
void TextInput::OnApplicationFocus(bool hasFocus) {
  if (!hasFocus) DeactivateInputField();
}

void TextInput::SetCaretPosition(std::size_t caret, bool selects) {
  _editor.MoveTo(caret, selects);
  ShowText();
}
void TextInput::SelectAll() {
  _editor.SelectAll();
  ShowText();
}
void TextInput::SetCaretBlinkRate(float timesASecond) {
  _caretBlinkRate = timesASecond;
  // Starts a new blink, so the caret is visible right after the change.
  _blinkStart = Time::UnscaledNow();
}

// --- Pointer input

std::size_t TextInput::CaretAt(Vector2 screenPoint) const {
  if (!_label) return 0;
  const RectTransform& rect = _label->Host().Rect();
  // The layout measures from the lower-left corner of the label. Scrolling moves the label itself,
  // so the local point already takes it into account.
  return _label->TextBox().CaretAt(rect.ToLocal(screenPoint) - rect.LocalRect().LowerLeft());
}

// Finds the end of the displayed line by walking until the height of the caret box changes, since
// a wrapped line has no break to search for. In "abcd\nefgh", Home from 7 passes 6 and stops at 5,
// because 4 lies on the line above.
std::size_t TextInput::EndOfLine(bool isBeginning) const {
  std::size_t caret = _editor.Caret();
  const std::size_t last = isBeginning ? 0 : _editor.CharacterCount();
  if (!_label || _lines == TextLines::Single) return last;
  const TextLayout& text = _label->TextBox();
  const float line = text.CaretBox(caret).Y;
  while (caret != last) {
    const std::size_t next = isBeginning ? caret - 1 : caret + 1;
    if (text.CaretBox(next).Y != line) break;
    caret = next;
  }
  return caret;
}

void TextInput::OnPointerDown(Pointer& pointer) {
  Selectable::OnPointerDown(pointer);
  if (pointer.Button != 0) return;
  const bool isDouble = pointer.PressTime - _lastTap < DoubleTapSeconds;
  // Remembered even when the field is not being edited. The first tap can then start the editing
  // with its click, and a second press within the interval selects a word.
  _lastTap = pointer.PressTime;
  if (!_isEditing) return;
  if (isDouble) {
    _editor.SelectWordAt(CaretAt(pointer.Position));
    ShowText();
  } else {
    SetCaretPosition(CaretAt(pointer.Position));
  }
}
// Editing starts on click rather than on press, because the press may turn into a scroll.
void TextInput::OnPointerClick(Pointer& pointer) {
  if (pointer.Button != 0 || _isEditing) return;
  ActivateInputField();
  // Skipped when everything was selected on focus, because placing the caret would drop that
  // selection.
  if (_isEditing && !_selectsAllOnFocus) SetCaretPosition(CaretAt(pointer.Position));
}

void TextInput::OnBeginDrag(Pointer& pointer) {
  // While editing, a drag selects text. Otherwise the relay is asked first, and just when it
  // declines does a drag with button 0 start the editing.
  if (_isEditing || _relay.Begin(Host(), pointer) || pointer.Button != 0) return;
  ActivateInputField();
  // The press position becomes the anchor from which OnDrag extends the selection, so the distance
  // covered before the drag began is included.
  if (_isEditing) SetCaretPosition(CaretAt(pointer.PressPosition));
}
void TextInput::OnDrag(Pointer& pointer) {
  if (_relay.Drag(pointer) || !_isEditing || pointer.Button != 0) return;
  SetCaretPosition(CaretAt(pointer.Position), true);
}
void TextInput::OnEndDrag(Pointer& pointer) {
  _relay.End(pointer);
}

// --- Keys

void TextInput::OnText(const TextEvent& text) {
  if (!_isEditing || _isReadOnly) return;
  if (text.IsPreview) {
    // A composition stays out of the editor: it replaces the previous one on display, raises no
    // ValueChanged and does not count towards the limit.
    _preview = Allowed(text.Text);
    ShowText();
    return;
  }
  // The final text takes the place of the composition, which would otherwise be shown beside it.
  _preview.clear();
  Insert(text.Text);
}

void TextInput::Insert(std::string_view text) {
  bool fits = true;
  // Filtering comes before the limit, so removed characters use up no room. Truncated follows
  // ValueChanged, when the shortened text is already in place.
  Edit([&] { fits = _editor.Insert(Allowed(text), static_cast<std::size_t>(_characterLimit)); });
  if (!fits) Truncated.Invoke();
}

bool TextInput::OnKey(const KeyEvent& key) {
  if (!_isEditing) return false;
  if (!_preview.empty()) return true;  // the key belongs to the IME
  // Shortcuts are tried before movement because both use Control: Control with C ends here, while
  // Control with Left is unknown to RunShortcut and moves by a word below.
  if (key.HasControl && RunShortcut(key)) return true;
  if (MoveByKey(key)) return true;
  const bool byWord = key.HasControl || key.HasAlt;
  switch (key.Code) {
    case Key::Backspace:
      // A read-only field still consumes the key, it just leaves the text alone.
      if (!_isReadOnly) Edit([&] { _editor.DeleteBackward(byWord); });
      return true;
    case Key::Delete:
      if (!_isReadOnly) Edit([&] { _editor.DeleteForward(byWord); });
      return true;
    case Key::Enter:
      if (_lines == TextLines::Several || (_lines == TextLines::Submitting && key.HasShift)) {
        // Takes the same path as typed text, so the read-only check and the character limit apply
        // to line breaks too.
        OnText({.Text = "\n"});
      } else {
        Submit();
      }
      return true;
    case Key::Escape:
      if (_text == _textBefore) {  // nothing to discard: the key also closes the dialog
        DeactivateInputField();
        return false;
      }
      // Restores the text through SetText, so listeners that followed the edits are told about the
      // return as well. The editing then ends as it does for Back.
      SetText(_textBefore);
      [[fallthrough]];
    case Key::Back:  // dismisses the keyboard, as on phones
      DeactivateInputField();
      return true;
    default:
      return false;
  }
}

void TextInput::Submit() {
  Submitted.Invoke(std::string(_text));  // copied because a listener may clear the field
  if (!_keepsFocus) DeactivateInputField();
}

bool TextInput::RunShortcut(const KeyEvent& key) {
  Window* window = Screen::CurrentWindow();
  switch (key.Code) {
    case Key::A:
      SelectAll();
      return true;
    case Key::C:
    case Key::X:
      // Nothing is copied from a password field or without a selection, but the shortcut still
      // counts as handled.
      if (window == nullptr || _isPassword || !_editor.HasSelection()) return true;
      window->SetClipboard(std::string(_editor.SelectedText()));
      // Inserting an empty text replaces the selection with nothing, and this happens after the
      // clipboard has its copy.
      if (key.Code == Key::X && !_isReadOnly) Edit([&] { _editor.Insert({}); });
      return true;
    case Key::V:
      if (window != nullptr) OnText({.Text = window->Clipboard()});
      return true;
    default:
      return false;
  }
}

bool TextInput::MoveByKey(const KeyEvent& key) {
  const bool byWord = key.HasControl || key.HasAlt;
  const std::size_t caret = _editor.Caret();
  switch (key.Code) {
    case Key::Left:
      _editor.MoveLeft(byWord, key.HasShift);
      break;
    case Key::Right:
      _editor.MoveRight(byWord, key.HasShift);
      break;
    case Key::Up:
      // Without a label there are no lines to move between, so Up goes to the start and Down to
      // the end.
      _editor.MoveTo(_label ? _label->TextBox().CaretAbove(caret) : 0, key.HasShift);
      break;
    case Key::Down:
      _editor.MoveTo(_label ? _label->TextBox().CaretBelow(caret) : _editor.CharacterCount(), key.HasShift);
      break;
    case Key::Home:
      _editor.MoveTo(EndOfLine(true), key.HasShift);
      break;
    case Key::End:
      _editor.MoveTo(EndOfLine(false), key.HasShift);
      break;
    default:
      return false;
  }
  ShowText();
  return true;
}

// --- Display

std::string TextInput::ShownText() const {
  std::string text = _text;
  const std::vector<std::uint32_t> starts = CharacterStarts(text);
  const std::size_t caret = _editor.Caret();
  // These starts have no entry for the end of the text, so a caret behind the last character falls
  // back to the byte size.
  text.insert(caret < starts.size() ? starts[caret] : text.size(), _preview);
  if (!_isPassword) return text;
  std::string hidden;
  // One bullet for each character, not for each byte or code point, so that caret positions fit
  // the hidden text too.
  for (std::size_t i = CharacterStarts(text).size(); i > 0; --i) hidden += Bullet;
  return hidden;
}

void TextInput::ShowText() {
  if (!_label) return;
  _label->SetRich(false);  // user input must not be parsed as markup
  _label->SetWrapped(_lines != TextLines::Single);
  _label->SetText(ShownText());
  if (_placeholder) _placeholder->SetActive(_text.empty() && _preview.empty());
  if (_focusMark) _focusMark->SetActive(_isEditing);
  _mustShowCaret = true;  // deferred until sizes are final
  _blinkStart = Time::UnscaledNow();
}

void TextInput::LateUpdate() {
  // The request stays pending while the field is not interactable and is fulfilled in the first
  // update after that changes.
  if (_mustTakeFocus && IsInteractable()) {
    _mustTakeFocus = false;
    ActivateInputField();
  }
  if (_mustShowCaret) ShowCaret();
  if (!_caret) return;
  // Counts blinks since the last change. At 2 a second, 0.3 seconds make 0.6 turns, and a fraction
  // from 0.5 up hides the caret. A rate of 0 stays at 0 turns, so the caret remains visible.
  const double turns = (Time::UnscaledNow() - _blinkStart) * static_cast<double>(_caretBlinkRate);
  _caret->SetBlinkedOff(turns - std::floor(turns) >= 0.5);
}

void TextInput::ShowCaret() {
  _mustShowCaret = false;
  if (!_label) return;
  const TextLayout& text = _label->TextBox();
  // During a composition the caret stands behind the preview, which the label shows but the editor
  // does not count.
  Rect caret = text.CaretBox(_editor.Caret() + CharacterStarts(_preview).size());
  caret.X -= _caretWidth / 2;
  caret.Width = _caretWidth;
  if (_caret) {
    std::vector<Rect> selection;
    if (_editor.HasSelection()) selection = text.SelectionBoxes(_editor.SelectionBegin(), _editor.SelectionEnd());
    _caret->SetTint(_caretTint.value_or(Theme::Look(_label->StyleName()).Paint.Tint));
    _caret->Show(caret, std::move(selection), _selectionTint);
  }
  // Also runs when there is no caret object, which is how the text returns to its beginning after
  // editing.
  KeepInView(caret);
}

// Scrolls the text the minimum distance that keeps the caret visible, and never past its ends.
void TextInput::KeepInView(const Rect& caret) {
  const TextLayout& text = _label->TextBox();
  // The first and last caret positions span the width of a single line or the height of several.
  // Growing them by the caret width leaves room for the caret at both ends.
  const Rect all = text.CaretBox(0).Grown(_caretWidth).Union(text.CaretBox(text.CharacterCount()).Grown(_caretWidth));
  const Vector2 room = _label->Host().Rect().Size();
  const auto place = [](float moved, float room, float low, float high, float caretLow, float caretHigh) {
    if (high - low <= room) return 0.f;
    // With a room of 100 and a caret from 130 to 134, an offset of 0 becomes -34, which puts the
    // right edge of the caret at 100. The inner maximum keeps the bounds in order, as std::clamp
    // requires, when the caret is larger than the room.
    moved = std::clamp(moved, -caretLow, std::max(room - caretHigh, -caretLow));
    // The text is larger than the room here, so these bounds are in order. They leave no gap
    // before its beginning or behind its end.
    return std::clamp(moved, room - high, -low);
  };
  const Vector2 next{
      _lines == TextLines::Single ? place(_scrolled.X, room.X, all.X, all.Right(), caret.X, caret.Right()) : 0,
      _lines == TextLines::Single ? 0 : place(_scrolled.Y, room.Y, all.Y, all.Top(), caret.Y, caret.Top())};
  if (next == _scrolled) return;
  RectTransform& rect = _label->Host().Rect();
  // Adds the difference alone, so the position that the label had before scrolling is preserved.
  rect.SetAnchoredPosition(rect.AnchoredPosition() + next - _scrolled);
  _scrolled = next;
}

void TextInput::OnEnable() {
  Selectable::OnEnable();
  // Templates and clones fill in the field but not the editor. This hands the text over, filtered
  // and limited, without raising an event.
  SetTextSilently(_text);
  _mustTakeFocus = _takesFocus;
}
void TextInput::OnDisable() {
  DeactivateInputField();
  // No pointer event accompanies disabling, so an empty pointer is passed to end a drag that is
  // still being relayed.
  Pointer gone;
  _relay.End(gone);
  Selectable::OnDisable();
}
void TextInput::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  if (IsRunning()) SetTextSilently(_text);
}

}  // namespace Engine
