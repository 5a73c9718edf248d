#pragma once

#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Wavecrest {

// A command-line option that only one program has: a flag, or an option with a value.
struct ProgramOption {
  std::string Name;  // "--page"
  std::string Description;
  std::variant<bool*, std::string*> Target;  // set before the first scene is built
};

// What distinguishes the game and the demo programs from each other.
struct Program {
  std::string Title;  // of the window and the help text
  // Builds the scene "Start", unless a module has registered one. The scene must start the framework.
  std::function<void(SceneObject& root)> BuildFirstScene;
  std::vector<ProgramOption> Options;
  std::vector<std::string> FirstAtlases;  // shown by the first frame; decoded while the window opens
};

// The body of main(): parses the options, opens the window and the first scene, runs frames until the application
// quits and shuts everything down. Returns the exit status.
int RunProgram(int argc, char** argv, const Program& program);

}  // namespace Wavecrest
