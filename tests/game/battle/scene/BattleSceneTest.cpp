/*
 * Feeds fighters to the real battle scene and checks who attacks, which hero and label a fighter
 * keeps, where heroes stand and where the camera looks. A typical test calls Show with the initial
 * setup to get a starting picture, calls it again with changed fighters, and lets Frames play the
 * change. Heroes are then found by fighter id, and positions are compared in canvas space. Some
 * tests use the order of the heroes or the camera directly, without showing fighters.
 */
#include "engine/frame/FrameLoop.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/layout/CanvasSpace.h"
#include "game/battle/roll/dice/DicesPlacing.h"
#include "game/battle/scene/camera/CameraMovementSettings.h"
#include "game/battle/scene/labels/BattlePlayerVisualization.h"
#include "game/battle/scene/location/BattleHeroesOrder.h"
#include "game/battle/scene/match/BattleHeroMovement.h"
#include "tests/game/battle/scene/BattleSceneFixture.h"
#include "tests/support/CountAllocations.h"

namespace Zemlo {
namespace {

TEST_F(BattleSceneTest, OnlyFightersWhoseScoreGrewAttack) {
  Show({Fighter(101, 300, 300, true), Fighter(102, 20)}, {Fighter(201, 100, 0, true)}, true);
  Frames(1);
  EXPECT_EQ(Attackers(), Ids());  // they scored before the scene was opened

  Show({Fighter(101, 300, 0, true), Fighter(102, 30, 10)}, {Fighter(201, 150, 50, true)});
  // The update alone is not an attack yet: the heroes need some frames to reach the ball.
  EXPECT_EQ(Attackers(), Ids());
  Frames(0.4);
  EXPECT_EQ(Attackers(), (Ids{102, 201}));

  // Holds back the attacks of 102 until a roll result arrives. Two updates are shown in between,
  // because the first must not use the skip up.
  Raise(SkipHeroAttackEventData(102));
  for (const std::int64_t score : {40, 50}) {
    Show({Fighter(101, 300, 0, true), Fighter(102, score, 10)}, {Fighter(201, 150, 0, true)});
    Frames(1.5);
    EXPECT_EQ(Attackers(), Ids());
  }
  Raise(RollResultEventData());
  Show({Fighter(101, 300, 0, true), Fighter(102, 60, 10)}, {Fighter(201, 150, 0, true)});
  Frames(0.4);
  EXPECT_EQ(Attackers(), Ids{102});
}

// Updates come every 0.05 s or so for 20 rounds, faster than an attack takes. Restarting the run
// on each of them would keep the heroes from ever arriving.
TEST_F(BattleSceneTest, ABurstOfUpdatesLetsEveryAttackerFinish) {
  Show({Fighter(101, 300, 0, true), Fighter(102, 0)}, {Fighter(201, 0, 0, true), Fighter(202, 0)}, true);
  for (std::int64_t score = 1; score <= 20; ++score) {
    Show({Fighter(101, 300, 0, true), Fighter(102, score, 1)}, {Fighter(201, 0, 0, true), Fighter(202, score, 1)});
    Frames(0.05);
  }
  Frames(1.5);
  const Ids attackers = Attackers();
  // A set, because how many attacks the burst is merged into does not matter, only that both
  // fighters got through.
  EXPECT_EQ(std::set(attackers.begin(), attackers.end()), (std::set<std::int64_t>{102, 202}));
  Frames(3);
  // No attacks may be left over to play after the burst.
  EXPECT_EQ(Attackers(), Ids());
}

// A new fighter enters ahead of 102 and 103 and moves both down the list. They must keep the same
// hero objects, so pointers are compared, while 104 ends where 102 stood.
TEST_F(BattleSceneTest, FightersKeepTheirHeroes) {
  Show({Fighter(101, 300, 0, true), Fighter(102, 20), Fighter(103, 10)}, {Fighter(201, 0, 0, true)}, true);
  const BattleHero* second = Hero(102);
  const BattleHero* third = Hero(103);
  const Vector2 place = CanvasSpace::PositionOf(second->Host());

  Show({Fighter(101, 300, 0, true), Fighter(104, 90, 90), Fighter(102, 20), Fighter(103, 10)},
       {Fighter(201, 0, 0, true)});
  EXPECT_EQ(Hero(102), second);
  EXPECT_EQ(Hero(103), third);
  Frames(1);
  EXPECT_EQ(CanvasSpace::PositionOf(Hero(104)->Host()), place);
}

TEST_F(BattleSceneTest, ScoresDoNotInterruptTheWayToANewPlace) {
  const BattleData::Fighters others = {Fighter(201, 0, 0, true)};
  Show({Fighter(101, 300, 0, true), Fighter(102, 20), Fighter(103, 10)}, others, true);
  const Vector2 start = CanvasSpace::PositionOf(Hero(103)->Host());
  const Vector2 end = CanvasSpace::PositionOf(Hero(102)->Host());
  const float way = (end - start).Length();
  // On a very short way the checks of the distance below would prove nothing.
  ASSERT_GT(way, 10);

  float left = way;
  // Fighter 103 has overtaken 102 and walks to its place while its score keeps growing. Each
  // update must find it nearer, so the walk is not restarted, and still more than a tenth of the
  // way off, so it does not jump.
  for (std::int64_t score = 30; score < 35; ++score) {
    Show({Fighter(101, 300, 0, true), Fighter(103, score, 1), Fighter(102, 20)}, others);
    Frames(0.05);
    const float now = (CanvasSpace::PositionOf(Hero(103)->Host()) - end).Length();
    EXPECT_LT(now, left);
    EXPECT_GT(now, way * 0.1f);
    left = now;
  }
  Frames(1);
  EXPECT_EQ(CanvasSpace::PositionOf(Hero(103)->Host()), end);
}

TEST_F(BattleSceneTest, ThePlayerHasAPlaceOfTheirOwnUnlessTheyOwnTheLine) {
  Show({Fighter(101, 300, 0, true)}, {Fighter(201, 0, 0, true), Fighter(2, 50)}, true);
  ASSERT_EQ(Hero(2), Scene->MyHero());
  EXPECT_TRUE(Scene->MyHero()->Host().IsActive());
  // -1 marks the player's own place, which is outside the numbered ones.
  EXPECT_EQ(Scene->MyHero()->PositionIndex(), -1);

  // As owner of the line the player moves to a numbered place. The separate hero is hidden, and
  // the lookup by id has to return the other one, which also makes the attack.
  Show({Fighter(101, 300, 0, true)}, {Fighter(2, 60, 10, true), Fighter(201, 0)});
  EXPECT_FALSE(Scene->MyHero()->Host().IsActive());
  ASSERT_NE(Hero(2), nullptr);
  EXPECT_EQ(Hero(2)->PositionIndex(), 1);
  Frames(0.4);
  EXPECT_EQ(Attackers(), Ids{2});
}

// The player's guild is the second team here, so blue belongs to team 2 and stands on the right,
// where X is positive.
TEST_F(BattleSceneTest, ThePlayersTeamWearsItsColoursOnEitherSide) {
  Show({Fighter(101, 300, 0, true)}, {Fighter(201, 0, 0, true)}, true);
  EXPECT_EQ(Hero(201)->Host().Name(), "blue0");
  EXPECT_EQ(Hero(101)->Host().Name(), "red0");
  EXPECT_GT(CanvasSpace::PositionOf(Hero(201)->Host()).X, 0);
}

// Counts a frame with the scene and one without it. Equal numbers mean that the scene adds none,
// whatever the rest of the engine allocates.
TEST_F(BattleSceneTest, FramesOfAFullSceneAllocateNothing) {
  if (!CanCountAllocations()) GTEST_SKIP() << "needs the address sanitizer";
  BattleData::Fighters team1, team2;
  for (int member = 0; member < 15; ++member) {
    team1.push_back(Fighter(101 + member, 10, 0, member == 0));
    team2.push_back(Fighter(201 + member, 10, 0, member == 0));
  }
  Show(team1, team2, true);
  Frames(1);
  // A hero that begins to walk needs a new tween.
  for (auto* movement : Scene->Host().GetComponentsInChildren<BattleHeroMovement>()) movement->SetEnabled(false);
  Frames(5);  // the first wave of the fans has passed
  const auto frame = [] { FrameLoop::Step(1.0 / 30); };
  const int withScene = CountAllocations(frame);
  Scene->Host().SetActive(false);
  // An uncounted frame, so that work caused by hiding the scene does not fall into the second
  // count.
  frame();
  EXPECT_EQ(withScene, CountAllocations(frame));
}

TEST_F(BattleSceneTest, ClosingTheSceneHidesItsHeroes) {
  Show({Fighter(101, 300, 0, true)}, {Fighter(201, 0, 0, true)}, true);
  Scene->Host().SetActive(false);
  Scene->Host().SetActive(true);
  EXPECT_EQ(Hero(101), nullptr);

  Scene->Setup(12, 0);
  // The scene now belongs to battle 12, while Show still sends battle 11, so the update must be
  // ignored.
  Show({Fighter(101, 300, 0, true)}, {Fighter(201, 0, 0, true)});  // of the previous battle
  EXPECT_EQ(Hero(101), nullptr);
}

// Every pair of teams that the order can choose must fit on the pitch.
TEST_F(BattleSceneTest, FullTeamsStandApart) {
  // Fifteen fighters with equal scores, the first of them the owner. The shares of the two teams
  // add up to 10, so the loop goes from one side having everything to the other.
  const auto team = [](std::int64_t first, std::int64_t score) {
    BattleData::Fighters fighters;
    for (std::int64_t id = first; id < first + 15; ++id) fighters.push_back(Fighter(id, score, 0, id == first));
    return fighters;
  };
  for (const std::int64_t share : {0, 1, 3, 5, 7, 9, 10}) {
    Show(team(101, share), team(201, 10 - share), true);
    std::vector<Vector2> places;
    for (const auto* heroes : {&Scene->Team1(), &Scene->Team2()}) {
      for (const Ref<BattleHero>& hero : *heroes) {
        if (hero->Host().IsActive()) places.push_back(CanvasSpace::PositionOf(hero->Host()));
      }
    }
    // Without a minimum, a scene that showed almost nobody would pass the distance check.
    EXPECT_GE(places.size(), 12u) << share;
    for (std::size_t one = 0; one < places.size(); ++one) {
      for (std::size_t other = one + 1; other < places.size(); ++other) {
        const Vector2 way = places[one] - places[other];
        // Being apart in one direction is enough: 150 across and 0 up passes, 100 across and 200
        // up does not.
        EXPECT_TRUE(std::abs(way.X) > 140 || std::abs(way.Y) > 220) << share << ": " << WriteText(places[one]);
      }
    }
  }
}

TEST_F(BattleSceneTest, LabelsFollowTheHeroesThatAreShown) {
  BattleData::Fighters many;
  // Twenty-four fighters with scores from 124 down to 101, more than the scene has room for.
  for (std::int64_t id = 101; id < 125; ++id) many.push_back(Fighter(id, 225 - id, 0, id == 101));
  Show(many, {Fighter(201, 0, 0, true)}, true);
  Core->Tick();  // the scene announces its heroes
  std::map<std::string, Vector2> labels;
  for (auto* label : Scene->Host().GetComponentsInChildren<BattlePlayerVisualization>()) {
    labels[label->Host().Find("name")->GetComponent<Label>()->Text()] = CanvasSpace::PositionOf(label->Host());
  }
  int shown = 0;
  for (const auto& fighter : many) {
    const BattleHero* hero = Hero(fighter.Id);
    // Works both ways: a shown hero needs a label, and a fighter without a hero must not have one.
    ASSERT_EQ(labels.contains(fighter.Name), hero != nullptr) << fighter.Name;
    if (hero == nullptr) continue;
    ++shown;
    EXPECT_EQ(labels[fighter.Name], CanvasSpace::PositionOf(*hero->FollowData()));
  }
  // Keeps the loop from passing with no heroes at all, when no label would have been compared.
  EXPECT_EQ(shown, 11);
}

TEST_F(BattleSceneTest, FightersKeepTheirLabels) {
  const auto labels = [&] {
    Core->Tick();  // the scene announces its heroes
    std::map<std::string, const BattlePlayerVisualization*> byName;
    for (const auto* label : Scene->Host().GetComponentsInChildren<BattlePlayerVisualization>()) {
      byName[label->Host().Find("name")->GetComponent<Label>()->Text()] = label;
    }
    return byName;
  };
  const BattleData::Fighters others = {Fighter(201, 0, 0, true)};
  Show({Fighter(101, 300, 0, true), Fighter(102, 20), Fighter(103, 10)}, others, true);
  const auto before = labels();
  // Three fighters of team 1 and one of team 2.
  ASSERT_EQ(before.size(), 4u);
  Show({Fighter(101, 300, 0, true), Fighter(103, 30, 20), Fighter(102, 20)}, others);
  // The maps hold pointers, so equality means the same label objects, although 102 and 103 have
  // changed places.
  EXPECT_EQ(labels(), before);

  Show({Fighter(101, 300, 0, true), Fighter(104, 90, 90), Fighter(103, 30)}, others);
  const auto after = labels();
  EXPECT_EQ(after.size(), 4u);
  EXPECT_EQ(after.at(Fighter(103, 0).Name), before.at(Fighter(103, 0).Name));
  // Fighter 102 is gone, and its label is given to the newcomer instead of moving the label of
  // 103.
  EXPECT_EQ(after.at(Fighter(104, 0).Name), before.at(Fighter(102, 0).Name));
}

// --- The order of the heroes and the camera

TEST_F(BattleSceneTest, TheLeadingTeamShowsMoreHeroes) {
  const auto counts = [&](std::int64_t score1, std::int64_t score2, std::size_t size) {
    BattleData::Fighters team1(size), team2(size);
    team1[0].CurrentScore = score1;
    team2[0].CurrentScore = score2;
    const auto teams = Part<BattleHeroesOrder>().Get(99, 0, team1, team2);  // no skirmish
    // Fighters who get no place are returned as additional ones, so none of the team is lost.
    EXPECT_EQ(teams.Team1.size() + teams.Additional1.size(), size);
    return std::pair(teams.Team1.size(), teams.Team2.size());
  };
  // With 20 fighters on each side the lead decides the split: 8 to 4 for the team ahead at 30:10.
  // At 0:0 the second team gets the larger part, and teams of 3 fit whole.
  EXPECT_EQ(counts(30, 10, 20), std::pair(8ul, 4ul));
  EXPECT_EQ(counts(0, 0, 20), std::pair(2ul, 11ul));
  EXPECT_EQ(counts(30, 10, 3), std::pair(3ul, 3ul));
}

TEST_F(BattleSceneTest, ThePlayerIsAlwaysShown) {
  for (const bool isOwner : {false, true}) {
    // The player has the lowest score of the team, so the score alone would not give them a place.
    const BattleData::Fighters team = {Fighter(201, 9, 0, true), Fighter(202, 8, 0, true), Fighter(203, 7, 0, true),
                                       Fighter(2, 1, 0, isOwner)};
    Show({Fighter(101, 900, 0, true)}, team, true);
    ASSERT_NE(Hero(2), nullptr);
    EXPECT_TRUE(Hero(2)->Host().IsActive());
    EXPECT_EQ(Hero(2) == Scene->MyHero(), !isOwner);
    // As a plain fighter the player uses a place of their own and leaves 202 its place; as an
    // owner they need one of the two, and 202 has to go.
    EXPECT_EQ(Hero(202) != nullptr, !isOwner);  // there is room for two
    EXPECT_EQ(Hero(203), nullptr);
  }
}

TEST(CameraMovement, FollowsTheLeadingTeam) {
  CameraMovementVuderi camera;
  // Sets the fields by name through the type information, as the scene's data would.
  const auto write = [&](std::string_view field, float value) {
    *static_cast<float*>(Type::Of<CameraMovementVuderi>().FindField(field)->In(static_cast<void*>(&camera))) = value;
  };
  write("_range", 400);
  write("_clamp", 0.1f);
  // The positions fit 400 - 800 * ratio, with the ratio held between 0.1 and 0.9. So 30:10 is 0.75
  // and gives -200, while 0 is held at 0.1 and gives 320. In a skirmish the ratio keeps 0.35 of
  // its weight and the leader of the first team adds 0.65: 0.65 + 0.35 * 0.75 = 0.9125, and 10:10
  // gives 0.35 * 0.5 = 0.175.
  struct {
    std::int64_t Score1, Score2;
    bool IsSkirmish;
    float Ratio, Position;
  } cases[] = {{0, 0, false, 0, 320},       {30, 10, false, 0.75f, -200}, {30, 10, true, 0.9125f, -320},
               {10, 10, true, 0.175f, 260}, {0, 50, true, 0, 320},        {1, 1, false, 0.5f, 0}};
  for (const auto& [score1, score2, isSkirmish, ratio, position] : cases) {
    EXPECT_NEAR(camera.GetRatio(score1, score2, isSkirmish), ratio, 1e-5f) << score1 << ":" << score2;
    EXPECT_NEAR(camera.GetPosition(score1, score2, isSkirmish), position, 0.01f) << score1 << ":" << score2;
  }
}

TEST_F(BattleSceneTest, TheCameraJumpsToTheScoreAndThenFollowsIt) {
  BattleIdProperty& battle = Canvas->AddComponent<BattleIdProperty>();
  BattleLineIndexProperty& line = Canvas->AddComponent<BattleLineIndexProperty>();
  BattleLineDelayedScoreProperty& delayed = Canvas->AddComponent<BattleLineDelayedScoreProperty>();
  // Finds the component by the handler it offers, so the test needs no name for its class.
  const auto relay = std::ranges::find_if(Scene->Host().Components(), [](const auto& component) {
    return Type::Of(typeid(*component)).FindHandler("OnPropertyChanged") != nullptr;
  });
  // Wired before the values are set below, since the scene learns of them only through these
  // events.
  for (auto* changed : {&battle.Changed(), &line.Changed(), &delayed.Changed()}) {
    changed->Wire(**relay, "OnPropertyChanged");
  }
  SceneObject& dice = Templates::Create("DiceTable", Canvas);
  Component& camera = **std::ranges::find_if(Scene->Host().Find("view")->Components(), [](const auto& component) {
    return Type::Of(typeid(*component)).FindEvent("_onCameraMove") != nullptr;
  });
  // The cast relies on the event carrying a float, and In needs the address of the whole object,
  // which dynamic_cast to void* gives. The dice light then hears each camera move.
  static_cast<Event<float>&>(Type::Of(typeid(camera)).FindEvent("_onCameraMove")->In(dynamic_cast<void*>(&camera)))
      .Wire(*dice.Find("light")->GetComponent<DicesLightBehaviour>(), "OnCameraMove");
  battle.SetValue(11);
  line.SetValue(1);
  Frames(0.1);
  const auto x = [&] { return Scene->Host().Find("location/PitchLocation/pitch")->Rect().AnchoredPosition().X; };
  // Three frames after the values are set the pitch is already far to the left, so the first
  // position is a jump.
  const float ahead = x();
  EXPECT_LT(ahead, -300);  // 300 to 100, in a skirmish
  const auto shadow = [&] { return dice.Find("one/shadow")->Rect().AnchoredPosition().X; };
  EXPECT_LT(shadow(), 0);

  // Now the other side leads, and the camera glides: after 0.1 s the pitch has moved but is still
  // left of the middle, and 2 s later it is past it. The shadow of the dice changes sides with it.
  delayed.SetValue(-250);  // as if the player had scored more than the screen shows
  Frames(0.1);
  EXPECT_GT(x(), ahead);
  EXPECT_LT(x(), 0);
  Frames(2);
  EXPECT_GT(x(), 0);
  EXPECT_GT(shadow(), 0);
}

}  // namespace
}  // namespace Zemlo
