#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/app/Application.h"

namespace Wavecrest {

// What the program is told when it starts.
struct Options {
  ApplicationOptions Application;
  bool IsHeadless = false;               // no window; all else is the same
  int Frames = 0;                        // so many and no more; 0 goes on until the player closes the window
  std::filesystem::path Script;          // plays in the player's place
  std::filesystem::path Pictures = ".";  // where a script leaves them
  bool IsGallery = false;                // the gallery in the game's place
  std::string Page;                      // a template to show in the game's place
  std::string NewTemplate;               // the class to write a first template for; then nothing is played
  bool WantsHelp = false;

  static const char* const Usage;
  // Throws std::invalid_argument with what is wrong.
  static Options Read(std::vector<std::string> arguments);
};

}  // namespace Wavecrest
