/*
 * Checks switches that turn an integer state into a visible property, such as a sprite, a colour
 * or which objects are active. Most tests create a switch, fill its serialized fields by name
 * through reflection, set states and read the target back. A recording switch logs the transitions
 * where the rules of changing state matter: the limit per frame, the default on awake and the link
 * to a property. The state is -1 until one is set, and a state without a value leaves most targets
 * as they were.
 */
#include "engine/animation/Animator.h"
#include "engine/controls/ScrollView.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/switches/AnimatorSwitches.h"
#include "framework/ui/switches/MultiSwitchSceneObjectActive.h"
#include "framework/ui/switches/ReactiveProperty.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

// Records its state changes.
class RecordingSwitch : public BasicMultiSwitch {
 public:
  std::string Changes;

 private:
  // Logs a change as old>new, with an exclamation mark if it was forced to be instant.
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode mode) override {
    Changes += std::to_string(oldValue) + ">" + std::to_string(newValue) +
               (mode == MultiSwitchAnimationMode::ForceInstant ? "! " : " ");
  }
};
TYPE(RecordingSwitch, BasicMultiSwitch) {}

// Knight is 5 and not 1, so a test can tell the value of an enumerator from its position.
enum class SwitchedRank { Scout = 0, Knight = 5 };
ENUM(SwitchedRank, Scout, Knight);

class MultiSwitchTest : public ViewTest {
 protected:
  // Finds the class by its registered name, so a table can list switches as text. The name must
  // belong to a registered component type.
  static Component& AddSwitch(SceneObject& object, std::string_view name) {
    return object.AddComponent(*Type::Find(name, Type::Of<Component>()));
  }
};

TEST_F(MultiSwitchTest, AcceptsTenChangesInAFrame) {
  auto& recorder = Add<RecordingSwitch>();
  // States 0 to 9 use up the ten changes, and 10 and 11 are dropped. If setting the current state
  // counted as well, the limit would be reached at state 4.
  for (int state = 0; state < 12; ++state) {
    recorder.SetState(state);
    recorder.SetState(recorder.State());  // not a change
  }
  EXPECT_EQ(recorder.State(), 9);
  // A new frame allows changes again.
  FrameLoop::Step();
  recorder.SetState(20);
  EXPECT_EQ(recorder.State(), 20);
}

TEST_F(MultiSwitchTest, AStateSetBeforeAwakeOverridesTheDefault) {
  for (const bool isSetBefore : {false, true}) {
    SceneObject& object = SceneObject::Create("object", Root, false);
    auto& recorder = object.AddComponent<RecordingSwitch>();
    Write(recorder, "_defaultValueOnAwake", "1");
    // The bool becomes state 1, the same as the default, so only the log tells them apart: the
    // default is applied instantly, an earlier state is not.
    if (isSetBefore) recorder.SetState(true);
    object.SetActive(true);
    EXPECT_EQ(recorder.Changes, isSetBefore ? "-1>1 " : "-1>1! ");
  }
}

TEST_F(MultiSwitchTest, ShowsTheObjectsOfOneState) {
  std::vector<SceneObject*> shown;
  for (const char* name : {"a", "b", "c"}) shown.push_back(&SceneObject::Create(name, Root));
  auto& active = Add<MultiSwitchSceneObjectActive>();
  // The second object is listed twice, for states 1 and 2. Going from 1 to 2 must therefore not
  // hide it as part of the old state.
  for (SceneObject* object : {shown[0], shown[1], shown[1], shown[2]}) Refer(active, "_objects", *object);
  const auto visible = [&] {
    std::string names;
    for (SceneObject* object : shown) names += object->IsActive() ? object->Name() : "-";
    return names;
  };
  for (const auto& [state, expected] :
       std::map<int, std::string>{{0, "a--"}, {1, "-b-"}, {2, "-b-"}, {3, "--c"}, {7, "---"}}) {
    active.SetState(state);
    EXPECT_EQ(visible(), expected) << state;
  }
}

