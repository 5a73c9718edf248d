#pragma once

#include "engine/scene/Component.h"

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

// Takes all input, except that of the element that the tutorial points at.
class TutorialBlocker : public Component {
 public:
  void ChangeActive(bool isActive);
  void ChangeShade(bool isShown);  // darkens everything but that element

 private:
  friend struct TutorialBlockerType;

  Ref<MultiSwitch> _switch;
  Ref<MultiSwitch> _shadeSwitch;
};

}  // namespace Zemlo
