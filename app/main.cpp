#include "app/FrameworkScene.h"
#include "app/live/LiveScene.h"
#include "launcher/Program.h"

int main(int argc, char** argv) {
  using namespace Wavecrest;
  bool isGallery = false;
  std::string page;
  const auto buildFirstScene = [&](SceneObject& root) {
    if (isGallery) {
      BuildGalleryScene(root);
    } else if (!page.empty()) {
      BuildPageScene(root, page);
    } else {
      BuildLiveScene(root);
    }
  };
  return RunProgram(argc, argv,
                    {.Title = "Dice and guilds",
                     .BuildFirstScene = buildFirstScene,
                     .Options = {{"--gallery", "Show the gallery of controls", &isGallery},
                                 {"--page", "Show one template alone", &page}}});
}
