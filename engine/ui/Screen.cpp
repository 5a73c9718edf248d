#include "engine/ui/Screen.h"

#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {
namespace {

constexpr Vector2 kDefaultSize{1080, 1920};

struct State {
  std::unique_ptr<Renderer> Target;
  Vector2 Size = kDefaultSize;
  std::optional<Rect> Safe;  // none: all of it
  Color Background = Colors::Black;
  bool IsLost = true;
  Event<> Resized;
};

State& Get() {
  static State& state = *new State;
  return state;
}

template <class T, class F>
void ForEach(const F& action) {
  for (const auto& root : SceneTree::Roots()) {
    for (T* component : root->GetComponentsInChildren<T>()) action(*component);
  }
}

void DrawFrame() {
  State& state = Get();
  const bool isChanged = DrawOrder::Shared().Draw(state.Size);
  if (!isChanged && !state.IsLost) return;
  state.IsLost = false;
  Screen::Target().Draw(DrawOrder::Shared().List(), state.Background);
}

const FrameHook layoutHook(FramePhase::Layout, Layout::RebuildMarked);
const FrameHook drawHook(FramePhase::Draw, DrawFrame);

}  // namespace

void Screen::SetRenderer(std::unique_ptr<Renderer> renderer) {
  Get().Target = std::move(renderer);
  MarkLost();
  if (Get().Target != nullptr) SetSize(Get().Target->Size());
}

Renderer& Screen::Target() {
  State& state = Get();
  if (state.Target == nullptr) {
    state.Target = Renderer::CreateOffscreen(static_cast<int>(state.Size.X), static_cast<int>(state.Size.Y));
  }
  return *state.Target;
}

Vector2 Screen::Size() {
  return Get().Size;
}

void Screen::SetSize(Vector2 size) {
  State& state = Get();
  if (size == state.Size || !(size.X >= 1) || !(size.Y >= 1)) return;  // a window that is folded away measures nothing
  state.Size = size;
  state.Safe.reset();
  state.IsLost = true;
  ForEach<Canvas>([](Canvas& canvas) { canvas.FitScreen(); });
  ForEach<Engine::SafeArea>([](Engine::SafeArea& area) { area.Apply(); });
  state.Resized.Invoke();
}

Rect Screen::SafeArea() {
  const State& state = Get();
  return state.Safe.value_or(Rect{0, 0, state.Size.X, state.Size.Y});
}

void Screen::SetSafeArea(const Rect& area) {
  Get().Safe = area;
  ForEach<Engine::SafeArea>([](Engine::SafeArea& component) { component.Apply(); });
  Get().Resized.Invoke();
}

Event<>& Screen::Resized() {
  return Get().Resized;
}

void Screen::SetBackground(const Color& color) {
  Get().Background = color;
  MarkLost();
}

void Screen::MarkLost() {
  Get().IsLost = true;
}

Picture Screen::TakePicture() {
  State& state = Get();
  Layout::RebuildMarked();
  if (DrawOrder::Shared().Draw(state.Size)) state.IsLost = true;  // the surface has not seen it yet
  return Target().TakePicture(DrawOrder::Shared().List(), static_cast<int>(state.Size.X),
                              static_cast<int>(state.Size.Y), state.Background);
}

void Screen::TakePicture(const std::string& path) {
  TakePicture().Save(path);
}

}  // namespace Engine
