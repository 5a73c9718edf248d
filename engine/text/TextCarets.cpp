// TextLayout: hit testing, carets and selections.
#include "engine/text/TextLayout.h"

namespace Engine {

// The y axis points up, so the bottom edge is the baseline minus the descent.
Rect TextLayout::BoxOf(const Place& place) const {
  const Line& line = _lines[static_cast<std::size_t>(place.Line)];
  return {place.X, line.BaseY - line.Descent, place.Width, line.Ascent + line.Descent};
}

std::size_t TextLayout::CharacterCount() const {
  return Shaped().Characters.size();
}

std::optional<Rect> TextLayout::CharacterBox(std::size_t character) const {
  Arrange();
  // A character that was cut off is on no line and so has no box.
  if (character >= _places.size() || _places[character].Line < 0) return {};
  return BoxOf(_places[character]);
}

std::optional<std::string> TextLayout::LinkAt(Vector2 point) const {
  Arrange();
  if (_rich.Links.empty()) return {};
  for (std::size_t i = 0; i < _places.size(); ++i) {
    const int link = RunOf(_shaped->Characters[i]).Link;
    if (link >= 0 && _places[i].Line >= 0 && BoxOf(_places[i]).Contains(point)) {
      return _rich.Links[static_cast<std::size_t>(link)];
    }
  }
  return {};
}

// Needs arranged lines and at least one of them, since size() - 1 would wrap; the callers see to
// both. The end of the text and characters that were cut off count as the last line.
std::size_t TextLayout::LineOfCaret(std::size_t caret) const {
  const std::vector<TextCharacter>& characters = _shaped->Characters;
  const std::size_t last = _lines.size() - 1;
  if (caret < characters.size()) return _places[caret].Line < 0 ? last : static_cast<std::size_t>(_places[caret].Line);
  return last;
}

Rect TextLayout::CaretBox(std::size_t caret) const {
  Arrange();
  constexpr float Shares[] = {0, 0.5f, 1};
  if (_lines.empty()) {  // use the position of an empty first line
    const float height = 1.2f * _style.Size;
    // The share counts from the bottom: the first anchor gives 1, which puts the caret at the top
    // of the box.
    const float share = 1 - Shares[static_cast<int>(_style.Anchor)];
    return {_box.X * Shares[static_cast<int>(_style.Align)], (_box.Y - height) * share, 0, height};
  }
  const std::size_t index = LineOfCaret(caret);
  const Line& line = _lines[index];
  float x = _box.X * Shares[static_cast<int>(_style.Align)];
  if (caret >= line.Begin && caret < line.End) {
    const bool isRightToLeft = _shaped->Characters[caret].Level % 2 != 0;
    // The caret stands where reading of its character starts: on the left in left-to-right text,
    // on the right in right-to-left text.
    x = _places[caret].X + (isRightToLeft ? _places[caret].Width : 0);
  } else if (line.End > line.Begin) {
    const bool isRightToLeft = _shaped->Characters[line.End - 1].Level % 2 != 0;
    // Past the last character of the line, use the edge where reading of it ends.
    x = _places[line.End - 1].X + (isRightToLeft ? 0 : _places[line.End - 1].Width);
  }
  return {x, line.BaseY - line.Descent, 0, line.Ascent + line.Descent};
}

std::size_t TextLayout::CaretIn(std::size_t index, float x) const {
  const Line& line = _lines[index];
  // Except on the last line, the end position belongs to the next line.
  const std::size_t end = index + 1 < _lines.size() && line.End > line.Begin ? line.End - 1 : line.End;
  std::size_t best = line.Begin;
  float nearest = std::numeric_limits<float>::max();
  // With mixed directions x does not grow steadily with the caret, so compare every position. On a
  // tie the earlier one wins.
  for (std::size_t caret = line.Begin; caret <= end; ++caret) {
    const float distance = std::abs(CaretBox(caret).X - x);
    if (distance >= nearest) continue;
    nearest = distance;
    best = caret;
  }
  return best;
}

std::size_t TextLayout::CaretAt(Vector2 point) const {
  Arrange();
  if (_lines.empty()) return 0;
  // A point above the text picks the first line, and one below it the last.
  std::size_t index = 0;
  while (index + 1 < _lines.size() && point.Y < _lines[index].BaseY - _lines[index].Descent) ++index;
  return CaretIn(index, point.X);
}

std::size_t TextLayout::CaretAbove(std::size_t caret) const {
  Arrange();
  if (_lines.empty() || LineOfCaret(caret) == 0) return 0;
  return CaretIn(LineOfCaret(caret) - 1, CaretBox(caret).X);
}

std::size_t TextLayout::CaretBelow(std::size_t caret) const {
  Arrange();
  // From the last line the caret goes to the end of the whole text, even if some of it was cut
  // off.
  if (_lines.empty() || LineOfCaret(caret) + 1 == _lines.size()) return CharacterCount();
  return CaretIn(LineOfCaret(caret) + 1, CaretBox(caret).X);
}

std::vector<Rect> TextLayout::SelectionBoxes(std::size_t from, std::size_t to) const {
  Arrange();
  std::vector<Rect> boxes;
  for (const Line& line : _lines) {
    std::vector<Rect> parts;
    for (std::size_t i = std::max<std::size_t>(from, line.Begin); i < std::min<std::size_t>(to, line.End); ++i) {
      parts.push_back(BoxOf(_places[i]));
    }
    // With mixed directions, neighbours in the text may lie apart on screen, so merge by position:
    // boxes from 0 to 10 and from 10 to 18 become one from 0 to 18.
    std::ranges::sort(parts, {}, &Rect::X);
    // Boxes from here on belong to this line; those of earlier lines must not be extended.
    const std::size_t first = boxes.size();
    for (const Rect& part : parts) {
      if (boxes.size() > first && part.X <= boxes.back().Right() + 0.01f) {
        boxes.back().Width = part.Right() - boxes.back().X;
      } else {
        boxes.push_back(part);
      }
    }
  }
  return boxes;
}

}  // namespace Engine
