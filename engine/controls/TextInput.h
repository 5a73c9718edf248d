#pragma once

#include <string>

#include "engine/controls/DragRelay.h"
#include "engine/controls/Selectable.h"
#include "engine/controls/TextEditor.h"
#include "engine/math/Rect.h"
#include "engine/scene/Event.h"

namespace Engine {

class Label;
class TextCaret;

enum class TextLines {
  Single,
  Submitting,  // multi-line, but Enter submits
  Several
};

// An editable text field. Its label scrolls inside a masked parent to keep the caret visible.
class TextInput : public Selectable,
                  public IPointerClickHandler,
                  public IBeginDragHandler,
                  public IDragHandler,
                  public IEndDragHandler,
                  public ISelectHandler,
                  public IDeselectHandler,
                  public IKeyHandler {
 public:
  const std::string& Text() const { return _text; }
  void SetText(const std::string& text);
  void SetTextSilently(const std::string& text);
  int CharacterLimit() const { return _characterLimit; }
  void SetCharacterLimit(int limit);  // 0 means unlimited
  void SetLines(TextLines lines) { _lines = lines; }
  bool IsPassword() const { return _isPassword; }
  void SetPassword(bool isPassword);
  // Replaces the selection, as typing and pasting do.
  void Insert(std::string_view text);

  // Start and stop editing.
  virtual void ActivateInputField();
  virtual void DeactivateInputField();
  bool KeepsFocus() const { return _keepsFocus; }
  bool IsEditing() const { return _isEditing; }

  // Positions count grapheme clusters.
  std::size_t CaretPosition() const { return _editor.Caret(); }
  std::size_t SelectionAnchor() const { return _editor.Anchor(); }
  bool HasSelection() const { return _editor.HasSelection(); }
  void SetCaretPosition(std::size_t caret, bool selects = false);
  void MoveCaretToEnd() { SetCaretPosition(_editor.CharacterCount()); }
  void SelectAll();

  float CaretBlinkRate() const { return _caretBlinkRate; }
  void SetCaretBlinkRate(float timesASecond);  // 0 disables blinking
  Label* TextLabel() const { return _label.Get(); }

  // Also raised by SetText.
  Event<std::string> ValueChanged;
  Event<std::string> Submitted;
  Event<std::string> Focused;
  Event<std::string> EditEnded;
  // Raised when a typed or pasted text was shortened to the character limit.
  Event<> Truncated;

  void OnPointerDown(Pointer& pointer) override;
  void OnPointerClick(Pointer& pointer) override;
  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnEndDrag(Pointer& pointer) override;
  void OnSelect() override;
  void OnDeselect() override;
  bool OnKey(const KeyEvent& key) override;
  void OnText(const TextEvent& text) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;
  void OnRectChanged() override { _mustShowCaret = true; }
  void OnFieldsChanged() override;
  void OnApplicationFocus(bool hasFocus) override;

 private:
  friend struct TextInputType;

  template <class F>
  void Edit(F change);
  void BeginEdit();
  bool RunShortcut(const KeyEvent& key);
  bool MoveByKey(const KeyEvent& key);
  void Submit();
  std::string Allowed(std::string_view text) const;
  std::size_t CaretAt(Vector2 screenPoint) const;
  std::size_t EndOfLine(bool isBeginning) const;

  std::string ShownText() const;
  void ShowText();
  void ShowCaret();
  void KeepInView(const Rect& caret);

  std::string _text;  // a reflected field, so templates can set it and clones copy it
  Ref<Label> _label;
  Ref<SceneObject> _placeholder;
  Ref<SceneObject> _focusMark;  // shown while editing
  int _characterLimit = 0;
  TextLines _lines = TextLines::Single;
  bool _isPassword = false;
  bool _isReadOnly = false;
  bool _selectsAllOnFocus = false;
  bool _takesFocus = false;  // as soon as it is shown
  bool _keepsFocus = false;  // after Enter
  float _caretBlinkRate = 0.85f;
  float _caretWidth = 4;
  std::optional<Color> _caretTint;  // defaults to the text colour
  Color _selectionTint = Color::FromHex(0x2F6BFF, 0.3f);

  TextEditor _editor;
  std::string _preview;  // IME composition at the caret
  std::string _textBefore;
  bool _isEditing = false;
  bool _mustShowCaret = false;
  bool _mustTakeFocus = false;
  double _blinkStart = 0;
  double _lastTap = -1;
  DragRelay _relay;
  Vector2 _scrolled;  // the label's scroll offset
  Ref<TextCaret> _caret;
};

}  // namespace Engine
