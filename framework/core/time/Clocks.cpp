/*
 * Reads the device clocks and counts frames; timestamps are measured from the creation of their
 * generator.
 */
#include "framework/core/time/Clocks.h"

#include "engine/base/MainThread.h"

namespace Halvik {

std::int64_t UnixTimeProvider::GetUnixTimeSeconds() const {
  using namespace std::chrono;
  // Rounds down even before 1970: half a second before it gives -1, not 0.
  return floor<seconds>(DeviceClock::Now().time_since_epoch()).count();
}
std::int64_t UnixTimeProvider::GetUnixTimeMilliseconds() const {
  using namespace std::chrono;
  return floor<milliseconds>(DeviceClock::Now().time_since_epoch()).count();
}

double TimestampGenerator::GetMillisecondsFromStartupDouble() const {
  return std::chrono::duration<double, std::milli>(DeviceClock::Steady() - _start).count();
}
double TimestampGenerator::GetSecondsFromStartup() const {
  return std::chrono::duration<double>(DeviceClock::Steady() - _start).count();
}

std::int32_t FrameCountProvider::GetFrameCount() const {
  // Frame 120 reads as -120 on a background thread.
  return MainThread::IsCurrent() ? _frame.load() : -_frame;
}
void FrameCountProvider::Tick() {
  // Reading and storing are separate steps, so ticks must come from one thread.
  _frame = _engineFrame ? _engineFrame() : _frame + 1;
}

}  // namespace Halvik
