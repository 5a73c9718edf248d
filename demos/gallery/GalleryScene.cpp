/*
 * Builds scenes that run the framework and its texts without the game. Both builders first call
 * AddFramework, which sets up the services and the canvas, and then add either a single page or
 * the whole gallery.
 */
#include "demos/gallery/GalleryScene.h"

#include "demos/gallery/Gallery.h"
#include "engine/app/Application.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/ui/device/SafeAreaManager.h"
#include "game/config/texts/ClientStrings.h"

namespace Wavecrest {

namespace {

class FrameworkInitializer : public HalvikInitializer {
  std::string GameVersion() const override { return Application::Version(); }
  void Initialize() override {
    // The base class goes first, because the lines below need the core services to exist.
    HalvikInitializer::Initialize();
    auto texts = std::make_shared<Zemlo::ClientStrings>("static_clientstrings");
    // The texts are registered as the localization service before they are preloaded.
    Services::Core()->AddService<ILocalization>(texts);
    texts->Preload();
  }
};

void AddFramework(SceneObject& root) {
  // Created first because other components may use services in Awake. It has its own object, which outlives the scene.
  SceneObject::Create("Initializer", &root).AddComponent<FrameworkInitializer>();
  root.AddComponent<Canvas>();
}

}  // namespace

void AddGalleryContent() {
  Application::AddContentFolder(Application::InstallFolder() / "gallery-content");
}

void BuildPageScene(SceneObject& root, const std::string& page) {
  AddFramework(root);
  Templates::Create(page, &root);
}

void BuildGalleryScene(SceneObject& root) {
  AddFramework(root);
  root.AddComponent<SafeAreaManager>();
  SceneObject& pages = SceneObject::Create("Pages", &root);
  pages.Rect().SetAnchors({0, 0}, {1, 1});
  // Zero offsets on anchors from 0 to 1 make the object fill its parent.
  pages.Rect().SetOffsets({}, {});
  pages.AddComponent<SafeArea>();
  // Leaving the gallery from its list ends the application, since this scene has nothing to go
  // back to.
  pages.AddComponent<Gallery>().Left.Add(&pages, [] { Application::Quit(); });
}

}  // namespace Wavecrest
