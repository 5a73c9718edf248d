#pragma once

#include <deque>
#include <mutex>

#include "engine/math/Vector2.h"
#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "framework/diagnostics/errors/StallWatcher.h"

namespace Halvik {
class GamePanelBase;
}

namespace Halvik::ErrorLogger {

// Leaves a breadcrumb for the freeze detector.
struct FreezeDetectorInfo : IEventData {
  enum class InfoType { CustomInfo, PanelOpened };

  FreezeDetectorInfo(std::string message, InfoType info) : Message(std::move(message)), Info(info) {}

  std::string Message;
  InfoType Info;
};

// Logs one error per freeze of the main thread, while it lasts, with a summary of what the player was doing.
class FreezeDetector final : public StallWatcher, public IEventListener<FreezeDetectorInfo> {
 public:
  static constexpr std::int32_t STEP_MS = 500;

  static std::shared_ptr<FreezeDetector> Create(ServiceLocator& core);
  explicit FreezeDetector(const ServiceLocator& core);

  // Sets the threshold for all detectors; 0 or less turns the reports off.
  static void SetDelay(std::int32_t milliseconds) { _delayMS = milliseconds; }

  void OnEvent(FreezeDetectorInfo& event) override;
  void TapInfo(const std::string& text);
  std::string GetLogInfo() const;

 private:
  static constexpr std::size_t MaxBreadcrumbs = 64;

  void OnPanelOpened(GamePanelBase& panel);
  bool OnStall(std::int64_t milliseconds) override;

  static inline std::atomic<std::int32_t> _delayMS = 5000;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<ITimestampGenerator> _timestampGenerator;
  const Vector2 _screen;

  mutable std::mutex _lock;
  std::string _currentPanel;
  std::string _previousPanel;
  std::deque<std::string> _info;  // oldest first
};

}  // namespace Halvik::ErrorLogger
