/*
 * Loads a walk, checks all of its lines and executes them one by one against simulated devices and
 * a server, then plays on at random, through an outage or for whole days if the options ask for
 * it. Execute is the centre: it records the line, fills in variables, runs it here or on the
 * device, lets the simulation settle and throws if an unexpected error was logged. RunOnDevice
 * leaves results in _answer and _screenProblems for the steps after it. Time is simulated, so all
 * waiting is done by stepping the simulation.
 */
#include "tests/walks/runner/WalkRunner.h"

#include <algorithm>
#include <cctype>
#include <initializer_list>
#include <iostream>
#include <set>
#include <sstream>

#include "engine/driver/DriverCommands.h"
#include "server/features/gifts/Gifts.h"
#include "server/game/World.h"
#include "tests/walks/runner/ExtremeWorld.h"
#include "tests/walks/runner/Monkey.h"
#include "tests/walks/runner/SteadyPlayer.h"

namespace Walks {
namespace {

using namespace std::chrono_literals;

// In simulated time. Expect triples it on a slow network.
constexpr WalkTime ExpectationTimeout = 20s;

// What the seed decides is recorded as a walk beside the output folder. Returns an empty path if that is nothing.
std::filesystem::path RecordingOf(const WalkOptions& options) {
  return options.HasOutage || options.RandomActions + options.Days > 0 ? options.Output.string() + ".txt" : "";
}

// Has to run before the log is opened, because it deletes what the folder holds. Only a folder
// that is new, empty or has a log.txt from an earlier walk is cleared.
std::filesystem::path EmptyOutput(const WalkOptions& options) {
  const std::filesystem::path& folder = options.Output;
  const std::filesystem::path file = absolute(options.File).lexically_normal();
  // From /w/out, the file /w/a.txt is "../a.txt" and so outside, while /w/out/a.txt is "a.txt" and
  // inside. The file is made absolute, so Output has to be absolute too.
  const bool isInside = *file.lexically_relative(folder).begin() != "..";
  if (isInside || file == RecordingOf(options)) {
    throw std::runtime_error("the output would overwrite " + options.File.string());
  }
  const bool isOurs = !exists(folder) || is_empty(folder) || exists(folder / "log.txt");
  if (!isOurs) throw std::runtime_error(folder.string() + " is not the output folder of a walk");
  remove_all(folder);
  create_directories(folder);
  return folder;
}

// True if the line says so, or sets a delay of its own.
bool NeedsFastNetwork(const WalkLine& line) {
  // Matches `network fast`, `network latency` and `fault delay`, among others.
  return line.Words.size() > 1 && (line.Words[1] == "fast" || line.Words[1] == "delay" || line.Words[1] == "latency");
}

// What a command needs is not on the screen.
class CommandFailure : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Ends the walk after a random line. The rest would have ended its pause, and brought the errors that it announced.
void CutAnywhere(std::vector<WalkLine>& lines, std::uint64_t seed) {
  // Ten lines leave 1 to 10 of them. There must be at least one line, or this divides by zero.
  lines.resize(1 + std::mt19937(static_cast<std::uint32_t>(seed))() % lines.size());
  static const std::set<std::string> EndsOfPause = {"resume", "quit", "kill", "restart"};
  bool isPaused = false;
  for (WalkLine& line : lines) {
    std::string& name = line.Words.front();
    // The line that causes the announced error may have been cut off, and a tolerated error does
    // not have to come.
    if (name == "announce") name = "tolerate";
    // Follows the pauses to the end of what is left: pause, resume, pause ends paused, and then a
    // resume is added so that the play after the cut can go on.
    isPaused = name == "pause" || (isPaused && !EndsOfPause.contains(name));
  }
  std::erase_if(lines, [](const WalkLine& line) { return line.Words.front().starts_with("picture"); });
  if (isPaused) lines.push_back({"after the cut", {"resume"}});
}

bool HasAnyOf(const std::string& text, std::initializer_list<const char*> parts) {
  return std::ranges::any_of(parts, [&](const char* part) { return text.find(part) != text.npos; });
}

bool IsLoggedOut(const std::string& panels) {
  // The space in front keeps longer names that end in these words from matching.
  return HasAnyOf(panels, {" PrivacyPolicy", " SocialLogin"});
}
bool HasToLogIn(const std::string& panels) {
  return IsLoggedOut(panels) || HasAnyOf(panels, {" AccountMarkedForDeletion"});
}

}  // namespace

// Lets a player use the current device. The game goes on after a fault.
class WalkRunner::Phone : public IPhone {
 public:
  explicit Phone(WalkRunner& runner) : _runner(runner) {}

