#pragma once

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Builds the game's first scene from the template "Start".
void BuildStartScene(Engine::SceneObject& root);

}  // namespace Wavecrest
