/*
 * Plays input scripts on gallery pages and checks the texts they show. The fixture's constructor
 * starts the application, then loads the content and the theme before a page is made. Play puts
 * the page under a new canvas and hands the script to PlayScript, which runs engine frames until
 * the script is over. A test passes if the script's own expectations hold and Written is still
 * empty.
 */
#include "demos/gallery/GalleryScene.h"
#include "engine/template/Templates.h"
#include "tests/demos/gallery/PlayScript.h"
#include "tests/engine/controls/ControlTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

// Drives the gallery pages with scripts. Screenshots for manual review are saved to pictures/controls in the build
// folder.
class GalleryTest : public SceneTest {
 protected:
  GalleryTest() {
    Application::Start({.DataFolder = _folder});
    Wavecrest::AddGalleryContent();
    Theme::Load(Application::ContentFolder() / "theme.json");
    Templates::Forget();
    Screen::SetSize({540, 960});
  }
  ~GalleryTest() override {
    // PlayScript opens a window just when there is none, so the window is taken away here and the
    // next test gets one of its own.
    SceneTree::DestroyAll();
    Screen::Show(nullptr);
  }

  void Play(const std::string& page, const std::string& script) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    Templates::Create(page, &canvas);
    PlayScript(script, _pictures, [] { FrameLoop::Step(); });
    EXPECT_EQ(Written, "");
  }

 private:
  // Members are made before the constructor's body, so the folder is there when Start receives its
  // path, and it outlives the destructor's body.
  const TemporaryFolder _folder;
  const std::filesystem::path _pictures = PicturesFolder("controls");
};

TEST_F(GalleryTest, Buttons) {
  Play("GalleryButtons", R"(
      tap yes
      expect text said "Yes"
      tap never
      tap hold
      expect text said "A tap"
      press hold 0.7
      expect text said "A long press"
      wait 0.5
      picture buttons)");
}

TEST_F(GalleryTest, Values) {
  Play("GalleryValues", R"(
      tap music/switch
      tap polish
      drag volume/knob 200 0 0.3
      wait 0.3
      picture values)");
}

TEST_F(GalleryTest, Forms) {
  // The typed name mixes Polish letters, an emoji and Arabic, and must come back unchanged after
  // Enter.
  Play("GalleryForms", R"(
      tap player
      type "Zażółć 👍 عمر"
      key Enter
      expect text said "Zażółć 👍 عمر"
      tap secret
      type "dragon"
      tap letter
      type "To all fighters of our guild:"
      key Enter
      type "Tonight we throw the dice until the last tower of the other side has fallen. Bring your best cards."
      picture forms
      tap role
      wait 0.3
      picture dropdown
      tap "row[3]"
      expect text caption "Scout")");
}

TEST_F(GalleryTest, Scrolling) {
  // The picture named pulled is taken straight after a drag, with no wait between them, so it
  // shows the page as the drag left it.
  Play("GalleryScrolling", R"(
      picture scrolling
      drag cards -500 20 0.3
      drag one/icon 0 -300 0.3
      picture pulled
      wait 1
      drag three/icon 20 700 0.15
      wait 2.5
      picture scrolled)");
}

}  // namespace
}  // namespace Engine
