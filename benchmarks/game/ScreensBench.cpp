/*
 * Measures the screens of the game by playing scripts with the walk program and reading the files
 * that the game leaves behind. ScreenOpen plays many walks in parallel for the dearest frame of
 * each panel, Soak follows the memory through 200 rounds, and Memory watches the heap and the time
 * of returning to a panel. MeasuredWalk is the common path: its constructor writes and plays the
 * script, and the results can be read until it is destroyed. The list of panels comes from the
 * game's templates, so a new panel is expected without a change here.
 */
#include <algorithm>
#include <atomic>
#include <fstream>
#include <map>
#include <mutex>
#include <regex>
#include <set>
#include <sstream>
#include <thread>

#include <fmt/ranges.h>
#include <unistd.h>

#include "benchmarks/Bench.h"
#include "benchmarks/Programs.h"
#include "benchmarks/ThreadTime.h"
#include "benchmarks/engine/CrowdedScreen.h"

namespace Zemlo {
namespace {

namespace fs = std::filesystem;

// Absolute, because the scripts that include these walks lie in a temporary folder. It is resolved
// against the working directory at program start, which must therefore contain tests/walks.
const fs::path Walks = fs::absolute("tests/walks");

// These walks show most panels.
constexpr std::string_view Shown[] = {"accounts",
                                      "accounts-linking",
                                      "battle-summary",
                                      "boss",
                                      "cards",
                                      "cards-chests",
                                      "cards-exchange",
                                      "cards-fair",
                                      "cards-sets",
                                      "cards-trading",
                                      "chat-input",
                                      "chat-messages",
                                      "chat-private",
                                      "chests",
                                      "crits-penalty",
                                      "friends",
                                      "guilds-academy",
                                      "guilds-join",
                                      "guilds-kicked",
                                      "guilds-members",
                                      "guilds-transfer",
                                      "hit-three-next",
                                      "home-gifts",
                                      "home-messages",
                                      "home-profile",
                                      "lottery",
                                      "narrative",
                                      "quests",
                                      "rankings",
                                      "run-game",
                                      "season",
                                      "season-results",
                                      "shell-ban",
                                      "shell-deletion",
                                      "shell-gift-code",
                                      "shell-maintenance",
                                      "shell-rateus",
                                      "shop-energy",
                                      "shop-popups",
                                      "tournament",
                                      "tournament-final",
                                      "tutorial-minigames",
                                      "tutorial-training",
                                      "wheel"};

// The game plays a script in the language of the walks, in a folder that is removed afterwards.
class MeasuredWalk {
 public:
  // The process id and the name make up the folder, so walks that run at the same time need
  // different names.
  MeasuredWalk(std::string_view name, std::string_view commands)
      : _folder(fs::temp_directory_path() / fmt::format("walk-bench-{}-{}", getpid(), name)) {
    fs::create_directories(_folder);
    const fs::path script = _folder / "walk.txt";
    // The stream is a temporary that closes at the end of this statement, so the script is
    // complete before the walk program reads it.
    std::ofstream(script) << "tolerate ''\nprogram measured_game\n" << commands;
    Bench::Run({Bench::ProgramsFolder() / "walk", script, "--output", _folder / "played"});
  }
  ~MeasuredWalk() { fs::remove_all(_folder); }

  // What the game has written, or nothing.
  std::ifstream Results(std::string_view file) const { return std::ifstream(_folder / "played/phone/data" / file); }

 private:
  const fs::path _folder;
};

// Each panel's dearest frame, in relation to the fixed task.
class Openings {
 public:
  // Returns false once all walks have been played.
  bool MeasureNext() {
    // The atomic counter hands each index to one thread, so no walk is played twice. It keeps
    // counting past the end, where the call returns false.
    const std::size_t index = _next++;
    if (index >= std::size(Shown)) return false;
    const std::string name(Shown[index]);
    std::string commands =
        fmt::format("include {}\ndevice phone\nwait 10\nfile write data/openings ''\n",  // panels are still preloaded
                    (Walks / (name + ".txt")).string());
    // Makes 60 waits of 3 seconds, up to three minutes for the panels to be opened again.
    for (int second = 0; second < 180; second += 3) commands += "wait 3\n";
    const MeasuredWalk walk(name, commands);
    std::ifstream results = walk.Results("openings.txt");
    // Taken only after the walk has been played, so walks overlap and just the merging of their
    // results is serialized.
    const std::lock_guard lock(_mutex);
    // A failed walk adds no times but does not stop the others; its panels may later count as
    // missing.
    if (!results) fmt::print(stderr, "screen-open: the walk {} has failed\n", name);
    std::string panel;
    // Several walks can show the same panel, and the largest time stays. A panel seen for the
    // first time starts from zero.
    for (double time = 0; results >> panel >> time;) _panels[panel] = std::max(_panels[panel], time);
    return true;
  }
  // Reads without the lock, so it may be called only after the last MeasureNext has finished.
  const std::map<std::string, double>& Panels() const { return _panels; }

