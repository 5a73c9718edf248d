#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Engine {

class Graphic;

// Hit tests only its own subtree, ignoring anything that covers it.
class GraphicRaycaster : public Component {
 public:
  // Returns the hits, topmost first.
  std::vector<Graphic*> Raycast(Vector2 screenPoint) const;
};

}  // namespace Engine
