/*
 * Keeps callbacks until a panel opens or closes, a condition holds or time passes, and remembers
 * scene objects by key. Panel waits sit in a shared list that RunWaits goes through at each panel
 * event, while the other waits run as sequences whose handles Keep stores. ClearAll drops both
 * kinds, which TutorialManager uses when it skips a step or stops a tutorial.
 */
#include "game/tutorial/runner/TutorialUtils.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/panels/PanelsManagerBase.h"

namespace Zemlo {

struct TutorialUtils::State {
  struct PanelWait {
    PanelEvent Event;
    PanelFilter Filter;
    TutorialUtils::Action Action;
  };

  std::vector<PanelWait> PanelWaits;
  std::vector<SequenceHandle> TimedWaits;
  // Not emptied by ClearAll, so the entries stay from one tutorial to the next.
  std::map<std::string, Ref<SceneObject>> Objects;
};

TutorialUtils::State& TutorialUtils::Shared() {
  static State& state = *new State;  // never destroyed, since static objects may outlive it
  return state;
}

namespace {

// The condition and the action are taken by value, because the coroutine outlives the call that
// creates it.
Sequence CallWhen(std::function<bool()> condition, std::function<void()> action) {
  do {
    // Waiting comes first, so even a condition that already holds runs the action a frame later,
    // outside the registering call.
    co_await NextFrame();
  } while (!condition());
  action();
}

ICoroutineRunner* Runner() {
  return Services::Initialized() ? Services::Core()->CoroutineRunner() : nullptr;
}

}  // namespace

// --- Panels

bool TutorialUtils::IsPanelShown(const Halvik::PanelType& type) {
  const auto* panels = dynamic_cast<PanelsManagerBase*>(FindService<IPanelsManager>());
  const GamePanelBase* panel = panels == nullptr ? nullptr : panels->FindCurrentPanel(type);
  return panel != nullptr && panel->Host().IsActive() && !panel->IsHiding();
}

void TutorialUtils::WaitForPanelOpened(const Halvik::PanelType& type, Action action) {
  Wait(PanelEvent::Opened, [type](const GamePanelBase& panel) { return panel.Type() == type; }, std::move(action));
}

void TutorialUtils::WaitForPanelClosed(const Halvik::PanelType& type, Action action) {
  Wait(PanelEvent::Closed, [type](const GamePanelBase& panel) { return panel.Type() == type; }, std::move(action));
}

void TutorialUtils::Wait(PanelEvent event, PanelFilter filter, Action action) {
  if (!action) return;
  Shared().PanelWaits.push_back({event, std::move(filter), std::move(action)});
  auto* panels = FindService<IPanelsManager>();
  // The wait stays in the list and can still be served once a later call subscribes.
  if (panels == nullptr) return;
  panels->PanelOpenedEvent().Subscribe(&TutorialUtils::OnPanelOpened);  // only the first subscription counts
  panels->PanelClosedEvent().Subscribe(&TutorialUtils::OnPanelClosed);
}

void TutorialUtils::OnPanelOpened(GamePanelBase& panel) {
  RunWaits(PanelEvent::Opened, panel);
}

void TutorialUtils::OnPanelClosed(GamePanelBase& panel) {
  RunWaits(PanelEvent::Closed, panel);
}

// An action may register the next wait for the same panel, which must not run now.
void TutorialUtils::RunWaits(PanelEvent event, const GamePanelBase& panel) {
  std::vector<State::PanelWait>& waits = Shared().PanelWaits;
  // The filter is asked once while copying and once while erasing, and must give the same answer
  // both times.
  const auto isOver = [&](const State::PanelWait& wait) { return wait.Event == event && wait.Filter(panel); };
  std::vector<State::PanelWait> ended;
  std::ranges::copy_if(waits, std::back_inserter(ended), isOver);
  // If waits for panels A and B are listed and A opens, just the one for B is left before A's
  // action runs. The actions come from a local list, so the rest still run if one of them calls
  // ClearAll.
  std::erase_if(waits, isOver);
  for (const State::PanelWait& wait : ended) wait.Action();
}

// --- Time

void TutorialUtils::WaitUntil(std::function<bool()> condition, Action action) {
  ICoroutineRunner* runner = Runner();
  if (runner != nullptr && condition && action) Keep(runner->Run(CallWhen(std::move(condition), std::move(action))));
}

void TutorialUtils::WaitSeconds(float seconds, Action action) {
  ICoroutineRunner* runner = Runner();
  if (runner != nullptr && seconds > 0 && action) Keep(runner->ScheduleWithSeconds(std::move(action), seconds));
}

void TutorialUtils::WaitFrames(std::int32_t frames, Action action) {
  ICoroutineRunner* runner = Runner();
  if (runner != nullptr && frames > 0 && action) Keep(runner->ScheduleWithFrames(frames, std::move(action)));
}

void TutorialUtils::Keep(SequenceHandle wait) {
  std::vector<SequenceHandle>& waits = Shared().TimedWaits;
  // Waits that are over are dropped here, so the list does not keep growing during a long
  // tutorial.
  std::erase_if(waits, [](SequenceHandle other) { return !other.IsRunning(); });
  waits.push_back(wait);
}

// --- Objects

void TutorialUtils::CacheTutorialObject(const std::string& key, SceneObject* object) {
  Shared().Objects[key] = object;
}

SceneObject* TutorialUtils::GetTutorialObject(const std::string& key) {
  const auto found = Shared().Objects.find(key);
  return found == Shared().Objects.end() ? nullptr : found->second.Get();
}

void TutorialUtils::ClearAll() {
  Shared().PanelWaits.clear();
  // The list is swapped out first, so the loop does not run over the shared one.
  for (SequenceHandle wait : std::exchange(Shared().TimedWaits, {})) Sequences::Stop(wait);
}

}  // namespace Zemlo
