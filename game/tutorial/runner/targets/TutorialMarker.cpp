/*
 * Shows a frame around a tag's element, at once or after a delay, and moves it along with the
 * element until it is deactivated. Activate starts with Deactivate, so one tag and one pending
 * delay exist at a time.
 */
#include "game/tutorial/runner/targets/TutorialMarker.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

namespace Zemlo {

TYPE(TutorialMarker, Component) {}

namespace {

constexpr Vector2 FrameMargin{20, 20};  // added to the target's size

}  // namespace

void TutorialMarker::Activate(TutorialTag& tag, float delay) {
  Deactivate();
  _currentTag = &tag;
  UpdatePosition(tag);
  if (delay <= 0) {
    Host().SetActive(true);
  } else if (auto* runner = GameServices::CoroutineRunner()) {
    _waiting = runner->ScheduleWithSecondsRealtime(WhileAlive(this, [this] { Host().SetActive(true); }), delay);
  }
}

void TutorialMarker::Deactivate() {
  // Without this, a delay that is still running would show the marker again after it was hidden.
  StopSequence(_waiting);
  _currentTag = nullptr;
  Host().SetActive(false);
}

void TutorialMarker::LateUpdate() {
  if (_currentTag) UpdatePosition(*_currentTag);
}

void TutorialMarker::UpdatePosition(const TutorialTag& tag) {
  const RectTransform& target = tag.Rect().Rect();
  RectTransform& own = Host().Rect();
  own.SetSize(target.Size() + FrameMargin);
  // The move happens in the target's own space, so the frame is centred on it even when its pivot
  // is off-centre.
  own.SetWorldTransform(target.ToWorld() * Matrix::Move(target.LocalRect().Center()));
}

}  // namespace Zemlo
