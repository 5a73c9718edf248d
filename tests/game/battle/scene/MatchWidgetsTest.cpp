/*
 * Tests battle widgets that are created by type name and fed by hand. A test puts a property
 * component on the canvas, gives it a value and then delivers it to the widget with Change, so the
 * value has to be set before that call. Results are read from labels, translation tags, switch
 * states, the order of siblings or a progress bar. A second fixture loads a ready template and
 * checks how its parts turn, where they stand and which location they hand out.
 */
#include "engine/app/Application.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/progress/ProgressBar.h"
#include "framework/ui/switches/MultiSwitchBroadcast.h"
#include "game/battle/panels/scores/BattleScores.h"
#include "game/battle/scene/location/LocationProvider.h"
#include "game/flow/GameServices.h"
#include "game/home/battles/BattleSlots.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/settings/ProductLocalData.h"
#include "tests/game/battle/scene/BattleSceneFixture.h"

namespace Zemlo {
namespace {

// Widgets are found by the names that templates use.
class MatchWidgetsTest : public BattleSceneTest {
 protected:
  // Fills the named fields through reflection, as a template would, so a test needs neither the
  // widget's header nor access to its fields. SetActive comes after the loop: the references are
  // in place before the widget is switched on.
  Component& AddWidget(std::string_view type, std::initializer_list<std::pair<std::string_view, Object*>> fields) {
    SceneObject& object = SceneObject::Create("widget", Canvas, false);
    // The result is used at once, so the name must be one that Type::Find knows as a Component.
    Component& widget = object.AddComponent(*Type::Find(type, Type::Of<Component>()));
    for (const auto& [name, target] : fields) {
      // typeid of a reference to a polymorphic object gives its real class, so fields that the
      // derived widget declares are found too.
      const FieldInfo* field = Type::Of(typeid(widget)).FindField(name);
      // dynamic_cast to void* gives the start of the complete object. With several base classes,
      // the address of the Component part may differ from it, and the field would be looked up in
      // the wrong place.
      field->Value->Refer(field->In(dynamic_cast<void*>(&widget)), target);
    }
    object.SetActive(true);
    return widget;
  }
  // Wires an event to the handler by name and fires it once. The event is a local, so one call
  // delivers one property to one widget, and a widget that needs two properties needs two calls.
  static void Change(Component& widget, PropertyBase& property) {
    Event<Ref<PropertyBase>> changed;
    changed.Wire(widget, "OnPropertyChanged");
    changed.Invoke(&property);
  }
};

TEST_F(MatchWidgetsTest, ShowTheGoalOfTheLeadingTeam) {
  SceneObject& text = SceneObject::Create("text", Canvas);
  text.AddComponent<Label>();
  auto& setter = text.AddComponent<TextSetter>();
  SceneObject& goal = SceneObject::Create("goal", Canvas);
  auto& isGoal = goal.AddComponent<MultiSwitchBroadcast>();
  Component& scorer = AddWidget("BattleGoalScorer", {{"_textSetter", &setter}});
  Component& isGoalSwitch = AddWidget("BattleLineIsGoalSwitch", {{"_switch", &isGoal}});
  auto& battle = Canvas->AddComponent<BattleIdProperty>();
  auto& line = Canvas->AddComponent<BattleLineIndexProperty>();
  battle.SetValue(11);
  line.SetValue(1);
  // Both widgets depend on the battle and on the line, so each gets both properties.
  for (Component* widget : {&scorer, &isGoalSwitch}) {
    Change(*widget, battle);
    Change(*widget, line);
  }
  Frames(0.1);
  EXPECT_EQ(text.GetComponent<Label>()->Text(), "Anna");
  EXPECT_EQ(isGoal.State(), 0);

  // No Change follows this message. The switch has to go from 0 to 1 by following the battle log
  // itself.
  Receive(R"({"battle_log":{"11":{"finline":2,"line_res":[0,1],"sum1":300,"sum2":100}}})");
  Frames(0.1);
  EXPECT_EQ(isGoal.State(), 1);
}

TEST_F(MatchWidgetsTest, DescribeTheBattleItsLineAndItsFighter) {
  SceneObject& text = SceneObject::Create("text", Canvas);
  auto& name = text.AddComponent<Label>();
  auto& setter = text.AddComponent<TextSetter>();
  auto& side = SceneObject::Create("side", Canvas).AddComponent<MultiSwitchBroadcast>();
  Component& kind = AddWidget("BattleTypeLabel", {{"_label", &setter}});
  Component& alternating = AddWidget("BattleLineSlotSide", {{"_switch", &side}});
  auto& battle = Canvas->AddComponent<BattleIdProperty>();
  auto& line = Canvas->AddComponent<BattleLineIndexProperty>();
  battle.SetValue(11);
  line.SetValue(1);
  Change(kind, battle);
  Change(alternating, battle);
  Change(alternating, line);
  Frames(0.1);
  // Compares the tag and not the text, which keeps the check independent of the translated
  // wording.
  EXPECT_EQ(setter.TranslationTag(), "T_BATTLE_NAME_BATTLE");
  EXPECT_EQ(side.State(), 1);

  auto& fighter = Canvas->AddComponent<FighterProperty>();
  fighter.SetValue(Fight()->Actions()->GetTeams(1).Team1.front());
  // No frames run between this change and the check, so the name has to be set within the call.
  Change(AddWidget("BattleHeroName", {{"_label", &name}}), fighter);
  EXPECT_EQ(name.Text(), "Anna");
}

TEST_F(MatchWidgetsTest, ThePlayersOwnHeroIsInFront) {
  SceneObject& hero = SceneObject::Create("hero", Canvas);
  SceneObject& other = SceneObject::Create("other", Canvas);
  Component& sorting = AddWidget("TutorialHeroSorting", {{"_mainTransform", &hero}});
  auto& fighter = Canvas->AddComponent<BattleDataFighterProperty>();
  fighter.SetValue(Fighter(101, 0));
  Change(sorting, fighter);
  // The two checks ask for opposite orders of the same two objects, so a widget that left the
  // order alone would fail one of them.
  EXPECT_LT(hero.SiblingIndex(), other.SiblingIndex());
  fighter.SetValue(Fighter(MyPlayerId(), 0));
  Change(sorting, fighter);
  EXPECT_GT(hero.SiblingIndex(), other.SiblingIndex());
}

TEST_F(MatchWidgetsTest, AHitShowsItsEffectForHalfASecond) {
  Component& effect = AddWidget("HitEffectBehaviour", {});
  effect.Host().SetActive(false);
  Component& spawner = AddWidget("HitEffectSpawner", {{"_effect", &effect}});
  // The second round shows that the effect can be started again after it has switched itself off.
  // The checks fall at 0.3 and 0.6 seconds, on both sides of the half second.
  for (int hit = 0; hit < 2; ++hit) {
    Change(spawner, Canvas->AddComponent<GetHitProperty>());
    Frames(0.3);
    EXPECT_TRUE(effect.Host().IsActive());
    Frames(0.3);
    EXPECT_FALSE(effect.Host().IsActive());
  }
}

TEST_F(MatchWidgetsTest, PlainScoresShareTheirBar) {
  TextSetter* scores[2];
  // Iterates by reference to pointer, since the loop is what gives the array its values.
  for (TextSetter*& score : scores) {
    SceneObject& text = SceneObject::Create("text", Canvas);
    text.AddComponent<Label>();
    score = &text.AddComponent<TextSetter>();
  }
  auto& bar = SceneObject::Create("bar", Canvas).AddComponent<ProgressBar>();
  // A cast to a reference throws std::bad_cast if the widget is of another class, so the test
  // stops there.
  dynamic_cast<BattleScores&>(
      AddWidget("BasicBattleScores",
                {{"_scoreTeam1", scores[0]}, {"_scoreTeam2", scores[1]}, {"_scoreProgress", &bar}}))
      .SetScores(30, 10, false);
  EXPECT_EQ(scores[0]->Host().GetComponent<Label>()->Text() + ":" + scores[1]->Host().GetComponent<Label>()->Text(),
            "30:10");
  // The first team's share is 30 / (30 + 10) = 0.75, which a float holds exactly, so plain
  // equality works.
  EXPECT_EQ(bar.Value(), 0.75f);
}

TEST_F(MatchWidgetsTest, TheSummaryNeverRepeatsItself) {
  Core->RemoveService<LocalDataManager>();
  Core->AddService<LocalDataManager>(std::make_shared<ProductLocalDataManager>(
      nullptr, JsonFileLocalDataStorage::Create(*Core, "summary", "summary"), nullptr, nullptr));
  SceneObject& text = SceneObject::Create("text", Canvas);
  text.AddComponent<Label>();
  auto& setter = text.AddComponent<TextSetter>();
  Component& description = AddWidget("BattleSummaryDescription", {{"_label", &setter}});
  Receive(R"({"guilds":{"9":{"name":"<b>Lions"},"5":{"name":"Owls"}},
              "gifts":{"3":{"g1":5,"g2":9,"r1":4,"r2":7,"pg":9,"side1":"Left","side2":"Right"}}})");
  auto& gift = Canvas->AddComponent<GiftIdProperty>();
  gift.SetValue(3);
  // Starts empty, and a tag with the expected prefix is not empty, so the first comparison passes.
  std::string last;
  // Compares neighbours only: a tag may come back after another one. Twenty showings make a lucky
  // pass unlikely. If three tags were picked freely, for example, all 19 real comparisons would
  // pass with a chance of (2/3)^19, below 0.1%.
  for (int showing = 0; showing < 20; ++showing) {
    Change(description, gift);
    EXPECT_TRUE(setter.TranslationTag().starts_with("T_BATTLE_SUMMARY_DESCRIPTION_WON_")) << setter.TranslationTag();
    EXPECT_NE(setter.TranslationTag(), last);
    last = setter.TranslationTag();
  }
}

TEST_F(MatchWidgetsTest, FinishedBattlesNeedAList) {
  auto& requirement = dynamic_cast<BattleSlotsRequirement&>(AddWidget("FinishedBattleSlotsRequirement", {}));
  EXPECT_FALSE(requirement.IsMet({}));
  EXPECT_TRUE(requirement.IsMet({Fight()}));
}

class MatchPartsTest : public MatchWidgetsTest {
 protected:
  MatchPartsTest() {
    Application::AddContentFolder("tests/game/battle/scene/content");
    // Forgets the templates after the folder is added and before Create, so that MatchParts is
    // looked up with the new folder in place.
    Templates::Forget();
    Sample = &Templates::Create("MatchParts", Canvas);
    Frames(0.1);
  }
  Ref<SceneObject> Sample;
};

TEST_F(MatchPartsTest, PointersTurnToTheirTargetAndDiceTakeItsPlace) {
  EXPECT_FLOAT_EQ(Sample->Find("pointer")->Rect().WorldRotation(), 90);
  // The remainder brings equal angles to one value between -180 and 180: both 270 and -90 give
  // -90. That is half a turn from the plain pointer's 90.
  EXPECT_FLOAT_EQ(std::remainder(Sample->Find("inversePointer")->Rect().WorldRotation(), 360), -90);
  EXPECT_EQ(Sample->Find("follower")->Rect().AnchoredPosition(), Vector2(0, 50));
}

// There is one location, for line 0 and for lines that are worth one point.
TEST_F(MatchPartsTest, ALineWithoutALocationGetsTheDefaultOne) {
  Receive(R"({"setup":{"linepoints":[2,1,1]}})");
  // Returns the location together with whether a missing prefab was logged, so one comparison
  // covers both. The first call of Logged drops older messages, which would otherwise count for
  // this lookup. The callback writes to a local, so the location has to arrive before Get returns.
  const auto locationOf = [&](std::string_view name, std::int32_t line) {
    Logged();
    Ref<Location> found;
    auto& provider = *Sample->Find(name)->GetComponent<LocationProvider>();
    provider.Get(&provider.Host(), line,
                 [&](::Parts::IBattleLocation& location) { found = dynamic_cast<Location*>(&location); });
    const bool isMissing = Logged().find("Missing location prefab, index") != std::string::npos;
    return std::pair(found, isMissing);
  };
  const auto first = locationOf("byLine", 0);
  EXPECT_FALSE(first.second);
  // Asking again must give the same object, not a second copy, and log nothing.
  EXPECT_EQ(locationOf("byLine", 0), first);
  const auto other = locationOf("byLine", 1);
  EXPECT_TRUE(other.second);
  EXPECT_NE(other.first, first.first);
  EXPECT_TRUE(other.first->Host().IsActive());

  EXPECT_TRUE(locationOf("byPoints", 0).second);
  const auto second = locationOf("byPoints", 1);
  EXPECT_FALSE(second.second);
  EXPECT_EQ(locationOf("byPoints", 2), second) << "it is worth as much";
}

}  // namespace
}  // namespace Zemlo
