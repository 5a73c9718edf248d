#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/app/Application.h"

namespace Wavecrest {

// Command-line options.
struct Options {
  ApplicationOptions Application;
  bool IsHeadless = false;               // run without a window
  int Frames = 0;                        // frame limit; 0 runs until the window is closed
  std::filesystem::path Script;          // input script to play
  std::filesystem::path Pictures = ".";  // output folder for script screenshots
  bool IsGallery = false;                // show the gallery instead of the game
  std::string Page;                      // template to show instead of the game
  std::string NewTemplate;               // print a starter template for this class and exit
  bool WantsHelp = false;

  static const char* const Usage;
  // Throws std::invalid_argument on invalid arguments.
  static Options Read(std::vector<std::string> arguments);
};

}  // namespace Wavecrest
