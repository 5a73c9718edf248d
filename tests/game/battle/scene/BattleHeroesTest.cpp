/*
 * Checks how heroes run to an attack and back, which places they get in a team, and how the ball
 * follows the leading side. Scene tests show fighters and step frames, while the move test builds
 * a hero by hand and hands it attacks through a property. The Attack helper makes the config for
 * both: its callback reports the end, and its optional data says where to run.
 */
#include "engine/ui/Screen.h"
#include "framework/ui/layout/CanvasSpace.h"
#include "game/battle/scene/heroes/BattleHeroAttackMove.h"
#include "game/battle/scene/location/BattleHeroesIndexProvider.h"
#include "game/battle/scene/match/BattleHeroBall.h"
#include "tests/game/battle/scene/BattleSceneFixture.h"

namespace Zemlo {
namespace {

// Data stays empty when no target is given. An empty onFinish is stored as it is, which the move
// test uses to follow only the hit and the way back.
std::shared_ptr<PerformAttackConfig> Attack(std::function<void()> onFinish,
                                            std::shared_ptr<const PerformAttackData> data = nullptr) {
  auto config = std::make_shared<PerformAttackConfig>();
  if (data) config->Data.push_back(std::move(data));
  config->OnFinish = std::move(onFinish);
  return config;
}

// The second attack begins 0.1 s into the first. Neither has finished at 0.2 s; by 0.4 s both
// callbacks have run, in the order of the calls, and they do not run again. The log names the hero
// once, so the two attacks made one run.
TEST_F(BattleSceneTest, AnAttackDuringAnotherIsFinishedWithIt) {
  Show({Fighter(101, 300, 0, true)}, {}, true);
  std::string finished;
  Hero(101)->PerformAttack(Attack([&] { finished += "a"; }));
  Frames(0.1);
  Hero(101)->PerformAttack(Attack([&] { finished += "b"; }));
  Frames(0.1);
  EXPECT_EQ(finished, "");
  // An update in between must not lose them.
  Show({Fighter(101, 300, 0, true)}, {});
  Frames(0.2);
  EXPECT_EQ(finished, "ab");
  Frames(2);
  EXPECT_EQ(finished, "ab");
  EXPECT_EQ(Attackers(), Ids{101});
}

TEST_F(BattleSceneTest, AHeroWithoutAFighterIgnoresAttacks) {
  Show({Fighter(101, 300, 0, true)}, {}, true);
  BattleHero* hero = Hero(101);
  // An empty fighter leaves the hero with id 0. The attack is dropped whole, so even its finish
  // callback must not run.
  hero->Setup({}, 0, true);
  hero->PerformAttack(Attack([] { ADD_FAILURE(); }));
  Frames(1);
  EXPECT_EQ(hero->FighterId(), 0);
}

// Runs to the target in 0.5 s, stays for 0.26 s and is back 0.3 s later.
class AttackMoveTest : public BattleSceneTest, public testing::WithParamInterface<const char*> {};

TEST_P(AttackMoveTest, GoesToTheTargetAndBack) {
  // Created inactive, so that the references below are set and the property is wired before the
  // move becomes active.
  SceneObject& hero = SceneObject::Create("hero", Canvas, false);
  SceneObject& mover = SceneObject::Create("mover", &hero);
  SceneObject& home = SceneObject::Create("home", &hero);
  hero.Rect().SetAnchoredPosition({-200, 0});
  Component& move = hero.AddComponent(*Type::Find(GetParam(), Type::Of<Component>()));
  auto& property = hero.AddComponent<PerformAttackProperty>();
  for (const auto& [name, object] : {std::pair("_moveTarget", &mover), {"_initialPositionTransform", &home}}) {
    const FieldInfo* field = Type::Of<BattleHeroAttackMove>().FindField(name);
    // The field is looked up on the shared base, as the class under test is known only by name.
    // dynamic_cast to void* gives the address of the whole object, not that of its Component part.
    field->Value->Refer(field->In(dynamic_cast<void*>(&move)), object);
  }
  property.Changed().Wire(move, "OnPropertyChanged");
  hero.SetActive(true);

  std::string events;
  property.AttackPerformed().Add(&hero, [&] { events += "hit "; });
  const auto attack = [&](float x) {
    SceneObject& target = SceneObject::Create("target", Canvas);
    target.Rect().SetAnchoredPosition({x, 100});
    auto data = std::make_shared<MoveData>(target.Rect().WorldPosition());
    data->OnMovingBackCallback = [&] { events += "back "; };
    property.SetValue(Attack({}, data));
  };
  const auto place = [&] { return CanvasSpace::PositionOf(mover); };
  // Nothing has happened at 0.4 s, and at 0.6 s the hero has hit and is still at the target, which
  // it leaves at 0.76 s.
  attack(300);
  Frames(0.4);
  EXPECT_EQ(events, "");
  Frames(0.2);
  EXPECT_EQ(events, "hit ");
  EXPECT_EQ(place(), Vector2(300, 100));

  // Starts before the first way back, so that "back" never comes. Measured from here, 0.7 s falls
  // into the stay, 0.9 s after its end at 0.76 s, and 1.3 s after the return at 1.06 s.
  attack(100);  // cancels the way back
  Frames(0.4);
  EXPECT_EQ(events, "hit ");
  Frames(0.3);
  EXPECT_EQ(events, "hit hit ");
  EXPECT_EQ(place(), Vector2(100, 100));
  Frames(0.2);
  EXPECT_EQ(events, "hit hit back ");
  Frames(0.4);
  EXPECT_EQ(place(), Vector2(-200, 0));
}

INSTANTIATE_TEST_SUITE_P(Spaces, AttackMoveTest,
                         testing::Values("BattleHeroAttackLocalMove", "BattleHeroAttackWorldMove"));

// Owners get 0 and 1 and the others start at 2, so owner, other, other, owner gives 0, 2, 3, 1.
// The packed provider simply counts 0, 1, 2, 3. Each pair of digits joins the two answers, and the
// second round shows that ResetData starts both anew.
TEST(BattleHeroesIndexProvider, KeepsTheFirstPlacesForOwners) {
  BattleHeroesIndexProvider provider;
  NoOwnersBattleHeroesIndexProvider packed;
  for (int team = 0; team < 2; ++team) {
    provider.ResetData();
    packed.ResetData();
    std::string places;
    for (const bool isOwner : {true, false, false, true}) {
      places += std::to_string(provider.GetNextPositionIndex(isOwner)) +
                std::to_string(packed.GetNextPositionIndex(isOwner)) + " ";
    }
    EXPECT_EQ(places, "00 21 32 13 ");
  }
}

// --- The ball

TEST_F(BattleSceneTest, TheBallLiesAtTheGoalScorersFeet) {
  SceneObject& ball = *Scene->Host().Find("match/heroes/ball");
  Show({Fighter(101, 300, 0, true), Fighter(102, 0)}, {Fighter(201, 100, 0, true)}, true);
  Frames(0.1);
  EXPECT_LT(Distance(CanvasSpace::PositionOf(ball), CanvasSpace::PositionOf(Hero(101)->Host())), 90);

  // The other team takes the lead: the ball flies over, and does not jump.
  Receive(R"({"battle_log":{"11":{"fighters":{"1":[{"id":201,"tm":2,"sc":900,"ow":1}]}}}})");
  Show({Fighter(101, 300, 0, true)}, {Fighter(201, 900, 0, true)});
  Frames(0.2);
  const float left = Distance(CanvasSpace::PositionOf(ball), CanvasSpace::PositionOf(Hero(201)->Host()));
  EXPECT_GT(left, 100);
  // The outer object travels along the ground and the inner one carries the height, so it is above
  // 10 in flight and back at 0 on arrival.
  EXPECT_GT(ball.Find("ball")->Rect().AnchoredPosition().Y, 10);
  Frames(1.5);
  EXPECT_LT(Distance(CanvasSpace::PositionOf(ball), CanvasSpace::PositionOf(Hero(201)->Host())), 90);
  EXPECT_EQ(ball.Find("ball")->Rect().AnchoredPosition().Y, 0);
}

// Speeds are in canvas units, so the ball needs the same time on every screen.
TEST_F(BattleSceneTest, TheBallIsAsFastOnASmallScreen) {
  SceneObject& ball = *Scene->Host().Find("match/heroes/ball");
  SceneObject& target = SceneObject::Create("target", Canvas);
  float reached[2] = {};
  for (const int screen : {0, 1}) {
    Screen::SetSize(screen == 0 ? Vector2{1080, 1920} : Vector2{360, 640});
    target.Rect().SetAnchoredPosition({-500, 0});
    // The first event puts the ball at the target, the second makes it fly. The target is then
    // 1000 units away, too far to reach in 0.5 s, so the position measures the speed.
    Raise(BattleHeroBall::SetBattleLocationBallMoveTarget(&target, true));
    Frames(0.1);
    target.Rect().SetAnchoredPosition({500, 0});
    Raise(BattleHeroBall::SetBattleLocationBallMoveTarget(&target, false));
    Frames(0.5);
    reached[screen] = CanvasSpace::PositionOf(ball).X;
  }
  EXPECT_NEAR(reached[0], reached[1], 1);
  // At 620 units a second the ball covers 310 in half a second and should be near -190 on both
  // screens.
  EXPECT_NEAR(reached[0], -500 + 620 * 0.5f, 25);
}

}  // namespace
}  // namespace Zemlo
