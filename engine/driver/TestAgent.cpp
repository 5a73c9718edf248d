/*
 * Runs the program as the passive end of a connection to a test driver. Connect creates the one
 * AgentSession, whose constructor takes the setup message and fixes the clock, random seeds,
 * device facts, network and disk before anything else runs. Serve then blocks for a message, lets
 * Handle do its work to the end on this thread, and answers with Status. The latest command's
 * result is shared state: "run" replaces it, and each status reads how far it has come.
 */
#include "engine/driver/TestAgent.h"

#include <stdexcept>

#include "engine/app/Application.h"
#include "engine/app/DeviceFacts.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/driver/DriverChannel.h"
#include "engine/driver/DriverCommands.h"
#include "engine/frame/FrameLoop.h"
#include "engine/math/Random.h"
#include "engine/stepping/BackgroundWork.h"
#include "engine/stepping/DeviceClock.h"
#include "engine/stepping/SocketTraffic.h"
#include "engine/ui/Screen.h"

namespace Engine {
namespace {

class AgentSession {
 public:
  using Message = DriverChannel::Message;

  explicit AgentSession(std::uint16_t port) : _channel(DriverChannel::ConnectTo(port)) {
    const std::optional<Message> setup = _channel.Receive();
    // The kind and its seven values.
    if (!setup || setup->size() != 8) throw std::runtime_error("the test driver sent no setup");
    // The first frame's duration is measured from this time.
    _lastFrame = StepClock((*setup)[1]);
    Random::UseFixedSeeds(std::stoull((*setup)[2]));
    Application::SetDevelopmentBuild((*setup)[3] == "developer");
    _pictures = (*setup)[4];
    UseFixedDevice((*setup)[2]);
    SetNetwork((*setup)[5], (*setup)[6]);
    SetDisk((*setup)[7]);
    BackgroundWork::StartStepping();
    Screen::SetDrawsEveryFrame(false);
    // The observer keeps a pointer to this session, so the session must outlive all logging.
    Console::SetObserver([this](LogType type, std::string_view text) {
      _channel.Send({"log", std::to_string(static_cast<int>(type)), std::string(text)}, true);
    });
  }

  void Serve() {
    while (!Application::IsQuitting()) {
      const std::optional<Message> message = _channel.Receive();
      if (!message) return;
      Handle(*message);
      if (!Application::IsQuitting()) _channel.Send(Status());
    }
  }

 private:
  static std::chrono::microseconds StepClock(const std::string& text) {
    const std::chrono::microseconds time(std::stoll(text));
    DeviceClock::StepTo(time);
    return time;
  }

  // Results must not depend on the machine.
  static void UseFixedDevice(const std::string& seed) {
    DeviceFacts& facts = DeviceFacts::Get();
    facts.Name = facts.Model = "Test phone";
    facts.OperatingSystem = "Test OS 1.0";
    facts.UniqueId = "test-phone-" + seed;
    facts.MemoryMegabytes = 6144;
  }

  static void SetNetwork(const std::string& state, const std::string& httpMilliseconds) {
    DeviceFacts::Simulated = {.Kind = state == "on" ? NetworkKind::Local : NetworkKind::None,
                              .HttpLatency = std::chrono::milliseconds(std::stoll(httpMilliseconds))};
  }

  static void SetDisk(const std::string& state) {
    SimulatedDisk::FreeBytes = state == "full" ? 0 : SimulatedDisk::Unlimited;
  }

  void Handle(const Message& message) {
    const std::string& kind = message.at(0);
    if (kind == "frame") {
      const std::chrono::microseconds now = StepClock(message.at(1));
      // The duration is the distance to the previous frame's time: 1016000 after 1000000 gives
      // 0.016 s.
      FrameLoop::StepAsInRealTime(std::chrono::duration<double>(now - std::exchange(_lastFrame, now)).count());
    } else if (kind == "work") {
      // Leaves _lastFrame alone, so the time that passes here still counts towards the next
      // frame's duration.
      StepClock(message.at(1));
      BackgroundWork::RunReadyWork();
    } else if (kind == "run") {
      // The command may still be unfinished when this returns; later statuses report its progress
      // from the kept result.
      _command = DriverCommands::Run({message.begin() + 1, message.end()}, _pictures);
    } else if (kind == "network") {
      SetNetwork(message.at(1), message.at(2));
    } else if (kind == "disk") {
      SetDisk(message.at(1));
    } else if (kind == "quit") {
      Application::Quit();
    } else if (kind != "status") {
      throw std::runtime_error("unknown message from the test driver: " + kind);
    }
  }

  Message Status() const {
    const char* state = !_command->IsDone ? "running" : _command->HasFailed ? "failed" : "done";
    // The sockets' numbers are appended after these five, so "idle" keeps index 4 and can be
    // replaced below.
    Message status = {"status", state, _command->Text, _command->ScreenProblems, "idle"};
    for (const auto& socket : SocketTraffic::OfOpenSockets()) {
      status.push_back(std::to_string(socket->LocalPort));
      status.push_back(std::to_string(socket->Sent));
      status.push_back(std::to_string(socket->Received));
    }
    // Checked last: every message that was counted above has been posted by now.
    if (BackgroundWork::HasReadyWork()) status[4] = "work";
    return status;
  }

  DriverChannel _channel;
  std::filesystem::path _pictures;
  std::chrono::microseconds _lastFrame{};
  // Starts as a finished command, so that a status before the first "run" has a result to read and
  // says "done".
  std::shared_ptr<const CommandResult> _command = std::make_shared<CommandResult>(CommandResult{.IsDone = true});
};

AgentSession* agentSession = nullptr;  // never destroyed, so that errors during shutdown still reach the driver

}  // namespace

void TestAgent::Connect(std::uint16_t port) {
  // Must come before Serve, which uses the pointer unchecked. If the constructor throws, the
  // pointer stays null.
  agentSession = new AgentSession(port);
}

void TestAgent::Serve() {
  agentSession->Serve();
}

}  // namespace Engine
