#pragma once

#include <chrono>
#include <filesystem>
#include <memory>

#include <sys/types.h>

#include "engine/driver/DriverChannel.h"
#include "tests/walks/runner/WalkLog.h"
#include "tests/walks/runner/WalkScript.h"

namespace Walks {

using WalkTime = std::chrono::microseconds;

struct DeviceSettings {
  std::filesystem::path Program;
  Words Options;
  std::string Size = "1080x1920";
  bool HasNotch = false;
  std::string Language = "en";
  bool IsDeveloper = false;
  bool IsOnline = true;
  std::chrono::milliseconds HttpLatency{0};
  bool IsDiskFull = false;
};

// What the program reported last. See Engine::TestAgent.
struct DeviceStatus {
  struct Socket {
    std::uint16_t Port = 0;
    std::int64_t Sent = 0;
    std::int64_t Received = 0;
    auto operator<=>(const Socket&) const = default;
  };

  bool IsCommandRunning = false;
  bool HasCommandFailed = false;
  std::string CommandText;
  std::string ScreenProblems;
  bool HasWork = false;
  std::vector<Socket> Sockets;
};

// A simulated phone: a folder, and the program running on it as a child process. Whenever the program crashes or exits
// with an error, the call that notices it throws.
class Device {
 public:
  Device(std::string name, std::filesystem::path folder, DeviceSettings settings, WalkLog& log);
  ~Device() { Kill(); }

  DeviceSettings Settings;
  std::int64_t Player = 0;  // the one who was logged in last

  const std::string& Name() const { return _name; }
  std::filesystem::path DataFolder() const { return _folder / "data"; }
  bool WasStarted() const { return _starts > 0; }
  bool IsRunning() const { return _channel != nullptr; }
  const DeviceStatus& Status() const { return _status; }
  std::size_t MemoryInUse() const;  // in bytes; 0 unless it is running

  void Start(WalkTime now, std::uint64_t seed, std::uint16_t serverPort, const std::filesystem::path& pictures);
  void Quit();
  void Kill();

  // Sends a message and waits for the new status, or for the program to exit.
  void Exchange(const Words& message);
  void ApplyNetworkSettings();
  void ApplyDiskSettings();

 private:
  void Spawn(Words arguments);
  void WaitForExit();

  const std::string _name;
  const std::filesystem::path _folder;
  WalkLog& _log;
  int _starts = 0;
  pid_t _process = 0;
  std::unique_ptr<Engine::DriverChannel> _channel;
  DeviceStatus _status;
};

}  // namespace Walks
