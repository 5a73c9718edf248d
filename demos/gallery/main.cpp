#include "demos/gallery/GalleryScene.h"
#include "launcher/Program.h"

int main(int argc, char** argv) {
  using namespace Wavecrest;
  std::string page;
  const auto buildFirstScene = [&page](SceneObject& root) {
    AddGalleryContent();
    if (page.empty()) {
      BuildGalleryScene(root);
    } else {
      BuildPageScene(root, page);
    }
  };
  return RunProgram(argc, argv,
                    {.Title = "Gallery",
                     .BuildFirstScene = buildFirstScene,
                     .Options = {{"--page", "Show one template alone", &page}}});
}
