/*
 * Runs the app as a child process and steers it through a socket. `Start` spawns the program,
 * waits until it connects to a loopback port, and sends the setup. After that, commands go through
 * `Exchange`, which sends one message and reads until a status comes back, passing log lines on to
 * the walk's log. If the app closes the connection instead, its exit is collected. `Kill` and
 * `WaitForExit` both reap the process and reset the process id, the channel and the status
 * together, so that the device can be started again.
 */
#include "tests/walks/runner/Device.h"

#include <csignal>
#include <fstream>
#include <stdexcept>
#include <utility>

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "tests/walks/runner/LoopbackPort.h"

namespace Walks {
namespace {

// Only ends a program that hangs; far more than the slowest machine needs for one frame.
constexpr timeval HangTimeout{.tv_sec = 300};
// Limits an error message to the end of the app's output, where the reason for a crash usually
// stands.
constexpr std::size_t ShownOutputBytes = 8000;

// The pointers lead into `words`, which must stay alive and unchanged while they are used. The
// null at the end is how `posix_spawn` finds the end of a list.
std::vector<char*> ToCStrings(Words& words) {
  std::vector<char*> pointers;
  for (std::string& word : words) pointers.push_back(word.data());
  pointers.push_back(nullptr);
  return pointers;
}

// Word 0 is the kind of message, words 1 to 4 are fixed, and then each socket takes three words. A
// message that is too short makes `at` throw, which `Exchange` answers by killing the app.
DeviceStatus ReadStatus(const Words& message) {
  DeviceStatus status{.IsCommandRunning = message.at(1) == "running",
                      .HasCommandFailed = message.at(1) == "failed",
                      .CommandText = message.at(2),
                      .ScreenProblems = message.at(3),
                      .HasWork = message.at(4) == "work"};
  // With 11 words, sockets are read at 5 and 8. An incomplete group at the end is ignored.
  for (std::size_t at = 5; at + 2 < message.size(); at += 3) {
    status.Sockets.push_back(
        {static_cast<std::uint16_t>(std::stoi(message[at])), std::stoll(message[at + 1]), std::stoll(message[at + 2])});
  }
  return status;
}

}  // namespace

Device::Device(std::string name, std::filesystem::path folder, DeviceSettings settings, WalkLog& log)
    : Settings(std::move(settings)), _name(std::move(name)), _folder(std::move(folder)), _log(log) {
  std::filesystem::create_directories(DataFolder());
}

// Does not empty the data folder, so a later start finds what the app saved before.
void Device::Start(WalkTime now, std::uint64_t seed, std::uint16_t serverPort, const std::filesystem::path& pictures) {
  if (IsRunning()) throw std::runtime_error("the app is already running");
  const LoopbackPort port;
  // Listening starts before the app does, so its connection cannot be refused for coming too
  // early.
  listen(port.Socket(), 1);
  Words arguments = {Settings.Program, "--headless", "--developer"};
  const std::pair<std::string, std::string> options[] = {{"--driver", std::to_string(port.Number())},
                                                         {"--server", "127.0.0.1:" + std::to_string(serverPort)},
                                                         {"--data", DataFolder()},
                                                         {"--size", Settings.Size},
                                                         {"--language", Settings.Language}};
  for (const auto& [option, value] : options) arguments.insert(arguments.end(), {option, value});
  if (Settings.HasNotch) arguments.push_back("--notch");
  arguments.insert(arguments.end(), Settings.Options.begin(), Settings.Options.end());
  Spawn(std::move(arguments));
  ++_starts;

  // Looks every 100 ms whether the app has died, since then no connection would ever come.
  for (pollfd pending{.fd = port.Socket(), .events = POLLIN}; poll(&pending, 1, 100) <= 0;) {
    siginfo_t ended{};
    // `WNOWAIT` leaves the ended process in place, so that `WaitForExit` can still collect its
    // status. If the app is still running, `si_pid` stays 0.
    waitid(P_PID, static_cast<id_t>(_process), &ended, WEXITED | WNOHANG | WNOWAIT);
    if (ended.si_pid == 0) continue;
    // Throws by itself, with the app's output, if the status is not 0. The next line is for an app
    // that ended without an error.
    WaitForExit();
    throw std::runtime_error("the app exited before it connected");
  }
  const int connection = accept4(port.Socket(), nullptr, nullptr, SOCK_CLOEXEC);
  // Makes a read from a silent app fail after the timeout instead of blocking the walk forever.
  setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &HangTimeout, sizeof HangTimeout);
  _channel = std::make_unique<Engine::DriverChannel>(connection);
  _channel->Send({"setup", std::to_string(now.count()), std::to_string(seed),
                  Settings.IsDeveloper ? "developer" : "production", pictures, Settings.IsOnline ? "on" : "off",
                  std::to_string(Settings.HttpLatency.count()), Settings.IsDiskFull ? "full" : "free"});
  // Waits for the first status, so `_status` is filled when `Start` returns.
  Exchange({"status"});
}

