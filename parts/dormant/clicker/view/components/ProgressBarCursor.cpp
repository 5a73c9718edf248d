/*
 * Keeps a cursor object in step with a position event, which Setup subscribes to and Disable lets
 * go.
 */
#include "parts/dormant/clicker/view/components/ProgressBarCursor.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Parts::ClickerMiniGames {

ENUM(MoveAxis, X, Y);

TYPE(ProgressBarCursor, Component) {
  Field("_moveAxis", &ProgressBarCursor::_moveAxis);
  Field("_container", &ProgressBarCursor::_container);
  Field("_cursor", &ProgressBarCursor::_cursor);
}

void ProgressBarCursor::Setup(PositionEvent cursorPositionEvent) {
  // The old event must be dropped while it is still stored, or the previous stage would go on
  // moving the cursor.
  Disable();
  _cursorPositionEvent = std::move(cursorPositionEvent);
  if (_cursorPositionEvent) _cursorPositionEvent->Subscribe(this, &ProgressBarCursor::Move);
}

void ProgressBarCursor::Disable() {
  if (_cursorPositionEvent) _cursorPositionEvent->Unsubscribe(this, &ProgressBarCursor::Move);
  _cursorPositionEvent = nullptr;
}

// With a container 400 wide and a position of 0.25, X becomes 100 and Y stays as it was.
void ProgressBarCursor::Move(float position) {
  const Vector2 size = _container->Rect().Size();
  Vector2 place = _cursor->Rect().AnchoredPosition();
  (_moveAxis == MoveAxis::X ? place.X : place.Y) = (_moveAxis == MoveAxis::X ? size.X : size.Y) * position;
  _cursor->Rect().SetAnchoredPosition(place);
}

}  // namespace Parts::ClickerMiniGames
