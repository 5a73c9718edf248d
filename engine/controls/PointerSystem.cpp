/*
 * Turns the queued input of a frame into handler calls on scene objects, driven by a hook in the
 * Input phase. Pointer events pass through Move, which repeats the hit test, and then through
 * Press or Release; keys and text go to the selected object. One static state holds an entry for
 * each pointer and button pair, the tap series and the selection. Handlers can change the scene
 * during a call, so targets are kept as Ref and tested before an event is sent.
 */
#include "engine/controls/PointerSystem.h"

#include <map>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/controls/IClickFilter.h"
#include "engine/controls/Input.h"
#include "engine/controls/SightGuard.h"
#include "engine/controls/TextInput.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {
namespace {

using Objects = std::vector<Ref<SceneObject>>;

constexpr float DragThreshold = 0.15f;  // centimetres; filters out finger jitter
constexpr float DefaultDensity = 38;    // pixels per centimetre
// Taps that follow each other so closely at the same place belong together.
constexpr double TapPause = 0.6;  // seconds
constexpr float TapDistance = 1;  // centimetres

// The state of one mouse button or finger.
struct PointerState {
  Pointer Data;
  Ref<SceneObject> Clickable;  // the click target
  Objects Inside;              // objects that received PointerEnter, innermost first
  int PressFrame = 0;

