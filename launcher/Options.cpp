/*
 * Binds the command line to the fields of Options and to the targets of the program's own options.
 * Parse declares everything first and then parses once, writing straight into the bound variables,
 * so an option that is not given leaves its default in place.
 */
#include "launcher/Options.h"

#include <cstdlib>
#include <limits>

#include <CLI/CLI.hpp>

namespace Wavecrest {

std::optional<int> Options::Parse(int argc, char** argv, const Program& program) {
  CLI::App parser(program.Title);
  // CLI11 copies these defaults into an option when it is added, so this must precede the options
  // below.
  parser.option_defaults()->take_last();  // ./play passes defaults that the user may override
  parser.add_flag("--headless", IsHeadless, "Run without a window");
  parser.add_option("--frames", Frames, "Quit after this many frames")
      ->check(CLI::Range(1, std::numeric_limits<int>::max()).description(""));
  parser.add_option("--until", Until, "Quit once this object is on the screen")->type_name("PATH");
  parser.add_option("--server", Server, "The game server")->type_name("HOST:PORT");
  parser.add_option("--link", Link, "Start as if this link had been opened")->type_name("URL");
  parser.add_option("--data", Application.DataFolder, "Where the player's files are kept")->type_name("FOLDER");
  parser.add_option("--content", Application.ContentFolder, "The built content")->type_name("FOLDER");
  parser.add_option("--platform", Application.Platform, "The platform to report")
      ->check(CLI::IsMember({"Android", "IOS", "Standalone"}));
  // The delimiter splits one argument into the pair, and the range applies to each number:
  // 1080x1920 is accepted, 50x1920 is refused.
  parser.add_option("--size", Size, "The screen size in pixels")
      ->type_name("WxH")
      ->delimiter('x')
      ->check(CLI::Range(100, 8192).description(""));
  parser.add_flag("--notch", HasNotch, "Simulate a notch at the top and a gesture bar at the bottom");
  parser.add_option("--language", Language, "The device's language, such as pl")->type_name("CODE");
  CLI::Option* developer = parser.add_flag("--developer", Application.IsDevelopmentBuild, "Run as a development build");
  parser.add_option("--driver", DriverPort, "Hand control to the test driver on this loopback port")
      ->type_name("PORT")
      ->needs(developer);
  parser.add_option("--new-template", NewTemplate, "Print a first template for a component class")->type_name("CLASS");
  for (const ProgramOption& option : program.Options) {
    // The type of the target decides between a flag and an option with a value. Both bind to the
    // pointed-to variable, which must therefore outlive the parse.
    if (bool* const* flag = std::get_if<bool*>(&option.Target)) {
      parser.add_flag(option.Name, **flag, option.Description);
    } else {
      parser.add_option(option.Name, *std::get<std::string*>(option.Target), option.Description);
    }
  }
  try {
    parser.parse(argc, argv);
  } catch (const CLI::ParseError& error) {
    // A request for help also arrives as a ParseError. The call to exit prints the text and
    // returns 0 for it, so help counts as success.
    return parser.exit(error) == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
  }
  return std::nullopt;
}

}  // namespace Wavecrest
