#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// The editing model of a text input: a string, a caret and a selection anchor. Positions count grapheme clusters.
class TextEditor {
 public:
  const std::string& Text() const { return _text; }
  // Keeps the caret position, clamped to the new text.
  void SetText(std::string_view text, std::size_t limit = 0);

  std::size_t CharacterCount() const { return _starts.size() - 1; }
  std::size_t Caret() const { return _caret; }
  std::size_t Anchor() const { return _anchor; }
  std::size_t SelectionBegin() const { return _caret < _anchor ? _caret : _anchor; }
  std::size_t SelectionEnd() const { return _caret < _anchor ? _anchor : _caret; }
  bool HasSelection() const { return _caret != _anchor; }
  std::string_view SelectedText() const;

  void MoveTo(std::size_t caret, bool selects = false);
  void MoveLeft(bool byWord, bool selects);
  void MoveRight(bool byWord, bool selects);
  void SelectAll();
  void SelectWordAt(std::size_t character);

  // Replaces the selection, truncating `text` to fit the limit. The limit counts code points, like the server;
  // 0 means unlimited. Returns false if the text was truncated.
  bool Insert(std::string_view text, std::size_t limit = 0);
  void DeleteBackward(bool byWord = false);
  void DeleteForward(bool byWord = false);

 private:
  void Measure();
  void Replace(std::size_t begin, std::size_t end, std::string_view text);
  bool IsInWord(std::size_t character) const;
  std::size_t WordBefore(std::size_t caret) const;
  std::size_t WordAfter(std::size_t caret) const;

  std::string _text;
  std::vector<std::uint32_t> _starts{0};  // byte offset of each character, plus the end
  std::size_t _caret = 0;
  std::size_t _anchor = 0;
};

}  // namespace Engine
