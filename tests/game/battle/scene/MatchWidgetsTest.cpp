#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitchBroadcast.h"
#include "game/home/battles/BattleSlots.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/settings/ProductLocalData.h"
#include "tests/game/battle/scene/BattleSceneFixture.h"

namespace Zemlo {
namespace {

// Widgets are found by the names that templates use.
class MatchWidgetsTest : public BattleSceneTest {
 protected:
  Component& AddWidget(std::string_view type, std::initializer_list<std::pair<std::string_view, Object*>> fields) {
    SceneObject& object = SceneObject::Create("widget", Canvas, false);
    Component& widget = object.AddComponent(*Type::Find(type, Type::Of<Component>()));
    for (const auto& [name, target] : fields) {
      const FieldInfo* field = Type::Of(typeid(widget)).FindField(name);
      field->Value->Refer(field->In(dynamic_cast<void*>(&widget)), target);
    }
    object.SetActive(true);
    return widget;
  }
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
  for (Component* widget : {&scorer, &isGoalSwitch}) {
    Change(*widget, battle);
    Change(*widget, line);
  }
  Frames(0.1);
  EXPECT_EQ(text.GetComponent<Label>()->Text(), "Anna");
  EXPECT_EQ(isGoal.State(), 0);

  Receive(R"({"battle_log":{"11":{"finline":2,"line_res":[0,1],"sum1":300,"sum2":100}}})");
  Frames(0.1);
  EXPECT_EQ(isGoal.State(), 1);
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
  std::string last;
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

}  // namespace
}  // namespace Zemlo
