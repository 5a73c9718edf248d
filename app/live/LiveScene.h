#pragma once

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Starts the whole game and shows the live page.
void BuildLiveScene(Engine::SceneObject& root);

}  // namespace Wavecrest
