#include "framework/diagnostics/perf/recorders/CustomRecorders.h"

#include <algorithm>

namespace Halvik::PerformanceMonitoring {

void NamedRecorder::Save() const {
  if (_context.Save) _context.Save(*this);
}

CustomRecorderBase::CustomRecorderBase(RecorderContext context, std::string group, std::string name)
    : NamedRecorder(std::move(context), std::move(group), std::move(name)) {
  Log().Debug("creating custom recorder: " + Name() + " group: " + Group());
}

RecorderData CustomRecorderBase::GetData() const {
  RecorderData data;
  _statistic.Fill(data);
  return data;
}

void CustomRecorderBase::GetData(RecorderData& data) const {
  _statistic.Fill(data);
  data.Name = Name();
}

void CustomRecorderBase::Start() {
  Log().Debug("started: " + Path());
}

void CustomRecorderBase::Finish() {
  Log().Debug("finished: " + Path() + " " + GetData().ToString());
}

void CustomRecorderBase::AddValue(std::int64_t value) {
  MathHelper::MinMaxAvg(value, _statistic);
  Save();
}

void CustomRecorderBase::SaveCustomAverage(std::int64_t value, std::int64_t avg) {
  const bool isFirst = _statistic.Count == 0;
  _statistic.Min = isFirst ? value : std::min(_statistic.Min, value);
  _statistic.Max = isFirst ? value : std::max(_statistic.Max, value);
  _statistic.Avg = avg;
  _statistic.Last = value;
  ++_statistic.Count;
  Save();
}

void DurationRecorder::Start() {
  CustomRecorderBase::Start();
  _isMeasuring = true;
  _runningSince = Now();
  _elapsed = 0;
}

void DurationRecorder::Finish() {
  Pause();
  if (!_isMeasuring) return;
  AddValue(_elapsed);
  CustomRecorderBase::Finish();
  _isMeasuring = false;
}

void DurationRecorder::InvalidateCurrent() {
  _isMeasuring = false;
  _runningSince.reset();
}

void DurationRecorder::Pause() {
  if (_runningSince) _elapsed += MillisecondsSince(*_runningSince);
  _runningSince.reset();
}

void DurationRecorder::Resume() {
  if (_isMeasuring && !_runningSince) _runningSince = Now();
}

void FpsRecorder::Start() {
  CustomRecorderBase::Start();
  _isMeasuring = true;
  OpenWindow();
}

void FpsRecorder::Finish() {
  if (_frames == 0 || !_isMeasuring) return;
  CollectData();
  CustomRecorderBase::Finish();
  InvalidateCurrent();
}

void FpsRecorder::InvalidateCurrent() {
  _isMeasuring = false;
  _runningSince.reset();
  _frames = 0;
}

void FpsRecorder::Pause() {
  CollectData();
  _runningSince.reset();
}

void FpsRecorder::Resume() {
  if (_isMeasuring && !_runningSince) OpenWindow();
}

void FpsRecorder::Tick() {
  if (_runningSince) ++_frames;
}

void FpsRecorder::CollectData() {
  if (_frames == 0 || !_runningSince) return;
  const std::int64_t elapsed = MillisecondsSince(*_runningSince);
  if (elapsed == 0) return;
  const auto fps = static_cast<std::int64_t>(1000 / (static_cast<double>(elapsed) / static_cast<double>(_frames)));
  _samples.emplace_back(fps, elapsed);
  SaveCustomAverage(fps, MathHelper::WeightedAverage(_samples));
  OpenWindow();
}

void FpsRecorder::OpenWindow() {
  _runningSince = Now();
  _frames = 0;
}

void IncrementalRecorder::Start() {
  _isValid = true;
  CustomRecorderBase::Start();
}

void IncrementalRecorder::Finish(std::int64_t value) {
  if (_isValid) {
    AddValue(value);
    CustomRecorderBase::Finish();
  }
  InvalidateCurrent();
}

}  // namespace Halvik::PerformanceMonitoring
