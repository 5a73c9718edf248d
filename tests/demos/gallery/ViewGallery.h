#pragma once

#include "demos/gallery/GalleryScene.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "tests/demos/gallery/PlayScript.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

// Drives gallery pages with input scripts. Screenshots for manual review are saved to pictures/views/*.png in the build
// folder.
class ViewGallery : public ViewTest {
 protected:
  ViewGallery() {
    Application::Start({.DataFolder = Folder});
    Wavecrest::AddGalleryContent();
    Theme::Load(Application::ContentFolder() / "theme.json");
    Templates::Forget();
    // Record only warnings and errors.
    const auto note = [this](const ConsoleMessage& message) {
      if (message.Type != LogType::Log) Written += message.Text + " [" + message.Context + "]\n";
    };
    Console::SetListeners(note, {});
    Screen::SetSize({540, 960});
    Root->GetComponent<Canvas>()->SetReferenceSize({1080, 1920});
  }

  void Play(const std::string& page, const std::string& script) {
    Templates::Create(page, Root);
    PlayScript(script, _pictures, [this] {
      Core->Tick();
      FrameLoop::Step();
    });
    EXPECT_EQ(Written, "");
  }

 private:
  const std::filesystem::path _pictures = PicturesFolder("views");
};

}  // namespace Halvik
