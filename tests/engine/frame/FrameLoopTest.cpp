#include "engine/frame/FrameLoop.h"
#include "tests/engine/scene/SceneTest.h"

namespace Engine {
namespace {

std::string heard;

class Marker : public Component {
 public:
  Sequence Wait() {
    co_await NextFrame();
    heard += "sequence ";
  }

 protected:
  void Update() override { heard += "update "; }
  void LateUpdate() override { heard += "late "; }
  void OnRectChanged() override { heard += "resized "; }
  void OnDestroy() override { heard += "destroyed "; }
};

}  // namespace

class FrameLoopTest : public SceneTest {};

TEST_F(FrameLoopTest, AFrameHasItsPhasesInOrder) {
  SceneObject& object = SceneObject::Create("object");
  Marker& marker = object.AddComponent<Marker>();
  marker.StartSequence(marker.Wait());
  object.Destroy();
  heard.clear();
  const FrameHook hooks[] = {
      {FramePhase::Destruction, [] { heard += "[destruction] "; }},
      {FramePhase::Draw, [] { heard += "[draw] "; }},
      {FramePhase::Layout, [] { heard += "[layout] "; }},
      {FramePhase::Animation, [] { heard += "[tweens] "; }},
      {FramePhase::Input, [] { heard += "[input] "; }},
  };
  FrameLoop::Step();
  EXPECT_EQ(heard, "[input] update sequence [tweens] late resized [layout] [draw] [destruction] destroyed ");
}

TEST_F(FrameLoopTest, HooksRunByOrderAndMayGoOrFailAlone) {
  heard.clear();
  std::unique_ptr<FrameHook> removed;
  FrameHook last(
      FramePhase::Update, [] { heard += "last "; }, 1);
  FrameHook first(FramePhase::Update, [&] {
    heard += "first ";
    removed.reset();
    throw std::runtime_error("broke");
  });
  removed = std::make_unique<FrameHook>(FramePhase::Update, [] { heard += "removed "; });
  FrameLoop::Step();
  EXPECT_EQ(heard, "first last ");
  EXPECT_EQ(Written, "frame: std.runtime_error: broke []\n");
}

TEST_F(FrameLoopTest, GameTimeFollowsItsScaleAndRealTimeDoesNot) {
  const double game = Time::Now();
  const double real = Time::RealtimeSinceStartup();
  const int frame = Time::FrameCount();
  FrameLoop::Step(0.25);
  Time::SetTimeScale(0);
  FrameLoop::Step(0.25);
  EXPECT_NEAR(Time::Now() - game, 0.25, 1e-9);
  EXPECT_NEAR(Time::RealtimeSinceStartup() - real, 0.5, 1e-9);
  EXPECT_EQ(Time::DeltaTime(), 0);
  EXPECT_EQ(Time::FrameCount(), frame + 2);
}

}  // namespace Engine
