#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Zemlo {

// Where the balls that heroes kick land, such as a goal.
class KickTarget : public Component {
 public:
  Event<> Hit;
};

}  // namespace Zemlo
