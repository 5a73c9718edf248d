/*
 * Sends taps, swipes, pinches and wheel steps to a camera over a full-screen scene and checks its
 * field of view and position. Gestures are followed by a wait, because the camera needs time to
 * settle before its values are compared.
 */
#include "engine/controls/TouchArea.h"
#include "framework/ui/camera/SceneCamera.h"
#include "parts/view/camera/CameraInputHandler.h"
#include "parts/view/camera/CameraTouchController.h"
#include "tests/engine/controls/ControlTest.h"

namespace Parts {
namespace {

// A camera over a scene, with a full-screen touch area.
class CameraTest : public ControlTest {
 protected:
  CameraTest() {
    for (SceneObject* object : {&View, &Scene}) {
      object->Rect().SetAnchors({0, 0}, {1, 1});
      object->Rect().SetSizeDelta({0, 0});
    }
    Refer(Camera, "_scene", Scene);
    View.AddComponent<CameraTouchController>();
    View.AddComponent<TouchArea>();
    View.AddComponent<CameraInputHandler>();
  }
  void DoubleTap(Vector2 first, Vector2 second, double pause = 0.1) {
    Tap(first);
    Wait(pause);
    Tap(second);
    Wait(2);
  }

  // The order of these members matters: Scene needs View as its parent, and Camera is added to
  // View.
  SceneObject& View = SceneObject::Create("view", Root);
  SceneObject& Scene = SceneObject::Create("scene", &View);
  SceneCamera& Camera = View.AddComponent<SceneCamera>();
};

TEST_F(CameraTest, DoubleTapTogglesZoom) {
  const float far = Scene.Rect().Scale().X;
  DoubleTap({200, 400}, {200, 400}, 0.4);
  EXPECT_NEAR(Camera.FieldOfView(), 60, 0.1f) << "too slow";
  // 51 pixels apart is too far, while 20 pixels below still counts as a double tap.
  DoubleTap({200, 400}, {251, 400});
  EXPECT_NEAR(Camera.FieldOfView(), 60, 0.1f) << "too far apart";
  DoubleTap({200, 400}, {220, 400});
  EXPECT_NEAR(Camera.FieldOfView(), 30, 0.1f);
  EXPECT_GT(Scene.Rect().Scale().X, far * 2);
  DoubleTap({200, 400}, {220, 400});
  EXPECT_NEAR(Camera.FieldOfView(), 60, 0.1f);
}

TEST_F(CameraTest, DragPansOnlyWhenZoomedIn) {
  Swipe({100, 400}, {300, 400}, 10);
  Wait(1);
  EXPECT_EQ(Camera.Position().X, 0);

  DoubleTap({200, 400}, {200, 400});
  // Ten steps of 20 pixels, the first of which starts the drag, leave 180 pixels. At 0.005 units
  // per pixel that is 0.9, negative because the camera moves against the finger.
  Swipe({100, 400}, {300, 400}, 10);
  Wait(2);
  EXPECT_NEAR(Camera.Position().X, -0.9f, 0.01f) << "180 pixels since the drag began";
  EXPECT_GT(Scene.Rect().AnchoredPosition().X, 0);
  // Eight long swipes would carry the camera well beyond -5 without the limit.
  for (int swipe = 0; swipe < 8; ++swipe) Swipe({10, 400}, {390, 400}, 5);
  Wait(2);
  EXPECT_NEAR(Camera.Position().X, -5, 0.01f) << "clamped to the bounds";
}

TEST_F(CameraTest, PinchAndWheelZoom) {
  Down({150, 400}, 1);
  Down({250, 400}, 2);
  // The gap goes from 100 to 90 and then 120 pixels. Measured from the closest point that is 30
  // pixels, which takes 15 off the field of view of 60.
  Move({240, 400}, 2);
  Move({270, 400}, 2);
  Wait(2);
  EXPECT_NEAR(Camera.FieldOfView(), 45, 0.1f) << "30 pixels further apart than at their closest";
  Up({270, 400}, 2);
  Up({150, 400}, 1);

  Window().Post(WheelEvent{.Position = {200, 400}, .Steps = {0, 1}});
  Wait(2);
  EXPECT_NEAR(Camera.FieldOfView(), 40, 0.1f);
}

}  // namespace
}  // namespace Parts
