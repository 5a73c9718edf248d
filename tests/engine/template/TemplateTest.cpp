/*
 * Writes XML templates to a temporary folder and checks the objects built from them as well as the
 * errors reported about them. The small component classes at the top exist to be named in that
 * XML; their type tables give the attribute names, the handlers and the rules that the check
 * applies. Most tests write files and then either create a template and inspect the tree or
 * compare the complete text of the check. Creating logs problems to the console, which the base
 * fixture captures, whereas the check returns them.
 */
#include <filesystem>
#include <fstream>

#include "engine/app/Application.h"
#include "engine/base/Type.h"
#include "engine/math/Color.h"
#include "engine/scene/Event.h"
#include "engine/scene/Scenes.h"
#include "engine/template/AbsentClasses.h"
#include "engine/template/NewTemplate.h"
#include "engine/template/Templates.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/LineGroup.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

enum class Side { Left, Right };
ENUM(Side, Left, Right);

class Text : public Component {
 public:
  std::string Value;
  Color Tint;
  Side At = Side::Left;
};
// Attribute names come from this table and not from the members, so "text" fills Value and "side"
// fills At.
TYPE(Text, Component) {
  Field("text", &Text::Value);
  Field("color", &Text::Tint);
  Field("side", &Text::At);
}

class Knob : public Component {
 public:
  Event<> Clicked;
  Event<bool> Changed;
};
TYPE(Knob, Component) {
  Event("onClick", &Knob::Clicked);
  Event("onChange", &Knob::Changed);
}

struct Tab {
  std::string Title;
  std::vector<Ref<SceneObject>> Shown;
};
TYPE(Tab, void) {
  Field("title", &Tab::Title);
  Field("shown", &Tab::Shown);
}

class Panel : public Component {
 public:
  Ref<Text> Title;
  std::vector<Ref<Text>> Lines;
  std::vector<int> Prices;
  std::vector<Tab> Tabs;
  Ref<SceneObject> Row;
  std::string Trace;

  void Choose(int number) { Trace += "choose " + std::to_string(number) + " "; }
  void Toggle(bool isOn) { Trace += isOn ? "on " : "off "; }
  void Show(Ref<Text> text) { Trace += "show " + text->Value + " "; }
  void Close() { Trace += "close "; }

 protected:
  // Records the title at the moment of waking, which shows whether references were already
  // connected by then.
  void Awake() override { Trace += "awake with " + (Title ? Title->Value : "nothing") + " "; }
};
TYPE(Panel, Component) {
  Field("_title", &Panel::Title);
  Field("_lines", &Panel::Lines);
  Field("_prices", &Panel::Prices);
  Field("_tabs", &Panel::Tabs);
  // Without Optional the check would report a panel that leaves this field unset.
  Field("_row", &Panel::Row).Optional();
  Handler("Choose", &Panel::Choose);
  Handler("Toggle", &Panel::Toggle);
  Handler("Show", &Panel::Show);
  Handler("Close", &Panel::Close);
}

// Adds nothing, so a test can tell by the type alone whether a class was replaced.
class FairPanel : public Panel {};
TYPE(FairPanel, Panel) {}

class RowList : public Component {
 public:
  Ref<SceneObject> Original;
  Ref<Knob> Scroll;
  Ref<SceneObject> Viewport;
};
// The original is a template for slots, whose content other tables may restrict. A scroll is
// required unless a viewport is given.
TYPE(RowList, Component) {
  Field("original", &RowList::Original).SlotTemplate();
  Field("scroll", &RowList::Scroll).Unless("viewport");
  Field("viewport", &RowList::Viewport).Optional();
}

struct Binding {
  Ref<SceneObject> Target;
};
TYPE(Binding, void) {
  // The target must be an object that carries a Knob; a reference to another object is an error in
  // the check.
  Field("target", &Binding::Target).With<Knob>();
}

