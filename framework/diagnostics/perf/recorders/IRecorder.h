#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/IMainThreadTicker.h"

namespace Halvik::PerformanceMonitoring {

// The statistic of one recorder, as it is stored and sent.
struct RecorderData {
  std::optional<std::int64_t> Min;
  std::optional<std::int64_t> Max;
  std::optional<std::int64_t> Avg;
  std::optional<std::int64_t> Count;
  std::optional<std::int64_t> Last;  // never serialized
  std::optional<std::string> Name;
  std::optional<std::string> Type;  // the group

  std::string ToString() const;
};

// Keeps one running statistic under a group and a name. Main thread only.
class IRecorder {
 public:
  virtual ~IRecorder() = default;

  virtual const std::string& Group() const = 0;
  virtual const std::string& Name() const = 0;
  virtual std::string DebugInfo() const = 0;
  virtual void CollectData() {}  // samples the value now
  // Returns the record that is stored with the session.
  virtual RecorderData GetData() const = 0;
  // Fills in everything that the recorder knows, including its name.
  virtual void GetData(RecorderData& data) const = 0;
  // True while a measurement is under way or the recorder may be saved.
  virtual bool IsValid() const = 0;
  virtual void Dispose() {}
};

// A recorder of measurements that have a start and an end.
class ICustomRecorder : public IRecorder, public IMainThreadTicker {
 public:
  virtual void Start() = 0;
  virtual void Finish() = 0;
  virtual void InvalidateCurrent() = 0;
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  void Tick() override {}
};

// The handle of one running measurement. Destroying it records nothing.
class IRecorderStat {
 public:
  virtual ~IRecorderStat() = default;

  virtual void End() = 0;
  virtual void Invalidate() = 0;
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  virtual RecorderData GetData() const = 0;
  virtual void Dispose() = 0;  // ends the measurement and disposes of its recorder
};

// Formats a number, or gives an empty string without one.
template <class T>
std::string NumberText(const std::optional<T>& number);

}  // namespace Halvik::PerformanceMonitoring
