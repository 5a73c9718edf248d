/*
 * Draws the selection boxes, or the caret when nothing is selected, and marks itself changed just
 * when its content differs.
 */
#include "engine/controls/TextCaret.h"

#include "engine/base/Type.h"

namespace Engine {

TYPE(TextCaret, Graphic) {}

void TextCaret::Show(const Rect& caret, std::vector<Rect> selection, const Color& selectionTint) {
  if (caret == _caret && selection == _selection && selectionTint == _selectionTint) return;
  _caret = caret;
  _selection = std::move(selection);
  _selectionTint = selectionTint;
  MarkChanged();
}
void TextCaret::SetBlinkedOff(bool isOff) {
  if (isOff == _isOff) return;
  _isOff = isOff;
  MarkChanged();
}

void TextCaret::Draw(DrawList& list, const Paint& paint) {
  const Vector2 corner = Area().LowerLeft();
  Paint selected = paint;
  selected.Tint = _selectionTint;
  // The two opacities multiply: a selection of 0.3 on a graphic faded to 0.5 is drawn at 0.15.
  selected.Tint.A *= paint.Tint.A;
  for (const Rect& box : _selection) list.DrawBox(box.Moved(corner), selected);
  if (!_isOff && _selection.empty()) list.DrawBox(_caret.Moved(corner), paint);
}

// Includes the caret even while it is blinked off, so that blinking does not change the area.
Rect TextCaret::DrawnArea() const {
  Rect area = _caret;
  for (const Rect& box : _selection) area = area.Union(box);
  return area.Moved(Area().LowerLeft());
}

}  // namespace Engine
