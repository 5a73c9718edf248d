#pragma once

#include <concepts>
#include <memory>
#include <vector>

#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/data/updates/UpdateData.h"
#include "framework/data/updates/UpdateEvents.h"

namespace Halvik {

// A difference between two states; a fresh one is empty.
template <class T>
concept IUpdatesProcessorDiff = std::default_initializable<T> && requires(const T& diff) {
  { diff.Reversed() } -> std::same_as<T>;
  { diff.Merge(diff) } -> std::same_as<T>;
  { diff.IsEmpty() } -> std::same_as<bool>;
};

template <class TDiff>
struct StateUpdate {
  TDiff Diff;
  std::optional<Vector2> AnimationStart;
};

// Keeps what the server has changed from showing before the view has played it. A counter shows the model's value
// without DelayedUpdates, and moves when OnStateUpdatedEvent tells it by how much.
//
// An update shows two frames after its event. A delay event that names it holds it back until an execute event does, or
// the delay's own time is over; the delay's substitute shows meanwhile.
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

  explicit UpdatesProcessorBase(const std::shared_ptr<ILogger>& logger)
      : _logger(logger->GetWrapper("UPDATES_PROCESSOR")) {
    EventsHub& hub = *Services::Core()->EventsHub;
    hub.Subscribe<TUpdate>(this);
    hub.Subscribe<TDelay>(this);
    hub.Subscribe<TExecute>(this);
  }
  virtual ~UpdatesProcessorBase() {
    for (UpdateData<TDiff>& update : _updates) Forget(update);
  }

  // Raised once for each place on the screen from which differences start.
  IWeakObservable<StateUpdate<TDiff>>& OnStateUpdatedEvent() { return _onStateUpdatedEvent; }

  std::vector<TDiff> DelayedUpdates() const {
    std::vector<TDiff> held;
    for (const UpdateData<TDiff>& update : _updates) held.push_back(update.Held());
    return held;
  }

  void OnEvent(TUpdate& update) override {
    _logger->Info(Format("processing update, update number: {0}", update.UpdateNumber));
    UpdateData<TDiff>& data = GetOrCreateUpdateData(update.UpdateNumber);
    Process(data, update.Diff);
    if (!data.IsDelayed) ScheduleAutoExecute(data, "delay was not requested");
    ExecutePendingUpdates();
  }

  void OnEvent(TDelay& delay) override {
    for (const std::int32_t number : delay.UpdateNumbers) {
      _logger->Info(Format("delaying update, update number: {0}", number));
      UpdateData<TDiff>& data = GetOrCreateUpdateData(number);
      data.SubstituteDiff = delay.SubstituteDiff;
      data.IsDelayed = true;
      Sequences::Stop(data.ScheduledExecute);
      const float seconds = delay.AutoExecuteDelayTime.value_or(0);
      if (seconds > 0) ScheduleExecuteWithSeconds(data, "auto execute time was set", seconds);
    }
    ExecutePendingUpdates();
  }

  void OnEvent(TExecute& execute) override {
    std::vector<std::int32_t> numbers = execute.UpdateNumbers;
    if (execute.ExecuteAll) {
      _logger->Info("executing all updates");
      numbers.clear();
      for (const UpdateData<TDiff>& update : _updates) numbers.push_back(update.UpdateNumber);
    } else if (numbers.empty()) {
      return;
    } else {
      _logger->Info("executing updates, update numbers: " + Joined(numbers));
    }
    for (const std::int32_t number : numbers) {
      UpdateData<TDiff>& data = GetOrCreateUpdateData(number);
      data.IsExecuted = true;
      if (execute.AnimationStart) data.AnimationStart = execute.AnimationStart;
      if (!data.IsProcessed) ScheduleAutoUpdate(data);
    }
    ExecutePendingUpdates();
  }

 private:
  using Updates = std::vector<UpdateData<TDiff>>;

  static std::string Joined(const std::vector<std::int32_t>& numbers) {
    std::string text;
    for (const std::int32_t number : numbers) text += (text.empty() ? "" : ", ") + std::to_string(number);
    return text;
  }

