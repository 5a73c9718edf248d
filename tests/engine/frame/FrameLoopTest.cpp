/*
 * Steps the frame loop by hand and checks the order of its phases, the order of hooks within a
 * phase, and how game time differs from real time. Components and hooks append words to the shared
 * frameTrace, so a single string shows the order of everything that ran in a frame.
 */
#include "engine/frame/FrameLoop.h"
#include "tests/engine/scene/SceneTest.h"

namespace Engine {
namespace {

std::string frameTrace;

class Marker : public Component {
 public:
  // The word after the wait shows where in the frame sequences resume: after Update and before the
  // animation phase.
  Sequence Wait() {
    co_await NextFrame();
    frameTrace += "sequence ";
  }

 protected:
  void Update() override { frameTrace += "update "; }
  void LateUpdate() override { frameTrace += "late "; }
  void OnRectChanged() override { frameTrace += "resized "; }
  void OnDestroy() override { frameTrace += "destroyed "; }
};

}  // namespace

class FrameLoopTest : public SceneTest {};

TEST_F(FrameLoopTest, RunsPhasesInOrder) {
  SceneObject& object = SceneObject::Create("object");
  Marker& marker = object.AddComponent<Marker>();
  marker.StartSequence(marker.Wait());
  // Only marks the object. It still takes part in the whole next frame, and "destroyed" comes
  // last.
  object.Destroy();
  frameTrace.clear();
  // Registered in the reverse of the expected order, so only the phase can put them right.
  const FrameHook hooks[] = {
      {FramePhase::Destruction, [] { frameTrace += "[destruction] "; }},
      {FramePhase::Draw, [] { frameTrace += "[draw] "; }},
      {FramePhase::Layout, [] { frameTrace += "[layout] "; }},
      {FramePhase::Animation, [] { frameTrace += "[tweens] "; }},
      {FramePhase::Input, [] { frameTrace += "[input] "; }},
  };
  FrameLoop::Step();
  EXPECT_EQ(frameTrace, "[input] update sequence [tweens] late resized [layout] [draw] [destruction] destroyed ");
}

TEST_F(FrameLoopTest, HooksRunInOrderAndTolerateRemovalAndExceptions) {
  frameTrace.clear();
  std::unique_ptr<FrameHook> removed;
  // Registered before the others, but its order of 1 places it after those with the default order.
  FrameHook last(FramePhase::Update, [] { frameTrace += "last "; }, 1);
  FrameHook first(FramePhase::Update, [&] {
    frameTrace += "first ";
    // Destroys a hook of the same phase that is still waiting for its turn, so "removed" must not
    // appear. The exception that follows ends this hook alone and is logged.
    removed.reset();
    throw std::runtime_error("broke");
  });
  removed = std::make_unique<FrameHook>(FramePhase::Update, [] { frameTrace += "removed "; });
  FrameLoop::Step();
  EXPECT_EQ(frameTrace, "first last ");
  EXPECT_EQ(Written, "frame: std.runtime_error: broke []\n");
}

TEST_F(FrameLoopTest, TimeScaleAffectsOnlyGameTime) {
  const double game = Time::Now();
  const double real = Time::RealtimeSinceStartup();
  const int frame = Time::FrameCount();
  // Game time advances by 0.25 here and by nothing in the second step, where the scale is 0. Real
  // time and the frame count advance in both.
  FrameLoop::Step(0.25);
  Time::SetTimeScale(0);
  FrameLoop::Step(0.25);
  EXPECT_NEAR(Time::Now() - game, 0.25, 1e-9);
  EXPECT_NEAR(Time::RealtimeSinceStartup() - real, 0.5, 1e-9);
  EXPECT_EQ(Time::DeltaTime(), 0);
  EXPECT_EQ(Time::FrameCount(), frame + 2);
}

}  // namespace Engine
