#pragma once

#include <string>

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Makes the gallery's own templates and animations available. Call it after Application::Start.
void AddGalleryContent();

// Starts the framework without a game and shows the given template.
void BuildPageScene(Engine::SceneObject& root, const std::string& page);
// Starts the framework without a game and shows the gallery.
void BuildGalleryScene(Engine::SceneObject& root);

}  // namespace Wavecrest