class Ranking : public Component {
 public:
  Ref<RowList> Rows;
  Ref<RowList> Untyped;
  Ref<Text> Title;
  std::vector<Binding> Bindings;
  void Refresh() {}
};
// Collects the rules the check must apply: a component needed on the same object, a list whose
// slots need a Text, and a title that may be left out if the object itself has a Text. The untyped
// field leaves out ListOf, which the check reports as soon as the field refers to a list.
TYPE(Ranking, Component) {
  Requires<Knob>();
  Field("rows", &Ranking::Rows).ListOf<Text>();
  Field("untyped", &Ranking::Untyped).Optional();
  Field("title", &Ranking::Title).OrOnSameObject();
  Field("bindings", &Ranking::Bindings);
  Handler("Refresh", &Ranking::Refresh);
}

namespace Low {
// The two Badge classes are related by inheritance and the two Twin classes are not, which decides
// whether the short name can be resolved.
class Badge : public Component {};
TYPE(Badge, Component) {}
class Twin : public Component {};
TYPE(Twin, Component) {}
}  // namespace Low
namespace High {
class Badge : public Low::Badge {};
TYPE(Badge, Low::Badge) {}
class Twin : public Component {};
TYPE(Twin, Component) {}
}  // namespace High

class Template : public SceneTest {
 protected:
  Template() {
    Application::Start({.DataFolder = _folder / "data", .ContentFolder = _folder});
    // Templates are kept in static state, so what an earlier test loaded must go before this
    // folder is used.
    Templates::Forget();
  }
  ~Template() override {
    // The frame runs while the folder and the application settings of this test are still in
    // place; the base destructor clears the scene later.
    Templates::Forget();
    FrameLoop::Step();
  }

  void Write(const std::string& file, const std::string& text) const { WriteContent("templates/" + file, text); }
  void WriteContent(const std::string& file, const std::string& text) const {
    const std::filesystem::path path = _folder / file;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }
  // Puts one error on a line, so a test can compare the whole report, including its order.
  static std::string CheckAll() {
    std::string all;
    for (const std::string& error : Templates::Check()) all += error + "\n";
    return all;
  }
  void UseTheme() const {
    // Gives the names that templates may use: a font and a style for the check, and spacings of 16
    // and 48 for the layout test.
    WriteContent("theme.json", R"({"fonts": {"text": {"file": "none.ttf"}}, "styles": {"body": {"font": "text"}},
                                   "spacing": {"small": 16, "edge": 48}})");
    Theme::Load(_folder / "theme.json");
  }

 private:
  const TemporaryFolder _folder;
};

TEST_F(Template, TheCheckLeavesOpenScreensAlone) {
  Write("Row.xml", R"(<template name="Row"/>)");
  Write("List.xml", R"(<template name="List"><Panel _row="Row"/></template>)");
  const Panel& list = Templates::Create<Panel>("List");
  CheckAll();
  FrameLoop::Step();
  // The list refers to the prototype of the row, so checking must not destroy the prototypes that
  // live objects use.
  EXPECT_TRUE(list.Row) << "needed for the next rows";
}

