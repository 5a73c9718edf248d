/*
 * Turns the command line into the options of one walk, plays it and reports the result as the exit
 * code. The parser writes straight into the options, so they hold the user's values only after
 * parsing. The output path is then made absolute and the program paths are derived from the
 * running executable, before the runner takes over the options.
 */
#include <iostream>

#include <CLI/CLI.hpp>

#include "tests/walks/runner/WalkRunner.h"

int main(int argc, char** argv) {
  namespace fs = std::filesystem;
  Walks::WalkOptions options;
  CLI::App parser("Plays a walk: see tests/walks/README.md");
  parser.add_option("file", options.File, "The walk")->required();
  parser.add_option("--output", options.Output, "The folder for pictures, logs and data; emptied first")->required();
  parser.add_option("--size", options.Device.Size, "The screen size in pixels")->type_name("WxH");
  parser.add_flag("--notch", options.Device.HasNotch, "Simulate a notch and a gesture bar");
  parser.add_option("--language", options.Device.Language, "The device's language")->type_name("CODE");
  parser.add_flag("--extreme", options.IsExtreme,
                  "Everybody has the longest name, and pictures are checked at all screen sizes");
  parser.add_flag("--slow", options.IsSlow,
                  "Every answer of the server comes two seconds late, and the player is impatient");
  parser.add_option("--random", options.RandomActions, "Then play this many random actions; recorded in <output>.txt");
  parser.add_flag("--outage", options.HasOutage,
                  "Leave the walk at a random place and let something fail there; recorded in <output>.txt");
  parser.add_option("--days", options.Days, "Then play this many days as a steady player; recorded in <output>.txt");
  parser.add_option("--seed", options.Seed, "Seed for the random actions, the outage and the days");
  parser.add_flag("--hostile", options.IsHostile,
                  "The random actions include wrong values from the server and in the app's files");
  // Returns from main here after wrong arguments or a request for help, with the parser's exit
  // code.
  CLI11_PARSE(parser, argc, argv);
  try {
    options.Output = fs::absolute(options.Output).lexically_normal();
    // Linux keeps a link to the running executable here, so the game is looked for beside the
    // runner, whatever the working directory.
    options.Programs = fs::read_symlink("/proc/self/exe").parent_path();
    options.Device.Program = options.Programs / "game";
    return Walks::WalkRunner(std::move(options)).Run() ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return EXIT_FAILURE;
  }
}
