#pragma once

#include <concepts>
#include <list>
#include <memory>
#include <vector>

#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/data/updates/UpdateData.h"
#include "framework/data/updates/UpdateEvents.h"

namespace Halvik {

// A difference between two states. A default-constructed diff is empty.
template <class T>
concept IUpdatesProcessorDiff = std::default_initializable<T> && requires(const T& diff) {
  { diff.Reversed() } -> std::same_as<T>;
  { diff.Merge(diff) } -> std::same_as<T>;
  { diff.IsEmpty() } -> std::same_as<bool>;
};

// Holds back server changes until the view has animated them. A counter shows the model's value minus DelayedUpdates,
// and changes when OnStateUpdatedEvent is raised.
//
// An update is shown two frames after its event. A delay event holds it back until an execute event releases it or the
// delay times out; the delay's substitute diff is shown meanwhile.
//
// Listens to exactly the types TUpdate (an IDataUpdate), TDelay (an IDataDelay) and TExecute (an IDataExecute).
template <IUpdatesProcessorDiff TDiff, class TUpdate, class TDelay, class TExecute>
class UpdatesProcessorBase : public Tracked,
                             public IEventListener<TUpdate>,
                             public IEventListener<TDelay>,
                             public IEventListener<TExecute> {
 public:
  static constexpr std::int32_t AUTO_EXECUTE_DELAY_FRAMES = 2;
  static constexpr std::int32_t AUTO_UPDATE_DELAY_FRAMES = 2;
  static constexpr std::string_view LOGGER_WRAPPER_TAG = "UPDATES_PROCESSOR";

  explicit UpdatesProcessorBase(const std::shared_ptr<ILogger>& logger)
      : _logger(logger->GetWrapper(LOGGER_WRAPPER_TAG)) {
    EventsHub& hub = *Services::Core()->EventsHub;
    hub.Subscribe<TUpdate>(this);
    hub.Subscribe<TDelay>(this);
    hub.Subscribe<TExecute>(this);
  }
  virtual ~UpdatesProcessorBase() = default;

  // Raised once per distinct animation start point.
  IWeakObservable<StateUpdate<TDiff>>& OnStateUpdatedEvent() { return _onStateUpdatedEvent; }

  std::vector<TDiff> DelayedUpdates() const {
    std::vector<TDiff> held;
    for (const Record& record : _updates) held.push_back(record.GetDiff());
    return held;
  }

  void OnEvent(TUpdate& update) override { OnDataUpdated(update); }
  void OnEvent(TDelay& delay) override { OnDelayUpdate(delay); }
  void OnEvent(TExecute& execute) override { OnExecuteDelayedUpdate(execute); }

 protected:
  void OnDataUpdated(const TUpdate& update) {
    _logger->Info(Format("processing update, update number: {0}", update.UpdateNumber));
    Record& record = GetOrCreateUpdateData(update.UpdateNumber);
    record.OnUpdate(update.Diff);
    if (!record.Is(UpdateState::Delayed)) ScheduleAutoExecute(record, "delay was not requested");
    ExecutePendingUpdates();
  }

 private:
  using Record = UpdateData<TDiff>;
  using Groups = std::vector<StateUpdate<TDiff>>;

  void OnDelayUpdate(const TDelay& delay) {
    for (const std::int32_t number : delay.UpdateNumbers) {
      _logger->Info(Format("delaying update, update number: {0}", number));
      Record& record = GetOrCreateUpdateData(number);
      record.OnDelay(delay.SubstituteDiff);
      const float seconds = delay.AutoExecuteDelayTime.value_or(0);
      if (seconds > 0) ScheduleExecuteWithSeconds(record, "auto execute time was set", seconds);
    }
    ExecutePendingUpdates();
  }

  void OnExecuteDelayedUpdate(const TExecute& execute) {
    const auto release = [&](Record& record) {
      record.MarkForExecute(execute.AnimationStart);
      if (!record.Is(UpdateState::Processed)) ScheduleAutoUpdate(record);
    };
    if (execute.ExecuteAll) {
      _logger->Info("executing all updates");
      for (Record& record : _updates) release(record);
    } else {
      if (execute.UpdateNumbers.empty()) return;
      _logger->Info("executing updates, update numbers: " + Joined(execute.UpdateNumbers));
      for (const std::int32_t number : execute.UpdateNumbers) release(GetOrCreateUpdateData(number));
    }
    ExecutePendingUpdates();
  }

  static std::string Joined(const std::vector<std::int32_t>& numbers) {
    std::string text;
    for (const std::int32_t number : numbers) text += (text.empty() ? "" : ", ") + std::to_string(number);
    return text;
  }

  Record& GetOrCreateUpdateData(std::int32_t number) {
    const auto found = std::ranges::find(_updates, number, &Record::UpdateNumber);
    return found == _updates.end() ? _updates.emplace_back(number) : *found;
  }

  void ScheduleAutoExecute(Record& record, std::string_view reason) {
    if (ICoroutineRunner* runner = Services::Core()->CoroutineRunner()) {
      const auto call = [this, &record, reason] { AutoExecute(record, reason); };
      record.AddScheduledExecute(runner->ScheduleWithFrames(AUTO_EXECUTE_DELAY_FRAMES, call));
    }
  }

  void ScheduleExecuteWithSeconds(Record& record, std::string_view reason, float delayTime) {
    if (ICoroutineRunner* runner = Services::Core()->CoroutineRunner()) {
      const auto call = [this, &record, reason] { AutoExecute(record, reason); };
      record.AddScheduledExecute(runner->ScheduleWithSeconds(call, delayTime));
    }
  }

  void ScheduleAutoUpdate(Record& record) {
    if (ICoroutineRunner* runner = Services::Core()->CoroutineRunner()) {
      const auto call = [this, &record] { AutoUpdate(record); };
      record.AddScheduledUpdate(runner->ScheduleWithFrames(AUTO_UPDATE_DELAY_FRAMES, call));
    }
  }

  void AutoExecute(Record& record, std::string_view reason) {
    _logger->Info(Format("auto executing update, update number: {0}, reason: {1}", record.UpdateNumber, reason));
    record.MarkForExecute(std::nullopt);
    ExecutePendingUpdates();
  }

  void AutoUpdate(Record& record) {
    _logger->Info(Format("auto processing an update: {0}", record.UpdateNumber));
    record.OnUpdate({});
    ExecutePendingUpdates();
  }

  // Returns the diffs to show, grouped by animation start point, and removes released updates.
  Groups ConsumePendingDiffs() {
    Groups groups;
    for (Record& record : _updates) {
      StateUpdate<TDiff> pending = record.GetAndConsumePendingDiff();
      if (pending.Diff.IsEmpty()) continue;
      const auto group = std::ranges::find(groups, pending.AnimationStart, &StateUpdate<TDiff>::AnimationStart);
      if (group == groups.end()) {
        groups.push_back(std::move(pending));
      } else {
        group->Diff = group->Diff.Merge(pending.Diff);
      }
    }
    _updates.remove_if([](const Record& record) { return record.IsReleased(); });
    return groups;
  }

  static TDiff CombineDiffs(const Groups& groups) {
    TDiff total{};
    for (const StateUpdate<TDiff>& group : groups) total = total.Merge(group.Diff);
    return total;
  }

  void ExecutePendingUpdates() {
    Groups groups = ConsumePendingDiffs();
    if (CombineDiffs(groups).IsEmpty()) {
      _logger->Info("not raising update event, no diff found");
      return;
    }
    const Life life(this);  // a subscriber may destroy the processor
    for (StateUpdate<TDiff>& group : groups) {
      if (!life.IsOver()) _onStateUpdatedEvent.Raise(group);
    }
  }

  const std::shared_ptr<ILogger> _logger;
  WeakEvent<StateUpdate<TDiff>> _onStateUpdatedEvent;
  std::list<Record> _updates;  // the oldest first; scheduled calls refer to them
};

}  // namespace Halvik
