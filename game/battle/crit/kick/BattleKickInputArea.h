#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// Reports a finger that goes down on the area, or slides into it, and the moment when it leaves. Areas may overlap.
class BattleKickInputArea : public Component {
 public:
  Event<> OnTouch;
  Event<> OnRelease;

  bool Touching() const { return _isTouching; }
  // Where the finger was last down, on the screen.
  Vector2 PointerPosition() const { return _lastPointerPosition; }
  bool IsPointerInArea() const;

 protected:
  void Update() override;
  void OnDisable() override { _isTouching = false; }

 private:
  bool _isTouching = false;
  Vector2 _lastPointerPosition;
};

}  // namespace Zemlo
