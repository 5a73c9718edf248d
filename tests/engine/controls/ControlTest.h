/*
 * Gives control tests a small hidden window and sends input through it as a player would. Touches,
 * keys and text are posted to the window and handled by stepping the frame loop, so their effects
 * can be checked as soon as a helper returns. Time passes in the same way, by counting frames. Two
 * more helpers fill a component's fields by name through reflection and then notify it.
 */
#pragma once

#include "engine/base/Type.h"
#include "engine/controls/PointerSystem.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {

// A hidden 400 x 800 window with a 1:1 canvas and simulated input.
class ControlTest : public UiTest {
 protected:
  ControlTest() {
    Screen::Show(Window::OpenHidden({.Width = 400, .Height = 800}));
    Root->GetComponent<Canvas>()->SetReferenceSize({400, 800});
  }
  ~ControlTest() override {
    // Fingers that a test left down are released first, while the objects they press still exist.
    PointerSystem::CancelAll();
    SceneTree::DestroyAll();  // while the listeners still exist
    Screen::Show(nullptr);
    Screen::SetSize({1080, 1920});
  }

  // The return type is qualified because this method hides the class name inside the fixture.
  static Engine::Window& Window() { return *Screen::CurrentWindow(); }

  // Set fields through reflection, as a template does.
  template <class T>
  static void Refer(T& component, const char* field, Object& object) {
    const MemberInfo* member = Type::Of<T>().FindField(field);
    // A failed ASSERT leaves just this helper; the test that called it goes on.
    ASSERT_NE(member, nullptr) << field;
    ASSERT_TRUE(member->Value->Refer(member->In(static_cast<void*>(&component)), &object)) << field;
    component.NotifyFieldsChanged();
  }

  template <class T>
  static void Set(T& component, const char* field, const char* value) {
    const MemberInfo* member = Type::Of<T>().FindField(field);
    ASSERT_NE(member, nullptr) << field;
    ASSERT_TRUE(member->Value->Parse(value, member->In(static_cast<void*>(&component)))) << field;
    component.NotifyFieldsChanged();
  }

  // Each input helper runs one frame per event.
  static void Touch(PointerEvent::Kind what, Vector2 at, int finger = 1) {
    Window().Post(PointerEvent{.What = what, .Pointer = finger, .Position = at});
    FrameLoop::Step();
  }
  static void Down(Vector2 at, int finger = 1) { Touch(PointerEvent::Kind::Down, at, finger); }
  static void Move(Vector2 at, int finger = 1) { Touch(PointerEvent::Kind::Move, at, finger); }
  static void Up(Vector2 at, int finger = 1) { Touch(PointerEvent::Kind::Up, at, finger); }
  static void Tap(Vector2 at) {
    Down(at);
    Up(at);
  }
  static void Swipe(Vector2 from, Vector2 to, int frames) {
    Down(from);
    // The last step has i equal to frames, so the pointer reaches the end point before the
    // release.
    for (int i = 1; i <= frames; ++i) Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    Up(to);
  }
  static void Press(Key key, bool hasShift = false, bool hasControl = false) {
    Window().Post(KeyEvent{.Code = key, .HasShift = hasShift, .HasControl = hasControl});
    FrameLoop::Step();
  }
  static void Write(const std::string& text) {
    Window().Post(TextEvent{.Text = text});
    FrameLoop::Step();
  }
  static void Wait(double seconds) {
    // Rounding turns 0.2 seconds into 12 frames, even if the product falls just short of a whole
    // number.
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) FrameLoop::Step();
  }

  std::string Trace;
};

}  // namespace Engine
