#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {

class Graphic;

// Asks for hits on its object and what is below it, whatever else lies above.
class GraphicRaycaster : public Component {
 public:
  // The topmost first.
  std::vector<Graphic*> Raycast(Vector2 screenPoint) const;
};

}  // namespace Engine
