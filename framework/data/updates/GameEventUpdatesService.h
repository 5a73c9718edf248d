#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/ILogger.h"
#include "framework/data/updates/IGameEventUpdatesProvider.h"

namespace Halvik {

// Publishes time-driven game event updates on the hub. While enabled, it waits for the earliest timestamp of all its
// providers, raises the updates that are due and schedules the next.
class GameEventUpdatesService : public Component, public ICustomService {
 protected:
  // Must always return the same providers.
  virtual const std::vector<std::shared_ptr<IGameEventUpdatesProvider>>& GameEventsProviders() const = 0;
  virtual std::function<std::int64_t()> CurrentTimestampProvider() const = 0;

  void OnEnable() override;
  void OnDisable() override;

 private:
  using Updates = std::vector<std::shared_ptr<IGameEventUpdate>>;

  void OnUpdatesScheduleChanged();
  void Refresh();
  void ScheduleNextUpdate();
  void SendNextUpdate();
  static std::string GetEventsList(const Updates& events);

  std::map<std::int64_t, Updates> _eventTimestamps;
  std::shared_ptr<ILogger> _logger;
  SequenceHandle _scheduledUpdate;
};

}  // namespace Halvik