  // A finger has a position only while it is down, whereas the mouse can hover.
  bool IsOnScreen() const { return Data.Id == 0 || Data.IsHeld; }
};

// Times are unscaled.
struct TapSeries {
  Vector2 Position;
  // One pause in the past, so that no series seems to be running at time 0: 0 - (-0.6) is not less
  // than 0.6.
  double Last = -TapPause;
  double LastTaken = -TapPause;  // by what the finger touched
};

struct PointerSystemState {
  std::map<std::pair<int, int>, PointerState> Pointers;  // by pointer and button
  TapSeries Taps;
  Ref<SceneObject> Selected;
  bool IsSelecting = false;
  std::uint64_t SceneVersion = 0;
  bool HadFocus = true;
};

PointerSystemState& SystemState() {
  static PointerSystemState state;
  return state;
}

float ToPixels(float centimetres) {
  const Window* window = Screen::CurrentWindow();
  // Without a window, the drag threshold comes to 0.15 * 38 = 5.7 pixels.
  return centimetres * (window == nullptr ? DefaultDensity : window->PixelsPerCentimetre());
}

SceneObject* TouchedAt(Vector2 position) {
  const std::vector<Graphic*> hits = Canvas::GraphicsAt(position);
  // Only the first hit counts. If it is in a locked group, the result is null and nothing behind
  // it is tried, so a locked group also shields what it covers.
  if (hits.empty() || CanvasGroup::IsInLockedGroup(hits.front()->Host())) return nullptr;
  return &hits.front()->Host();
}

SceneObject* KeyTarget() {
  SceneObject* selected = PointerSystem::Selected();
  // An object in a locked group stays selected but gets no keys or text until the group is
  // unlocked.
  return selected != nullptr && CanvasGroup::IsInLockedGroup(*selected) ? nullptr : selected;
}

template <class I>
void Dispatch(const Ref<SceneObject>& object, void (I::*event)(Pointer&), Pointer& pointer) {
  if (object) PointerSystem::Send(*object, event, pointer);
}

// Compares the old and new chains of ancestors and notifies only the difference. Moving from child
// B to child C of the same parent A exits B and enters C, while A hears nothing. Exits run from
// the innermost object outwards, enters from the outermost inwards. Inside is replaced before the
// first call, so handlers already find the new state.
void UpdateHover(PointerState& tracked, SceneObject* touched) {
  Objects now;
  for (SceneObject* at = touched; at != nullptr; at = at->Parent()) now.emplace_back(at);
  const Objects before = std::exchange(tracked.Inside, now);
  for (const auto& object : before) {
    if (std::ranges::count(now, object) == 0) Dispatch(object, &IPointerExitHandler::OnPointerExit, tracked.Data);
  }
  for (auto object = now.rbegin(); object != now.rend(); ++object) {
    if (std::ranges::count(before, *object) == 0)
      Dispatch(*object, &IPointerEnterHandler::OnPointerEnter, tracked.Data);
  }
}

void UpdateTarget(PointerState& tracked) {
  SceneObject* touched = TouchedAt(tracked.Data.Position);
  tracked.Data.Touched = touched;
  // The mouse has an entry for each button, and each would otherwise send its own enter and exit
  // events.
  if (tracked.Data.Button == 0) UpdateHover(tracked, touched);
}

void BeginDrag(PointerState& tracked) {
  Pointer& pointer = tracked.Data;
  pointer.IsDragging = true;
  pointer.MayClick = false;
  // The drag may belong to an ancestor of what was pressed, such as a list around a button. The
  // pressed object then gets its release now, and clearing it keeps Release from sending a second
  // one.
  if (pointer.Pressed != pointer.Dragged) {
    Dispatch(pointer.Pressed, &IPointerUpHandler::OnPointerUp, pointer);
    pointer.Pressed = nullptr;
  }
  // Delta has two meanings here. With a press at x = 100, a threshold of 6 and the pointer at 110,
  // OnBeginDrag sees 10, but the OnDrag that follows sees 4, so dragged content does not jump by
  // the threshold.
  pointer.Delta = pointer.Position - pointer.PressPosition;
  Dispatch(pointer.Dragged, &IBeginDragHandler::OnBeginDrag, pointer);
  pointer.Delta = pointer.Position - pointer.DragStart;
}

void Move(PointerState& tracked, Vector2 position) {
  Pointer& pointer = tracked.Data;
  pointer.Delta = position - pointer.Position;
  pointer.Position = position;
  pointer.IsUsed = false;
  UpdateTarget(tracked);
  // Down and Up events also come through here, and without movement they must not cause a drag
  // event.
  if (!pointer.IsHeld || !pointer.Dragged || pointer.Delta == Vector2{}) return;
  if (!pointer.IsDragging) {
    const Vector2 way = position - pointer.PressPosition;
    const float threshold = pointer.HasDragThreshold ? ToPixels(DragThreshold) : 0;
    if (way.Length() < threshold) return;
    pointer.DragStart = pointer.PressPosition + way.Normalized() * threshold;
    BeginDrag(tracked);
  }
  Dispatch(pointer.Dragged, &IDragHandler::OnDrag, pointer);
}

// The finger may have come down at any time since the last frame, which can be long ago on a slow phone.
double EarliestTapTime() {
  return Time::UnscaledNow() - Time::UnscaledDeltaTime();
}

bool ContinuesTaps(Vector2 position) {
  const TapSeries& taps = SystemState().Taps;
  // Measures from the earliest time the tap can have happened. With a frame of 0.1 s, a tap
  // noticed 0.65 s after the last one counts as 0.55 s and still continues the series.
  return EarliestTapTime() - taps.Last < TapPause && (position - taps.Position).Length() < ToPixels(TapDistance);
}

// A refused tap starts no series. Otherwise a player who taps a little too early would have to wait longer.
void CountTap(const Pointer& pointer) {
  TapSeries& taps = SystemState().Taps;
  // MayClick tells here whether the press was accepted. An accepted tap restarts the series at its
  // own place and time. A refused one inside a running series moves only Last, so the series lives
  // on while LastTaken keeps the time of the last accepted tap.
  if (pointer.MayClick) {
    taps = {pointer.Position, pointer.PressTime, pointer.PressTime};
  } else if (ContinuesTaps(pointer.Position)) {
    taps.Last = pointer.PressTime;
  }
}

void Press(PointerState& tracked) {
  Pointer& pointer = tracked.Data;
  pointer.PressPosition = pointer.Position;
  pointer.PressTime = Time::UnscaledNow();
  tracked.PressFrame = Time::FrameCount();
  pointer.IsHeld = pointer.MayClick = pointer.HasDragThreshold = true;
  pointer.IsDragging = pointer.IsUsed = false;

  SceneObject* touched = pointer.Touched.Get();
  const SceneObject* selected = PointerSystem::Selected();
  const bool isOutside = selected != nullptr && (touched == nullptr || !touched->IsWithin(*selected));
  // A press on the selected object or its descendants keeps the selection, and so do the other
  // buttons.
  if (isOutside && pointer.Button == 0) PointerSystem::Select(nullptr);

  pointer.Dragged = PointerSystem::FindHandler<IDragHandler>(touched);
  tracked.Clickable = PointerSystem::FindHandler<IPointerClickHandler>(touched);
  pointer.MayClick = touched != nullptr && PointerSystem::TakesPress(*touched, pointer.Position);
  // Must follow TakesPress, which judges this tap by the series before it, and precede the
  // handlers, which may clear MayClick.
  CountTap(pointer);
  if (pointer.MayClick) {
    pointer.Pressed = PointerSystem::FindHandler<IPointerDownHandler>(touched);
    // An object that handles only clicks is still recorded as pressed.
    if (!pointer.Pressed) pointer.Pressed = tracked.Clickable;
  } else if (tracked.Clickable) {
    IClickFilter::NotifyRefused(*tracked.Clickable);
  }
  Dispatch(pointer.Dragged, &IInitializePotentialDragHandler::OnInitializePotentialDrag, pointer);
  Dispatch(pointer.Pressed, &IPointerDownHandler::OnPointerDown, pointer);
}

// False if the finger has left what it pressed, or something else has taken its place.
bool IsOnPressed(const PointerState& tracked) {
  SceneObject* touched = tracked.Data.Touched.Get();
  // Compares click handlers, not touched objects, so sliding from one child of a button to another
  // still clicks. If neither press nor release has a handler, both sides are null and Dispatch
  // sends nothing.
  return PointerSystem::FindHandler<IPointerClickHandler>(touched) == tracked.Clickable &&
         (touched == nullptr || SightGuard::IsUnchangedSince(*touched, tracked.PressFrame));
}

void Release(PointerState& tracked) {
  Pointer& pointer = tracked.Data;
  if (!pointer.IsHeld) return;
  // Cleared before any handler runs. If OnPointerUp calls CancelAll, the nested Release returns at
  // once instead of sending a second release, and the cleared MayClick also prevents the click
  // below.
  pointer.IsHeld = pointer.IsUsed = false;
  Dispatch(pointer.Pressed, &IPointerUpHandler::OnPointerUp, pointer);
  if (pointer.MayClick && IsOnPressed(tracked)) {
    Dispatch(tracked.Clickable, &IPointerClickHandler::OnPointerClick, pointer);
  }
  if (pointer.IsDragging) Dispatch(pointer.Dragged, &IEndDragHandler::OnEndDrag, pointer);
  pointer.IsDragging = pointer.MayClick = false;
  pointer.Pressed = pointer.Dragged = tracked.Clickable = nullptr;
}

void Take(const PointerEvent& event) {
  PointerState& own = SystemState().Pointers[{event.Pointer, event.Button}];
  own.Data.Id = event.Pointer;
  own.Data.Button = event.Button;
  const bool isDown = event.What == PointerEvent::Kind::Down;
  // All buttons of a pointer share its position. A finger that is coming down is not held yet, so
  // isDown lets it through; Press relies on the position and target that Move sets here.
  for (auto& [id, tracked] : SystemState().Pointers) {
    if (id.first == event.Pointer && (isDown || tracked.IsOnScreen())) Move(tracked, event.Position);
  }
  if (event.What == PointerEvent::Kind::Move) return;
  if (isDown) {
    Press(own);
    return;
  }
  Release(own);
  // A lifted finger leaves everything it was inside, while the mouse goes on hovering.
  if (!own.IsOnScreen()) UpdateHover(own, nullptr);
}

void Take(const WheelEvent& event) {
  SceneObject* handler = PointerSystem::FindHandler<IScrollHandler>(TouchedAt(event.Position));
  if (handler == nullptr) return;
  Pointer pointer{.Position = event.Position, .Wheel = event.Steps};
  PointerSystem::Send(*handler, &IScrollHandler::OnScroll, pointer);
}

// Starts editing the next text field that a tap would reach, in tree order.
void SelectNextField(bool isBackwards) {
  std::vector<TextInput*> fields;
  for (const auto& root : SceneTree::Roots()) {
    for (TextInput* field : root->GetComponentsInChildren<TextInput>()) {
      const RectTransform& rect = field->Host().Rect();
      // Tests the centre of the field, which leaves out fields that are covered by another graphic
      // or sit in a locked group.
      const SceneObject* touched = TouchedAt(rect.ToWorld().Point(rect.LocalRect().Center()));
      if (touched != nullptr && touched->IsWithin(field->Host()) && field->IsInteractable()) fields.push_back(field);
    }
  }
  if (fields.empty()) return;
  if (isBackwards) std::ranges::reverse(fields);
  auto next = std::ranges::find_if(fields, &TextInput::IsEditing);
  // Wraps around after the last field and starts at the first if none is being edited. The
  // increment runs only when a field was found.
  if (next == fields.end() || ++next == fields.end()) next = fields.begin();
  (*next)->ActivateInputField();
  (*next)->SelectAll();
}

void Take(const KeyEvent& key) {
  if (!key.IsDown) return;
  // Held as a Ref because OnKey may destroy the object before Enter is handled below. A key that
  // OnKey consumes triggers none of the defaults, and repeats reach OnKey only.
  const Ref<SceneObject> selected = KeyTarget();
  if (selected && PointerSystem::Send(*selected, &IKeyHandler::OnKey, key)) return;
  if (key.IsRepeated) return;
  if (key.Code == Key::Tab) SelectNextField(key.HasShift);
  if (key.Code == Key::Enter && selected) PointerSystem::Send(*selected, &ISubmitHandler::OnSubmit);
  if (key.Code == Key::Back || key.Code == Key::Escape) Application::BackPressed().Invoke();
}

void Take(const TextEvent& text) {
  SceneObject* selected = KeyTarget();
  if (selected != nullptr) PointerSystem::Send(*selected, &IKeyHandler::OnText, text);
}

void Take(WindowEvent) {}  // handled by Screen

// Cancels input on focus loss, because a background window does not receive release events.
void CancelOnFocusLoss() {
  PointerSystemState& state = SystemState();
  const bool hasFocus = Application::IsFocused() && !Application::IsPaused();
  if (state.HadFocus && !hasFocus) PointerSystem::CancelAll();
  state.HadFocus = hasFocus;
}

// Repeats the hit test after scene changes, since objects may have moved under a stationary pointer.
void UpdateTargets() {
  PointerSystemState& state = SystemState();
  // Stores the current version and compares the previous one with it, so an unchanged scene costs
  // no hit test.
  if (std::exchange(state.SceneVersion, SceneTree::Version()) == SceneTree::Version()) return;
  for (auto& [id, tracked] : state.Pointers) {
    if (tracked.IsOnScreen()) UpdateTarget(tracked);
  }
}

const FrameHook inputHook(FramePhase::Input, [] {
  // The order matters: presses are cancelled before new events arrive, old edges are dropped
  // before new ones are added, and targets are refreshed before handlers run. Input takes each
  // event first, so a handler that polls it sees the event being dispatched.
  CancelOnFocusLoss();
  Input::BeginFrame();
  UpdateTargets();
  for (const InputEvent& event : Screen::TakeInput()) {
    Input::Take(event);
    std::visit([](const auto& taken) { Take(taken); }, event);
  }
});

}  // namespace

