#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Bench {

// Where the programs of this build are.
std::filesystem::path ProgramsFolder();

// Runs a program and returns its exit status, or -1. Its output is discarded.
int Run(std::vector<std::string> command);

// How long a program runs. Lets it use a hidden window if there is no display. Throws if it fails.
double SecondsOf(std::vector<std::string> command);

// The same for a program that shows a picture in a window and ends.
double SecondsOfBareWindow();

}  // namespace Bench
