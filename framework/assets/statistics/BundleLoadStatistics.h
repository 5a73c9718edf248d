#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "framework/assets/AssetsConfig.h"
#include "framework/assets/handles/AssetInfo.h"
#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "framework/core/ILogger.h"
#include "framework/core/IMainThreadTicker.h"

namespace Halvik {

class StatsSender;

// Returns the base address of the statistics server, or an empty string while it is unknown.
using GetStatsServerUrl = std::function<std::string()>;

// Starts a new counting period for statistics that are subscribed to it.
struct ResetSessionTimeEvent : IEventData {};

// Reports which files had to be downloaded, and whether they were needed early or late in a run.
class BundleLoadStatistics : public IMainThreadTicker, public IEventListener<ResetSessionTimeEvent>, public Tracked {
 public:
  static constexpr float LATE_TIME_SECONDS = 300;

  // Creates the statistics and registers them as a ticker. Main thread only.
  static std::shared_ptr<BundleLoadStatistics> Create(GetStatsServerUrl serverUrl, const AssetsStatsConfig& config);
  BundleLoadStatistics(GetStatsServerUrl serverUrl, const AssetsStatsConfig& config);

  // These two are thread-safe.
  void AddLoadedGraphic(const AssetInfo& assetInfo);
  void SetTimeLate(bool isLate);

  void Tick() override;
  void OnEvent(ResetSessionTimeEvent&) override { _isTimeLate = false; }

 private:
  void OnPause(bool isPaused);
  void OnFocus(bool hasFocus);

  bool _paused = false;
  bool _delayCounting = true;  // the next frame's duration includes time in the background
  std::atomic<bool> _isTimeLate{false};
  float _time = 0;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<StatsSender> _sender;  // null if statistics are off
  const std::int32_t _sessionId;
};

}  // namespace Halvik
