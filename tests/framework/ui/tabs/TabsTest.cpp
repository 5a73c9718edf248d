/*
 * Checks tab views, which show one tab at a time and keep buttons, scrolling and the current index
 * in step. Fixed tabs and buttons are collected in sets and matched by enum value, while dynamic
 * views are given a count and create or fill their tabs by position. The tests switch by button,
 * call, swipe or timer, and Trace collects the indices that are reported. Views with references to
 * fill in before they awake start on an inactive object.
 */
#include "engine/ui/layout/Fitters.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/grids/VirtualGridLayoutGroup.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/tabs/TabsViewCarousel.h"
#include "framework/ui/tabs/TabsViewConstant.h"
#include "framework/ui/tabs/TabsViewDynamic.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

// The values differ from the positions 0 and 1, which shows whether an index means an enum value
// or a place in the list.
enum class Stage { Group = 3, Final = 5 };
ENUM(Stage, Group, Final);

class StageTab : public TabInstanceWithEnum<Stage> {
 public:
  void Setup(Stage stage, bool isOpen) {
    _type = stage;
    IsOpen = isOpen;
  }
  // A closed tab refuses to be selected, which makes a switch to it fail.
  bool CanGetSelected() const override { return IsOpen; }
  void SetState(bool visible, bool /*instant*/) override { IsVisible = visible; }

  bool IsOpen = true;
  bool IsVisible = false;
};
class StageButton : public TabButtonWithEnum<Stage> {
 public:
  void Setup(Stage stage) { _type = stage; }
};
TYPE(StageTab, TabInstance) {}
TYPE(StageButton, TabButton) {}

class TabsTest : public ControlTest {
 protected:
  StageTab& AddTab(SceneObject& parent, Stage stage, bool isOpen = true) {
    // Each tab is placed 400 units to the right of the one before, so the tabs form a row of pages
    // as wide as the view.
    auto& tab = Add("tab", parent, {400.f * static_cast<float>(Tabs.size()), 0, 400, 800}).AddComponent<StageTab>();
    tab.Setup(stage, isOpen);
    Refer(TabSet, "_tabs", tab);
    Tabs.push_back(&tab);
    return tab;
  }
  StageButton& AddButton(Stage stage) {
    auto& button = SceneObject::Create("button", Root).AddComponent<StageButton>();
    button.Setup(stage);
    Refer(ButtonSet, "_buttons", button);
    return button;
  }
  template <class T>
  T& AddView() {
    auto& view = SceneObject::Create("tabs", Root, false).AddComponent<T>();
    Refer(view, "_tabSet", TabSet);
    Refer(view, "_buttonSet", ButtonSet);
    // Subscribed before the view awakes, so a tab chosen on activation is reported too.
    view.TabChangedEvent.Add(&view, [this](int index) { Trace += std::to_string(index) + " "; });
    return view;
  }

  std::vector<StageTab*> Tabs;
  TabsViewGenericTabSet& TabSet = SceneObject::Create("set", Root).AddComponent<TabsViewGenericTabSet>();
  TabViewGenericButtonSet& ButtonSet = SceneObject::Create("set", Root).AddComponent<TabViewGenericButtonSet>();
};

TEST_F(TabsTest, ShowsOneTabAtATime) {
  // Shares its index with the next tab and comes first, so a search for 3 finds this one.
  StageTab& closed = AddTab(*Root, Stage::Group, false);
  StageTab& group = AddTab(*Root, Stage::Group);
  StageTab& final = AddTab(*Root, Stage::Final);
  StageButton& button = AddButton(Stage::Final);
  auto& view = AddView<TabsViewConstantNoScroll>();
  view.Host().SetActive(true);
  button.OnButtonClicked();
  EXPECT_TRUE(final.IsVisible);
  EXPECT_EQ(Trace, "5 ");
  EXPECT_FALSE(view.SwitchToTab(3, false)) << "the first of that index is closed";
  EXPECT_TRUE(final.IsVisible);
  EXPECT_EQ(view.TrySwitchingToTabWithEnum(Stage::Final), &final);
  // Without an enum type the index is a position, so 1 is the second tab. With Stage it is an enum
  // value, so 5 is the final tab.
  EXPECT_EQ(view.GetTabByIndex(1), &group);
  EXPECT_EQ(view.GetTabByIndex(7), nullptr);
  EXPECT_EQ(view.GetTabByIndex<Stage>(5), &final);
  EXPECT_FALSE(view.SwitchToTab(9, false));
  EXPECT_NE(Written.find("Could not snap to tab: could not find tab with given index"), std::string::npos);
  EXPECT_FALSE(closed.IsVisible);
}

class PagesTest : public TabsTest {
 protected:
  PagesTest() {
    SceneObject& content = Add("content", View.Host(), {0, 0, 1200, 800});
    View.SetContent(&content);
    View.SetVertical(false);
    // The snapping follows the scroll position through this event, so it has to be connected
    // before a page is moved.
    View.ValueChanged.Add(&Snap, &ScrollRectSnap::OnScrollValueChanged);
  }
  ScrollRectEx& View = AddBox("view", *Root, {0, 0, 400, 800}, Colors::White).Host().AddComponent<ScrollRectEx>();
  ScrollRectSnap& Snap = View.Host().AddComponent<ScrollRectSnap>();
};