 private:
  std::atomic<std::size_t> _next = 0;
  std::mutex _mutex;
  std::map<std::string, double> _panels;
};

std::set<std::string> AllPanels() {
  std::set<std::string> panels;
  // Matches templates whose opening tag has the name first and a panel attribute later on the same
  // line, and captures the name. The files are read line by line, so a tag broken before its panel
  // attribute would not count.
  const std::regex declaration("<template name=\"(\\w+)\".* panel=");
  for (const auto& entry : fs::recursive_directory_iterator(Bench::ProgramsFolder().parent_path() / "content/templates",
                                                            fs::directory_options::follow_directory_symlink)) {
    if (entry.path().extension() != ".xml") continue;
    std::ifstream file(entry.path());
    std::smatch found;
    for (std::string line; std::getline(file, line);) {
      if (std::regex_search(line, found, declaration)) panels.insert(found[1]);
    }
  }
  return panels;
}

// The dearest frame of opening a panel again, of all panels. The reference runs beside it, under the same load. Of
// both, the best of five rounds counts.
BENCH(ScreenOpen, "screen-open") {
  Openings openings;
  // Half of the hardware threads play, at least one, since hardware_concurrency may return 0. With
  // 8 threads, 4 walks run at once.
  std::atomic<int> playing = std::max(1, static_cast<int>(std::thread::hardware_concurrency()) / 2);
  // Declared after openings and playing, so the threads are joined before the objects they use are
  // destroyed.
  std::vector<std::jthread> players;
  // Counts down a copy, because threads that are already running may lower playing.
  for (int player = playing; player > 0; --player) {
    players.emplace_back([&] {
      while (openings.MeasureNext()) continue;
      --playing;
    });
  }
  CrowdedScreen screen;
  std::vector<double> frames;
  double fixedTask = 1e9;
  // Samples the reference for as long as a player is still at work, so that both sides run under
  // the same load.
  while (playing > 0) {
    double best = 1e9;
    for (int round = 0; round < 5; ++round) {
      const double before = Bench::ThreadSeconds();
      for (int frame = 0; frame < 10; ++frame) screen.BusyFrame();
      const double seconds = (Bench::ThreadSeconds() - before) / 10;
      const double now = Bench::SecondsOfFixedTask();
      fixedTask = std::min(fixedTask, now);
      // The fixed task is timed right after the frames, so a slowdown that affects both cancels
      // out in the quotient.
      best = std::min(best, seconds / now);
    }
    frames.push_back(best);
  }
  std::ranges::sort(frames);
  const double uiFrame = frames[frames.size() / 2];

  std::vector<std::pair<double, std::string>> dearest;
  std::set<std::string> missing = AllPanels();
  const std::size_t count = missing.size();
  for (const auto& [panel, time] : openings.Panels()) {
    // Erasing succeeds once for each panel known from the templates. Other names are ignored, and
    // what is left in missing was not opened.
    if (missing.erase(panel) > 0) dearest.emplace_back(time, panel);
  }
  std::ranges::sort(dearest, std::greater());
  // The times are multiples of the fixed task, and its best time turns them back into
  // milliseconds: 0.5 with a task of 20 ms gives 10 ms.
  Bench::Report(name, dearest.at(0).first * fixedTask * 1e3, "ms", uiFrame * fixedTask * 1e3, "ui-frame");
  for (int place = 0; place < 3; ++place) {
    fmt::print("  {} {:.1f}\n", dearest.at(place).second, dearest[place].first / uiFrame);
  }
  for (const std::string& panel : missing) fmt::print("  not opened: {}\n", panel);
  // Up to a tenth may be missing: of 100 panels, 10 pass and 11 fail.
  if (missing.size() * 10 > count) throw std::runtime_error("too many panels were not opened");
}

// The resident memory after 200 rounds through the main screens, against that after 20.
BENCH(Soak, "soak") {
  std::string commands = fmt::format(R"(build developer
include {}
console levelup 14
tap LevelUp/collect
wait 3
)",
                                     (Walks / "common/start.txt").string());
  for (int round = 1; round <= 200; ++round) {
    for (const std::string_view panel : {"Battle", "GuildChat", "Shop", "CollectiblesHub", "Main"}) {
      // The battle has a command of its own; the other panels are opened by name.
      commands += panel == "Battle" ? "command battle.show\n" : fmt::format("command panel.show {}\n", panel);
      commands += fmt::format("wait panel {}\nwait 0.4\n", panel);
    }
    // The game writes its memory twice in one walk, so the file holds the value of round 20 first
    // and that of round 200 second.
    if (round == 20 || round == 200) commands += "file write data/memory ''\nwait 0.1\n";
  }
  const MeasuredWalk walk(name, commands);
  double before = 0, after = 0;
  // Fails when the file is absent or holds fewer than two numbers, as after a walk that ended
  // early.
  if (!(walk.Results("memory.txt") >> before >> after)) throw std::runtime_error("the walk has failed");
  Bench::Report(name, after * 1e-6, "MB", before * 1e-6, "20-rounds");
}

// One line of the game's results, where the return is in seconds and the heap, written in bytes,
// has been converted.
struct ShownPanel {
  std::string Name;
  double LongestReturn = 0;
  double HeapMegabytes = 0;
};

// Shows the panels one after another in a window that is drawn in memory, as large as SDL's display of 1024x768 allows.
std::vector<ShownPanel> ShowPanels(std::string_view name, const std::vector<std::string>& panels) {
  std::string commands = fmt::format(R"(build developer
size 405x720
program measured_game --headless=false
include {}
console levelup 14
tap LevelUp/collect
wait 3
file write data/panels "{}"
)",
                                     (Walks / "common/start.txt").string(), fmt::join(panels, " "));
  // Allows three seconds for four panels and rounds up: 10 panels get three waits.
  for (std::size_t panel = 0; panel < panels.size(); panel += 4) commands += "wait 3\n";
  const MeasuredWalk walk(name, commands);
  std::ifstream results = walk.Results("panels.txt");
  std::vector<ShownPanel> shown;
  double heap = 0;
  for (ShownPanel panel; results >> panel.Name >> panel.LongestReturn >> heap;) {
    panel.HeapMegabytes = heap * 1e-6;
    shown.push_back(panel);
  }
  // The caller finds panels by their position, so a result that is one short would shift the
  // meaning of those after it.
  if (shown.size() != panels.size()) throw std::runtime_error("the walk has failed");
  return shown;
}

