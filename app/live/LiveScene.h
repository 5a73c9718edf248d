#pragma once

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Adds the live page's features on their own host. Requires the DataProvider.
void AddFeatures();

// Starts the whole game and shows the live page.
void BuildLiveScene(Engine::SceneObject& root);

}  // namespace Wavecrest