  UpdateData<TDiff>* Find(std::int32_t number) {
    const auto found = std::ranges::find(_updates, number, &UpdateData<TDiff>::UpdateNumber);
    return found == _updates.end() ? nullptr : &*found;
  }
  UpdateData<TDiff>& GetOrCreateUpdateData(std::int32_t number) {
    if (UpdateData<TDiff>* known = Find(number)) return *known;
    return _updates.emplace_back(UpdateData<TDiff>{.UpdateNumber = number});
  }
  static void Forget(UpdateData<TDiff>& data) {
    Sequences::Stop(data.ScheduledExecute);
    Sequences::Stop(data.ScheduledUpdate);
  }
  static void Process(UpdateData<TDiff>& data, const TDiff& serverDiff) {
    data.ServerDiff = serverDiff;
    data.IsProcessed = true;
    Sequences::Stop(data.ScheduledUpdate);
  }

  // One call at a time waits for each record, so that it can be stopped when the record goes: a late one would hit a
  // later update of the same number.
  void ScheduleAutoExecute(UpdateData<TDiff>& data, std::string_view reason) {
    ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
    if (runner == nullptr || data.ScheduledExecute.IsRunning()) return;
    data.ScheduledExecute = runner->ScheduleWithFrames(AUTO_EXECUTE_DELAY_FRAMES, AutoExecute(data, reason));
  }
  void ScheduleExecuteWithSeconds(UpdateData<TDiff>& data, std::string_view reason, float seconds) {
    ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
    if (runner != nullptr) data.ScheduledExecute = runner->ScheduleWithSeconds(AutoExecute(data, reason), seconds);
  }
  void ScheduleAutoUpdate(UpdateData<TDiff>& data) {
    ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
    if (runner == nullptr || data.ScheduledUpdate.IsRunning()) return;
    data.ScheduledUpdate = runner->ScheduleWithFrames(AUTO_UPDATE_DELAY_FRAMES, [this, number = data.UpdateNumber] {
      UpdateData<TDiff>* data = Find(number);
      if (data == nullptr) return;
      _logger->Info(Format("auto processing an update: {0}", number));
      Process(*data, {});
      ExecutePendingUpdates();
    });
  }
  std::function<void()> AutoExecute(const UpdateData<TDiff>& data, std::string_view reason) {
    return [this, number = data.UpdateNumber, reason] {
      UpdateData<TDiff>* data = Find(number);
      if (data == nullptr) return;
      _logger->Info(Format("auto executing update, update number: {0}, reason: {1}", number, reason));
      data->IsExecuted = true;
      ExecutePendingUpdates();
    };
  }

  // What there is to show, together for each place from which it starts. Updates that are done with are gone then.
  std::vector<StateUpdate<TDiff>> ConsumePendingDiffs() {
    std::vector<StateUpdate<TDiff>> groups;
    for (UpdateData<TDiff>& data : _updates) {
      const TDiff diff = data.TakePending();
      if (diff.IsEmpty()) continue;
      const std::optional<Vector2> start = data.IsReleased() ? data.AnimationStart : std::nullopt;
      const auto group = std::ranges::find(groups, start, &StateUpdate<TDiff>::AnimationStart);
      if (group == groups.end()) {
        groups.push_back({diff, start});
      } else {
        group->Diff = group->Diff.Merge(diff);
      }
    }
    for (UpdateData<TDiff>& data : _updates) {
      if (data.IsReleased()) Forget(data);
    }
    std::erase_if(_updates, [](const UpdateData<TDiff>& data) { return data.IsReleased(); });
    return groups;
  }

  void ExecutePendingUpdates() {
    std::vector<StateUpdate<TDiff>> groups = ConsumePendingDiffs();
    TDiff total{};
    for (const StateUpdate<TDiff>& group : groups) total = total.Merge(group.Diff);
    if (total.IsEmpty()) return _logger->Info("not raising update event, no diff found");
    for (StateUpdate<TDiff>& group : groups) _onStateUpdatedEvent.Raise(group);
  }

  const std::shared_ptr<ILogger> _logger;
  WeakEvent<StateUpdate<TDiff>> _onStateUpdatedEvent;
  Updates _updates;  // the oldest first
};

}  // namespace Halvik
