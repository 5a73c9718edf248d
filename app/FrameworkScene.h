#pragma once

#include <string>

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Starts the framework without a game and shows the given template.
void BuildPageScene(Engine::SceneObject& root, const std::string& page);
// Starts the framework without a game and shows the gallery.
void BuildGalleryScene(Engine::SceneObject& root);

}  // namespace Wavecrest
