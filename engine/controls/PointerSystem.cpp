#include "engine/controls/PointerSystem.h"

#include <map>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/controls/Input.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {
namespace {

using Objects = std::vector<Ref<SceneObject>>;

constexpr float DragThreshold = 0.15f;  // centimetres: less is a finger that trembles
constexpr float UsualDensity = 38;      // pixels of a centimetre

// A button of the mouse, or a finger.
struct Hand {
  Pointer Seen;
  Ref<SceneObject> Clickable;  // who would be clicked
  Objects Inside;              // what was told that the pointer came; the innermost first

  bool IsOnScreen() const { return Seen.Id == 0 || Seen.IsHeld; }
};

struct State {
  std::map<std::pair<int, int>, Hand> Hands;  // by pointer and button
  Ref<SceneObject> Selected;
  bool IsSelecting = false;
  std::uint64_t SceneVersion = 0;
  bool HadPlayer = true;
};

State& Get() {
  static State state;
  return state;
}

float ThresholdInPixels() {
  const Window* window = Screen::ShownIn();
  return DragThreshold * (window == nullptr ? UsualDensity : window->PixelsPerCentimetre());
}

SceneObject* TouchedAt(Vector2 position) {
  const std::vector<Graphic*> hits = Canvas::Hit(position);
  return hits.empty() ? nullptr : &hits.front()->Host();
}

template <class I>
void Tell(const Ref<SceneObject>& object, void (I::*event)(Pointer&), Pointer& pointer) {
  if (object) PointerSystem::Send(*object, event, pointer);
}

void TellInside(Hand& hand, SceneObject* touched) {
  Objects now;
  for (SceneObject* at = touched; at != nullptr; at = at->Parent()) now.emplace_back(at);
  const Objects before = std::exchange(hand.Inside, now);
  for (const auto& object : before) {
    if (std::ranges::count(now, object) == 0) Tell(object, &IPointerExitHandler::OnPointerExit, hand.Seen);
  }
  for (auto object = now.rbegin(); object != now.rend(); ++object) {
    if (std::ranges::count(before, *object) == 0) Tell(*object, &IPointerEnterHandler::OnPointerEnter, hand.Seen);
  }
}

void Look(Hand& hand) {
  SceneObject* touched = TouchedAt(hand.Seen.Position);
  hand.Seen.Touched = touched;
  if (hand.Seen.Button == 0) TellInside(hand, touched);
}

void BeginDrag(Hand& hand) {
  Pointer& pointer = hand.Seen;
  pointer.IsDragging = true;
  pointer.MayClick = false;
  if (pointer.Pressed != pointer.Dragged) {
    Tell(pointer.Pressed, &IPointerUpHandler::OnPointerUp, pointer);
    pointer.Pressed = nullptr;
  }
  pointer.Delta = pointer.Position - pointer.PressPosition;
  Tell(pointer.Dragged, &IBeginDragHandler::OnBeginDrag, pointer);
  pointer.Delta = pointer.Position - pointer.DragStart;
}

void Move(Hand& hand, Vector2 position) {
  Pointer& pointer = hand.Seen;
  pointer.Delta = position - pointer.Position;
  pointer.Position = position;
  pointer.IsUsed = false;
  Look(hand);
  if (!pointer.IsHeld || !pointer.Dragged || pointer.Delta == Vector2{}) return;
  if (!pointer.IsDragging) {
    const Vector2 way = position - pointer.PressPosition;
    const float threshold = pointer.HasDragThreshold ? ThresholdInPixels() : 0;
    if (way.Length() < threshold) return;
    pointer.DragStart = pointer.PressPosition + way.Normalized() * threshold;
    BeginDrag(hand);
  }
  Tell(pointer.Dragged, &IDragHandler::OnDrag, pointer);
}

void Press(Hand& hand) {
  Pointer& pointer = hand.Seen;
  pointer.PressPosition = pointer.Position;
  pointer.PressTime = Time::UnscaledNow();
  pointer.IsHeld = pointer.MayClick = pointer.HasDragThreshold = true;
  pointer.IsDragging = pointer.IsUsed = false;

  SceneObject* touched = pointer.Touched.Get();
  const SceneObject* selected = PointerSystem::Selected();
  if (selected != nullptr && (touched == nullptr || !touched->IsBelow(*selected))) PointerSystem::Select(nullptr);

  pointer.Dragged = PointerSystem::FindTaker<IDragHandler>(touched);
  hand.Clickable = PointerSystem::FindTaker<IPointerClickHandler>(touched);
  pointer.Pressed = PointerSystem::FindTaker<IPointerDownHandler>(touched);
  if (!pointer.Pressed) pointer.Pressed = hand.Clickable;
  Tell(pointer.Dragged, &IInitializePotentialDragHandler::OnInitializePotentialDrag, pointer);
  Tell(pointer.Pressed, &IPointerDownHandler::OnPointerDown, pointer);
}

void Release(Hand& hand) {
  Pointer& pointer = hand.Seen;
  if (!pointer.IsHeld) return;
  pointer.IsHeld = pointer.IsUsed = false;
  Tell(pointer.Pressed, &IPointerUpHandler::OnPointerUp, pointer);
  const bool isStillThere = PointerSystem::FindTaker<IPointerClickHandler>(pointer.Touched.Get()) == hand.Clickable;
  if (pointer.MayClick && isStillThere) Tell(hand.Clickable, &IPointerClickHandler::OnPointerClick, pointer);
  if (pointer.IsDragging) Tell(pointer.Dragged, &IEndDragHandler::OnEndDrag, pointer);
  pointer.IsDragging = pointer.MayClick = false;
  pointer.Pressed = pointer.Dragged = hand.Clickable = nullptr;
}

void Take(const PointerEvent& event) {
  Hand& own = Get().Hands[{event.Pointer, event.Button}];
  own.Seen.Id = event.Pointer;
  own.Seen.Button = event.Button;
  const bool isDown = event.What == PointerEvent::Kind::Down;
  for (auto& [id, hand] : Get().Hands) {
    if (id.first == event.Pointer && (isDown || hand.IsOnScreen())) Move(hand, event.Position);
  }
  if (event.What == PointerEvent::Kind::Move) return;
  if (isDown) return Press(own);
  Release(own);
  if (!own.IsOnScreen()) TellInside(own, nullptr);
}

void Take(const WheelEvent& event) {
  SceneObject* taker = PointerSystem::FindTaker<IScrollHandler>(TouchedAt(event.Position));
  if (taker == nullptr) return;
  Pointer pointer{.Position = event.Position, .Wheel = event.Steps};
  PointerSystem::Send(*taker, &IScrollHandler::OnScroll, pointer);
}

void Take(const KeyEvent& key) {
  if (!key.IsDown) return;
  const Ref<SceneObject> selected = PointerSystem::Selected();
  if (selected && PointerSystem::Send(*selected, &IKeyHandler::OnKey, key)) return;
  if (key.IsRepeated) return;
  if (key.Code == Key::Enter && selected) PointerSystem::Send(*selected, &ISubmitHandler::OnSubmit);
  if (key.Code == Key::Back || key.Code == Key::Escape) Application::BackPressed().Invoke();
}

void Take(const TextEvent& text) {
  SceneObject* selected = PointerSystem::Selected();
  if (selected != nullptr) PointerSystem::Send(*selected, &IKeyHandler::OnText, text);
}

void Take(WindowEvent) {}  // the screen's

// A finger does not tell its end to a window that lies in the background.
void WatchPlayer() {
  State& state = Get();
  const bool hasPlayer = Application::IsFocused() && !Application::IsPaused();
  if (state.HadPlayer && !hasPlayer) PointerSystem::CancelAll();
  state.HadPlayer = hasPlayer;
}

// What lies below a resting pointer may have moved.
void LookAgain() {
  State& state = Get();
  if (std::exchange(state.SceneVersion, SceneTree::Version()) == SceneTree::Version()) return;
  for (auto& [id, hand] : state.Hands) {
    if (hand.IsOnScreen()) Look(hand);
  }
}

const FrameHook inputHook(FramePhase::Input, [] {
  WatchPlayer();
  Input::BeginFrame();
  LookAgain();
  for (const InputEvent& event : Screen::TakeInput()) {
    Input::Take(event);
    std::visit([](const auto& taken) { Take(taken); }, event);
  }
});

}  // namespace