TEST_F(MultiSwitchTest, SetsTheSpriteAndTheColourOfASpriteRenderer) {
  auto& image = Add<Image>();
  // Looks up the field in the dynamic type of the new component, as the code knows it only as a
  // Component, and points it at the shared image.
  const auto add = [&](std::string_view name, const char* field, const char* values) -> MultiSwitch& {
    Component& added = AddSwitch(image.Host(), name);
    const FieldInfo& target = *Type::Of(typeid(added)).FindField("_spriteRenderer");
    target.Value->Refer(target.In(&added), &image);
    Write(added, field, values);
    return dynamic_cast<MultiSwitch&>(added);
  };
  MultiSwitch& sprites = add("MultiSwitchSpriteRenderedSprite", "_sprites", "halves framed");
  MultiSwitch& colors = add("MultiSwitchSpriteRendererColor", "_colors", "#ff0000 #00ff00");
  for (const int state : {1, 2}) {  // there is no value for 2
    sprites.SetState(state);
    colors.SetState(state);
    ASSERT_NE(image.CurrentSprite(), nullptr);
    EXPECT_EQ(image.CurrentSprite()->Name(), "framed");
    EXPECT_EQ(image.Tint(), (Color{0, 1, 0}));
  }
}

TEST_F(MultiSwitchTest, AResolverCombinesSeveralSwitches) {
  for (const bool isOneEnough : {false, true}) {
    SceneObject& object = SceneObject::Create("shared", Root);
    auto& resolver = object.AddComponent<MultiSwitchResolver>();
    Write(resolver, "_valueOnConflict", isOneEnough ? "true" : "false");
    auto& first = Add<MultiSwitchSceneObjectActive>();
    auto& second = Add<MultiSwitchSceneObjectActive>();
    // Both switches hold the object at index 0, so state 0 asks to show it and state 1 to hide it.
    // The resolver settles the conflict with its configured value.
    for (auto* active : {&first, &second}) Refer(*active, "_objects", object);
    first.SetState(0);
    second.SetState(1);
    EXPECT_EQ(object.IsActive(), isOneEnough);
    second.SetState(0);
    EXPECT_TRUE(object.IsActive());
    second.SetState(1);
    second.Host().Destroy();
    FrameLoop::Step();
    // Going to 1 and back makes real changes, as setting 0 again would be none. If the destroyed
    // switch still asked to hide the object, it would stay hidden in the round where a conflict
    // hides it.
    first.SetState(1);
    first.SetState(0);
    EXPECT_TRUE(object.IsActive());  // a destroyed switch is ignored
  }
}

TEST_F(MultiSwitchTest, GivesItsTargetTheValueOfTheState) {
  SceneObject& object = SceneObject::Create("target", Root);
  auto& image = object.AddComponent<Image>();
  const struct {
    std::string_view Class;
    std::string_view Target;
    std::string_view Field;
    std::string_view Values;
    // Reads the property back as text, so that vectors, colours and angles fit into one table. The
    // rotation is rounded first, which keeps small float errors out of the comparison.
    std::function<std::string()> Seen;
    std::string_view Expected;
  } cases[] = {
      {"MultiSwitchPivot", "_rectTransform", "_objects", R"(["0 0","1 0"])",
       [&] { return WriteText(object.Rect().Pivot()); }, "1 0"},
      {"MultiSwitchAnchoredPosition", "_rectTransform", "_objects", R"(["0 0","5 -7"])",
       [&] { return WriteText(object.Rect().AnchoredPosition()); }, "5 -7"},
      {"MultiSwitchWorldPosition", "_transform", "_objects", R"(["0 0","30 40"])",
       [&] { return WriteText(object.Rect().WorldPosition()); }, "30 40"},
      {"MultiSwitchScale", "_transform", "_objects", R"(["1 1","2 3"])",
       [&] { return WriteText(object.Rect().Scale()); }, "2 3"},
      {"MultiSwitchRotation", "_rectTransform", "_zRotations", "0 90",
       [&] { return std::to_string(std::lround(object.Rect().Rotation())); }, "90"},
      {"MultiSwitchColor", "_graphic", "_colors", "#ffffff #ff0000", [&] { return WriteText(image.Tint()); },
       "#FF0000FF"},
      {"MultiSwitchImageMaterial", "_image", "_materials", "Normal Grey",
       [&] { return std::string(image.IsGrey() ? "grey" : "plain"); }, "grey"},
  };
  for (const auto& row : cases) {
    auto& made = dynamic_cast<MultiSwitch&>(AddSwitch(object, row.Class));
    const MemberInfo* target = Type::Of(typeid(made)).FindField(row.Target);
    // The field accepts either the scene object or the image, so the second is tried if the first
    // is refused. Casting to void* gives the start of the complete object, whichever base the
    // reference names.
    ASSERT_TRUE(target->Value->Refer(target->In(dynamic_cast<void*>(&made)), &object) ||
                target->Value->Refer(target->In(dynamic_cast<void*>(&made)), &image))
        << row.Class;
    Write(made, row.Field, row.Values);
    made.SetState(1);
    made.SetState(5);  // no value for this state, so nothing changes
    EXPECT_EQ(row.Seen(), row.Expected) << row.Class;
  }
}

