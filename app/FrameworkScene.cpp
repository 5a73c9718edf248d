/*
 * Builds scenes that run on the framework's services alone: one template, the gallery, or a text
 * about the running framework. The three builders call AddFramework first, so that the services
 * and the Canvas exist before any content is created below the root. In the text scene a
 * FrameworkView writes into a Label, with the facts gathered once in Start and the frame count
 * added on each Update.
 */
#include "app/FrameworkScene.h"

#include "app/Gallery.h"
#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/core/engine/StartOptions.h"
#include "game/config/texts/ClientStrings.h"

namespace Wavecrest {

namespace {

class FrameworkInitializer : public HalvikInitializer {
  std::string GameVersion() const override { return Application::Version(); }
  void Initialize() override {
    HalvikInitializer::Initialize();
    // With no texts of its own it still writes numbers and times as the game does.
    Services::Core()->AddService<ILocalization>(std::make_shared<Zemlo::ClientStrings>("static_clientstrings"));
  }
};

class FrameworkView : public Component {
 public:
  Ref<Label> Text;

 private:
  // The list holds the services present at this moment; one added later does not appear.
  void Start() override {
    const ServiceLocator& services = *Services::Core();
    _facts = "The framework runs, version " + services.GameVersion + "\n\n" + services.DeviceInfo->ToString();
    _facts += "\nservices:\n";
    for (ICustomService* service : services.GetAllCustomServices()) {
      // Taken from the object, not the pointer, this gives the concrete class behind the
      // interface.
      _facts += std::string(ShortTypeName(typeid(*service))) + "\n";
    }
    _facts += "\nserver: " + StartOptions::Get("server") + "\nfiles: " + Application::DataFolder().string() + "\n";
  }
  void Update() override {
    Text->SetText(_facts + Format("\nframe {0}", Services::Core()->FrameCountProvider->GetFrameCount()));
  }

  std::string _facts;
};

void AddFramework(SceneObject& root) {
  // First, as everything else may ask for services as soon as it wakes. On an object of its own, as that one stays.
  SceneObject::Create("Initializer", &root).AddComponent<FrameworkInitializer>();
  root.AddComponent<Canvas>();
}

}  // namespace

void BuildPageScene(SceneObject& root, const std::string& page) {
  AddFramework(root);
  Templates::Create(page, &root);
}

void BuildGalleryScene(SceneObject& root) {
  AddFramework(root);
  SceneObject& pages = SceneObject::Create("Pages", &root);
  pages.Rect().SetAnchors({0, 0}, {1, 1});
  pages.Rect().SetOffsets({}, {});
  pages.AddComponent<Gallery>();
}

void BuildFrameworkScene(SceneObject& root) {
  AddFramework(root);
  SceneObject& text = SceneObject::Create("Text", &root);
  text.Rect().SetAnchors({0, 0}, {1, 1});
  // With the anchors in the corners, this leaves 80 free on each side: a root 1000 wide gives a
  // text 840 wide.
  text.Rect().SetOffsets({80, 80}, {-80, -80});
  Label& label = text.AddComponent<Label>();
  label.SetRich(false);
  label.SetStyle("name_light");
  // Update uses Text without a check, so it has to be set before the first frame.
  text.AddComponent<FrameworkView>().Text = &label;
}

}  // namespace Wavecrest
