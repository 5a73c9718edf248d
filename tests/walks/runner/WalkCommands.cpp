/*
 * Fills the runner's table of walk commands: each Add call pairs a name and an argument pattern
 * with a function that runs later, when a line of the walk matches. The functions change the
 * settings of the current device, the simulated time, the options of the server or the faults it
 * injects, or they check an expectation. The search takes the first match, so longer names such as
 * "network latency" or "tolerate end" are added before "network" and "tolerate". Answers of the
 * server and values read from the screen meet in _answer, where `remember` and `expect answer`
 * find them. Bad arguments and failed expectations are reported by throwing.
 */
#include <charconv>
#include <fstream>
#include <iomanip>
#include <regex>
#include <sstream>

#include <glob.h>

#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "server/game/Rules.h"
#include "tests/support/WrongValues.h"
#include "tests/walks/runner/WalkRunner.h"

namespace Walks {
namespace {

using Server::Json;

// The whole word has to be the number: "12x" stops at the x and throws, and so do an empty word, a
// value too large for T and "-3".
template <class T>
T ParseNumber(std::string_view text) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size() || value < T{}) {
    throw std::runtime_error("\"" + std::string(text) + "\" is not a number");
  }
  return value;
}

// "1.5" (seconds), "30s", "5m", "2h" or "3d".
WalkTime ParseDuration(std::string_view text) {
  static const std::map<char, double> Units = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
  // back() must not be called on an empty text; ParseNumber rejects that one below.
  const auto unit = text.empty() ? Units.end() : Units.find(text.back());
  if (unit != Units.end()) text.remove_suffix(1);
  // "2h" gives 2 * 3600 = 7200 seconds, and "1.5" has no unit, so it stays 1.5.
  const std::chrono::duration<double> seconds(ParseNumber<double>(text) * (unit == Units.end() ? 1 : unit->second));
  return std::chrono::round<WalkTime>(seconds);
}

// "0.25" gives 250 ms.
std::chrono::milliseconds ParseMilliseconds(std::string_view text) {
  return std::chrono::round<std::chrono::milliseconds>(ParseDuration(text));
}

// Throws for an unknown word and lists the valid ones, in alphabetical order because they come
// from a map.
template <class T>
T ParseChoice(const std::string& word, const std::map<std::string, T>& choices) {
  if (const auto found = choices.find(word); found != choices.end()) return found->second;
  std::string names;
  for (const auto& [name, value] : choices) names += " " + name;
  throw std::runtime_error("\"" + word + "\" is not one of:" + names);
}

bool ParseSwitch(const std::string& word) {
  return ParseChoice<bool>(word, {{"on", true}, {"off", false}});
}

// Puts words that the walk split back together with single spaces, for commands whose last
// argument is a whole line.
std::string Joined(const Words& words) {
  std::string line;
  for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
  return line;
}

// Returns the matches in sorted order, which `file damage` needs to pick the same file for the
// same seed. If nothing matches, the zeroed glob_t yields an empty list, so callers decide whether
// that is an error. The paths are copied before globfree releases them.
std::vector<std::filesystem::path> FindFiles(const std::filesystem::path& pattern) {
  glob_t found{};
  glob(pattern.c_str(), 0, nullptr, &found);
  std::vector<std::filesystem::path> files(found.gl_pathv, found.gl_pathv + found.gl_pathc);
  globfree(&found);
  return files;
}

}  // namespace