// A change to `Settings` does not reach a running app until this is called. The same goes for the
// disk below.
void Device::ApplyNetworkSettings() {
  Exchange({"network", Settings.IsOnline ? "on" : "off", std::to_string(Settings.HttpLatency.count())});
}

void Device::ApplyDiskSettings() {
  Exchange({"disk", Settings.IsDiskFull ? "full" : "free"});
}

void Device::Spawn(Words arguments) {
  // Pictures are drawn without a display, and without a set of rasteriser threads for each walk.
  Words environment = {"HOME=" + _folder.string(), "TZ=UTC", "LANG=en_US.UTF-8", "LP_NUM_THREADS=0"};
  for (char** entry = environ; *entry != nullptr; ++entry) {
    const std::string_view variable = *entry;
    // Looks for the mark in the name only: in `ASAN_OPTIONS=x` it stands at 1, before the equals
    // sign at 12. If it is missing, `find` returns the largest number and the comparison is false.
    const bool isForSanitizer = variable.find("SAN_") < variable.find('=');
    if (isForSanitizer || variable.starts_with("PATH=") || variable.starts_with("LD_"))
      environment.emplace_back(variable);
  }
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  // Each start overwrites the output of the previous one.
  posix_spawn_file_actions_addopen(&files, STDERR_FILENO, (_folder / "stderr.txt").c_str(),
                                   O_WRONLY | O_CREAT | O_TRUNC, 0644);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);  // or the child would keep the server's sockets
  // Reports a failure through its return value, not through `errno`. The program needs a path, as
  // `PATH` is not searched.
  const int error = posix_spawn(&_process, arguments.front().c_str(), &files, nullptr, ToCStrings(arguments).data(),
                                ToCStrings(environment).data());
  posix_spawn_file_actions_destroy(&files);
  if (error != 0) throw std::system_error(error, std::generic_category(), "cannot start " + arguments.front());
}

void Device::Exchange(const Words& message) {
  if (!IsRunning()) throw std::runtime_error("the app is not running");
  _channel->Send(message);
  try {
    while (const std::optional<Words> reply = _channel->Receive()) {
      if (reply->at(0) == "status") {
        _status = ReadStatus(*reply);
        return;
      }
      // Word 1 is the type of the log line as a number, word 2 its text.
      _log.Add(_name, reply->at(2), static_cast<Engine::LogType>(std::stoi(reply->at(1))) >= Engine::LogType::Error);
    }
  } catch (const std::exception&) {
    // After a timeout or an unreadable reply the two sides are out of step, so the app is ended
    // before the error is passed on.
    Kill();
    throw;
  }
  // Reached when the app has closed the connection. This is the normal end of `Quit`, but any
  // other command also returns quietly here if the app exits with status 0.
  WaitForExit();
}

// The second number in `statm` counts resident pages: 2000 pages of 4096 bytes give 8192000. If
// the file cannot be read, the result is 0.
std::size_t Device::MemoryInUse() const {
  std::size_t size = 0, resident = 0;
  std::ifstream("/proc/" + std::to_string(_process) + "/statm") >> size >> resident;
  return resident * static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
}

void Device::Quit() {
  if (IsRunning()) Exchange({"quit"});
}

// Can be called in any state. The id is set to 0 as the process is reaped, so a second call does
// not signal an id that the system may have given to another process.
void Device::Kill() {
  if (_process != 0) {
    kill(_process, SIGKILL);
    waitpid(std::exchange(_process, 0), nullptr, 0);
  }
  _channel = nullptr;
  _status = {};
}

// Blocks until the app ends. The fields are reset before anything is thrown, so a caller that
// catches the error finds the device stopped.
void Device::WaitForExit() {
  int status = 0;
  waitpid(std::exchange(_process, 0), &status, 0);
  _channel = nullptr;
  _status = {};
  if (status == 0) return;
  const std::string output = Engine::ReadFile(_folder / "stderr.txt").value_or("");
  // Keeps the tail of the output: from 10000 bytes it cuts the first 2000, and 500 bytes stay
  // whole.
  throw std::runtime_error((WIFSIGNALED(status) ? "the app died of signal " + std::to_string(WTERMSIG(status))
                                                : "the app exited with status " + std::to_string(WEXITSTATUS(status))) +
                           "\n" + output.substr(output.size() - std::min(output.size(), ShownOutputBytes)));
}

}  // namespace Walks
