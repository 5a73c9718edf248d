#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "benchmarks/Bench.h"

namespace {

constexpr int Rounds = 10;

double SecondsOf(std::vector<std::string> command) {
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

// Time from process start through the first frame in a window to exit.
BENCH(Start, "start") {
  const bool hasDisplay = std::getenv("DISPLAY") != nullptr || std::getenv("WAYLAND_DISPLAY") != nullptr;
  if (!hasDisplay) setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const std::filesystem::path programs = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  const std::filesystem::path picture = programs.parent_path() / "content/pictures/background_home-0.png";
  const std::filesystem::path data = std::filesystem::temp_directory_path() / "start-bench";

  double game = 1e9;
  double bare = 1e9;
  for (int round = 0; round < Rounds; ++round) {
    game = std::min(game, SecondsOf({programs / "game", "--data", data, "--frames", "1"}));
    bare = std::min(bare, SecondsOf({programs / "bare_window", picture}));
  }
  std::filesystem::remove_all(data);
  Bench::Report(name, game * 1e3, "ms", bare * 1e3, "bare-window");
}

}  // namespace
