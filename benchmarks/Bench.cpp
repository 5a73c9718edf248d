/*
 * Runs registered benchmark cases and prints their times next to those of references. Cases add
 * themselves to Entries before main, which sorts them, filters them by the command line and runs
 * each in a child process. There a case measures and prints its results; the parent only counts
 * failures.
 */
#include "benchmarks/Bench.h"

#include <algorithm>
#include <chrono>
#include <string>
#include <vector>

#include <fmt/core.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Bench {
namespace {

struct Entry {
  std::string_view Name;
  void (*Run)(std::string_view);
};
std::vector<Entry>& Entries() {
  // Created on first use, because static Case objects elsewhere may register before the statics
  // here are initialized.
  static std::vector<Entry> entries;
  return entries;
}

// Set by main before the forks, so each child inherits it.
bool isAlone = false;

double Seconds(const std::function<void()>& run) {
  auto start = std::chrono::steady_clock::now();
  run();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

Case::Case(std::string_view name, void (*run)(std::string_view)) {
  Entries().push_back({name, run});
}

void Report(std::string_view name, double value, std::string_view unit, double reference, std::string_view of) {
  fmt::print("{} {:.4g} {} {:.3f} {}\n", name, value, unit, value / reference, of);
}

void Compare(std::string_view name, const std::function<void()>& ours, const std::vector<Reference>& references) {
  if (isAlone) {
    for (double seconds = 0; seconds < 2;) seconds += Seconds(ours);
    return;
  }
  // The first round warms the caches and determines how many calls make a round long enough to measure.
  std::vector<const std::function<void()>*> runs = {&ours};
  for (const Reference& reference : references) runs.push_back(&reference.Run);
  std::vector<int> calls;
  for (const auto* run : runs) {
    // Aims at rounds of about 5 ms: a 2 ms run gets 2 calls, and a 10 ms run is raised from 0 to
    // 1. The 1e-9 floor prevents a division by zero.
    calls.push_back(std::clamp(static_cast<int>(0.005 / std::max(Seconds(*run), 1e-9)), 1, 10000));
  }
  // Starts far above any real time in seconds, so the first round always replaces it.
  std::vector<double> best(runs.size(), 1e9);
  for (int round = 0; round < 30; ++round) {
    for (std::size_t at = 0; at < runs.size(); ++at) {
      double seconds = Seconds([&] {
        for (int call = 0; call < calls[at]; ++call) (*runs[at])();
      });
      best[at] = std::min(best[at], seconds / calls[at]);
    }
  }
  for (std::size_t at = 1; at < runs.size(); ++at) {
    // Our time picks the unit for both sides, so the ratio stays right: 0.0002 s prints as 0.2 ms,
    // 0.00005 s as 50 us.
    bool isLong = best[0] > 1e-4;
    double scale = isLong ? 1e3 : 1e6;
    Report(name, best[0] * scale, isLong ? "ms" : "us", best[at] * scale, references[at - 1].Name);
  }
}

}  // namespace Bench

int main(int argc, char** argv) {
  std::vector<std::string_view> wanted(argv + 1, argv + argc);
  // For profiling: runs only our code, repeatedly.
  Bench::isAlone = std::erase(wanted, "--alone") > 0;
  std::ranges::sort(Bench::Entries(), {}, &Bench::Entry::Name);
  int count = 0;
  int failures = 0;
  for (const auto& entry : Bench::Entries()) {
    if (!wanted.empty() && std::ranges::find(wanted, entry.Name) == wanted.end()) continue;
    // Each case runs in its own process, so it does not inherit heap or engine state from another.
    std::fflush(stdout);
    if (pid_t child = fork(); child == 0) {
      entry.Run(entry.Name);
      std::fflush(stdout);
      // _exit skips the exit handlers inherited from the parent and does not flush, hence the
      // flush above.
      _exit(0);
    } else {
      // Starts as a failure in case waitpid stores nothing.
      int status = 1;
      waitpid(child, &status, 0);
      if (status != 0) ++failures;
    }
    ++count;
  }
  if (count == 0) fmt::print(stderr, "no such case\n");
  return count == 0 || failures > 0;
}