TEST_F(Template, BuildsTheDescribedObjects) {
  Write("shop/Shop.xml", R"xml(<template name="Shop" panel="Panel" anchor="stretch" _title="#title" _lines="#a #b"
      _prices="5 20">
    <object name="title" anchor="top-stretch" size="-40 80" pos="0 -10"><Text text="Shop" color="orange"/></object>
    <object name="a" active="false"><Text text="1" side="right"/></object>
    <object name="row"><object name="b"><Text text="2" enabled="false"/></object></object>
    <Panel><_tabs title="First" shown="#a"/><_tabs title="Second" shown="#a none #row"/></Panel>
  </template>)xml");
  SceneObject& canvas = SceneObject::Create("canvas");
  canvas.Rect().SetSize({1000, 500});

  // Building under a canvas of known size makes the stretched rectangles below predictable.
  const Panel& shop = Templates::Create<Panel>("Shop", &canvas);
  EXPECT_EQ(Written, "");
  EXPECT_EQ(shop.Trace, "awake with Shop ");
  EXPECT_EQ(shop.Prices, (std::vector{5, 20}));
  // A stretched axis adds its size to that of the parent, 1000 - 40 = 960, while the other axis
  // takes 80 as it is.
  EXPECT_EQ(shop.Host().Find("title")->Rect().Size(), (Vector2{960, 80}));
  // The canvas is 500 high around the origin, so its top is at 250, and the offset of -10 puts the
  // title's upper edge at 240.
  EXPECT_FLOAT_EQ(shop.Host().Find("title")->Rect().WorldCorners()[1].Y, 240);
  EXPECT_EQ(shop.Title->Tint, *Color::Parse("orange"));

  ASSERT_EQ(shop.Lines.size(), 2u);
  EXPECT_EQ(shop.Lines[0]->At, Side::Right);
  EXPECT_FALSE(shop.Lines[0]->Host().IsActive());
  EXPECT_FALSE(shop.Lines[1]->IsEnabled());
  ASSERT_EQ(shop.Tabs.size(), 2u);
  EXPECT_EQ(shop.Tabs[1].Title, "Second");
  ASSERT_EQ(shop.Tabs[1].Shown.size(), 3u);
  // The word "none" keeps its place in the list as an empty reference.
  EXPECT_FALSE(shop.Tabs[1].Shown[1]);
  EXPECT_EQ(shop.Tabs[1].Shown[2], shop.Host().Find("row")) << "the copy's own, not the original's";

  EXPECT_EQ(Templates::CreateInactive<Panel>("Shop", &canvas).Trace, "") << "nothing wakes before it is set up";
  // A template name also opens as a scene, although no builder was registered for it here.
  EXPECT_NE(Scenes::Open("Shop").GetComponentInChildren<Panel>(), nullptr);
  EXPECT_THROW(Templates::Create("Shops"), std::runtime_error);
  // The template exists but has no Knob, and asking for a missing class throws just as an unknown
  // template does.
  EXPECT_THROW(Templates::Create<Knob>("Shop"), std::runtime_error);
}

TEST_F(Template, LeavesOutThePartsOfAbsentModules) {
  // Tells the loader which unknown class names to expect. Whatever depends on Vault is dropped
  // silently, while the misspelled Pannel is still an error.
  AbsentClasses::Use([](std::string_view name) { return name == "Vault"; });
  Write("Menu.xml", R"xml(<template name="Menu" panel="Panel" _title="#a" _lines="#a #vault #b">
    <object name="a"><Text/></object>
    <object name="b"><Text/></object>
    <object name="shop" gold="3"><Vault id="vault" gold="5"/></object>
    <object name="knob"><Knob onClick="#shop.Open; #vault.Open; ^.Close"/></object>
    <object name="typo"><Pannel/></object>
  </template>)xml");
  Panel& menu = Templates::Create<Panel>("Menu");
  // The callback is static state, so it is taken back before the first check that might end the
  // test.
  AbsentClasses::Use(nullptr);
  // The reference to the vault is left out of the list instead of leaving an empty entry.
  EXPECT_EQ(menu.Lines.size(), 2u);
  menu.Trace.clear();
  menu.Host().GetComponentInChildren<Knob>()->Clicked.Invoke();
  // The calls to the vault and to the object that held it are gone, and the remaining call of the
  // same attribute still runs.
  EXPECT_EQ(menu.Trace, "close ");
  EXPECT_EQ(std::ranges::count(Written, '\n'), 1) << Written;
  EXPECT_NE(Written.find("Menu.xml:6: there is no component \"Pannel\""), std::string::npos) << Written;
}

TEST_F(Template, WiresEventsToHandlers) {
  Write("Shop.xml", R"xml(<template name="Shop" panel="Panel">
    <object name="label"><Text text="hello"/></object>
    <object name="knob"><Knob onClick="^.Choose(3); ^.Show(#label); #label.SetActive(false)"
                              onChange="^.Toggle; ^.Close"/></object>
  </template>)xml");
  Panel& shop = Templates::Create<Panel>("Shop");
  const Knob& knob = *shop.Host().GetComponentInChildren<Knob>();
  shop.Trace.clear();
  knob.Clicked.Invoke();
  knob.Changed.Invoke(true);
  // Calls run in the order in which they are written. Toggle receives the bool of the event, and
  // Close, which takes no argument, is called without it.
  EXPECT_EQ(shop.Trace, "choose 3 show hello on close ");
  EXPECT_FALSE(shop.Host().Find("label")->IsActive());
  EXPECT_EQ(Written, "");
}