  // PlayDays counts this up; it names the place in the log and in reports.
  int Day = 0;

  // Turns errors into a result, so that one fault does not end the days. CommandFailure has to be
  // caught first, since it is a runtime_error as well.
  bool Do(const Words& command) override {
    // Execute records the command before running it, so this is where its line will begin.
    const std::streampos recorded = _runner._recording.tellp();
    const WalkTime start = _runner._simulation.Now();
    try {
      _runner.Execute({Place(), command});
      return true;
    } catch (const CommandFailure& failure) {
      _runner._log.Note(std::string("not possible: ") + failure.what());
      // The back key needs nothing on the screen, so its failure is a fault of the app.
      if (command.front() == "back") {
        Report(failure.what(), {});
      } else {  // it has only waited, and the recording goes on after it
        const std::chrono::duration<double> waited = _runner._simulation.Now() - start;
        // Goes back and writes a wait over the recorded command, so a replay spends the same time
        // without failing. The new line holds the old one as its remark and is therefore longer,
        // so nothing of the old line is left behind it.
        _runner._recording.seekp(recorded);
        _runner._recording << "wait " << waited.count() << "  # " << WalkLine{{}, command}.ToString() << std::endl;
      }
    } catch (const std::runtime_error& error) {
      Report(error.what(), {});
    }
    return false;
  }

  std::string Survey() override {
    // Running a command on an app that has quit would throw.
    if (!IsRunning()) return "";
    _runner.RunOnDevice({"survey"});
    std::istringstream problems(std::exchange(_runner._screenProblems, {}));
    for (std::string problem; std::getline(problems, problem);) {
      // A wrong text usually stays on the screen for many surveys, but is reported once.
      if (_wrongTexts.insert(problem).second) Report(problem, {"picture", "wrong-text"});
    }
    return _runner._device->Status().CommandText;
  }

  bool IsRunning() override { return _runner._device->IsRunning(); }

  // Counts the fault, which makes Run fail at the end although the play goes on. The proof is
  // recorded but not run, so that a replay stops here. The snapshot bypasses Execute and stays out
  // of the recording.
  void Report(const std::string& fault, const Words& proof) override {
    const std::string picture = "fault-" + std::to_string(++_runner._faultsOfDays);
    std::cout << "seed " << _runner._options.Seed << ", " << Place() << ": FAULT: " << fault << "; see " << picture
              << ".png" << std::endl;
    _runner._log.Note("FAULT: " + fault);
    if (!proof.empty()) _runner._recording << WalkLine{{}, proof}.ToString() << std::endl;
    if (IsRunning()) _runner.RunOnDevice({"snapshot", picture});
  }

 private:
  std::string Place() const { return "day " + std::to_string(Day); }

