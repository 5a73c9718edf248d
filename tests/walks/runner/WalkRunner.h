#pragma once

#include <functional>
#include <optional>
#include <set>

#include "engine/driver/Script.h"
#include "tests/walks/runner/LateAnswers.h"
#include "tests/walks/runner/QuickTaps.h"
#include "tests/walks/runner/Simulation.h"

namespace Walks {

class Monkey;

struct WalkOptions {
  std::filesystem::path File;
  std::filesystem::path Output;    // emptied first
  std::filesystem::path Programs;  // the build's bin folder
  DeviceSettings Device;
  bool IsExtreme = false;  // plays in a world of long names and large numbers, and ignores expectations that fail there
  bool IsSlow = false;     // every answer is late, and waits are longer; see LateAnswers
  std::uint64_t Seed = 0;  // of the random actions, the outage and the days that follow the walk
  int RandomActions = 0;
  bool IsHostile = false;  // these actions include wrong values from the server and in files
  bool HasOutage = false;  // leaves the walk at a random place, where something fails
  int Days = 0;            // that a steady player plays after the walk
};

// Plays one walk. The language is described in tests/walks/README.md.
class WalkRunner {
  class Phone;
  // A wait runs at the normal frame rate for this long, and in long frames otherwise.
  static constexpr WalkTime SmoothTime = std::chrono::seconds(3);

 public:
  explicit WalkRunner(WalkOptions options);

  // Returns whether the walk passed, after printing what went wrong.
  bool Run();

 private:
  struct Command {
    Engine::CommandSyntax Syntax;
    std::function<void(const Words& arguments)> Run;
  };

  // How long the player has tapped in vain; see the command `insist`.
  struct Patience {
    int Steps = 0;
    int LostTaps = 0;
    double Waited = 0;  // seconds
    void Add(const std::string& result);
  };

  void AddDeviceCommands();
  void AddTimeCommands();
  void AddServerCommands();
  void AddFaultCommands();
  void AddExpectations();
  void Add(std::string_view name, std::string_view arguments, std::function<void(const Words&)> run);
  const Command* FindCommand(const Words& words) const;

  void Execute(const WalkLine& line);
  void ExecuteInExtremeWorld(WalkLine line);
  void ExecuteOnSlowNetwork(const WalkLine& line);
  void AwaitAnswers();
  std::string TapImpatiently(const std::string& path, const std::string& lookBefore);
  std::string Look();
  std::string FindEarlyScreen();
  std::optional<std::set<std::string>> TextsOf(const std::string& panel);
  void PlayRandomly();
  void PlayOutage();
  void RecoverAndCheck(Monkey& monkey, const std::string& place);
  void PlayDays();
  std::map<std::int64_t, std::string> Prizes();  // what the player has won and not collected: kinds by gift id
  void ExecuteInHostileWorld(const WalkLine& line);
  std::string ShownPanels();
  std::string HomePanel();
  void RunOnDevice(const Words& words);
  void ReportFailure(const std::string& place, const std::string& reason);

  Device& CurrentDevice();  // starts the app on first use
  void Wait(WalkTime duration);
  // Steps until the condition holds, in long frames after the smooth time. Returns false after the timeout.
  bool StepUntil(const std::function<bool()>& condition, WalkTime timeout, WalkTime smoothTime = SmoothTime);
  void Expect(const std::function<bool()>& condition, const std::string& failure);

  std::string Substitute(const std::string& word);
  std::string Variable(const std::string& name);
  // The text of this tag in the device's language, up to its first parameter or markup.
  std::string GameText(const std::string& tag) const;
  std::int64_t PlayerId(const std::string& name);
  void Ask(std::int64_t player, const std::string& task, const Server::Json& parameters);
  void Fetch(const Server::HttpRequest& request);
  std::filesystem::path FullPath(const std::string& path) const;
  bool HasFile(const Words& arguments) const;
  // Returns what the counters at the top of the screen get wrong.
  std::string FindWrongCounters();

  const WalkOptions _options;
  WalkLog _log;
  std::ofstream _recording;  // of everything that is done, as a walk
  Simulation _simulation;
  std::map<std::string, LateAnswers> _lateAnswers;  // by device
  QuickTaps _quickTaps;
  Device* _device;
  std::vector<Command> _commands;
  std::map<std::string, std::string> _variables;
  std::string _answer;  // of the last command that has one
  std::string _screenProblems;
  Patience _patience;
  int _randomActions = 0;
  int _earlyPictures = 0;
  bool _isAnswerLost = false;  // by a fault, so that waiting for it would last until the client gives up
  int _faultsOfDays = 0;
  bool _isWorldExtreme = false;
  std::set<std::int64_t> _renamed;  // players with a device
};

}  // namespace Walks