// The functions read _device when they run, so `device` redirects all the commands that follow it.
// The program, build, size and language are merely stored in Settings, while network and disk
// changes are also passed to an app that is running.
void WalkRunner::AddDeviceCommands() {
  Add("device", "NAME", [this](const Words& a) {
    const auto found = std::ranges::find(_simulation.Devices, a[0], &Device::Name);
    // A known name switches back to that device with its settings; a new name adds one.
    _device = found != _simulation.Devices.end() ? &*found : &_simulation.AddDevice(a[0], _options.Device);
  });
  Add("program", "NAME [OPTIONS...]", [this](const Words& a) {
    _device->Settings.Program = _options.Programs / a[0];
    // Replaces the options of an earlier `program`, even if none are given now.
    _device->Settings.Options.assign(a.begin() + 1, a.end());
  });
  Add("build", "developer|production", [this](const Words& a) {
    _device->Settings.IsDeveloper = ParseChoice<bool>(a[0], {{"developer", true}, {"production", false}});
  });
  Add("size", "WxH [notch]", [this](const Words& a) {
    _device->Settings.Size = a[0];
    // Leaving out the second word turns the notch off again. Any word but "notch" throws.
    _device->Settings.HasNotch = a.size() > 1 && ParseChoice<bool>(a[1], {{"notch", true}});
  });
  Add("language", "CODE", [this](const Words& a) { _device->Settings.Language = a[0]; });

  // Uses _device directly: CurrentDevice would start an app that has not run yet, and this would
  // then start it a second time.
  Add("start", "", [this](const Words&) { _simulation.StartApp(*_device); });
  Add("quit", "", [this](const Words&) { CurrentDevice().Quit(); });
  Add("kill", "", [this](const Words&) { CurrentDevice().Kill(); });
  Add("restart", "", [this](const Words&) {
    CurrentDevice().Quit();
    _simulation.StartApp(*_device);
  });

  Add("network latency", "TIME", [this](const Words& a) {
    _device->Settings.HttpLatency = ParseMilliseconds(a[0]);
    if (_device->IsRunning()) _device->ApplyNetworkSettings();
  });
  // Does nothing when it runs. Its words mark a walk that Run skips on a slow network, and without
  // this entry "fast" would reach ParseSwitch, which rejects it.
  Add("network fast", "", [](const Words&) {});
  Add("network", "on|off", [this](const Words& a) {
    _device->Settings.IsOnline = ParseSwitch(a[0]);
    if (!_device->IsRunning()) return;
    _device->ApplyNetworkSettings();
    // The app learns first that it is offline. The server is involved only if the app still has
    // open sockets, whose connections it then cuts.
    if (!_device->Settings.IsOnline && !_device->Status().Sockets.empty()) {
      _simulation.RunningServer().Faults.CutConnections();
    }
  });

  Add("disk", "full|free", [this](const Words& a) {
    _device->Settings.IsDiskFull = ParseChoice<bool>(a[0], {{"full", true}, {"free", false}});
    if (_device->IsRunning()) _device->ApplyDiskSettings();
  });

  Add("file write", "PATH TEXT", [this](const Words& a) {
    create_directories(FullPath(a[0]).parent_path());
    Engine::ReplaceFile(FullPath(a[0]), a[1], false);
  });
  // One generator picks the file, the wrong values and the cut, in this order, so a seed repeats
  // the same damage as long as the same files match. Another draw in between would change what
  // existing seeds do.
  Add("file damage", "PATTERN SEED", [this](const Words& a) {
    std::minstd_rand random(ParseNumber<unsigned>(a[1]));
    std::vector<std::filesystem::path> files = FindFiles(FullPath(a[0]));
    // A pattern may also match folders, which have no content to damage.
    std::erase_if(files, [](const auto& file) { return !is_regular_file(file); });
    // No match is fine here, while `file delete` throws for it.
    if (files.empty()) return;
    const std::filesystem::path& file = files[random() % files.size()];
    std::string content = Engine::ReadFile(file).value();
    ReplaceWithWrongValues(content, random);
    // Cuts the file for about one seed in three. Ten bytes become 0 to 10; the + 1 allows the full
    // length and avoids a division by zero for an empty file.
    if (random() % 3 == 0) content.resize(random() % (content.size() + 1));
    Engine::ReplaceFile(file, content, false);
  });
  Add("file delete", "PATTERN", [this](const Words& a) {
    const auto files = FindFiles(FullPath(a[0]));
    if (files.empty()) throw std::runtime_error("there is no such file");
    // A matching folder goes with all that is in it.
    for (const auto& file : files) remove_all(file);
  });
}

