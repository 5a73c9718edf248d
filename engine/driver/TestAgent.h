#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Engine {

// Hands the program over to a test driver in another process, which steps the clock, the frames and the background
// work, and sends DriverCommands. For development builds only.
//
// The driver sends:
//   setup TIME SEED BUILD PICTURES NETWORK LATENCY DISK   first; BUILD is "production" or "developer"
//   frame TIME                moves the clock to these microseconds since 1970 and runs a frame
//   work TIME                 moves the clock and runs the background work that is ready
//   run WORDS...              starts one of the DriverCommands
//   network NETWORK LATENCY   "on" or "off", and the milliseconds that an HTTP request takes
//   disk DISK                 "full" or "free"
//   status
//   quit
// The agent sends "log TYPE TEXT" for every logged line. It answers everything but "setup" with
//   status running|done|failed RESULT SCREEN-PROBLEMS idle|work (PORT SENT RECEIVED)...
// with three numbers for each open socket. If the program quits, it closes the connection instead.
class TestAgent {
 public:
  // Call after Application::Start and before the first scene. Throws if the driver is not there.
  static void Connect(std::uint16_t port);
  // Replaces FrameLoop::Run.
  static void Serve();
};

}  // namespace Engine
