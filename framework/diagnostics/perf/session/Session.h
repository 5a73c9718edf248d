#pragma once

#include <memory>
#include <vector>

#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/perf/session/DeviceData.h"

namespace Halvik::PerformanceMonitoring {

// A finished session, in the form in which it is uploaded.
struct SessionUpload {
  std::int64_t SessionId = 0;
  std::string Main;
  std::string Extra;  // empty if there are no records outside the group "session"
};

// Stores the statistics of this run, and hands out those of earlier runs. Main thread only.
class ISession {
 public:
  virtual ~ISession() = default;

  virtual void Save(const IRecorder& recorder) = 0;
  // Returns the oldest finished session.
  virtual std::optional<SessionUpload> TryGetDataToSend() = 0;
  virtual bool TryRemoveSessionData(std::int64_t sessionId) = 0;
  virtual void SetUserId(const std::string& userId) = 0;
  // Returns once everything that was saved has been written.
  virtual void Flush() = 0;
};

// Keeps each session in a folder of small JSON files, which a pool thread writes.
class Session : public ISession {
 public:
  static constexpr std::string_view STORAGE_DIR = "halvik/perf/monitor";
  static constexpr std::string_view DEVICE_FILE = "_device.json";

  Session(const ServiceLocator& core, std::uint32_t maxSessionsToKeep);

  void Save(const IRecorder& recorder) override;
  std::optional<SessionUpload> TryGetDataToSend() override;
  bool TryRemoveSessionData(std::int64_t sessionId) override;
  void SetUserId(const std::string& userId) override;
  void Flush() override;

  DeviceData GenerateDeviceData() const { return _device; }

 private:
  class Writer;

  std::vector<std::int64_t> SavedSessions() const;  // newest first
  void RemoveOldSessions(std::size_t maxSessions);
  void Write(const std::string& pathInSession, std::string text);
  std::optional<MainData> ReadDevice(const std::string& folder) const;
  void CollectGroup(const std::string& folder, const std::string& group, MainData& main,
                    std::vector<RecorderData>& extra) const;

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _storage;
  const std::shared_ptr<IBackgroundWorker> _worker;
  const std::shared_ptr<Writer> _writer;
  const std::int64_t _id;
  DeviceData _device;
};

}  // namespace Halvik::PerformanceMonitoring
