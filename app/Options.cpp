/*
 * Turns the command line into an Options value. Read hands the arguments to Application.Take first
 * and then walks over those that remain: a flag stands alone, an option with a value also uses up
 * the argument after it, and an unknown name throws. The server address is the exception among the
 * results, as it goes into StartOptions and not into the returned value.
 */
#include "app/Options.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "engine/base/Values.h"
#include "framework/core/engine/StartOptions.h"

namespace Wavecrest {

const char* const Options::Usage = R"(
  --headless             run without a window
  --frames N             exit after N frames
  --script FILE          play an input script
  --pictures FOLDER      output folder for script screenshots
  --server HOST:PORT     game server address
  --data FOLDER          folder for player data
  --content FOLDER       folder with game content
  --platform NAME        platform reported to the server: Android, IOS or Standalone
  --gallery              show the UI gallery
  --page TEMPLATE        show a single template
  --new-template CLASS   print a starter template for a component class
)";

Options Options::Read(std::vector<std::string> arguments) {
  Options options;
  // What is handled here has to be gone from the list afterwards, as the loop below rejects names
  // it does not know.
  options.Application.Take(arguments);
  const std::map<std::string, std::function<void(const std::string&)>> withValue = {
      {"--frames",
       [&](const std::string& value) {
         // Zero is refused too, since Frames uses it for no limit.
         const bool isNumber = ReadTextForm(value, options.Frames) && options.Frames > 0;
         if (!isNumber) throw std::invalid_argument("--frames needs a number above 0");
       }},
      {"--script", [&](const std::string& value) { options.Script = value; }},
      {"--pictures", [&](const std::string& value) { options.Pictures = value; }},
      {"--server", [&](const std::string& value) { StartOptions::Set("server", value); }},
      {"--page", [&](const std::string& value) { options.Page = value; }},
      {"--new-template", [&](const std::string& value) { options.NewTemplate = value; }},
  };
  const std::map<std::string, bool Options::*> flags = {
      {"--headless", &Options::IsHeadless}, {"--gallery", &Options::IsGallery}, {"--help", &Options::WantsHelp}};
  for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
    if (const auto flag = flags.find(*argument); flag != flags.end()) {
      options.*flag->second = true;
      continue;
    }
    const auto option = withValue.find(*argument);
    if (option == withValue.end()) throw std::invalid_argument("unknown option " + *argument);
    // The next argument is taken as it is, even if it looks like an option: "--script --gallery"
    // sets Script to "--gallery".
    if (++argument == arguments.end()) throw std::invalid_argument(option->first + " needs a value");
    option->second(*argument);
  }
  return options;
}

}  // namespace Wavecrest