TEST_F(Template, NestsAndOverridesOtherTemplates) {
  // The button and the shop refer to each other through _row. That is allowed because such a field
  // points to a prototype and does not build a copy inside.
  Write("Button.xml", R"xml(<template name="Button" size="320 120" _row="Shop" panel="Panel" _title="#text">
    <Knob onClick="^.Close"/>
    <object name="back"><object name="text"><Text text="OK" color="red"/></object></object>
  </template>)xml");
  Write("Shop.xml", R"xml(<template name="Shop" panel="Panel" _row="Button">
    <use template="Button" name="plain"/>
    <use template="Button" name="buy" anchor="bottom" onClick="^.Choose(7)" _prices="1">
      <change object="text"><Text text="Buy"/><object name="more"/></change>
    </use>
  </template>)xml");
  Panel& shop = Templates::Create<Panel>("Shop");
  ASSERT_EQ(Written, "");
  SceneObject& plain = *shop.Host().Find("plain");
  SceneObject& buy = *shop.Host().Find("buy");
  EXPECT_EQ(plain.GetComponent<Panel>()->Title->Value, "OK");
  EXPECT_EQ(buy.GetComponent<Panel>()->Title->Value, "Buy");
  // The change gives a text alone, so the colour from the button's own file must remain.
  EXPECT_EQ(buy.GetComponent<Panel>()->Title->Tint, *Color::Parse("red")) << "other fields are unchanged";
  EXPECT_NE(buy.Find("back/text/more"), nullptr);
  // The use sets another anchor, but the size still comes from the button.
  EXPECT_EQ(buy.Rect().Size(), (Vector2{320, 120}));

  shop.Trace.clear();
  buy.GetComponent<Knob>()->Clicked.Invoke();
  // The onClick of the use replaces the button's own, and its ^ means the shop, in whose file it
  // is written.
  EXPECT_EQ(shop.Trace, "choose 7 ");
  plain.GetComponent<Knob>()->Clicked.Invoke();
  // The plain button closes its own panel, so the trace of the shop stays as it was.
  EXPECT_EQ(shop.Trace, "choose 7 ") << "inside a template, ^ is that template";

  EXPECT_EQ(shop.Row, Templates::Find("Button"));
  EXPECT_EQ(Templates::Find("Button")->GetComponent<Panel>()->Row, Templates::Find("Shop"))
      << "each refers to the other";
  EXPECT_EQ(SceneTree::Find<Panel>(true), &shop) << "prototypes are not part of the scene";
}

TEST_F(Template, ANewOneHasEverythingThatItsClassRequires) {
  // The generated text is written back as a file and checked, which ties the generator to the same
  // class rules that the check enforces. Fields that can be left out are listed in a comment of
  // the XML.
  const std::string text = NewTemplate("Ranking");
  Write("Ranking.xml", text);
  EXPECT_EQ(CheckAll(), "") << text;
  EXPECT_NE(text.find("<!-- also: untyped title bindings -->"), text.npos) << text;
  EXPECT_NE(text.find("onClick=\"^.Refresh\""), text.npos) << text;
  EXPECT_NE(Templates::Create<Ranking>("Ranking").Rows->Original->GetComponent<Text>(), nullptr) << text;
  EXPECT_THROW(NewTemplate("Pannel"), std::runtime_error);
}

TEST_F(Template, TheCheckAppliesTheRulesOfClassTables) {
  // Meets the rules with as little as possible: the title is found on the same object, the
  // viewport replaces the scroll, and the row used as a slot template has a Text.
  Write("Right.xml", R"xml(<template name="Right">
    <Ranking rows="^"><bindings target="^"/></Ranking><Knob/><Text/><RowList original="Row" viewport="^"/>
  </template>)xml");
  Write("Row.xml", R"xml(<template name="Row"><Text/></template>)xml");
  Write("Wrong.xml", R"xml(<template name="Wrong">
    <Ranking/>
    <object name="list"><RowList original="#list"/></object>
    <object><Knob/><Text/><Ranking rows="#list" untyped="#list"><bindings/><bindings target="#list"/></Ranking></object>
    <Panel _title="#nothing"/>
  </template>)xml");
  EXPECT_EQ(CheckAll(), R"xml(Wrong.xml:2: Ranking needs a Knob on the same object
Wrong.xml:2: Ranking.rows is not set
Wrong.xml:2: Ranking.title is not set, and its object has no Text
Wrong.xml:3: RowList.scroll is not set, nor is viewport
Wrong.xml:4: Ranking.bindings.target is not set
Wrong.xml:4: Ranking.bindings.target: "list" has no Knob
Wrong.xml:4: Ranking.rows: the slot template "list" has no Text
Wrong.xml:4: Ranking.untyped refers to a list: name the class of its slots in the table, with .ListOf<T>()
Wrong.xml:5: _title: there is no object "nothing"
)xml");
}

