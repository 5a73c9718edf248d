#include "engine/stepping/DeviceClock.h"

#include <atomic>

namespace Engine {
namespace {

constexpr std::chrono::microseconds NotStepped{-1};
std::atomic<std::chrono::microseconds> steppedTime{NotStepped};

template <class TClock>
typename TClock::time_point ReadClock() {
  const std::chrono::microseconds stepped = steppedTime;
  return stepped == NotStepped ? TClock::now() : typename TClock::time_point(stepped);
}

}  // namespace

std::chrono::system_clock::time_point DeviceClock::Now() {
  return ReadClock<std::chrono::system_clock>();
}

std::chrono::steady_clock::time_point DeviceClock::Steady() {
  return ReadClock<std::chrono::steady_clock>();
}

void DeviceClock::StepTo(std::chrono::microseconds unixTime) {
  steppedTime = unixTime;
}

void DeviceClock::UseRealTime() {
  steppedTime = NotStepped;
}

}  // namespace Engine
