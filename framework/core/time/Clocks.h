#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>

#include "engine/stepping/DeviceClock.h"
#include "framework/core/IMainThreadTicker.h"

namespace Halvik {

// The device's wall clock. Not monotonic.
class IUnixTimeProvider {
 public:
  virtual ~IUnixTimeProvider() = default;
  virtual std::int64_t GetUnixTimeSeconds() const = 0;
  virtual std::int64_t GetUnixTimeMilliseconds() const = 0;
};

// Monotonic time since the services were created.
class ITimestampGenerator {
 public:
  virtual ~ITimestampGenerator() = default;
  virtual double GetMillisecondsFromStartupDouble() const = 0;
  virtual double GetSecondsFromStartup() const = 0;
};

class IFrameCountProvider {
 public:
  virtual ~IFrameCountProvider() = default;
  // Returns the last ticked frame (0 before the first), negated on background threads.
  virtual std::int32_t GetFrameCount() const = 0;
};

class UnixTimeProvider : public IUnixTimeProvider {
 public:
  std::int64_t GetUnixTimeSeconds() const override;
  std::int64_t GetUnixTimeMilliseconds() const override;
};

class TimestampGenerator : public ITimestampGenerator {
 public:
  double GetMillisecondsFromStartupDouble() const override;
  double GetSecondsFromStartup() const override;

 private:
  std::chrono::steady_clock::time_point _start = DeviceClock::Steady();
};

class FrameCountProvider : public IFrameCountProvider, public IMainThreadTicker {
 public:
  // `engineFrame` gives the engine's frame number; without it the ticks are counted.
  explicit FrameCountProvider(std::function<std::int32_t()> engineFrame = {}) : _engineFrame(std::move(engineFrame)) {}

  std::int32_t GetFrameCount() const override;
  void Tick() override;

 private:
  std::function<std::int32_t()> _engineFrame;
  std::atomic<std::int32_t> _frame{0};
};

// A manually advanced clock for tests and recorded runs.
class SteppedClock : public IUnixTimeProvider, public ITimestampGenerator {
 public:
  explicit SteppedClock(std::int64_t unixSeconds = 1'600'000'000) : _unixStart(unixSeconds) {}

  void Step(double seconds) { _microseconds += static_cast<std::int64_t>(seconds * 1e6); }
  // Simulates the player changing the device clock. Time since start-up is unaffected.
  void SetUnixTime(std::int64_t seconds) { _unixStart = seconds - _microseconds / 1'000'000; }

  std::int64_t GetUnixTimeSeconds() const override { return _unixStart + _microseconds / 1'000'000; }
  std::int64_t GetUnixTimeMilliseconds() const override { return _unixStart * 1000 + _microseconds / 1000; }
  double GetMillisecondsFromStartupDouble() const override { return static_cast<double>(_microseconds) / 1e3; }
  double GetSecondsFromStartup() const override { return static_cast<double>(_microseconds) / 1e6; }

 private:
  std::atomic<std::int64_t> _unixStart;
  std::atomic<std::int64_t> _microseconds{0};
};

}  // namespace Halvik
