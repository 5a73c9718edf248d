#pragma once

#include <string>

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// Starts the framework alone and shows what has started: for as long as no module registers a first scene of its own.
void BuildFrameworkScene(Engine::SceneObject& root);
// The same with a template in place of that.
void BuildPageScene(Engine::SceneObject& root, const std::string& page);
// Or with all pages of the gallery.
void BuildGalleryScene(Engine::SceneObject& root);

}  // namespace Wavecrest
