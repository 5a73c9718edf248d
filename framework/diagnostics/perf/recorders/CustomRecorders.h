#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/core/ILogger.h"
#include "framework/core/time/Clocks.h"
#include "framework/diagnostics/perf/recorders/MathHelper.h"

namespace Halvik::PerformanceMonitoring {

// What a monitor gives to each of its recorders.
struct RecorderContext {
  std::shared_ptr<ILogger> Logger;
  std::shared_ptr<ITimestampGenerator> Clock;
  std::function<void(const IRecorder&)> Save;  // called after each new value; may be empty
};

// The name and the context of a custom recorder.
class NamedRecorder : public ICustomRecorder {
 public:
  NamedRecorder(RecorderContext context, std::string group, std::string name)
      : _context(std::move(context)), _group(std::move(group)), _name(std::move(name)) {}

  const std::string& Group() const override { return _group; }
  const std::string& Name() const override { return _name; }

 protected:
  ILogger& Log() const { return *_context.Logger; }
  double Now() const { return _context.Clock->GetMillisecondsFromStartupDouble(); }
  std::int64_t MillisecondsSince(double start) const { return static_cast<std::int64_t>(Now() - start); }
  std::string Path() const { return _group + "->" + _name; }
  void Save() const;

 private:
  const RecorderContext _context;
  const std::string _group;
  const std::string _name;
};

class CustomRecorderBase : public NamedRecorder {
 public:
  CustomRecorderBase(RecorderContext context, std::string group, std::string name);

  std::string DebugInfo() const override { return _statistic.DebugInfo(Name()); }
  RecorderData GetData() const override;
  void GetData(RecorderData& data) const override;
  void Start() override;
  void Finish() override;
  std::int32_t Count() const { return _statistic.Count; }

 protected:
  void AddValue(std::int64_t value);
  void SaveCustomAverage(std::int64_t value, std::int64_t avg);

 private:
  Statistic _statistic;
};

// Records milliseconds, without the time spent paused.
class DurationRecorder : public CustomRecorderBase {
 public:
  using CustomRecorderBase::CustomRecorderBase;

  bool IsValid() const override { return _isMeasuring; }
  void Start() override;
  void Finish() override;
  void InvalidateCurrent() override;
  void Pause() override;
  void Resume() override;

 private:
  bool _isMeasuring = false;
  std::optional<double> _runningSince;
  std::int64_t _elapsed = 0;
};

// Records frames per second. Each collection, pause and end closes a window; the average is weighted by time.
class FpsRecorder : public CustomRecorderBase {
 public:
  using CustomRecorderBase::CustomRecorderBase;

  bool IsValid() const override { return _isMeasuring; }
  void Start() override;
  void Finish() override;
  void InvalidateCurrent() override;
  void Pause() override;
  void Resume() override;
  void Tick() override;
  void CollectData() override;

 private:
  void OpenWindow();

  bool _isMeasuring = false;
  std::optional<double> _runningSince;
  std::int64_t _frames = 0;
  std::vector<std::pair<std::int64_t, std::int64_t>> _samples;  // frames per second, milliseconds
};

// Records one given value per measurement.
class IncrementalRecorder : public CustomRecorderBase {
 public:
  using CustomRecorderBase::CustomRecorderBase;

  bool IsValid() const override { return _isValid; }
  void Start() override;
  void Finish() override { Finish(1); }
  void Finish(std::int64_t value);
  void InvalidateCurrent() override { _isValid = false; }
  void Pause() override {}
  void Resume() override {}

 private:
  bool _isValid = true;
};

}  // namespace Halvik::PerformanceMonitoring