void WalkRunner::AddTimeCommands() {
  Add("date", "YYYY-MM-DD HH:MM", [this](const Words& a) {
    std::tm date{};
    if (!(std::istringstream(a[0] + " " + a[1]) >> std::get_time(&date, "%Y-%m-%d %H:%M"))) {
      throw std::runtime_error("not a date and a time");
    }
    // timegm reads the date as UTC, so a walk does not depend on the time zone of the machine.
    // "1970-01-02 00:00" gives 86400.
    _simulation.SetStartTime(std::chrono::seconds(timegm(&date)));
  });
  Add("frames", "NUMBER", [this](const Words& a) {
    // Rates from 0 to 4 keep the long frame, which also avoids a division by zero. 60 gives a
    // sixtieth of a second.
    _simulation.FrameTime = Simulation::LongFrameTime;
    if (const int rate = ParseNumber<int>(a[0]); rate > 4)
      _simulation.FrameTime = WalkTime(std::chrono::seconds(1)) / rate;
  });
  Add("wait", "TIME", [this](const Words& a) { Wait(ParseDuration(a[0])); });
  // Unlike `wait`, which goes frame by frame, this passes the whole time in one step, as if the
  // device had slept. The second step gives the app an ordinary frame after the jump.
  // CurrentDevice is called just to start an app that has not run yet.
  const auto skip = [this](WalkTime time) {
    CurrentDevice();
    _simulation.Step(time);
    _simulation.Step(_simulation.FrameTime);
  };
  Add("skip", "TIME", [=](const Words& a) { skip(ParseDuration(a[0])); });

  // Stops one second before the boundary, plus the frame that skip adds, so that the walk can
  // watch it pass. For midnight that is 23:59:59. At 23:59:59.5 the time left would be negative,
  // so it throws.
  const auto skipToJustBefore = [=, this](std::chrono::sys_seconds boundary) {
    const WalkTime left = boundary.time_since_epoch() - std::chrono::seconds(1) - _simulation.Now();
    if (left < WalkTime()) throw std::runtime_error("it is less than a second away");
    skip(left);
  };
  // The next midnight in UTC. At midnight itself this is the one a day later.
  const auto tomorrow = [this] {
    return std::chrono::floor<std::chrono::days>(std::chrono::sys_time(_simulation.Now())) + std::chrono::days(1);
  };
  Add("boundary day", "", [=](const Words&) { skipToJustBefore(tomorrow()); });
  Add("boundary season", "", [=, this](const Words&) {
    Server::Int end = 0;
    // The end is copied out first, so that the skip steps the simulation outside WithWorld.
    _simulation.RunningServer().WithWorld([&](Server::World& world) { end = world.Season.End; });
    skipToJustBefore(std::chrono::sys_seconds(std::chrono::seconds(end)));
  });
  Add("boundary", "WEEKDAY", [=](const Words& a) {
    using namespace std::chrono;
    const weekday day = ParseChoice<weekday>(a[0], {{"monday", Monday},
                                                    {"tuesday", Tuesday},
                                                    {"wednesday", Wednesday},
                                                    {"thursday", Thursday},
                                                    {"friday", Friday},
                                                    {"saturday", Saturday},
                                                    {"sunday", Sunday}});
    // The difference of two weekdays is 0 to 6 days. On a Wednesday tomorrow is Thursday:
    // "thursday" adds 0 and means tonight, "monday" adds 4, and "wednesday" adds 6 and means the
    // midnight in a week.
    skipToJustBefore(tomorrow() + (day - weekday(tomorrow())));
  });
}

