/*
 * Reads the time from the system or, while stepped, from one atomic value that both clocks share.
 */
#include "engine/stepping/DeviceClock.h"

#include <atomic>
#include <ctime>

namespace Engine {
namespace {

constexpr std::chrono::microseconds NotStepped{-1};
std::atomic<std::chrono::microseconds> steppedTime{NotStepped};

// Unlike the system's steady clock, this one also runs while the machine sleeps.
std::chrono::nanoseconds TimeSinceBoot() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
}

}  // namespace

std::chrono::system_clock::time_point DeviceClock::Now() {
  // Read once, so that a switch on another thread cannot make the marker itself pass for a time.
  const std::chrono::microseconds stepped = steppedTime;
  return stepped == NotStepped ? std::chrono::system_clock::now() : std::chrono::system_clock::time_point(stepped);
}

std::chrono::steady_clock::time_point DeviceClock::Steady() {
  const std::chrono::microseconds stepped = steppedTime;
  // Real values count from boot and stepped ones from 1970, so time points from before and after a
  // switch cannot be compared.
  return std::chrono::steady_clock::time_point(stepped == NotStepped ? TimeSinceBoot() : stepped);
}

void DeviceClock::StepTo(std::chrono::microseconds unixTime) {
  steppedTime = unixTime;
}

void DeviceClock::UseRealTime() {
  steppedTime = NotStepped;
}

}  // namespace Engine
