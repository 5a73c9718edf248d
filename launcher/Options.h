#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/app/Application.h"
#include "launcher/Program.h"

namespace Wavecrest {

// The command-line options that all programs share.
struct Options {
  ApplicationOptions Application;
  bool IsHeadless = false;
  int Frames = 0;  // 0 runs until the window is closed
  std::string Server;
  std::filesystem::path Script;
  std::filesystem::path Pictures = ".";
  std::string NewTemplate;

  // Also sets the program's own options. Returns an exit status if the program should end at once, after printing the
  // help text or an error.
  std::optional<int> Parse(int argc, char** argv, const Program& program);
};

}  // namespace Wavecrest
