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

double SecondsOf(std::vector<std::string> command) {
  const bool hasDisplay = std::getenv("DISPLAY") != nullptr || std::getenv("WAYLAND_DISPLAY") != nullptr;
  if (!hasDisplay) setenv("SDL_VIDEODRIVER", "offscreen", 0);
  std::vector<char*> arguments;
  for (std::string& word : command) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);

  const auto start = std::chrono::steady_clock::now();
  pid_t process = 0;
  int status = -1;
  if (posix_spawn(&process, arguments[0], &files, nullptr, arguments.data(), environ) == 0) {
    waitpid(process, &status, 0);
  }
  const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
  posix_spawn_file_actions_destroy(&files);
  if (status != 0) throw std::runtime_error(command[0] + " failed");
  return passed.count();
}

double SecondsOfBareWindow() {
  const std::filesystem::path programs = ProgramsFolder();
  return SecondsOf({programs / "bare_window", programs.parent_path() / "content/pictures/background_home-0.png"});
}

}  // namespace Bench
