/*
 * Runs the game server and the devices on one simulated clock, which moves only in Step once
 * something has started. Step advances the clock, lets the server catch up if a tick is due, and
 * asks each running device for a frame, with a Settle after each of these. Settle waits until both
 * ends of the connections agree about their traffic, then gives background work to one device, and
 * repeats this until no work is left. StartApp and RunningServer start the server on first use,
 * but not again after StopServer.
 */
#include "tests/walks/runner/Simulation.h"

#include <algorithm>
#include <stdexcept>
#include <thread>

namespace Walks {
namespace {

using namespace std::chrono_literals;

// A Wednesday, early in a battle line.
constexpr auto DefaultStartTime = std::chrono::sys_days(std::chrono::year(2025) / 6 / 11) + 12h + 10min;
constexpr WalkTime ServerTickInterval = 100ms;
// Real time, because the simulated clock stands still while the network is awaited.
constexpr auto NetworkHangTimeout = 5min;
constexpr int MaxSettleRounds = 10'000;

}  // namespace

Simulation::Simulation(std::filesystem::path output, std::filesystem::path content, WalkLog& log)
    : _output(std::move(output)), _log(log), _now(DefaultStartTime.time_since_epoch()) {
  std::filesystem::create_directories(ServerFolder());
  ServerOptions.Port = _serverPort.Number();
  ServerOptions.WorldFile = ServerFolder() / "world.json";
  ServerOptions.Content = std::move(content);
  ServerOptions.Developer = true;
  ServerOptions.IsStepped = true;
  ServerOptions.Clock = [this] { return std::chrono::nanoseconds(Now()).count(); };
  ServerOptions.OnRequest = [this](const std::string& task) { _requests.push_back(task); };
  ServerOptions.OnError = [this](const std::string& message) { _log.Add("server", message, true); };
}

void Simulation::SetStartTime(WalkTime time) {
  if (_wasServerStarted || _appStarts > 0) throw std::runtime_error("the date can only be set before the start");
  _now = time;
}

void Simulation::StartServer() {
  if (_server) throw std::runtime_error("the server is already running");
  _server = std::make_unique<Server::GameServer>(ServerOptions);
  // Must be set before EndFaults: its RunningServer would otherwise call StartServer again, which
  // throws because the server exists by now.
  _wasServerStarted = true;
  EndFaults();
}

void Simulation::EndFaults() {
  Server::FaultInjector& faults = RunningServer().Faults;
  faults.Clear();
  // Set again after Clear, so that AnswerDelay holds whatever faults were injected before.
  faults.DelayFrames(std::chrono::duration_cast<std::chrono::milliseconds>(AnswerDelay));
}

void Simulation::StopServer() {
  _server = nullptr;
  // Also set if the server never ran, so that StartApp and RunningServer do not start it by
  // themselves.
  _wasServerStarted = true;
}

Server::GameServer& Simulation::RunningServer() {
  if (!_wasServerStarted) StartServer();
  if (!_server) throw std::runtime_error("the server is not running");
  return *_server;
}

int Simulation::CountRequests(const std::string& taskPart) const {
  return static_cast<int>(
      std::ranges::count_if(_requests, [&](const std::string& task) { return task.find(taskPart) != task.npos; }));
}

Device& Simulation::AddDevice(const std::string& name, DeviceSettings settings) {
  settings.HttpLatency = std::chrono::duration_cast<std::chrono::milliseconds>(AnswerDelay);
  return Devices.emplace_back(name, _output / name, std::move(settings), _log);
}

void Simulation::StartApp(Device& device) {
  if (!_wasServerStarted) StartServer();
  Settle();
  // Each start gets its own number: with seed 7 the second start gets 7'002'000. The numbers of
  // neighbouring seeds stay apart for the first 1000 starts.
  device.Start(Now(), ServerOptions.Seed * 1'000'000 + ++_appStarts * 1000, _serverPort.Number(), _output);
  Settle();
  Step(FrameTime);
}

void Simulation::Step(WalkTime duration) {
  _now = Now() + duration;
  // With the default FrameTime, three frames make 100'002 microseconds, so the server catches up
  // on every third one.
  if (_server && Now() - _lastServerTick >= ServerTickInterval) {
    _lastServerTick = Now();
    _server->CatchUp();
    Settle();
  }
  for (Device& device : Devices) {
    if (!device.IsRunning()) continue;
    device.Exchange({"frame", std::to_string(Now().count())});
    Settle();
  }
  _log.CheckErrors();
}

void Simulation::Settle() {
  for (int round = 0; round < MaxSettleRounds; ++round) {
    WaitForNetwork();
    const auto busy = std::ranges::find_if(Devices, [](const Device& device) { return device.Status().HasWork; });
    if (busy == Devices.end()) return;
    // Only the first busy device works before the network is awaited again, so the order follows
    // the list and not the speed of the devices.
    busy->Exchange({"work", std::to_string(Now().count())});
  }
  throw std::runtime_error("background work does not come to an end");
}

void Simulation::WaitForNetwork() {
  const auto deadline = std::chrono::steady_clock::now() + NetworkHangTimeout;
  // The pause doubles from 100 microseconds up to 5 ms. A network that is already quiet costs no
  // sleep.
  for (auto pause = 100us; !IsNetworkQuiet(); pause = std::min<decltype(pause)>(pause * 2, 5ms)) {
    if (std::chrono::steady_clock::now() > deadline)
      throw std::runtime_error("the network does not become quiet:" + DescribeNetwork());
    std::this_thread::sleep_for(pause);
    for (Device& device : Devices) {
      if (device.IsRunning()) device.Exchange({"status"});
    }
  }
}

// True if both ends know the same connections, and each has received all that the other has sent.
std::string Simulation::DescribeNetwork() {
  std::string lines;
  const auto add = [&](std::string_view side, int port, auto sent, auto received, std::string_view state) {
    lines += "\n  " + std::string(side) + " port " + std::to_string(port) + ": sent " + std::to_string(sent) +
             ", received " + std::to_string(received) + std::string(state);
  };
  for (const Device& device : Devices) {
    for (const auto& socket : device.Status().Sockets) {
      add("client", socket.Port, socket.Sent, socket.Received, "");
    }
  }
  for (const Server::ConnectionTraffic& traffic : _server ? _server->Traffic() : decltype(_server->Traffic()){}) {
    add("server", traffic.PeerPort, traffic.Sent, traffic.Received, traffic.IsBusy ? ", busy" : "");
  }
  return lines;
}

bool Simulation::IsNetworkQuiet() {
  std::vector<DeviceStatus::Socket> ofDevices;
  std::vector<DeviceStatus::Socket> ofServer;
  for (const Device& device : Devices) std::ranges::copy(device.Status().Sockets, std::back_inserter(ofDevices));
  for (const Server::ConnectionTraffic& traffic : _server ? _server->Traffic() : decltype(_server->Traffic()){}) {
    if (traffic.IsBusy) return false;
    // Sent and received are swapped to describe the connection as the device does: 12 sent by the
    // device must be 12 received here.
    ofServer.push_back({.Port = traffic.PeerPort, .Sent = traffic.Received, .Received = traffic.Sent});
    for (Device& device : Devices) {
      const bool isOwner =
          std::ranges::count(device.Status().Sockets, traffic.PeerPort, &DeviceStatus::Socket::Port) > 0;
      if (isOwner && traffic.Player > 0) device.Player = traffic.Player;
    }
  }
  // The two lists may have different orders. Without a server, only devices without sockets are
  // quiet.
  return std::ranges::is_permutation(ofDevices, ofServer);
}

}  // namespace Walks