  WalkRunner& _runner;
  std::set<std::string> _wrongTexts;
};

// Members are initialized in the order of their declaration, and each of these uses the ones
// before it: the log needs the emptied folder, the simulation the log, and the device the
// simulation.
WalkRunner::WalkRunner(WalkOptions options)
    : _options(std::move(options)),
      _log(EmptyOutput(_options) / "log.txt"),
      _simulation(_options.Output, _options.Programs.parent_path() / "content", _log),
      _device(&_simulation.AddDevice("phone", _options.Device)) {
  if (_options.IsSlow) _simulation.AnswerDelay = LateAnswers::Delay;
  // Runs on the thread that logs. Lines of the server are skipped, and quick taps are followed on
  // the current device alone.
  _log.OnAdd = [this](const std::string& source, const std::string& text) {
    if (source == "server") return;
    if (_options.IsSlow) _lateAnswers[source].ReadLog(text, _simulation.Now());
    if (source == _device->Name()) _quickTaps.ReadLog(text, _simulation.Now());
  };
  if (const auto recording = RecordingOf(_options); !recording.empty()) _recording.open(recording);
  AddDeviceCommands();
  AddTimeCommands();
  AddServerCommands();
  AddFaultCommands();
  AddExpectations();
}

void WalkRunner::Add(std::string_view name, std::string_view arguments, std::function<void(const Words&)> run) {
  _commands.push_back({{name, arguments}, std::move(run)});
}

// Returns null for the commands that the device runs. Throws if the words are not a valid command.
const WalkRunner::Command* WalkRunner::FindCommand(const Words& words) const {
  // `wait` with one argument is a time and runs here. With more it waits for something on the
  // screen, which is up to the device.
  const bool waitsForScreen = words.front() == "wait" && words.size() > 2;
  for (const Command& command : _commands) {
    if (waitsForScreen || !command.Syntax.Matches(words)) continue;
    // The result is dropped: the call is there to reject wrong arguments. Execute calls it again
    // to get them.
    command.Syntax.ArgumentsOf(words);
    return &command;
  }
  Engine::DriverCommands::Validate(words);
  return nullptr;
}

// Returns whether all went well. An exception ends the walk at `place`, while screen problems and
// faults of the days merely make it fail in the end.
bool WalkRunner::Run() {
  std::string place = _options.File.string();
  bool hasPassed = true;
  try {
    std::vector<WalkLine> lines = LoadWalk(_options.File);
    // Before the check below, so that the changed lines are checked too.
    if (_options.HasOutage) CutAnywhere(lines, _options.Seed);
    for (const WalkLine& line : lines) {  // finds typing errors before anything starts
      place = line.ToString();
      // Variables are not filled in yet, so the check sees words such as ${now}. Execute looks the
      // command up again with their values.
      FindCommand(line.Words);
    }
    if (_options.IsSlow && std::ranges::any_of(lines, NeedsFastNetwork)) {
      std::cout << "skipped: this walk needs a fast network\n";
      return true;
    }
    // Comes before the lines, so a `seed` in the walk still wins, and goes through Execute to be
    // recorded.
    if (_options.Days > 0) Execute({"start", {"seed", std::to_string(_options.Seed)}});
    for (const WalkLine& line : lines) {
      place = line.ToString();
      _options.IsExtreme ? ExecuteInExtremeWorld(line) : _options.IsSlow ? ExecuteOnSlowNetwork(line) : Execute(line);
      // Prints each problem that the last command found and takes it out of _screenProblems, so it
      // is not reported again for the next line. The walk continues.
      for (std::istringstream problems(std::exchange(_screenProblems, {})); problems.peek() != EOF; hasPassed = false) {
        std::string problem;
        std::getline(problems, problem);
        std::cerr << place << ": " << problem << '\n';
      }
    }
    place = "seed " + std::to_string(_options.Seed);
    // Each of these three does nothing unless its option is set.
    PlayRandomly();
    PlayOutage();
    PlayDays();
    hasPassed &= _faultsOfDays == 0;
    place = _options.File.string() + ": at the end";
    // The apps quit while the server still runs, and the log is checked last, so errors from
    // quitting and stopping count as well. Announced errors have until then to come.
    for (Device& device : _simulation.Devices) {
      device.Quit();
      _simulation.Settle();
    }
    _simulation.StopServer();
    _log.CheckErrors();
    _log.CheckAnnouncements();
  } catch (const std::exception& error) {
    ReportFailure(place, error.what());
    hasPassed = false;
  }
  if (_patience.Steps > 0) {
    std::cout << _patience.LostTaps << " taps lost in " << _patience.Steps << " steps, " << _patience.Waited
              << " s waited\n";
  }
  if (_randomActions > 0) std::cout << "played " << _randomActions << " random actions\n";
  std::cout << (hasPassed ? "passed" : "FAILED") << "; pictures and log.txt are in " << _options.Output.string()
            << '\n';
  return hasPassed;
}

// The first line of `describe`.
std::string WalkRunner::ShownPanels() {
  // Asks the device directly instead of through RunOnDevice, so no time passes and _answer and
  // _screenProblems stay as they are.
  _device->Exchange({"run", "describe"});
  const std::string& screen = _device->Status().CommandText;
  return screen.substr(0, screen.find('\n'));
}

// Returns an empty string for players in the tutorial, those who have to choose a guild, and those who have logged out:
// they cannot go to the home screen.
std::string WalkRunner::HomePanel() {
  bool hasHome = false;
  _simulation.RunningServer().WithWorld([&](Server::World& world) {
    const auto me = world.Players.find(_device->Player);
    // A player whom the server does not know, such as before the first login, has no home screen
    // either.
    hasHome = me != world.Players.end() && !me->second.InTutorial && me->second.Guild != 0;
  });
  if (!hasHome) return "";

  std::string panels = ShownPanels();
  // The end of a start shows whether the player has to log in.
  for (int seconds = 0; seconds < 60 && HasAnyOf(panels, {"no panel", ": Loading", ": ServerMaintenance"}); ++seconds) {
    // Waits for up to 60 seconds, through Execute, so that a replay waits as well.
    Execute({"start", {"wait", "1"}});
    panels = ShownPanels();
  }
  if (HasToLogIn(panels)) return "";
  return _device->Settings.Program.filename() == "dormant" ? "DormantHome" : "Main";
}

void WalkRunner::PlayRandomly() {
  constexpr int ActionsBetweenChecks = 50;
  Monkey monkey(_options.Seed, _options.IsHostile);
  while (_randomActions < _options.RandomActions) {
    const std::string place = "action " + std::to_string(++_randomActions);
    const auto execute = [&](const std::vector<Words>& commands) {
      for (const Words& words : commands) Execute({place, words});
    };
    // Holds for actions 1, 51, 101 and so on, the first one after each check.
    if (_options.IsHostile && _randomActions % ActionsBetweenChecks == 1) execute({{"tolerate", ""}});
    if (!_device->IsRunning()) execute({{"start"}});
    // The next action is chosen from what can be touched at this moment.
    RunOnDevice({"touchable"});
    for (const Words& words : monkey.NextAction(_device->Status().CommandText)) {
      // An action may have several commands. If one of them ends the app, the rest is left out,
      // except for a start.
      const bool hasLeft = !_device->IsRunning() && words.front() != "start";  // through the question of the back key
      if (hasLeft) continue;
      _options.IsHostile ? ExecuteInHostileWorld({place, words}) : Execute({place, words});
    }
    // Checks after every 50 actions and after the last: 120 actions are checked at 50, 100 and
    // 120.
    if (_randomActions % ActionsBetweenChecks != 0 && _randomActions < _options.RandomActions) continue;
    RecoverAndCheck(monkey, place);
  }
}

void WalkRunner::RecoverAndCheck(Monkey& monkey, const std::string& place) {
  const auto execute = [&](const std::vector<Words>& commands) {
    for (const Words& words : commands) Execute({place, words});
  };
  if (!_device->IsRunning()) execute({{"start"}});
  execute(monkey.Recover());
  // HomePanel is asked after the recovery, because it looks at what is on the screen by then.
  execute(monkey.Check(HomePanel()));
}

void WalkRunner::PlayOutage() {
  if (!_options.HasOutage) return;
  // The walk may have been cut while the server was stopped or the app closed.
  if (!_simulation.IsServerRunning()) Execute({"outage", {"server", "start"}});
  if (!_device->IsRunning()) Execute({"outage", {"start"}});
  const std::string panels = ShownPanels();
  // While the app is still loading, nothing is known about the login, and then being logged out
  // later is no error.
  const bool wasLoggedIn = !HasToLogIn(panels) && !HasAnyOf(panels, {"no panel", ": Loading"});
  Monkey monkey(_options.Seed, false);
  _recording << "# outage" << std::endl;
  for (const Words& words : monkey.Outage()) Execute({"outage", words});
  _recording << "# end of the outage" << std::endl;
  RecoverAndCheck(monkey, "after the outage");
  // The player may have asked for the deletion of the account just before.
  if (wasLoggedIn && IsLoggedOut(ShownPanels())) throw std::runtime_error("the player has been logged out");
}

// Each day begins at eight o'clock.
void WalkRunner::PlayDays() {
  Phone phone(*this);
  SteadyPlayer player(phone, _options.Seed);
  // Four frames per second select the long frame time, which makes whole days quick to simulate.
  if (_options.Days > 0) phone.Do({"frames", "4"});
  std::map<std::int64_t, std::string> waiting;  // for the player, who is away
  while (++phone.Day <= _options.Days) {
    const bool isAway = SteadyPlayer::IsAway(phone.Day);
    if (isAway) {
      // Gathers the prizes over all days of an absence; merge keeps those already known.
      waiting.merge(Prizes());
    } else if (!waiting.empty()) {
      // On the first day back the client's request for gifts is made before the player can collect
      // any, so a prize missing afterwards was lost by the server. The exchange empties the list
      // for the next absence.
      phone.Do({"as", "me", "player/getgifts"});
      const auto left = Prizes();
      for (const auto& [id, kind] : std::exchange(waiting, {}))
        if (!left.contains(id)) phone.Report("a prize did not wait for the player: " + kind, {});
    }
    const std::string events = isAway ? "away" : player.PlayDay(phone.Day);
    std::cout << "seed " << _options.Seed << ", day " << phone.Day << ": " << events << std::endl;
    // At 20:00 twelve hours have passed since eight, which leaves 12 hours; at 02:00 it is 18,
    // which leaves 6. At exactly eight a full day is left, so each round moves on.
    const WalkTime untilMorning = std::chrono::days(1) - (_simulation.Now() - 8h) % std::chrono::days(1);
    // Rounded up to whole minutes, so the day does not begin before eight. 12 hours become "720m".
    phone.Do({"skip", std::to_string(std::chrono::ceil<std::chrono::minutes>(untilMorning).count()) + "m"});
  }
}

// Presents, and shares in the victories of others, may expire.
std::map<std::int64_t, std::string> WalkRunner::Prizes() {
  static const std::set<std::string> Others = {"Normal", "Battle", "BattleTournament"};
  std::map<std::int64_t, std::string> prizes;
  _simulation.RunningServer().WithWorld([&](Server::World& world) {
    for (const auto& [id, gift] : Server::GiftsOf(world.Players.at(_device->Player))) {
      const std::string kind = gift.value("layout", "");
      // Gifts without a reward are left out as well, since losing them costs nothing.
      if (!Others.contains(kind) && !Server::RewardOf(gift).empty()) prizes[id] = kind;
    }
  });
  return prizes;
}

void WalkRunner::Execute(const WalkLine& line) {
  // Written with its variables not filled in, so a replay gets its own values, and before it runs,
  // so the line that fails is in the recording.
  if (_recording.is_open()) _recording << WalkLine{{}, line.Words}.ToString() << std::endl;
  const std::chrono::duration<double> timeOfDay = _simulation.Now() % std::chrono::days(1);
  // The time of day is in seconds: eight o'clock is 28800.
  _log.Note(line.ToString() + "  [" + std::to_string(timeOfDay.count()) + "]");
  Words words;
  for (const std::string& word : line.Words) words.push_back(Substitute(word));
  if (const Command* command = FindCommand(words)) {
    command->Run(command->Syntax.ArgumentsOf(words));
  } else {
    RunOnDevice(words);
    static const std::set<std::string> Listings = {"describe", "touchable", "objects", "survey", "dimmed"};
    if (Listings.contains(words.front())) {
      std::cout << _device->Status().CommandText << '\n';
    }
  }
  // What the command caused has to reach the log before the errors are checked, or it would be
  // blamed on the next line.
  _simulation.Settle();
  _log.CheckErrors();
  _quickTaps.CheckRequests();
}

void WalkRunner::ExecuteInExtremeWorld(WalkLine line) {
  const bool isExpectation = line.Words.front() == "expect";
  if (line.Words.front() == "picture") line.Words.front() = "pictures";
  try {
    Execute(line);
  } catch (const std::runtime_error& error) {
    // Changed numbers and names may break an expectation, which is then merely noted. A failure of
    // any other command still ends the walk.
    if (!isExpectation) throw;
    _log.Note(std::string("ignored: ") + error.what());
  }
  if (!_simulation.IsServerRunning()) return;
  _simulation.RunningServer().WithWorld([this](Server::World& world) {
    // Numbers are enlarged once, but names are lengthened after each line, because new ones may
    // have appeared.
    const bool isKnown = std::exchange(_isWorldExtreme, true);
    if (!isKnown) EnlargeNumbers(world);
    LengthenNames(world, isKnown);
  });
  for (const Device& device : _simulation.Devices) {
    // Insert tells whether the player is new, so each one is renamed once, after the login.
    if (device.Player == 0 || !_renamed.insert(device.Player).second) continue;
    Ask(device.Player, "logged/player/changename", {{"name", LongestName(device.Player)}});  // tells the device
  }
}

// Wrong values may make an action impossible, but they must not end the app, block it, or fill its memory or its log.
void WalkRunner::ExecuteInHostileWorld(const WalkLine& line) {
  // 4 MiB for one action; the limit below is 1 GiB.
  constexpr std::size_t maxLogged = 4 << 20;
  constexpr std::size_t maxMemory = 1 << 30;  // more than before
  const bool wasRunning = _device->IsRunning();
  const std::size_t logged = _log.Size();
  const std::size_t memory = _device->MemoryInUse();
  try {
    Execute(line);
  } catch (const std::runtime_error& error) {
    // An error is ignored as long as the app survives it. If it was running and is gone, the error
    // ends the walk.
    if (wasRunning && !_device->IsRunning()) throw;
    _log.Note(std::string("ignored: ") + error.what());
  }
  if (_log.Size() - logged > maxLogged) throw std::runtime_error("the app floods the log");
  // An app that was just started has nothing to be compared with.
  if (wasRunning && _device->MemoryInUse() > memory + maxMemory) throw std::runtime_error("the app fills the memory");
}

// Sends the command and steps until the device has finished it. Throws CommandFailure if the
// command failed, which leaves _answer unchanged, or a plain runtime_error if the app has quit
// without being asked to.
void WalkRunner::RunOnDevice(const Words& words) {
  Device& device = CurrentDevice();
  Words message = words;
  message.insert(message.begin(), "run");
  // A command that failed has only waited, so it can wait once more.
  for (int attempts = _options.IsSlow ? 3 : 1; attempts > 0; --attempts) {
    device.Exchange(message);
    _simulation.Settle();
    // Quick taps stay as quick to the end.
    const bool areTapsQuick = words.front() == "fingers" || words.front() == "insist";
    const WalkTime smoothTime = areTapsQuick ? WalkTime::max() : SmoothTime;
    // There is no timeout here: it is the device that ends the command. After smoothTime the
    // frames become long to save work, except for quick taps, whose pace depends on short ones.
    StepUntil([&] { return !device.Status().IsCommandRunning; }, WalkTime::max(), smoothTime);
    if (!device.Status().HasCommandFailed) break;
  }
  // Any of these may hit a button or key that closes the app, so its end is no error after them.
  static const std::set<std::string> QuittingCommands = {"key",    "tap",   "doubletap", "fingers",
                                                         "insist", "press", "drag"};
  if (!device.IsRunning() && !QuittingCommands.contains(words.front())) {
    throw std::runtime_error("the app has quit");
  }
  const DeviceStatus& status = device.Status();
  if (status.HasCommandFailed) throw CommandFailure(status.CommandText);
  if (words.front() == "read" || words.front() == "command") _answer = status.CommandText;
  if (words.front() == "insist") {
    _log.Note("taps lost, seconds waited: " + status.CommandText);
    _patience.Add(status.CommandText);
  }
  // Replaced by each command, so it has to be taken before the next one.
  _screenProblems = status.ScreenProblems;
}

// "2 1.5" means two lost taps and 1.5 seconds of waiting, in one more step.
void WalkRunner::Patience::Add(const std::string& result) {
  int lost = 0;
  double seconds = 0;
  std::istringstream(result) >> lost >> seconds;
  ++Steps;
  LostTaps += lost;
  Waited += seconds;
}

void WalkRunner::ReportFailure(const std::string& place, const std::string& reason) {
  std::cerr << place << "\n  " << reason << '\n';
  _log.Note("FAILED: " + reason);
  // A failure to look at the screen must not hide the reason printed above. The device is asked
  // directly, because RunOnDevice might throw for the same reason again.
  try {
    if (!_device->IsRunning()) return;
    _device->Exchange({"run", "describe"});
    std::cerr << "on screen: " << _device->Status().CommandText << '\n';
    _device->Exchange({"run", "snapshot", "failure"});
    std::cerr << "see " << (_options.Output / "failure.png").string() << '\n';
  } catch (const std::exception& error) {
    std::cerr << "cannot look at the screen: " << error.what() << '\n';
  }
}

// Starts an app that has not been started before, so walks need no `start`. One that has quit
// stays closed.
Device& WalkRunner::CurrentDevice() {
  if (!_device->WasStarted()) _simulation.StartApp(*_device);
  return *_device;
}

void WalkRunner::Wait(WalkTime duration) {
  CurrentDevice();
  // Long steps come first and ordinary frames last, so the screen moves smoothly when the next
  // command runs. The last step may go past the end by part of a frame.
  const WalkTime end = _simulation.Now() + duration;
  while (end - _simulation.Now() > SmoothTime) _simulation.Step(Simulation::LongFrameTime);
  while (_simulation.Now() < end) _simulation.Step(_simulation.FrameTime);
}

// Tests the condition before the first step, so one that already holds takes no time, and once
// more before giving up. It begins with short frames and turns to long ones later, the reverse of
// Wait.
bool WalkRunner::StepUntil(const std::function<bool()>& condition, WalkTime timeout, WalkTime smoothTime) {
  for (const WalkTime start = _simulation.Now(); !condition();) {
    const WalkTime waited = _simulation.Now() - start;
    if (waited >= timeout) return false;
    _simulation.Step(waited < smoothTime ? _simulation.FrameTime : Simulation::LongFrameTime);
  }
  return true;
}

void WalkRunner::Expect(const std::function<bool()>& condition, const std::string& failure) {
  CurrentDevice();
  if (!StepUntil(condition, _options.IsSlow ? 3 * ExpectationTimeout : ExpectationTimeout))
    throw std::runtime_error(failure);
}

std::string WalkRunner::Substitute(const std::string& word) {
  std::string result = word;
  // With x = 42, "id=${x}" becomes "id=42" and the search goes on behind the 42, so a value that
  // contains "${" is not expanded itself. A "${" without an end stays as it is.
  for (std::size_t at = 0; (at = result.find("${", at)) != result.npos;) {
    const std::size_t end = result.find('}', at);
    if (end == result.npos) break;
    const std::string value = Variable(result.substr(at + 2, end - at - 2));
    result.replace(at, end + 1 - at, value);
    at += value.size();
  }
  return result;
}

// Finds the plain beginning of a text in the language of the device, to be looked for on the
// screen. The path is relative to the working directory.
std::string WalkRunner::GameText(const std::string& tag) const {
  for (const auto& entry : std::filesystem::directory_iterator("content/texts/" + _device->Settings.Language)) {
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      // The space keeps T_OK from matching T_OK_LONG.
      if (!line.starts_with(tag + ' ')) continue;
      // Skips spaces and leading tags and stops at the next tag or placeholder: "T_OK <b>Yes</b>"
      // gives "Yes".
      std::size_t start = line.find_first_not_of(' ', tag.size());
      while (line[start] == '<') start = line.find('>', start) + 1;
      return line.substr(start, line.find_first_of("{<", start) - start);
    }
  }
  throw std::runtime_error("there is no text \"" + tag + "\"");
}