void WalkRunner::AddServerCommands() {
  // The functions keep this reference, so they write straight into the options of the simulation,
  // whether or not a server runs.
  Server::Options& options = _simulation.ServerOptions;
  Add("seed", "NUMBER", [&options](const Words& a) { options.Seed = ParseNumber<std::uint32_t>(a[0]); });
  Add("server speed", "FACTOR", [&options](const Words& a) { options.Speed = ParseNumber<double>(a[0]); });
  // Dividing by a second leaves whole seconds: "90.7" counts as 90 and "0.5" as 0.
  Add("server line", "TIME",
      [&options](const Words& a) { options.LineSeconds = ParseDuration(a[0]) / std::chrono::seconds(1); });
  Add("server developer", "on|off", [&options](const Words& a) { options.Developer = ParseSwitch(a[0]); });
  Add("server newcomers", "home|guilds|tutorial", [&options](const Words& a) {
    using enum Server::Newcomers;
    options.Newcomers =
        ParseChoice<Server::Newcomers>(a[0], {{"home", Home}, {"guilds", GuildSearch}, {"tutorial", Tutorial}});
  });
  // The value is parsed as JSON, so a text needs its own quotes.
  Add("server setting", "NAME JSON", [&options](const Words& a) { options.Settings[a[0]] = Json::parse(a[1]); });
  Add("server start", "", [this](const Words&) { _simulation.StartServer(); });
  Add("server stop", "", [this](const Words&) { _simulation.StopServer(); });

  Add("console", "COMMAND...",
      [this](const Words& a) { Ask(PlayerId("me"), "logged/player/console", {{"param", Joined(a)}}); });
  // A lenient `console`: it does nothing while nobody is logged in, instead of waiting for a
  // login, and merely notes a refusal that is thrown. It leaves _answer as it was.
  Add("try", "COMMAND...", [this](const Words& a) {
    if (_device->Player == 0) return;
    try {
      _simulation.RunningServer().Ask(_device->Player, "logged/player/console", {{"param", Joined(a)}});
    } catch (const std::runtime_error& refusal) {
      _log.Note(refusal.what());
    }
  });
  // The id is stored as a variable, where PlayerId looks first, so `as NAME` and ${NAME} both find
  // the new player.
  Add("player", "NAME",
      [this](const Words& a) { _variables[a[0]] = std::to_string(_simulation.RunningServer().CreatePlayer()); });
  Add("as", "PLAYER TASK [KEY=VALUE...]", [this](const Words& a) {
    Json parameters = Json::object();
    for (std::size_t index = 2; index < a.size(); ++index) {
      // Splits at the first equals sign, so "text=a=b" gives the value "a=b". Values are sent as
      // texts, even if they look like numbers.
      const std::size_t equals = a[index].find('=');
      if (equals == std::string::npos) throw std::runtime_error("\"" + a[index] + "\" is not KEY=VALUE");
      parameters[a[index].substr(0, equals)] = a[index].substr(equals + 1);
    }
    // "player/getgifts" becomes "logged/player/getgifts"; only tasks for clients without a login
    // have to be written in full.
    Ask(PlayerId(a[0]), a[1].starts_with("unlogged/") ? a[1] : "logged/" + a[1], parameters);
  });
  Add("http get", "PATH", [this](const Words& a) { Fetch({.Method = "GET", .Path = a[0]}); });
  Add("http post", "PATH FORM",
      [this](const Words& a) { Fetch({"POST", a[0], "application/x-www-form-urlencoded", a[1]}); });
  Add("remember", "NAME [REGEX]", [this](const Words& a) {
    std::smatch match;
    if (a.size() > 1 && !std::regex_search(_answer, match, std::regex(a[1]))) {
      throw std::runtime_error("no match in: " + _answer);
    }
    // Keeps the last group, or the whole match if the expression has no group: "id=([0-9]+)" on
    // "id=42" keeps "42".
    _variables[a[0]] = a.size() > 1 ? match[match.size() - 1].str() : _answer;
  });
}

void WalkRunner::Ask(std::int64_t player, const std::string& task, const Json& parameters) {
  const Json answer = _simulation.RunningServer().Ask(player, task, parameters);
  // Stored before the check, so _answer also holds a refusal. A console reply without "ok" counts
  // as refused.
  _answer = answer.dump();
  if (answer.contains("console") && !answer["console"].value("ok", false)) {
    throw std::runtime_error("the console says: " + answer["console"].value("msg", ""));
  }
}

// Keeps the body even if the status is an error. Statuses below 400, redirects included, pass.
void WalkRunner::Fetch(const Server::HttpRequest& request) {
  const Server::HttpResponse answer = _simulation.RunningServer().Fetch(request);
  _answer = answer.Body;
  if (answer.Status >= 400) throw std::runtime_error("HTTP status " + std::to_string(answer.Status) + ": " + _answer);
}

