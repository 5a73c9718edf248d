#pragma once

#include <string>

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Starts the framework without a game, and shows a template.
void BuildPageScene(Engine::SceneObject& root, const std::string& page);
// Or with all pages of the gallery.
void BuildGalleryScene(Engine::SceneObject& root);

}  // namespace Wavecrest
