/*
 * Checks two score displays: a counter that runs from the number it shows to a new one, and an
 * animator that must report its end even when it has no destination. Frames are stepped by hand,
 * so each check falls at a chosen point of the count.
 */
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneTree.h"
#include "framework/core/ServiceLocator.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "game/battle/panels/scores/StatsAnimator.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

using ScoreViewsTest = BattleLogicTest;

struct FinishCount : Tracked {
  int Count = 0;
  void Add() { ++Count; }
};

TEST_F(ScoreViewsTest, ACounterCountsFromTheShownNumber) {
  auto& counter = SceneObject::Create("counter").AddComponent<AnimatedCounter>();
  FinishCount finished;
  counter.AnimationFinishedEvent.Subscribe(&finished, &FinishCount::Add);
  counter.SetScore(100);
  EXPECT_EQ(counter.DisplayedScore(), 100);
  EXPECT_EQ(finished.Count, 1);

  // Setting the same target twice must not finish twice. At 0.25 s the number lies between 100 and
  // 200, and at 0.55 s it has arrived.
  counter.SetScore(200);
  counter.SetScore(200);
  FrameLoop::Step(0.25);
  EXPECT_GT(counter.DisplayedScore(), 100);
  EXPECT_LT(counter.DisplayedScore(), 200);
  FrameLoop::Step(0.3);
  EXPECT_EQ(counter.DisplayedScore(), 200);
  EXPECT_EQ(finished.Count, 2);

  // Forcing a number drops the running count together with its finish event, so the total stays at
  // 2.
  counter.SetScore(300);
  counter.ForceSetScore(5);
  FrameLoop::Step(1);
  EXPECT_EQ(counter.DisplayedScore(), 5);
  EXPECT_EQ(finished.Count, 2);
}

TEST_F(ScoreViewsTest, PointsWithoutADestinationCountAtOnce) {
  SceneObject& object = SceneObject::Create("animator");
  auto& animator =
      dynamic_cast<StatsAnimatorBase&>(object.AddComponent(*Type::Find("StatsAnimator", Type::Of<Component>())));
  int finished = 0;
  animator.Animate({}, [&] { ++finished; }, 10);
  EXPECT_EQ(finished, 1);
  EXPECT_NE(Logged().find("cannot get rect transforms data"), std::string::npos);
}

}  // namespace
}  // namespace Zemlo
