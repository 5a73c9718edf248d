/*
 * Advances the game's clocks and runs the phases of each frame. Run measures real time and paces
 * the frames, while Step and StepAsInRealTime take the duration from their caller; all of them end
 * in RunFrame. That updates the shared times first, so everything in a frame sees the same values,
 * and then goes through the phases, running the hooks of each before its built-in work. Hooks and
 * times are plain globals without locks, so frames and FrameHook objects belong on one thread.
 */
#include "engine/frame/FrameLoop.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <memory>
#include <optional>
#include <thread>
#include <vector>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneTree.h"

namespace Engine {
namespace {

using Clock = std::chrono::steady_clock;

struct FrameTimes {
  std::int32_t Count = 0;
  double Now = 0;
  double UnscaledNow = 0;
  double Delta = 0;
  double UnscaledDelta = 0;
  float Scale = 1;
  std::optional<Clock::time_point> RealStart;  // start of this frame; set only inside Run()
};
FrameTimes times;
int targetRate = 60;

// Caps the game time step so that animations do not skip to their end after a stall.
constexpr double LongestGameStep = 1.0 / 3;

// Frames per second while nobody sees the game. It must still notice when the window is back.
constexpr int PausedRate = 10;

// Shared between the phase's list and the copy that RunHooks walks, so a removed hook stays valid
// until that walk ends.
struct Hook {
  std::uint32_t Id;
  int Order;
  std::function<void()> Action;
  bool IsRemoved = false;
};
constexpr std::size_t PhaseCount = static_cast<std::size_t>(FramePhase::Destruction) + 1;
std::uint32_t lastHookId = 0;

// Constructed on first use, because hooks may be static objects in other files.
std::array<std::vector<std::shared_ptr<Hook>>, PhaseCount>& Hooks() {
  // Allocated and never freed, so that a static FrameHook destroyed at exit still finds the lists.
  static auto& hooks = *new std::array<std::vector<std::shared_ptr<Hook>>, PhaseCount>;
  return hooks;
}

void RunHooks(FramePhase phase) {
  // A copy, because an action may create or destroy hooks and so change the list. A hook added to
  // the running phase first runs in the next frame.
  const auto now = Hooks()[static_cast<std::size_t>(phase)];
  for (const auto& hook : now) {
    if (hook->IsRemoved) continue;  // removed by an earlier hook
    Console::CallGuarded("frame", hook->Action);
  }
}

struct BuiltIn {
  FramePhase Phase;
  void (*Run)();
};
// RunFrame follows the order of this table, so it must match that of FramePhase.
constexpr BuiltIn Phases[] = {
    {FramePhase::Input, [] {}},
    {FramePhase::Update, SceneTree::Update},
    {FramePhase::Sequences, Sequences::RunDue},
    {FramePhase::Animation, [] {}},
    {FramePhase::LateUpdate,
     [] {
       SceneTree::LateUpdate();
       SceneTree::NotifyResized();
     }},
    {FramePhase::Layout, SceneTree::NotifyResized},  // for objects resized by layout
    {FramePhase::Draw, [] {}},
    {FramePhase::EndOfFrame, Sequences::RunEndOfFrame},
    {FramePhase::Destruction, SceneTree::DestroyPending},
};

void RunFrame(double seconds, double gameSeconds) {
  times.UnscaledDelta = seconds;
  times.Delta = gameSeconds * times.Scale;
  times.UnscaledNow += times.UnscaledDelta;
  times.Now += times.Delta;
  ++times.Count;
  for (const BuiltIn& phase : Phases) {
    RunHooks(phase.Phase);
    phase.Run();
  }
}

double SecondsSince(Clock::time_point start) {
  return std::chrono::duration<double>(Clock::now() - start).count();
}

}  // namespace

std::int32_t Time::FrameCount() {
  return times.Count;
}
double Time::Now() {
  return times.Now;
}
float Time::DeltaTime() {
  return static_cast<float>(times.Delta);
}
double Time::UnscaledNow() {
  return times.UnscaledNow;
}
float Time::UnscaledDeltaTime() {
  return static_cast<float>(times.UnscaledDelta);
}
float Time::TimeScale() {
  return times.Scale;
}
void Time::SetTimeScale(float scale) {
  // A negative scale becomes 0, which stops game time. A change during a frame affects the next
  // frame's delta.
  times.Scale = std::max(scale, 0.f);
}
double Time::RealtimeSinceStartup() {
  // UnscaledNow stands at the start of the frame; inside Run, the real time spent since then is
  // added.
  return times.UnscaledNow + (times.RealStart ? SecondsSince(*times.RealStart) : 0);
}

FrameHook::FrameHook(FramePhase phase, std::function<void()> action, int order) : _id(++lastHookId) {
  auto& list = Hooks()[static_cast<std::size_t>(phase)];
  // The upper bound puts a hook behind those of equal order: a new 0 among 0, 0, 5 goes to index
  // 2.
  auto at = std::ranges::upper_bound(list, order, {}, [](const auto& hook) { return hook->Order; });
  list.insert(at, std::make_shared<Hook>(Hook{_id, order, std::move(action)}));
}

// Erasing alone would not reach a copy that RunHooks is walking; the flag makes it skip the hook.
FrameHook::~FrameHook() {
  for (auto& list : Hooks()) {
    auto at = std::ranges::find(list, _id, [](const auto& hook) { return hook->Id; });
    if (at == list.end()) continue;
    (*at)->IsRemoved = true;
    list.erase(at);
  }
}

void FrameLoop::Step(double seconds) {
  RunFrame(seconds, seconds);
}

void FrameLoop::StepAsInRealTime(double seconds) {
  // With a scale of 1, a stall of 2 s moves unscaled time by 2 s but game time by only a third of
  // a second.
  RunFrame(seconds, std::min(seconds, LongestGameStep));
}

void FrameLoop::Run() {
  // A reference into the shared times, so that each update of it below also moves the base of
  // RealtimeSinceStartup.
  Clock::time_point& start = times.RealStart.emplace(Clock::now());
  while (!Application::IsQuitting()) {
    const Clock::time_point before = std::exchange(start, Clock::now());
    const double passed = std::chrono::duration<double>(start - before).count();
    StepAsInRealTime(passed);
    const int rate = Application::IsPaused() ? PausedRate : targetRate;
    // Counted from the start of the frame, so the work done in it shortens the sleep. At rate 0
    // this time has already passed and the loop goes on at once.
    const auto next = start + std::chrono::nanoseconds(rate > 0 ? 1'000'000'000 / rate : 0);
    if (!Application::IsQuitting()) std::this_thread::sleep_until(next);
  }
  // Takes in the last frame's real time before the start is cleared; otherwise
  // RealtimeSinceStartup would jump back.
  times.UnscaledNow = Time::RealtimeSinceStartup();
  times.RealStart.reset();
  Application::End();
}

void FrameLoop::SetTargetRate(int framesPerSecond) {
  targetRate = std::max(framesPerSecond, 0);
}

}  // namespace Engine
