/*
 * Plays the small games of a critical hit, a pass along a drawn line and a runner steered by a
 * stick, with simulated touches. The same gestures are repeated at several frame rates, because a
 * result must depend on the time that has passed and not on the number of frames. Each repetition
 * starts on a fresh panel.
 */
#include "tests/game/battle/crit/CritTestBase.h"

namespace Zemlo {
namespace {

class CritMiniGamesTest : public CritTestBase {
 protected:
  static Vector2 Place(std::string_view path) { return OnScreen::Get(path).Rect().AnchoredPosition(); }
  void Restart(std::string_view panel) {
    Canvas->DestroyChildren();
    // Gives the old panel time to go before objects are looked up by the same names in the new
    // one.
    Frames(0.1);
    Open(panel);
  }
};

TEST_F(CritMiniGamesTest, ThePassFollowsTheLineAtAnyFrameRate) {
  const std::vector<Vector2> aroundThem{{0, -520}, {190, -300}, {290, -60}, {300, 200}, {290, 420}};
  for (const double rate : {60., 20.}) {
    Restart("LongPassCrit");
    Drag(aroundThem, rate);
    EXPECT_FALSE(IsShown("advice"));
    Frames(3.5, rate);
    EXPECT_TRUE(IsShown("won")) << rate;
  }
  Restart("LongPassCrit");
  Drag({{0, -520}});  // a tap: straight on, past the first opponent and into the next one
  Frames(4);
  EXPECT_TRUE(IsShown("lost"));
}

TEST_F(CritMiniGamesTest, TheStickSteersTheRunnerAtAnyFrameRate) {
  std::vector<Vector2> ends;
  for (const double rate : {60., 30., 15.}) {
    Restart("DribbleCritAttack");
    const Vector2 start = Place("me");
    Touch(PointerEvent::Kind::Down, {0, -640}, rate);
    // 200 units to the left of where the finger went down, so the stick points purely sideways and
    // the height must not change.
    Touch(PointerEvent::Kind::Move, {-200, -640}, rate);
    Frames(0.6, rate);
    Touch(PointerEvent::Kind::Up, {-200, -640}, rate);
    Frames(0.6, rate);
    EXPECT_FLOAT_EQ(Place("me").Y, start.Y);
    ends.push_back(Place("me"));
    Frames(1, rate);
    EXPECT_EQ(Place("me"), ends.back()) << "it stops soon after the finger has gone up";
  }
  EXPECT_LT(ends.front().X, -250);
  for (const Vector2 end : ends) EXPECT_NEAR(end.X, ends.front().X, 45);  // the finger is read once a frame
}

TEST_F(CritMiniGamesTest, TheRunnerStaysOnThePitch) {
  Open("TakeOverCrit");
  for (const float side : {-1.f, 1.f}) {
    Touch(PointerEvent::Kind::Down, {0, -640});
    Touch(PointerEvent::Kind::Move, {side * 200, -640});
    Frames(4);
    // The pitch is 980 wide and the runner 130, so its middle can go 425 to either side. Four
    // seconds are enough to get there and push against the edge.
    EXPECT_NEAR(Place("me").X, side * (980 - 130) / 2, 10);
    Touch(PointerEvent::Kind::Up, {side * 200, -640});
  }
}

}  // namespace
}  // namespace Zemlo
