#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

// The outermost canvas around an object: none, and an error, when it is on no canvas.
const SceneObject* FindCanvasRoot(const SceneObject& object);

}  // namespace Halvik