SceneObject* PointerSystem::Selected() {
  return Get().Selected.Get();
}

void PointerSystem::Select(SceneObject* object) {
  State& state = Get();
  if (state.IsSelecting || state.Selected == object) return;
  state.IsSelecting = true;
  const Ref<SceneObject> next = object;
  if (state.Selected) Send(*state.Selected, &IDeselectHandler::OnDeselect);
  state.Selected = next;
  if (next) Send(*next, &ISelectHandler::OnSelect);
  state.IsSelecting = false;
}

bool PointerSystem::IsSelecting() {
  return Get().IsSelecting;
}

void PointerSystem::CancelAll() {
  for (auto& [id, hand] : Get().Hands) {
    hand.Seen.MayClick = false;
    Release(hand);
    TellInside(hand, nullptr);
  }
  Input::Forget();
}

bool PointerSystem::ForEachRunning(SceneObject& object, FunctionRef<bool(Component&)> call) {
  std::vector<Ref<Component>> components;
  for (const auto& component : object.Components()) components.emplace_back(component.get());
  bool isTaken = false;
  for (const auto& component : components) {
    if (!component || !component->IsRunning()) continue;
    try {
      isTaken |= call(*component);
    } catch (...) {
      isTaken = true;
      Console::WriteException(object.ScenePath());
    }
  }
  return isTaken;
}

SceneObject* PointerSystem::FindUpwards(SceneObject* object, FunctionRef<bool(Component&)> takes) {
  for (; object != nullptr; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      if (component->IsRunning() && takes(*component)) return object;
    }
  }
  return nullptr;
}

}  // namespace Engine
