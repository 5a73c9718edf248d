#include "app/Options.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "engine/base/Values.h"
#include "framework/core/engine/StartOptions.h"

namespace Wavecrest {

const char* const Options::Usage = R"(
  --headless             without a window
  --frames N             end after so many frames
  --script FILE          play by a script
  --pictures FOLDER      where a script leaves its pictures
  --server HOST:PORT     the game server
  --data FOLDER          where the player's files are kept
  --content FOLDER       what the game shows and reads
  --platform NAME        what the client says it runs on: Android, IOS or Standalone
  --gallery              show the pages of all that screens are made of
  --page TEMPLATE        show one template alone
  --new-template CLASS   print a first template for a component class
)";

Options Options::Read(std::vector<std::string> arguments) {
  Options options;
  options.Application.Take(arguments);
  const std::map<std::string, std::function<void(const std::string&)>> withValue = {
      {"--frames",
       [&](const std::string& value) {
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
    if (++argument == arguments.end()) throw std::invalid_argument(option->first + " needs a value");
    option->second(*argument);
  }
  return options;
}

}  // namespace Wavecrest
