/*
 * Checks that a clone gets its own copy of the reflected fields and of the wired events, with
 * references inside the cloned tree pointing to the new objects. Card offers one member for each
 * case, and its methods append to Trace, which shows who was called and with what. The other tests
 * cover events: conversion of arguments, errors in wiring, and listeners whose object is gone.
 */
#include "engine/base/Type.h"
#include "engine/scene/Event.h"
#include "tests/engine/scene/SceneTest.h"

namespace Engine {

// A plain value that holds a reference, so that remapping has to reach into the elements of a
// list.
struct Look {
  std::string Text;
  Ref<SceneObject> Shown;
};

class Card : public Component {
 public:
  std::string Text = "none";
  std::vector<int> Numbers;
  Ref<SceneObject> Icon;
  std::vector<Ref<Card>> Friends;
  std::vector<Look> Looks;
  int Running = 0;  // not a reflected field
  std::string Trace;
  Event<> Clicked;
  Event<float> Changed;
  Event<Ref<Card>> Chosen;

  // The handlers differ in what they take: nothing, an integer, a float, an object or a component.
  // Wire has to match each with the event's argument or a fixed one.
  void Show() { Trace += "show "; }
  void SetLevel(int level) { Trace += "level" + std::to_string(level) + " "; }
  void SetAmount(float amount) { Trace += "amount" + std::to_string(static_cast<int>(amount)) + " "; }
  void Open(Ref<SceneObject> object) { Trace += "open:" + object->Name() + " "; }
  void Take(Ref<Component> component) { Trace += "take:" + component->Host().Name() + " "; }
  void Break() { throw std::runtime_error("broke"); }