TEST_F(Template, APartialOneIsCheckedWhereItIsUsed) {
  Write("List.xml", R"xml(<template name="List" partial="true"><RowList viewport="^"/></template>)xml");
  Write("Page.xml", R"xml(<template name="Page">
    <use template="List" original="Page"/>
    <use template="List"/>
  </template>)xml");
  EXPECT_EQ(CheckAll(), "Page.xml:3: RowList.original is not set\n");
}

TEST_F(Template, AFrameTakesTheChildrenOfItsUser) {
  // The children attribute names the object that receives what a user puts inside, so the
  // button-like text written in the shop ends up under "body".
  Write("Frame.xml", R"xml(<template name="Frame" children="body" panel="Panel" _title="#text">
    <Panel><_tabs shown="#text #body"/></Panel>
    <object name="card"><object name="text"><Text text="inner"/></object><object name="body"/></object>
  </template>)xml");
  Write("Shop.xml", R"xml(<template name="Shop" panel="Panel" _title="#text" _lines="#heading">
    <use template="Frame" name="frame">
      <Panel><_tabs shown="#text"/></Panel>
      <change object="card/text" id="heading"/>
      <object name="text"><Text text="outer"/><Knob onClick="^.Show(#text)"/></object>
    </use>
  </template>)xml");
  Panel& shop = Templates::Create<Panel>("Shop");
  ASSERT_EQ(Written, "");
  // Two objects are called "text". An id is looked up in the file that uses it, so #text means the
  // outer one in the shop and the inner one in the frame.
  SceneObject* text = shop.Host().Find("frame/card/body/text");
  ASSERT_NE(text, nullptr);
  text->GetComponent<Knob>()->Clicked.Invoke();
  EXPECT_EQ(shop.Trace, "awake with outer show outer ");
  // The change gives the inner text an id of its own, which lets the shop refer to it across the
  // boundary.
  EXPECT_EQ(shop.Lines.at(0)->Value, "inner");
  // The record given by the shop takes the place of the frame's, which had listed two objects.
  EXPECT_EQ(shop.Host().Find("frame")->GetComponent<Panel>()->Tabs.at(0).Shown, std::vector{Ref(text)});
}

TEST_F(Template, AVariantExtendsATemplateAndReplacesItsClasses) {
  Write("Row.xml", R"xml(<template name="Row"><Engine.Low.Badge/></template>)xml");
  Write("Shop.xml", R"xml(<template name="Shop" panel="Panel" _title="#text">
    <object name="text"><Text text="shop"/></object>
    <use template="Row" name="row"/>
  </template>)xml");
  // The replacement reaches into templates that are used inside, here the badge of the row.
  Write("Fair.xml",
        R"xml(<template name="Fair" extends="Shop" classes="Panel=FairPanel Engine.Low.Badge=Engine.High.Badge">
    <change object="text"><Text text="fair"/></change>
  </template>)xml");
  ASSERT_EQ(CheckAll(), "");
  FairPanel& fair = Templates::Create<FairPanel>("Fair");
  EXPECT_EQ(fair.Trace, "awake with fair ");
  // A lookup for Panel also finds classes derived from it, so a count of 1 shows that the old
  // component was replaced and not joined by a new one.
  EXPECT_EQ(fair.Host().GetComponents<Panel>().size(), 1u);
  EXPECT_NE(fair.Host().Find("row")->GetComponent<High::Badge>(), nullptr);
  // The variant must leave the template that it extends unchanged.
  EXPECT_EQ(typeid(*Templates::Get("Shop").GetComponent<Panel>()), typeid(Panel));

  // The file is written anew without a call to Forget, so the check has to read it from disk
  // again.
  Write("Fair.xml", R"xml(<template name="Fair" extends="Shop" classes="Pannel=FairPanel Panel"/>)xml");
  Write("Loop.xml", R"xml(<template name="Loop" extends="Loop"/>)xml");
  EXPECT_EQ(CheckAll(),
            "Fair.xml:1: \"Panel\" must name two classes: Old=New\n"
            "Fair.xml:1: classes: there is no component \"Pannel\" to replace\n"
            "Loop.xml:1: the template \"Loop\" contains itself\n");
}