// The order decides what a name means: remembered values hide all else, then come game texts, the
// time, guilds and players.
std::string WalkRunner::Variable(const std::string& name) {
  if (const auto found = _variables.find(name); found != _variables.end()) return found->second;
  // The underscore has to be among the first four characters. Without one, find returns a huge
  // number and the test fails, for an empty name too.
  if (name.find('_') < 4 && std::isupper(name[0]) != 0) return GameText(name);  // T_…, I_…, URL_…
  if (name == "now") return std::to_string(_simulation.Now() / 1s);
  if (!name.ends_with(".guild")) return std::to_string(PlayerId(name));
  // "me.guild" is the guild of "me", read from the server as it is now.
  const std::int64_t player = PlayerId(name.substr(0, name.rfind('.')));
  std::int64_t guild = 0;
  _simulation.RunningServer().WithWorld([&](Server::World& world) { guild = world.Players.at(player).Guild; });
  return std::to_string(guild);
}

std::int64_t WalkRunner::PlayerId(const std::string& name) {
  // A variable used as a player has to hold a number, or stoll throws.
  if (const auto found = _variables.find(name); found != _variables.end()) return std::stoll(found->second);
  for (const Device& device : _simulation.Devices) {
    // "me" is the current device whatever its name; other names have to match. Then it waits for a
    // login, as the app may still be starting.
    if (name == "me" ? &device != _device : name != device.Name()) continue;
    Expect([&] { return device.Player != 0; }, "nobody has logged in on " + device.Name());
    return device.Player;
  }
  throw std::runtime_error("there is no variable, player or device \"" + name + "\"");
}

}  // namespace Walks
