/*
 * A bump is two linear tweens in a row: the end of the first starts the second, whose end allows
 * the next bump.
 */
#include "game/shell/animation/BumpBehaviour.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(BumpBehaviour, Component) {
  Field("_rect", &BumpBehaviour::_rect);
  Field("_scale", &BumpBehaviour::_scale);
  Field("_duration", &BumpBehaviour::_duration);
  Handler("Bump", &BumpBehaviour::Bump);
  Handler("Stop", &BumpBehaviour::Stop);
}

void BumpBehaviour::Bump() {
  if (std::exchange(_bumping, true)) return;
  // With the defaults the scale goes from 1 to 1.2 in 0.1 and back in another 0.1, so a bump takes
  // 0.2.
  Scale(1, _scale, [this] { Scale(_scale, 1, [this] { _bumping = false; }); });
}

void BumpBehaviour::Scale(float from, float to, std::function<void()> onComplete) {
  const auto show = [this](float scale) {
    if (_rect) _rect->Rect().SetScale(scale);
  };
  _tween = Tween::FromTo(this, from, to, _duration, show).SetEase(Ease::Linear).OnComplete(std::move(onComplete));
}

}  // namespace Zemlo