TEST_F(MultiSwitchTest, AnimatorStatePersistsWhileInactive) {
  const auto controller = std::make_shared<AnimationController>();
  controller->Parameters = {{"calm", {}}, {"wild", {}}};
  controller->States["still"] = {};
  controller->Start = "still";
  SceneObject& object = SceneObject::Create("animated", Root);
  auto& flags = object.AddComponent<MultiSwitchAnimatorBool>();
  auto& animator = object.AddComponent<Animator>();
  animator.SetController(controller);
  Refer(flags, "_animator", animator);
  Write(flags, "_objects", "calm wild");
  for (const bool persists : {true, false}) {
    // In the second round the state is already 1, so this call must take over the new persistence
    // although the state does not change. Without persistence, deactivating the object resets the
    // state to -1 and the parameter to false.
    flags.SetState(1, persists);
    EXPECT_TRUE(animator.GetBool("wild"));
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(animator.GetBool("wild"), persists);
    EXPECT_EQ(flags.State(), persists ? 1 : -1);
  }
}

TEST_F(MultiSwitchTest, PropertiesKeepTheirSwitchInSync) {
  // The using declarations make inherited members usable here. The assignment has to be named
  // because the implicit one of Link hides it.
  struct Link : MultiSwitchProperty<int> {
    using MultiSwitchProperty::MultiSwitchProperty;
    using SwitchLink::_switch;
    using MultiSwitchProperty::operator=;
  };
  auto& recorder = Add<RecordingSwitch>();
  // Values from 0 to 3 pass and others become 9. So 4 is recorded as 9, and the -1 after it is 9
  // again and no change.
  const InRangeOrDefaultResolver upToThree(0, 3, 9);
  Link number(&upToThree);
  number = 2;  // no switch is attached yet
  number._switch = &recorder;
  // The first 2 must reach the switch although the property already holds 2 from the time before
  // it was attached.
  for (const int value : {2, 2, 3, 4, -1}) number = value;
  EXPECT_EQ(recorder.Changes, "-1>2 2>3 3>9 ");
  // Changes the switch behind the back of the property, whose next assignment must still win.
  recorder.SetState(1);
  number = 0;  // with a warning
  EXPECT_EQ(recorder.State(), 0);

  EnumMultiSwitchProperty<SwitchedRank> rank;
  const MemberInfo* link = Type::Of(typeid(rank)).FindField("_switch");
  link->Value->Refer(link->In(&rank), &recorder);
  rank = SwitchedRank::Knight;
  EXPECT_EQ(recorder.State(), 5);
}

class Reactive : public ReactiveProperty {
 public:
  // Stands in for the condition that a real property would compute.
  bool Wanted = false;
  using ReactiveProperty::Refresh;

 private:
  bool GetState() override { return Wanted; }
};

TEST_F(MultiSwitchTest, ReactivePropertiesNotifyOnlyOnRefresh) {
  struct Listener : Tracked {
    void OnStateChanged(bool& state) { Received += state ? "on " : "off "; }
    std::string Received;
  } listener;
  auto& property = Add<Reactive>();
  property.StateChangedEvent().Subscribe(&listener, &Listener::OnStateChanged);
  property.Host().SetActive(false);
  // Changed while inactive: activation picks the new state up without an event. The first Refresh
  // then finds no difference, so "on " is never received.
  property.Wanted = true;
  property.Host().SetActive(true);
  EXPECT_TRUE(property.State());
  EXPECT_EQ(listener.Received, "");
  property.Refresh();
  property.Wanted = false;
  property.Refresh();
  EXPECT_EQ(listener.Received, "off ");
}

}  // namespace Halvik
