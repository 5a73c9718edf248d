#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// Keeps a double tap on one side: if its first tap was outside of this object, the second one was meant for what was
// there before, and does nothing inside, and the other way round. Every panel has one. Add it to parts of a panel that
// take each other's place under the finger.
class TapBoundary : public Component {
 public:
  // The innermost object around this one that has a boundary, or else the root.
  static SceneObject& Around(SceneObject& object);

 protected:
  void OnDisable() override;  // what appears here next is new to the player
};

}  // namespace Engine
