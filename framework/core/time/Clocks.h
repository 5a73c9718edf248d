#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>

#include "framework/core/IMainThreadTicker.h"

namespace Halvik {

// The device's wall clock: it may be set back.
class IUnixTimeProvider {
 public:
  virtual ~IUnixTimeProvider() = default;
  virtual std::int64_t GetUnixTimeSeconds() const = 0;
  virtual std::int64_t GetUnixTimeMilliseconds() const = 0;
};

// Time since the services were made: it only grows.
class ITimestampGenerator {
 public:
  virtual ~ITimestampGenerator() = default;
  virtual double GetMillisecondsFromStartupDouble() const = 0;
  virtual double GetSecondsFromStartup() const = 0;
};

class IFrameCountProvider {
 public:
  virtual ~IFrameCountProvider() = default;
  // The frame that was ticked last, negated on other threads than the main one; 0 before the first.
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
  std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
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

// Both clocks, moved by hand: tests and recorded runs never sleep.
class SteppedClock : public IUnixTimeProvider, public ITimestampGenerator {
 public:
  explicit SteppedClock(std::int64_t unixSeconds = 1'600'000'000) : _unixStart(unixSeconds) {}

  void Step(double seconds) { _microseconds += static_cast<std::int64_t>(seconds * 1e6); }
  // As when the player sets the device's clock: the time since start-up does not notice.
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