 protected:
  // Notes the text at the moment of waking, which tells whether the fields had been copied by
  // then.
  void Awake() override { Trace += "woke:" + Text + " "; }
};

TYPE(Look, void) {
  Field("text", &Look::Text);
  Field("shown", &Look::Shown);
}
// Only members listed here are copied by a clone; Running and Trace are left out and start afresh.
// The handler names are the strings that Wire looks up.
TYPE(Card, Component) {
  Field("text", &Card::Text);
  Field("numbers", &Card::Numbers);
  Field("icon", &Card::Icon);
  Field("friends", &Card::Friends);
  Field("looks", &Card::Looks);
  Event("clicked", &Card::Clicked);
  Event("changed", &Card::Changed);
  Event("chosen", &Card::Chosen);
  Handler("Show", &Card::Show);
  Handler("SetLevel", &Card::SetLevel);
  Handler("SetAmount", &Card::SetAmount);
  Handler("Open", &Card::Open);
  Handler("Take", &Card::Take);
  Handler("Break", &Card::Break);
}

class CloneTest : public SceneTest {
 protected:
  // The order of these members matters: Object must exist before Icon takes it as its parent, and
  // both before they receive a Card. Adding a Card wakes it, so Trace starts with "woke:none ".
  SceneObject& Outside = SceneObject::Create("outside");
  SceneObject& Object = SceneObject::Create("card");
  SceneObject& Icon = SceneObject::Create("icon", &Object);
  Card& Original = Object.AddComponent<Card>();
  Card& Below = Icon.AddComponent<Card>();
};

TEST_F(CloneTest, CopiesFieldsAndRemapsInternalReferences) {
  Original.Text = "live";
  Original.Numbers = {1, 2};
  Original.Icon = &Icon;
  // One friend lies below the card and the other is the card itself, so remapping must also cope
  // with a cycle.
  Original.Friends = {&Below, &Original};
  Original.Looks = {{"inside", &Icon}, {"outside", &Outside}};
  Original.Running = 5;
  Original.Clicked.Wire(Below, "Show");
  Original.Clicked.Wire(Below, "Open", Icon);
  Icon.Rect().SetAnchoredPosition({3, 4});
  Below.SetEnabled(false);

  SceneObject& copy = Object.Clone(&Outside);
  Card& card = *copy.GetComponent<Card>();
  SceneObject& icon = *copy.Find("icon");
  Card& below = *icon.GetComponent<Card>();
  EXPECT_EQ(card.Trace, "woke:live ") << "Awake runs after the fields are copied";
  EXPECT_EQ(card.Numbers, Original.Numbers);
  EXPECT_EQ(card.Icon, &icon);
  EXPECT_EQ(card.Friends, (std::vector<Ref<Card>>{&below, &card}));
  EXPECT_EQ(card.Looks[0].Shown, &icon);
  // Outside is not part of the cloned tree, so the reference keeps its target.
  EXPECT_EQ(card.Looks[1].Shown, &Outside);
  EXPECT_EQ(card.Running, 0);
  EXPECT_EQ(icon.Rect().AnchoredPosition(), (Vector2{3, 4}));
  EXPECT_FALSE(below.IsEnabled());
  EXPECT_EQ(copy.Parent(), &Outside);

  below.Trace = Below.Trace = "";
  // Renaming only the copy's icon makes the trace tell which of the two icons the handler received
  // as its fixed argument.
  icon.SetName("icon of the copy");
  card.Clicked.Invoke();
  EXPECT_EQ(below.Trace, "show open:icon of the copy ");
  EXPECT_EQ(Below.Trace, "");
}

TEST_F(CloneTest, WiredEventsPassNoFixedOrEventArguments) {
  Original.Trace = "";
  // Show takes nothing, so the event's float is dropped.
  Original.Changed.Wire(Original, "Show");
  // Throws in the middle of the list; the handlers after it must still run, and the error is
  // logged.
  Original.Changed.Wire(Original, "Break");
  // The fixed text "7" is converted to an integer and replaces the event's own argument of 3.
  Original.Changed.Wire(Original, "SetLevel", "7");
  Original.Changed.Wire(Original, "SetAmount");
  Original.Changed.Wire(Icon, "SetActive", "false");
  // A listener added in code runs after the wired ones and is not part of WiredCount.
  Original.Changed.Add(&Original, [this](float) { Original.Trace += "added "; });
  Original.Changed.Invoke(3);
  EXPECT_EQ(Original.Trace, "show level7 amount3 added ");
  EXPECT_FALSE(Icon.IsActive());
  EXPECT_EQ(Original.Changed.WiredCount(), 5);
  EXPECT_EQ(Written, "event: std.runtime_error: broke [card]\n");

  Original.Trace = "";
  Original.Chosen.Wire(Original, "Take");
  Original.Chosen.Invoke(&Below);
  EXPECT_EQ(Original.Trace, "take:icon ") << "a derived reference converts to a base reference";
}

TEST_F(CloneTest, InvalidWiringThrowsWithAReason) {
  // Each wiring is wrapped in a function so that it throws inside the try block below and not
  // while the table is built.
  const struct {
    std::function<void()> Wire;
    const char* Reason;
  } cases[] = {
      {[&] { Original.Clicked.Wire(Original, "Shw"); }, "Card has no handler \"Shw\""},
      {[&] { Original.Clicked.Wire(Original, "SetLevel"); },
       "handler \"SetLevel\" takes Int32, but the event passes no argument"},
      {[&] { Original.Changed.Wire(Original, "SetLevel"); },
       "handler \"SetLevel\" takes Int32, but the event passes float"},
      {[&] { Original.Clicked.Wire(Original, "SetLevel", "high"); }, "handler \"SetLevel\" does not take \"high\""},
      {[&] { Original.Clicked.Wire(Original, "Take", Icon); }, "handler \"Take\" does not take a SceneObject"},
  };
  for (const auto& wrong : cases) {
    try {
      wrong.Wire();
      // Reached only if the wiring was accepted.
      ADD_FAILURE() << "expected an exception: " << wrong.Reason;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), wrong.Reason);
    }
  }
}

TEST_F(CloneTest, ListenersAreWeakAndDeduplicated) {
  Below.Trace = "";
  Original.Clicked.Add(&Below, &Card::Show);
  // The same object and method are already registered, so one Invoke still gives a single "show ".
  Original.Clicked.Add(&Below, &Card::Show);
  Original.Clicked.Invoke();
  EXPECT_EQ(Below.Trace, "show ");
  Original.Clicked.Remove(&Below, &Card::Show);
  Original.Clicked.Invoke();
  EXPECT_EQ(Below.Trace, "show ");
  Original.Changed.Add(&Below, &Card::SetAmount);
  // Frees the listening Card at the end of the next step without removing its listener. The Invoke
  // after that must skip the entry instead of calling a freed object.
  Icon.Destroy();
  FrameLoop::Step();
  Original.Changed.Invoke(1);
}

}  // namespace Engine
