/*
 * Keeps future updates in a map sorted by timestamp, with at most one pending call, for the first
 * entry. When the call fires, that entry is removed, its updates are raised on the hub and the
 * next entry is scheduled. A schedule change sends overdue entries, then rebuilds the map from all
 * providers.
 */
#include "framework/data/updates/GameEventUpdatesService.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

void GameEventUpdatesService::OnEnable() {
  _logger = LoggerFor("GAME_EVENT_UPDATES");
  if (Services::Initialized()) Services::Core()->AddSceneService<GameEventUpdatesService>(this);
  for (const auto& provider : GameEventsProviders()) {
    provider->UpdatesScheduleChangedEvent().Subscribe(this, &GameEventUpdatesService::OnUpdatesScheduleChanged);
  }
  // Updates that came due while the component was disabled are not sent, because Refresh skips
  // timestamps before now.
  Refresh();
}

void GameEventUpdatesService::OnDisable() {
  if (Services::Initialized()) Services::Core()->RemoveService<GameEventUpdatesService>(this);
  for (const auto& provider : GameEventsProviders()) {
    provider->UpdatesScheduleChangedEvent().Unsubscribe(this, &GameEventUpdatesService::OnUpdatesScheduleChanged);
  }
  Sequences::Stop(_scheduledUpdate);
}

void GameEventUpdatesService::OnUpdatesScheduleChanged() {
  _logger->Info("Schedule changed, rebuilding queue");
  // After a sleep, the new schedule may come before the updates that have become due are sent.
  const std::int64_t now = CurrentTimestampProvider()();
  while (!_eventTimestamps.empty() && _eventTimestamps.begin()->first < now) SendNextUpdate();
  // Must follow the loop, because it clears the map and skips past timestamps. With now at 100, an
  // entry at 90 was sent above, while one at 100 is kept if a provider still lists it.
  Refresh();
}

void GameEventUpdatesService::Refresh() {
  if (FindService<ICoroutineRunner>() == nullptr) {
    _logger->Warning("Coroutine runner is null, disabling service");
    return;
  }
  const std::int64_t now = CurrentTimestampProvider()();
  _eventTimestamps.clear();
  for (const auto& provider : GameEventsProviders()) {
    for (auto& update : provider->GetGameEventUpdates()) {
      if (update->UpdateTimestamp < now) continue;
      Updates& atOnce = _eventTimestamps[update->UpdateTimestamp];
      // Updates of types A, A and B at timestamp 500 become one entry holding the first A and B.
      const auto isOfSameType = [&type = typeid(*update)](const auto& other) { return typeid(*other) == type; };
      if (std::ranges::none_of(atOnce, isOfSameType)) atOnce.push_back(std::move(update));
    }
  }
  _logger->Info(Format("Queue rebuilt, updates count: {0}", _eventTimestamps.size()));
  ScheduleNextUpdate();
}

void GameEventUpdatesService::ScheduleNextUpdate() {
  Sequences::Stop(_scheduledUpdate);
  if (_eventTimestamps.empty()) return;
  const auto& [timestamp, events] = *_eventTimestamps.begin();
  const auto clock = CurrentTimestampProvider();
  _logger->Info(Format("Next update in: {0},", timestamp - clock()) + " events: " + GetEventsList(events));
  if (ICoroutineRunner* runner = FindService<ICoroutineRunner>()) {
    const auto send = [self = Ref(this)] {
      if (!self) return;
      self->SendNextUpdate();
      self->ScheduleNextUpdate();
    };
    _scheduledUpdate = runner->ScheduleWithTimestamp(send, timestamp, clock);
  }
}

void GameEventUpdatesService::SendNextUpdate() {
  // Needs a non-empty map. The entry is taken out before its events are raised, so a listener that
  // triggers a rebuild cannot free the list being iterated.
  const auto next = _eventTimestamps.extract(_eventTimestamps.begin());
  _logger->Info("Sending updates, events: " + GetEventsList(next.mapped()));
  for (const auto& event : next.mapped()) Services::Core()->EventsHub->Rise(event);
}

std::string GameEventUpdatesService::GetEventsList(const Updates& events) {
  std::string list;
  for (const auto& event : events) list += (list.empty() ? "" : ",") + std::string(FullTypeName(typeid(*event)));
  return list;
}

}  // namespace Halvik
