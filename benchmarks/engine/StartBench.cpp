#include <algorithm>
#include <filesystem>

#include "benchmarks/Bench.h"
#include "benchmarks/Programs.h"

namespace {

constexpr int Rounds = 10;

// Time from process start through the first frame in a window to exit.
BENCH(Start, "start") {
  const std::filesystem::path data = std::filesystem::temp_directory_path() / "start-bench";
  double game = 1e9;
  double bare = 1e9;
  for (int round = 0; round < Rounds; ++round) {
    game = std::min(game, Bench::SecondsOf({Bench::ProgramsFolder() / "game", "--data", data, "--frames", "1"}));
    bare = std::min(bare, Bench::SecondsOfBareWindow());
  }
  std::filesystem::remove_all(data);
  Bench::Report(name, game * 1e3, "ms", bare * 1e3, "bare-window");
}

}  // namespace
