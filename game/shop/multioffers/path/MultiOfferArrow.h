#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Animator;
class CanvasGroup;
}  // namespace Engine
namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

enum class MultiOfferArrowPosition { Left, Middle, Right };

// An arrow from one card of the path to the next.
class MultiOfferArrow : public Component {
 public:
  void Setup(bool isActive, MultiOfferArrowPosition position);
  void Show(bool isShown);
  void Reset();  // hides it at once

 private:
  friend struct MultiOfferArrowType;

  Ref<MultiSwitch> _activeSwitch;
  Ref<Animator> _animator;
  Ref<CanvasGroup> _canvasGroup;
  Ref<MultiSwitch> _positionSwitch;
};

}  // namespace Zemlo
