/*
 * Puts the hand on the tag's point and turns it like the target, then picks the switch state that
 * hides it or makes it come from below or above.
 */
#include "game/tutorial/runner/targets/TutorialHand.h"

#include "engine/base/Type.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

namespace Zemlo {

TYPE(TutorialHand, TutorialMarker) {
  Field("_internalHandActiveSwitch", &TutorialHand::_internalHandActiveSwitch);
}

namespace {

constexpr float HandLength = 260;

}  // namespace

void TutorialHand::UpdatePosition(const TutorialTag& tag) {
  const RectTransform& target = tag.HandRect().Rect();
  Host().Rect().SetWorldPosition(tag.HandPoint());
  Host().Rect().SetWorldRotation(target.WorldRotation());
  // Needs the position and rotation set above. Without rotation or scaling, a point at Y 200 gives
  // 200 - 260 = -60, so the hand comes from above.
  const bool isCutOff = Host().Rect().ToWorld().Point({0, -HandLength}).Y < 0;  // if it came from below
  const int state = isCutOff ? 2 : 1;
  _internalHandActiveSwitch->SetState(tag.IsUsable() ? state : 0);
}

}  // namespace Zemlo
