/*
 * Starts the gallery program and picks its first scene from the command line: the game with
 * --game, one template with --page, or else the whole gallery. If both are given, --game wins.
 */
#include "demos/gallery/GalleryScene.h"
#include "launcher/Program.h"
#include "product/boot/StartScene.h"

int main(int argc, char** argv) {
  using namespace Wavecrest;
  std::string page;
  bool runsGame = false;
  // Captures by reference because the options are filled in later, through the pointers given to
  // RunProgram.
  const auto buildFirstScene = [&](SceneObject& root) {
    // Added in each case, so the demo panels exist in the running game too.
    AddGalleryContent();
    if (runsGame) {
      BuildStartScene(root);
    } else if (page.empty()) {
      BuildGalleryScene(root);
    } else {
      BuildPageScene(root, page);
    }
  };
  return RunProgram(argc, argv,
                    {.Title = "Gallery",
                     .BuildFirstScene = buildFirstScene,
                     .Options = {{"--page", "Show one template alone", &page},
                                 {"--game", "Run the game, with the demo panels added", &runsGame}}});
}