TEST_F(PagesTest, ButtonsFollowThePages) {
  for (const Stage stage : {Stage::Group, Stage::Final}) {
    AddTab(*View.Content(), stage);
    AddButton(stage);
  }
  // Two pages of 400 need 800 instead of the 1200 set by the fixture. The first page is then at
  // the normalized position 0 and the second at 1.
  View.Content()->Rect().SetSizeDelta({800, 800});
  auto& view = AddView<TabsViewConstantScrollable>();
  Refer(view, "_scrollRectSnap", Snap);
  view.Host().SetActive(true);
  Wait(0.1);
  // Drops what the activation reported, so that the trace starts with the swipe.
  Trace.clear();
  // Moves by 100, a quarter of a page, which is enough to go on to the next one.
  Swipe({300, 400}, {200, 400}, 4);
  Wait(0.4);
  EXPECT_EQ(Trace, "5 ");
  EXPECT_TRUE(view.SwitchToTab(3, false));
  Wait(0.4);
  EXPECT_EQ(View.NormalizedPosition().X, 0);
  EXPECT_EQ(Trace, "5 3 ");
}

TEST_F(PagesTest, GridPagesStartAtTheInitialTabAndDoNotSnapDuringADrag) {
  SceneObject& content = *View.Content();
  // With the pivot on the left, the anchored position is that of the left edge, so page n rests at
  // -400 * n.
  content.Rect().SetPivot({0, 0});
  content.Rect().SetAnchoredPosition({});
  // The content gets as wide as its grid prefers, so the scroll range follows the number of pages.
  content.AddComponent<ContentSizeFitter>().SetHorizontalFit(FitMode::PreferredSize);
  auto& cells = content.AddComponent<VirtualGridLayoutGroup>();
  cells.SetCellSize({400, 800});
  cells.SetConstraint(GridConstraint::FixedRowCount, 1);
  auto& grid = content.AddComponent<LoopGridController>();
  SceneObject& page = SceneObject::Create("page", &SceneTree::Prototypes());
  page.AddComponent<StageTab>();
  Refer(grid, "PrefabTemplate", page);
  Refer(grid, "Scroll", View);
  Refer(grid, "ScrollRectSnap", Snap);
  auto& tabs = SceneObject::Create("tabs", Root, false).AddComponent<TabsViewDynamicScrollable>();
  Refer(tabs, "_tabs", grid);
  tabs.Host().SetActive(true);

  // Five pages starting at index 3, which rests at -3 * 400 = -1200.
  tabs.Setup(5, {}, {}, 3);
  Wait(0.5);
  EXPECT_EQ(tabs.CurrentTabIndex(), 3);
  EXPECT_FLOAT_EQ(content.Rect().AnchoredPosition().X, -1200);

  Down({50, 400});
  // Drags by 270 to the right, to about -930. That is nearer to page 2 at -800 than to page 3, so
  // the index changes at once, but the content stays under the finger until it is released.
  Move({320, 400});
  const Vector2 held = content.Rect().AnchoredPosition();
  Wait(0.5);
  EXPECT_EQ(tabs.CurrentTabIndex(), 2);
  EXPECT_EQ(content.Rect().AnchoredPosition(), held);
  Up({320, 400});
  Wait(0.5);
  EXPECT_FLOAT_EQ(content.Rect().AnchoredPosition().X, -800);
}

TEST_F(PagesTest, ACarouselAdvancesAndPausesAfterAManualSwitch) {
  SceneObject& page = SceneObject::Create("page", Root);
  auto& tabs = SceneObject::Create("tabs", Root).AddComponent<TabsViewDynamicNoScroll>();
  Refer(tabs, "_tabContainer", page);
  SceneObject& buttonTemplate = SceneObject::Create("button", &SceneTree::Prototypes());
  buttonTemplate.AddComponent<TabButtonDynamic>();
  auto& buttons = SceneObject::Create("buttons", Root).AddComponent<Slots>();
  Refer(buttons, "_slotTemplate", buttonTemplate);
  Refer(tabs, "_buttons", buttons);
  auto& carousel = SceneObject::Create("carousel", Root, false).AddComponent<TabsViewCarousel>();
  Set(carousel, "_switchTime", "1");
  Set(carousel, "_cooldown", "3");
  Refer(carousel, "_tabsView", tabs);
  carousel.Host().SetActive(true);

  // Before Setup there are no tabs, so the call has no effect and leaves the view uninitialized.
  tabs.SwitchToTab(0);
  EXPECT_FALSE(tabs.Initialized());
  tabs.Setup(3, [this](SceneObject&, int index) { Trace += std::to_string(index) + " "; }, {}, 1);
  EXPECT_EQ(Trace, "1 ");
  // One second shows the next tab, and after the last of three the count wraps around to 0.
  Wait(1.1);
  EXPECT_EQ(Trace, "1 2 ");
  Wait(1);
  EXPECT_EQ(Trace, "1 2 0 ") << "and from the beginning";
  // A manual switch pauses the carousel for three seconds: nothing moves after 2.5, and after 3.5
  // it goes on from 2 to 0.
  dynamic_cast<TabButton&>(*buttons.SpawnedSlots()[2]).OnButtonClicked();
  Wait(2.5);
  EXPECT_EQ(Trace, "1 2 0 2 ");
  Wait(1);
  EXPECT_EQ(Trace, "1 2 0 2 0 ");
  tabs.Setup(0, {});
  // The carousel keeps running here and must cope with a view that has no tabs.
  Wait(2);
  EXPECT_TRUE(buttons.SpawnedSlots().empty());
}

}  // namespace
}  // namespace Halvik
