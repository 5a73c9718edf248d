/*
 * Runs other programs silently and measures how long they take from launch to exit, so that
 * benchmarks can compare whole processes.
 */
#include "benchmarks/Programs.h"

#include <chrono>
#include <cstdlib>
#include <stdexcept>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Bench {

std::filesystem::path ProgramsFolder() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

int Run(std::vector<std::string> command) {
  std::vector<char*> arguments;
  for (std::string& word : command) arguments.push_back(word.data());
  // posix_spawn expects the argument list to end with a null pointer.
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (const int output : {STDOUT_FILENO, STDERR_FILENO}) {
    posix_spawn_file_actions_addopen(&files, output, "/dev/null", O_WRONLY, 0);
  }
  pid_t process = 0;
  // Stays -1 if the program cannot be started, so any nonzero result means failure.
  int status = -1;
  if (posix_spawn(&process, arguments[0], &files, nullptr, arguments.data(), environ) == 0) {
    waitpid(process, &status, 0);
  }
  posix_spawn_file_actions_destroy(&files);
  return status;
}

double SecondsOf(std::vector<std::string> command) {
  const bool hasDisplay = std::getenv("DISPLAY") != nullptr || std::getenv("WAYLAND_DISPLAY") != nullptr;
  // The last argument, 0, keeps a driver that is already set; the child inherits the variable
  // through environ.
  if (!hasDisplay) setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const auto start = std::chrono::steady_clock::now();
  // Copied for the error message before the command is moved away.
  const std::string program = command.front();
  if (Run(std::move(command)) != 0) throw std::runtime_error(program + " failed");
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

double SecondsOfBareWindow() {
  const std::filesystem::path programs = ProgramsFolder();
  return SecondsOf({programs / "bare_window", programs.parent_path() / "content/pictures/background_home-0.png"});
}

}  // namespace Bench