void WalkRunner::AddFaultCommands() {
  // Looks the server up each time a command runs, because the commands are added before a server
  // has started.
  const auto faults = [this]() -> Server::FaultInjector& { return _simulation.RunningServer().Faults; };
  Add("fault cut", "", [=](const Words&) { faults().CutConnections(); });
  Add("fault drop", "FRAMES", [=](const Words& a) { faults().DropFrames(ParseNumber<int>(a[0])); });
  Add("fault repeat", "FRAMES", [=](const Words& a) { faults().RepeatFrames(ParseNumber<int>(a[0])); });
  Add("fault damage", "FRAMES", [=](const Words& a) { faults().DamageFrames(ParseNumber<int>(a[0])); });
  Add("fault alter", "FRAMES SEED", [=](const Words& a) {
    // The generator lives inside the function and moves on with each call, so the frames get
    // different values, yet the same series for the same seed.
    faults().AlterFrames(ParseNumber<int>(a[0]),
                         [random = std::minstd_rand(ParseNumber<unsigned>(a[1]))](std::string& messages) mutable {
                           ReplaceWithWrongValues(messages, random);
                         });
  });
  Add("fault delay", "TIME", [=](const Words& a) { faults().DelayFrames(ParseMilliseconds(a[0])); });
  Add("fault unanswered", "TASK", [=](const Words& a) {
    // "player/x" becomes "logged/player/x". The tasks of `fault refuse` and `fault answer` are
    // passed on as written.
    const bool isWhole = a[0].starts_with("logged/") || a[0].starts_with("unlogged/");
    faults().NeverAnswer(isWhole ? a[0] : "logged/" + a[0]);
  });
  Add("fault refuse", "TASK TEXT", [=](const Words& a) { faults().Refuse(a[0], a[1]); });
  // JSON that is not an object throws here, before the fault is set.
  Add("fault answer", "TASK JSON",
      [=](const Words& a) { faults().AnswerWith(a[0], Json::parse(a[1]).get<Json::object_t>()); });
  Add("fault upgrade", "STATUS", [=](const Words& a) { faults().RefuseUpgrades(ParseNumber<int>(a[0])); });
  Add("fault http", "PATH STATUS", [=](const Words& a) { faults().FailHttp(a[0], ParseNumber<int>(a[1])); });
  Add("fault truncate", "PATH", [=](const Words& a) { faults().TruncateDownloads(a[0]); });
  Add("fault corrupt", "PATH", [=](const Words& a) { faults().CorruptDownloads(a[0]); });
  Add("fault maintenance", "TIME", [=](const Words& a) {
    faults().StartMaintenance(std::chrono::round<std::chrono::seconds>(ParseDuration(a[0])));
  });
  Add("fault takeover", "", [=, this](const Words&) { faults().TakeOver(PlayerId("me")); });
  Add("fault end", "", [this](const Words&) { _simulation.EndFaults(); });
  Add("push", "JSON", [=](const Words& a) { faults().Push(a[0]); });
}

