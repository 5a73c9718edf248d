#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "engine/app/Application.h"
#include "launcher/Program.h"

namespace Wavecrest {

// The command-line options that all programs share.
struct Options {
  ApplicationOptions Application;
  bool IsHeadless = false;
  int Frames = 0;     // 0 runs until the window is closed
  std::string Until;  // the path of an object whose appearance ends the program; see OnScreen
  std::string Server;
  std::string Link;          // empty for a normal launch
  std::pair<int, int> Size;  // in pixels; 0 x 0 for the default
  bool HasNotch = false;
  std::string Language;          // empty for the system's
  std::uint16_t DriverPort = 0;  // 0 if no test driver is used
  std::string NewTemplate;

  // Also sets the program's own options. Returns an exit status if the program should end at once, after printing the
  // help text or an error.
  std::optional<int> Parse(int argc, char** argv, const Program& program);
};

}  // namespace Wavecrest
