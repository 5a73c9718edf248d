#pragma once

#include <atomic>
#include <list>
#include <map>

#include "server/GameServer.h"
#include "tests/walks/runner/Device.h"
#include "tests/walks/runner/LoopbackPort.h"

namespace Walks {

// The server and the devices of a walk, in lockstep on one clock. Between two calls nothing runs and no message is in
// transit, so the outcome does not depend on how fast anything is.
class Simulation {
 public:
  static constexpr WalkTime LongFrameTime{250'000};

  Simulation(std::filesystem::path output, std::filesystem::path content, WalkLog& log);

  Server::Options ServerOptions;  // for the next start
  std::list<Device> Devices;
  WalkTime FrameTime{33'334};
  WalkTime AnswerDelay{};  // of all messages and downloads; set it before anything starts

  WalkTime Now() const { return _now; }
  void SetStartTime(WalkTime time);  // throws once anything has started

  void StartServer();
  void StopServer();
  bool IsServerRunning() const { return _server != nullptr; }
  Server::GameServer& RunningServer();  // throws if it is stopped
  void EndFaults();
  std::filesystem::path ServerFolder() const { return _output / "server"; }
  int CountRequests(const std::string& taskPart) const;

  Device& AddDevice(const std::string& name, DeviceSettings settings);
  void StartApp(Device& device);

  // Moves the clock and runs one frame on every device.
  void Step(WalkTime duration);
  // Delivers messages and runs background work until there is none left.
  void Settle();

 private:
  void WaitForNetwork();
  bool IsNetworkQuiet();
  std::string DescribeNetwork();  // one line for each end of a connection

  const std::filesystem::path _output;
  WalkLog& _log;
  const LoopbackPort _serverPort;
  std::atomic<WalkTime> _now;
  WalkTime _lastServerTick{};
  std::uint64_t _appStarts = 0;
  bool _wasServerStarted = false;
  std::vector<std::string> _requests;  // written by the server thread, which is idle whenever this is read
  std::unique_ptr<Server::GameServer> _server;
};

}  // namespace Walks
