#include "game/tutorial/runner/targets/TutorialHand.h"

#include "engine/ui/Screen.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

namespace Zemlo {

TYPE(TutorialHand, TutorialMarker) {
  Field("_internalHandActiveSwitch", &TutorialHand::_internalHandActiveSwitch);
}

namespace {

constexpr float LowestShare = 0.15f;  // a hand that came from below a lower target would be cut off

}  // namespace

void TutorialHand::UpdatePosition(const TutorialTag& tag) {
  const RectTransform& target = tag.HandRect().Rect();
  const Vector2 point = target.ToWorld().Point(target.LocalRect().Center());
  Host().Rect().SetWorldPosition(point);
  Host().Rect().SetWorldRotation(target.WorldRotation());
  const int state = point.Y < Screen::Size().Y * LowestShare ? 2 : 1;
  _internalHandActiveSwitch->SetState(tag.IsVisible() ? state : 0);
}

}  // namespace Zemlo
