/*
 * Connects the window, the input queue, the layout and the renderer once per frame. Frame hooks
 * take the window's events, rebuild marked layouts and then draw, all working on one shared
 * ScreenState. Window events are handled at once, while other input waits for TakeInput. A frame
 * reaches the renderer only if DrawOrder reports a change or IsLost says that the surface no
 * longer shows the current list.
 */
#include "engine/ui/Screen.h"

#include "engine/app/Application.h"
#include "engine/draw/OffscreenRenderer.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {
namespace {

struct ScreenState {
  std::unique_ptr<Window> Shown;
  OffscreenRenderer Hidden{1080, 1920};  // used when there is no window
  // Must be declared after Hidden, because members are initialised in order.
  Vector2 Size = Hidden.Size();
  std::optional<Rect> Safe;  // nullopt means the whole screen
  Color Background = Colors::Black;
  bool IsKeptAwake = false;
  bool DrawsEveryFrame = true;
  bool IsLost = true;  // the surface must be redrawn
  std::vector<InputEvent> Input;
  Event<> Resized;

  Renderer& Target() { return Shown == nullptr ? Hidden : Shown->Renderer(); }
};

// Created on first use and never destroyed, so it can be used during static initialisation and
// shutdown.
ScreenState& TheScreen() {
  static ScreenState& state = *new ScreenState;
  return state;
}

template <class T, class F>
void ForEach(const F& action) {
  for (const auto& root : SceneTree::Roots()) {
    for (T* component : root->GetComponentsInChildren<T>()) action(*component);
  }
}

void ApplyWindowSize(Window& window) {
  // The size comes first, because SetSize discards the safe area when the size changes.
  Screen::SetSize(window.Size());
  Screen::SetSafeArea(window.SafeArea());
}

void Handle(WindowEvent event) {
  ScreenState& state = TheScreen();
  switch (event) {
    case WindowEvent::Resized:
      // Needs a window, which TakeEvents has checked before calling.
      ApplyWindowSize(*state.Shown);
      break;
    case WindowEvent::Uncovered:
      state.IsLost = true;
      break;
    case WindowEvent::Paused:
      Application::SetPaused(true);
      if (state.Shown != nullptr) state.Shown->SetKeptAwake(false);  // it would keep the whole computer awake
      break;
    case WindowEvent::Resumed:
      Application::SetPaused(false);
      // Restores the requested state, which pausing left untouched in IsKeptAwake.
      if (state.Shown != nullptr) state.Shown->SetKeptAwake(state.IsKeptAwake);
      break;
    case WindowEvent::FocusGained:
      Application::SetFocused(true);
      break;
    case WindowEvent::FocusLost:
      Application::SetFocused(false);
      break;
    case WindowEvent::CloseRequested:
      Application::Quit();
      break;
  }
}

void TakeEvents() {
  ScreenState& state = TheScreen();
  if (state.Shown == nullptr) return;
  for (InputEvent& event : state.Shown->TakeEvents()) {
    if (const auto* ofWindow = std::get_if<WindowEvent>(&event)) {
      Handle(*ofWindow);
    } else {
      state.Input.push_back(std::move(event));
    }
  }
}

void DrawFrame() {
  ScreenState& state = TheScreen();
  // Returns before DrawOrder is asked, so its pending changes are kept for the next frame that is
  // drawn.
  if (!state.DrawsEveryFrame || Application::IsPaused()) return;
  // Called even if the surface is lost, since the list must be current before it is shown again.
  const bool isChanged = DrawOrder::Shared().Draw(state.Size);
  if (!isChanged && !state.IsLost) return;
  state.IsLost = false;
  state.Target().Draw(DrawOrder::Shared().List(), state.Background);
}

// Runs before the other input hooks.
const FrameHook inputHook(FramePhase::Input, TakeEvents, -100);
const FrameHook layoutHook(FramePhase::Layout, Layout::RebuildMarked);
const FrameHook drawHook(FramePhase::Draw, DrawFrame);

}  // namespace

void Screen::Show(std::unique_ptr<Window> window) {
  ScreenState& state = TheScreen();
  state.Shown = std::move(window);
  // Set here because a window of the same size makes SetSize return early, yet its surface is
  // still empty.
  state.IsLost = true;
  if (state.Shown == nullptr) return;
  ApplyWindowSize(*state.Shown);
  state.Shown->SetKeptAwake(state.IsKeptAwake);
}

Window* Screen::CurrentWindow() {
  return TheScreen().Shown.get();
}

std::vector<InputEvent> Screen::TakeInput() {
  return std::exchange(TheScreen().Input, {});
}

Vector2 Screen::Size() {
  return TheScreen().Size;
}

void Screen::SetSize(Vector2 size) {
  ScreenState& state = TheScreen();
  // Written as negated comparisons so that NaN is rejected too.
  if (size == state.Size || !(size.X >= 1) || !(size.Y >= 1)) return;  // a minimised window may report zero size
  state.Size = size;
  state.Safe.reset();
  state.IsLost = true;
  // Canvases are refitted before the event, so its handlers already see their new size.
  ForEach<Canvas>([](Canvas& canvas) { canvas.FitScreen(); });
  state.Resized.Invoke();
}

Rect Screen::SafeArea() {
  const ScreenState& state = TheScreen();
  return state.Safe.value_or(Rect{0, 0, state.Size.X, state.Size.Y});
}

void Screen::SetSafeArea(const Rect& area) {
  // Compares with the effective area, so passing the full screen while none is set changes
  // nothing.
  if (area == SafeArea()) return;
  TheScreen().Safe = area;
  TheScreen().Resized.Invoke();
}

Event<>& Screen::Resized() {
  return TheScreen().Resized;
}

void Screen::SetKeptAwake(bool isKeptAwake) {
  // Remembered even without a window, and applied when one is shown.
  TheScreen().IsKeptAwake = isKeptAwake;
  if (Window* window = CurrentWindow()) window->SetKeptAwake(isKeptAwake);
}
bool Screen::IsKeptAwake() {
  return TheScreen().IsKeptAwake;
}

void Screen::SetBackground(const Color& color) {
  TheScreen().Background = color;
  TheScreen().IsLost = true;
}

void Screen::SetDrawsEveryFrame(bool drawsEveryFrame) {
  TheScreen().DrawsEveryFrame = drawsEveryFrame;
}

const Renderer::Counts& Screen::DrawCounts() {
  return TheScreen().Target().DrawCounts();
}

Picture Screen::TakePicture() {
  ScreenState& state = TheScreen();
  // Marked layouts are rebuilt first, as this can be called before the frame's layout phase.
  Layout::RebuildMarked();
  // Text is sharp only when it is drawn at the same scale twice in a row.
  if (!state.DrawsEveryFrame) DrawOrder::Shared().Draw(state.Size);
  if (DrawOrder::Shared().Draw(state.Size)) state.IsLost = true;  // the surface does not show this list yet
  return state.Target().TakePicture(DrawOrder::Shared().List(), static_cast<int>(state.Size.X),
                                    static_cast<int>(state.Size.Y), state.Background);
}

Picture Screen::TakePictureOf(const SceneObject& object, Vector2 size) {
  Layout::RebuildMarked();
  // A separate instance leaves the screen's list and entries alone. It must live until the picture
  // is taken, because DrawAlone returns a reference to its list.
  DrawOrder alone;
  return TheScreen().Target().TakePicture(alone.DrawAlone(object, size), static_cast<int>(size.X),
                                          static_cast<int>(size.Y));
}

void Screen::TakePicture(const std::string& path) {
  TakePicture().Save(path);
}

}  // namespace Engine
