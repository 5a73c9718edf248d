/*
 * Plays the bundled popup animation on a rendered screen and judges it by the colour of one pixel
 * inside the box. The box is white at first, so its green channel shows how far the popup has
 * faded in.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/base/File.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {

class AnimatedScreenTest : public UiTest {};

TEST_F(AnimatedScreenTest, PopupFadesInAndOut) {
  Image& popup = AddBox("popup", *Root, Rect::FromCorners({0, 0}, {100, 200}), Colors::White);
  popup.Host().AddComponent<CanvasGroup>();
  Animator& animator = popup.Host().AddComponent<Animator>();
  std::vector<std::string> errors;
  animator.SetController(AnimationController::Read(*ReadFile("content/animations/popup.json"), errors));
  const auto seen = [] { return PixelAt(Screen::TakePicture(), 20, 20).G; };
  FrameLoop::Step(0);
  EXPECT_EQ(seen(), 0);
  FrameLoop::Step(0.08);
  EXPECT_NEAR(seen(), 0.75f, 0.02f);
  FrameLoop::Step(0.3);
  EXPECT_EQ(seen(), 1);
  // Red has no green, so from here on the green channel no longer tells whether the popup is
  // visible, and the red one is read instead.
  Tween::Field(popup.Host(), "Image.color", "#ff0000", 0.2f);
  FrameLoop::Step(0.2);
  EXPECT_EQ(seen(), 0);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 20, 20).R, 1);
  animator.SetBool("open", false);
  FrameLoop::Step(0.1);
  FrameLoop::Step(0.2);
  EXPECT_EQ(PixelAt(Screen::TakePicture(), 20, 20).R, 0);
}

}  // namespace Engine
