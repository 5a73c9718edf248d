#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Zemlo {

// Scales an object up and back.
class BumpBehaviour : public Component {
 public:
  void Bump();                      // ignored while a bump is running
  void Stop() { _tween.Finish(); }  // completes the running half

 private:
  friend struct BumpBehaviourType;

  void Scale(float from, float to, std::function<void()> onComplete);

  Ref<SceneObject> _rect;
  float _scale = 1.2f;
  float _duration = 0.1f;  // of each half

  Tween _tween;
  bool _bumping = false;
};

}  // namespace Zemlo
