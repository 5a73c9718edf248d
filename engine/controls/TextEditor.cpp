/*
 * Edits a UTF-8 string by character positions, translating them to bytes through _starts.
 * Insertion and deletion both end in Replace, which changes the string, measures it again and then
 * places the caret. Measure has to follow each change of the text before a position is used,
 * because MoveTo clamps to the new count. Moves with selection leave the anchor in place, and
 * other moves bring it along.
 */
#include "engine/controls/TextEditor.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/text/ShapedText.h"

namespace Engine {
namespace {

// Returns the longest prefix of whole characters that fits in `room` code points.
std::string_view Shortened(std::string_view text, std::size_t room) {
  if (Utf8::Length(text) <= room) return text;
  std::size_t end = 0;
  // The loop measures the text before each character. The last character needs no check, since the
  // whole text is already known to be too long.
  for (const std::uint32_t start : CharacterStarts(text)) {
    if (Utf8::Length(text.substr(0, start)) > room) break;
    end = start;
  }
  return text.substr(0, end);
}

}  // namespace

void TextEditor::SetText(std::string_view text, std::size_t limit) {
  _text = limit == 0 ? text : Shortened(text, limit);
  Measure();
  MoveTo(_caret);
}

std::string_view TextEditor::SelectedText() const {
  const std::uint32_t begin = _starts[SelectionBegin()];
  return std::string_view(_text).substr(begin, _starts[SelectionEnd()] - begin);
}

void TextEditor::MoveTo(std::size_t caret, bool selects) {
  _caret = std::min(caret, CharacterCount());
  _anchor = selects ? std::min(_anchor, CharacterCount()) : _caret;
}
void TextEditor::MoveLeft(bool byWord, bool selects) {
  if (HasSelection() && !selects) {
    MoveTo(SelectionBegin());
    return;
  }
  // The guard at 0 is needed because the unsigned position would wrap to a huge number, which
  // MoveTo would clamp to the end. MoveRight can leave its upper bound to that clamp.
  MoveTo(byWord ? WordBefore(_caret) : _caret - (_caret > 0 ? 1 : 0), selects);
}
void TextEditor::MoveRight(bool byWord, bool selects) {
  if (HasSelection() && !selects) {
    MoveTo(SelectionEnd());
    return;
  }
  MoveTo(byWord ? WordAfter(_caret) : _caret + 1, selects);
}
void TextEditor::SelectAll() {
  MoveTo(0);
  MoveTo(CharacterCount(), true);
}
// Grows in both directions from the given position, so a tap just behind a word still selects it.
// Between two spaces the selection is empty.
void TextEditor::SelectWordAt(std::size_t character) {
  std::size_t begin = std::min(character, CharacterCount());
  std::size_t end = begin;
  while (begin > 0 && IsInWord(begin - 1)) --begin;
  while (IsInWord(end)) ++end;
  MoveTo(begin);
  MoveTo(end, true);
}

bool TextEditor::Insert(std::string_view text, std::size_t limit) {
  const std::size_t kept = Utf8::Length(_text) - Utf8::Length(SelectedText());
  // With a limit of 10 and 8 code points of which 3 are selected, 5 are kept and 5 may come in.
  // The inner minimum prevents wrapping when the kept text already exceeds the limit.
  const std::string_view fitting = limit == 0 ? text : Shortened(text, limit - std::min(limit, kept));
  Replace(SelectionBegin(), SelectionEnd(), fitting);
  return fitting.size() == text.size();
}
void TextEditor::DeleteBackward(bool byWord) {
  // Without a selection, the neighbouring character or word is selected first. At the start of the
  // text this selects nothing, and Replace leaves the text as it is.
  if (!HasSelection()) MoveLeft(byWord, true);
  Replace(SelectionBegin(), SelectionEnd(), {});
}
void TextEditor::DeleteForward(bool byWord) {
  if (!HasSelection()) MoveRight(byWord, true);
  Replace(SelectionBegin(), SelectionEnd(), {});
}

void TextEditor::Replace(std::size_t begin, std::size_t end, std::string_view text) {
  const std::size_t first = _starts[begin];
  _text.replace(first, _starts[end] - first, text);
  Measure();
  // A combining mark may have merged with the previous character, so locate the caret by byte offset.
  const auto after = std::ranges::lower_bound(_starts, first + text.size());
  // Typing a two-byte accent after "e" gives the starts 0 and 3. The offset 3 is found at index 1,
  // behind the merged character.
  MoveTo(static_cast<std::size_t>(after - _starts.begin()));
}

void TextEditor::Measure() {
  _starts = CharacterStarts(_text);
  // The extra entry gives the position behind the last character a byte offset too.
  _starts.push_back(static_cast<std::uint32_t>(_text.size()));
}

bool TextEditor::IsInWord(std::size_t character) const {
  if (character >= CharacterCount()) return false;
  const auto first = static_cast<unsigned char>(_text[_starts[character]]);
  // Characters outside ASCII count as part of a word, so accented letters do not split one.
  return first >= 0x80 || std::isalnum(first) != 0 || first == '_';
}
// Skips the gap first and then the word: in "ab cd" followed by two spaces, 7 goes to 5 and then
// to 3.
std::size_t TextEditor::WordBefore(std::size_t caret) const {
  while (caret > 0 && !IsInWord(caret - 1)) --caret;
  while (caret > 0 && IsInWord(caret - 1)) --caret;
  return caret;
}
std::size_t TextEditor::WordAfter(std::size_t caret) const {
  while (IsInWord(caret)) ++caret;
  while (caret < CharacterCount() && !IsInWord(caret)) ++caret;
  return caret;
}

}  // namespace Engine
