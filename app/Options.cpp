#include "app/Options.h"

#include <stdexcept>

#include "engine/base/Values.h"
#include "framework/core/engine/StartOptions.h"

namespace Wavecrest {

const char* const Options::Usage = R"(
  --headless           without a window
  --frames N           end after so many frames
  --server HOST:PORT   the game server
  --data FOLDER        where the player's files are kept
  --content FOLDER     what the game shows and reads
  --platform NAME      what the client says it runs on: Android, IOS or Standalone
)";

Options Options::Read(std::vector<std::string> arguments) {
  Options options;
  options.Application.Take(arguments);
  for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
    const std::string name = *argument;
    if (name == "--headless") {
      options.IsHeadless = true;
      continue;
    }
    if (name != "--frames" && name != "--server") throw std::invalid_argument("unknown option " + name);
    if (++argument == arguments.end()) throw std::invalid_argument(name + " needs a value");
    if (name == "--server") {
      StartOptions::Set("server", *argument);
    } else if (!ReadTextForm(*argument, options.Frames) || options.Frames < 1) {
      throw std::invalid_argument("--frames needs a number above 0");
    }
  }
  return options;
}

}  // namespace Wavecrest