SceneObject* PointerSystem::Selected() {
  return SystemState().Selected.Get();
}

void PointerSystem::Select(SceneObject* object) {
  PointerSystemState& state = SystemState();
  if (state.IsSelecting || state.Selected == object) return;
  state.IsSelecting = true;
  // OnDeselect may destroy the object about to be selected, hence the Ref and the test after the
  // call. Send catches what handlers throw, so IsSelecting is reset in any case.
  const Ref<SceneObject> next = object;
  if (state.Selected) Send(*state.Selected, &IDeselectHandler::OnDeselect);
  state.Selected = next;
  if (next) Send(*next, &ISelectHandler::OnSelect);
  state.IsSelecting = false;
}

bool PointerSystem::IsSelecting() {
  return SystemState().IsSelecting;
}

void PointerSystem::CancelAll() {
  for (auto& [id, tracked] : SystemState().Pointers) {
    // Cleared first, so that Release sends the pointer up and the end of a drag but no click.
    tracked.Data.MayClick = false;
    Release(tracked);
    UpdateHover(tracked, nullptr);
  }
  SystemState().Taps = {};
  Input::Forget();
}

bool PointerSystem::TakesPress(SceneObject& touched, Vector2 position) {
  const double time = EarliestTapTime();
  // Within a tap series, the guard gets the time of the last accepted tap as its third argument,
  // otherwise the time of this tap.
  if (!SightGuard::IsSeen(touched, time, ContinuesTaps(position) ? SystemState().Taps.LastTaken : time)) return false;
  const SceneObject* clickable = FindHandler<IPointerClickHandler>(&touched);
  // Filters are looked for on the click target, which can be an ancestor of the touched object.
  // Without a click target there is nothing to refuse.
  return clickable == nullptr || IClickFilter::AllowsClicks(*clickable);
}

bool PointerSystem::ForEachRunning(SceneObject& object, FunctionRef<bool(Component&)> call) {
  // Works on a copy because handlers may add or remove components, and tests each one right before
  // its call because an earlier handler may have stopped or destroyed it. The loop does not end at
  // the first taker.
  std::vector<Ref<Component>> components;
  for (const auto& component : object.Components()) components.emplace_back(component.get());
  bool isTaken = false;
  for (const auto& component : components) {
    if (!component || !component->IsRunning()) continue;
    try {
      isTaken |= call(*component);
    } catch (...) {
      // A handler that throws counts as having taken the event, so a key that made OnKey fail does
      // not go on to its default action.
      isTaken = true;
      Console::WriteException(object.ScenePath());
    }
  }
  return isTaken;
}

SceneObject* PointerSystem::FindUpwards(SceneObject* object, FunctionRef<bool(Component&)> takes) {
  for (; object != nullptr; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      // Stopped components are passed over, so the search can go on to an ancestor.
      if (component->IsRunning() && takes(*component)) return object;
    }
  }
  return nullptr;
}

}  // namespace Engine
