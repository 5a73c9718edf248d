#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

struct CommandResult {
  bool IsDone = false;
  bool HasFailed = false;
  std::string Text;            // the command's output, or why it failed
  std::string ScreenProblems;  // what the check of a picture found, one problem a line
};

// Plays the program as a user would: through the window's input queue, and by looking at what is on screen. The
// commands are described in tests/walks/README.md.
class DriverCommands {
 public:
  // Throws if there is no such command, or if it has too few or too many arguments.
  static void Validate(const std::vector<std::string>& words);

  // Starts a command; the result is filled in during the following frames. The screen must be shown in a window, which
  // may be a hidden one.
  static std::shared_ptr<const CommandResult> Run(std::vector<std::string> words, std::filesystem::path pictures);
};

}  // namespace Engine
