/*
 * Starts the program with a first scene made from the DormantStart template, after adding the
 * content folder of the dormant features.
 */
#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "launcher/Program.h"

int main(int argc, char** argv) {
  using namespace Engine;
  const auto buildFirstScene = [](SceneObject& root) {
    Application::AddContentFolder(Application::InstallFolder() / "dormant-content");
    Templates::Create("DormantStart", &root);
  };
  return Wavecrest::RunProgram(argc, argv, {.Title = "Dormant features", .BuildFirstScene = buildFirstScene});
}