TEST_F(Template, OfClassesWithOneNameTheMostDerivedWinsAndUnrelatedOnesAreAnError) {
  // High::Badge derives from Low::Badge and wins. Neither Twin derives from the other, so the
  // short name is an error, while the qualified name in the same file still works.
  EXPECT_EQ(Type::Find("Badge", Type::Of<Component>()), &Type::Of<High::Badge>());
  Write("Both.xml", R"xml(<template name="Both"><Twin/><Engine.Low.Twin/></template>)xml");
  EXPECT_EQ(CheckAll(), "Both.xml:1: the class name \"Twin\" is ambiguous: Engine.High.Twin Engine.Low.Twin\n");
  EXPECT_NE(Templates::Get("Both").GetComponent<Low::Twin>(), nullptr);
}

TEST_F(Template, ReportsEveryErrorWithItsLine) {
  Write("a/Bad.xml", R"xml(<template name="Bad" panel="Panel" _titel="#x" _title="#x"
      _lines="#tex">
    <object name="text" anchor="middle" sise="3"><Text txt="a" side="up"/><Textt/></object>
    <object name="x"><Knob onClick="^.Chose(3)" onChange="^.Choose"/></object>
    <object name="y"><Knob onClick="^.Choose(many)" onChange="Choose"/></object>
    <use template="Bat"/><use template="Bad"/>
    <change object="z"/>
    <Panel><_tab/></Panel><Image sprite="ui/nothing"/>
  </template>)xml");
  // A file that cannot be parsed yields one error and does not keep the check from reading the
  // others.
  Write("Cut.xml", "<template name=\"Cut\">\n<object>\n</template>");
  Write("Other.xml", "<template name=\"Another\"/>");
  // The report is ordered by file, then by line and then by text, so new messages have to be
  // inserted at their sorted place.
  EXPECT_EQ(CheckAll(), R"xml(a/Bad.xml:1: _title: "#x" has no Text
a/Bad.xml:1: neither "Bad" nor its components have a field "_titel" (_title?)
a/Bad.xml:2: _lines: there is no object "tex" (text?)
a/Bad.xml:3: "middle" is not a valid anchor
a/Bad.xml:3: Text has no field "txt" (text?)
a/Bad.xml:3: Text.side: "up" is not a valid Side
a/Bad.xml:3: neither "text" nor its components have a field "sise" (size?)
a/Bad.xml:3: there is no component "Textt" (Text?)
a/Bad.xml:4: onChange: handler "Choose" takes Int32, but the event passes bool
a/Bad.xml:4: onClick: "^" has no handler "Chose" (Choose?)
a/Bad.xml:5: onChange: "Choose" is not a call of the form ^.Handler or #id.Handler(argument)
a/Bad.xml:5: onClick: handler "Choose" does not take "many"
a/Bad.xml:6: the template "Bad" contains itself
a/Bad.xml:6: there is no template "Bat" (Bad?)
a/Bad.xml:7: Bad has no object "z"
a/Bad.xml:8: Image.sprite: "ui/nothing" is not a valid Sprite
a/Bad.xml:8: Panel has no records "_tab" (_tabs?)
Cut.xml:3: Start-end tags mismatch
Other.xml:1: the template name must match the file name: name="Other"
)xml");
  EXPECT_EQ(Written, "") << "Check returns errors without logging them";

  Templates::Forget();
  Templates::Create("Bad");
  Templates::Create("Bad");
  // The 17 are the lines for a/Bad.xml above: 2 + 1 + 5 + 2 + 2 + 2 + 1 + 2. Creating it a second
  // time adds none, and the errors of the other files are not logged.
  EXPECT_EQ(std::ranges::count(Written, '\n'), 17) << "each error is logged once";
}

