#pragma once

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// The features of the live page, on a host of their own. Needs the DataProvider.
void AddFeatures();

// Starts the whole game and shows the live page.
void BuildLiveScene(Engine::SceneObject& root);

}  // namespace Wavecrest
