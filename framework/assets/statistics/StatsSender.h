#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/assets/statistics/BundleLoadStatistics.h"

namespace Halvik {

class ILocalDataStorage;

// One file that had to be downloaded.
struct SendingStatus {
  enum class StateType { Waiting = 0, Sending = 1, Sent = 2 };

  std::uint64_t Id = 0;
  StateType State = StateType::Waiting;
  bool IsLateLoad = false;
  std::int32_t SessionId = 0;  // identifies the run that recorded it
};

// Keeps the records across restarts and uploads them in batches. Main thread only, except for Add.
class StatsSender : public Tracked {
 public:
  // Loads the stored records and starts the sending loop, which runs until the application quits.
  static std::shared_ptr<StatsSender> Start(std::shared_ptr<ILogger> logger, GetStatsServerUrl serverUrl,
                                            const AssetsStatsConfig& config);
  StatsSender(std::shared_ptr<ILogger> logger, GetStatsServerUrl serverUrl, AssetsStatsConfig config);

  // Ignores a second record of the same file and run.
  void Add(const SendingStatus& status);
  // Stores the records if they have changed. Called once per frame, since a first start adds thousands.
  void Save();

 private:
  struct Record {
    SendingStatus Status;
    bool IsStored = true;
  };
  // Indices into _data.
  struct Batch {
    std::vector<std::size_t> Early;
    std::vector<std::size_t> Late;
  };

  static Sequence KeepSending(std::shared_ptr<StatsSender> self);
  Sequence Send(std::string url, Batch batch);
  std::string UploadUrl() const;
  Batch TakeBatch();
  void MarkSent(const Batch& batch);
  void OnQuit();

  const std::shared_ptr<ILogger> _logger;
  const GetStatsServerUrl _serverUrl;
  const AssetsStatsConfig _config;
  std::shared_ptr<ILocalDataStorage> _storedData;
  bool _isRunning = true;

  std::mutex _lock;           // guards the members below
  std::vector<Record> _data;  // only grows
  std::set<std::pair<std::uint64_t, std::int32_t>> _known;
  bool _isChanged = false;
};

}  // namespace Halvik