TEST_F(Template, CheckValidatesNamedContent) {
  UseTheme();
  // The clip calls a handler named Close. The panel in the first template has one, and the second
  // template has no component with it, so the same controller is accepted in one and rejected in
  // the other.
  WriteContent("animations/lid.json", R"({"start": "a", "states": {"a": {"clip": "a"}},
    "clips": {"a": {"calls": [{"at": 1, "handler": "Close"}]}}})");
  Write("Right.xml", R"xml(<template name="Right" panel="Panel" _title="^"><Text/>
    <Label style="body" font="text"/><Animator controller="lid"/><TweenAnimation field="Label.color" to="red"/>
  </template>)xml");
  Write("Wrong.xml", R"xml(<template name="Wrong">
    <Label style="bdy" font="txt"/>
    <Animator controller="lid"/><Animator controller="none"/>
    <ParticleEffect effect="rain"/><AudioEmitter event="event:/nothing"/>
    <TweenAnimation field="Image.color"/><TweenAnimation ease="Slow"/>
  </template>)xml");
  // Names of fonts, styles, controllers, effects, sounds and easings are plain text in the XML;
  // the check is what looks them up before a screen is shown.
  EXPECT_EQ(CheckAll(), R"xml(Wrong.xml:2: font: there is no font "txt"
Wrong.xml:2: style: there is no text style "bdy"
Wrong.xml:3: controller: clip "a": no component on Prototypes.Wrong has a handler "Close"
Wrong.xml:3: controller: there is no usable controller "none"
Wrong.xml:4: effect: there is no effect "rain"
Wrong.xml:4: event: there is no sound "event:/nothing"
Wrong.xml:5: ease: there is no easing "Slow"
Wrong.xml:5: field: there is no "Image" on Prototypes.Wrong
)xml");
}

TEST_F(Template, ResolvesThemeSpacingNames) {
  UseTheme();
  Write("Card.xml", R"xml(<template name="Card" size="200 200">
    <object name="rows" anchor="stretch" offsets="edge 10"><VerticalGroup spacing="small" padding="1 small 2 edge"/></object>
  </template>)xml");
  const SceneObject& rows = *Templates::Create("Card").Find("rows");
  // Stretching with offsets takes them off both sides: 200 - 2 * 48 = 104 and 200 - 2 * 10 = 180.
  EXPECT_EQ(rows.Rect().Size(), (Vector2{104, 180}));
  EXPECT_EQ(rows.GetComponent<VerticalGroup>()->Spacing(), 16);
  // Names and numbers may be mixed in one value; "small" becomes 16 and "edge" becomes 48 at their
  // places.
  EXPECT_EQ(rows.GetComponent<VerticalGroup>()->Padding(), (Border{1, 16, 2, 48}));
  EXPECT_EQ(Written, "");
}

TEST_F(Template, ShowsPlaceholdersForMissingContent) {
  Write("Torn.xml", R"xml(<template name="Torn"><Image sprite="ui/nothing"/>
    <use template="Gone" name="gone" size="30 40" onClick="^.Close"/></template>)xml");
  const SceneObject& torn = Templates::Create("Torn");
  EXPECT_EQ(torn.GetComponent<Image>()->CurrentSprite(), Sprites::Placeholder());
  const SceneObject& gone = *torn.Find("gone");
  EXPECT_EQ(gone.GetComponent<Image>()->CurrentSprite(), Sprites::Placeholder());
  EXPECT_EQ(gone.Rect().Size(), (Vector2{30, 40}));
  // One line is for the sprite and one for the template. The size still applies to the
  // placeholder, and the onClick on it adds no further error.
  EXPECT_EQ(std::ranges::count(Written, '\n'), 2) << Written;

  Write("Cut.xml", "<templ");
  Templates::Forget();
  // A file that exists but cannot be parsed gives a placeholder, unlike an unknown name, for which
  // Create throws.
  EXPECT_EQ(Templates::Create("Cut").GetComponentInChildren<Image>()->CurrentSprite(), Sprites::Placeholder());
}

}  // namespace
}  // namespace Engine