// The heap on the home screen after all panels have been open, with the renderer's copies of their pictures; the same
// after two more rounds; and the longest that drawing takes because the pictures of a panel have been let go since. The
// better of the two rounds counts, because of the load of the machine.
BENCH(Memory, "memory") {
  const std::string home = "Main";
  // With two panels A and B the list is Main, then A, Main, B, Main three times, 13 entries in
  // all. Returning home after each panel makes the heap values comparable.
  std::vector<std::string> panels = {home};
  for (int round = 0; round < 3; ++round) {
    for (const std::string& panel : AllPanels()) panels.insert(panels.end(), {panel, home});
  }
  // The leading Main vanishes in the integer division: 13 / 3 = 4. Index 4 is then the Main that
  // ends the first round.
  const std::size_t roundSize = panels.size() / 3;
  const std::vector<ShownPanel> shown = ShowPanels(name, panels);
  const double heap = shown[roundSize].HeapMegabytes;
  Bench::Report(name, heap, "MB", shown[0].HeapMegabytes, "home");
  Bench::Report(name, shown.back().HeapMegabytes, "MB", heap, "first-round");

  std::vector<std::pair<double, std::string>> returns;
  // Visits the panels of the second round and skips the Main between them: with A and B the
  // indexes 5 and 7, whose partners in the third round are 9 and 11. The first round is left out,
  // as a panel cannot return before it has been shown.
  for (std::size_t at = roundSize + 1; at <= 2 * roundSize; at += 2) {
    returns.emplace_back(std::min(shown[at].LongestReturn, shown[at + roundSize].LongestReturn), shown[at].Name);
  }
  std::ranges::sort(returns, std::greater());
  // The list is sorted from longest to shortest, so the middle is the median and the front the
  // worst panel.
  const double median = returns[returns.size() / 2].first;
  Bench::Report(name, returns.front().first * 1e3, "ms", median * 1e3, "median-panel");
  for (int place = 0; place < 3; ++place) {
    fmt::print("  {} {:.0f} ms longer\n", returns.at(place).second, returns[place].first * 1e3);
  }
}

}  // namespace
}  // namespace Zemlo