// Checks that use Expect let the simulation run until they hold or time out. `expect no log` and
// `expect answer` look once, at the present state, so a walk has to wait before them if something
// may still come.
void WalkRunner::AddExpectations() {
  Add("announce", "TEXT", [this](const Words& a) { _log.Announce(a[0]); });
  Add("tolerate end", "", [this](const Words&) { _log.EndTolerance(); });
  Add("tolerate", "TEXT", [this](const Words& a) { _log.Tolerate(a[0]); });
  // Take uses up the line and all before it, so a second `expect log` needs a later line, and
  // `expect no log` looks only behind it.
  Add("expect log", "TEXT", [this](const Words& a) { Expect([&] { return _log.Take(a[0]); }, "it was not logged"); });
  Add("expect no log", "TEXT", [this](const Words& a) {
    if (_log.Contains(a[0])) throw std::runtime_error("it was logged");
  });
  Add("expect file", "PATTERN [TEXT]",
      [this](const Words& a) { Expect([&] { return HasFile(a); }, "there is no such file"); });
  Add("expect no file", "PATTERN [TEXT]",
      [this](const Words& a) { Expect([&] { return !HasFile(a); }, "there is such a file"); });
  Add("expect answer", "TEXT", [this](const Words& a) {
    if (_answer.find(a[0]) == _answer.npos) throw std::runtime_error("the answer was: " + _answer);
  });
  Add("expect request", "TASK [COUNT]", [this](const Words& a) {
    const int expected = a.size() > 1 ? ParseNumber<int>(a[1]) : 1;
    // Without COUNT one request is enough and more are fine. With COUNT the number must be exact:
    // for 2 this waits until there are two, and the check after the pause fails if a third has
    // come. COUNT 0 passes here at once and relies on that check.
    Expect([&] { return _simulation.CountRequests(a[0]) >= expected; }, "the server received too few of them");
    if (a.size() == 1) return;
    Wait(std::chrono::milliseconds(300));  // the client sends one request at a time, so a further one may be queued
    if (const int count = _simulation.CountRequests(a[0]); count != expected) {
      throw std::runtime_error("the server received " + std::to_string(count));
    }
  });
  Add("expect counters", "", [this](const Words&) {
    std::string wrong;
    // The screen may lag behind the server, so it is compared about once a second for up to 20
    // seconds of simulated time. If it never agrees, the last differences become the error.
    for (const WalkTime end = _simulation.Now() + std::chrono::seconds(20); _simulation.Now() < end;) {
      wrong = FindWrongCounters();
      if (wrong.empty()) return;
      Wait(std::chrono::seconds(1));
    }
    throw std::runtime_error(wrong);
  });
  Add("expect quit", "", [this](const Words&) { Expect([&] { return !_device->IsRunning(); }, "the app still runs"); });
}

// Compares the top menu with the server and returns a line for each difference, or nothing if all
// agree. Reading the screen replaces _answer.
std::string WalkRunner::FindWrongCounters() {
  Server::Player me;
  _simulation.RunningServer().WithWorld([&](Server::World& world) {
    // A copy, so that bringing the energy up to the present time does not change the player in the
    // world.
    me = world.Players.at(PlayerId("me"));
    Server::RenewEnergy(me, _simulation.Now() / std::chrono::seconds(1));
  });
  const std::pair<std::string, Server::Int> counters[] = {{"avatar/levelText", me.Level},
                                                          {"energy/amount", me.Energy},
                                                          {"gems/amount", me.Gems},
                                                          {"shields/amount", me.Shields}};
  std::string wrong;
  for (const auto& [path, expected] : counters) {
    RunOnDevice({"read", "topMenu/" + path});
    // "12/100" is cut to "12" and "1 200" becomes "1200". Without a slash the whole text is kept.
    std::string digits = _answer.substr(0, _answer.find('/'));  // "1 200" or "12/100"
    std::erase_if(digits, [](unsigned char character) { return std::isdigit(character) == 0; });
    if (digits != std::to_string(expected))
      wrong += Engine::Format("{0} shows {1}, not {2}\n", path, _answer, expected);
  }
  return wrong;
}

// Normalizing first turns "data/../x" into "x", which is then refused, so a path cannot climb out
// of the two folders. The result still begins with data or server, hence it is joined to the
// parent of that folder.
std::filesystem::path WalkRunner::FullPath(const std::string& path) const {
  const std::filesystem::path relative = std::filesystem::path(path).lexically_normal();
  const std::string root = relative.empty() ? "" : relative.begin()->string();
  if (root == "data") return _device->DataFolder().parent_path() / relative;
  if (root == "server") return _simulation.ServerFolder().parent_path() / relative;
  throw std::runtime_error("a path starts with data/ or server/");
}

bool WalkRunner::HasFile(const Words& arguments) const {
  return std::ranges::any_of(FindFiles(FullPath(arguments[0])), [&](const std::filesystem::path& file) {
    // Without a text a folder counts as well. With one, only regular files are read, and one that
    // cannot be read counts as empty.
    if (arguments.size() == 1) return true;
    return is_regular_file(file) && Engine::ReadFile(file).value_or("").find(arguments[1]) != std::string::npos;
  });
}

}  // namespace Walks
