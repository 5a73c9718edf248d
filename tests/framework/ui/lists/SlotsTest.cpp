/*
 * Checks lists that build their rows from templates: which instances are reused, hidden or
 * destroyed when the entries change. A small slot component adds its name to a static text when it
 * wakes, so a missing name betrays setup after activation and an additional one a new instance.
 * Rebuild names the slots by index, and Shown lists them for comparison. Checks for destroyed
 * objects run a frame first, because a removed slot is only hidden until then.
 */
#include "engine/controls/ScrollView.h"
#include "engine/controls/TouchArea.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/GridGroup.h"
#include "engine/ui/layout/LineGroup.h"
#include "framework/ui/lists/slots/GridSlotsWithFallbackRow.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

class NameSlot : public Component {
 public:
  std::string Name;
  static inline std::string Woken;

 protected:
  void Awake() override { Woken += Name + " "; }
};
class OtherSlot : public NameSlot {};
TYPE(NameSlot, Component) {}
TYPE(OtherSlot, NameSlot) {}

class SlotsTest : public ControlTest {
 protected:
  SlotsTest() {
    // The text is static and would carry over from the previous test. The templates themselves
    // must not wake, or their empty names would show up in it.
    NameSlot::Woken.clear();
    Template.AddComponent<NameSlot>();
    OtherTemplate.AddComponent<OtherSlot>();
  }

  template <class T>
  T& AddSlots(const char* name = "slots") {
    T& slots = SceneObject::Create(name, Root).AddComponent<T>();
    Refer(slots, "_slotTemplate", Template);
    return slots;
  }
  template <class T>
  static void Rebuild(T& slots, int count) {
    slots.template RebuildSlots<NameSlot>(count, [](NameSlot& slot, int index) { slot.Name = std::to_string(index); });
  }
  // Returns the slots' names, hidden ones in parentheses: "0 1 (2)".
  template <class T>
  static std::string Shown(T& slots) {
    std::string shown;
    // Visits hidden slots too; they still have the name from their last setup.
    slots.template ExecuteOnEach<NameSlot>(
        [&](NameSlot& slot) { shown += slot.Host().IsActive() ? slot.Name + " " : "(" + slot.Name + ") "; });
    return shown;
  }

  SceneObject& Template = SceneObject::Create("row", &SceneTree::Prototypes());
  SceneObject& OtherTemplate = SceneObject::Create("other", &SceneTree::Prototypes());
};

TEST_F(SlotsTest, ReusesSlotsAndSetsThemUpBeforeActivation) {
  Slots& slots = AddSlots<Slots>();
  int rebuilt = 0;
  slots.SlotsRebuiltEvent.Add(&slots, [&rebuilt] { ++rebuilt; });
  Rebuild(slots, 3);
  EXPECT_EQ(NameSlot::Woken, "0 1 2 ");
  const std::vector<Ref<Component>> before = slots.SpawnedSlots();
  Rebuild(slots, 3);
  EXPECT_EQ(slots.SpawnedSlots(), before);
  EXPECT_EQ(NameSlot::Woken, "0 1 2 ") << "no new instances";
  Rebuild(slots, 1);
  EXPECT_EQ(Shown(slots), "0 ");
  EXPECT_FALSE(before[2]->Host().IsActive()) << "gone from the screen at once";
  FrameLoop::Step();
  EXPECT_FALSE(before[2]);
  // A negative count empties the list and still raises the event, which makes four rebuilds: 3, 3,
  // 1 and -1.
  Rebuild(slots, -1);
  EXPECT_EQ(Shown(slots), "");
  EXPECT_EQ(rebuilt, 4);
}

TEST_F(SlotsTest, ATapIsNotMeantForARowThatHasTakenThePlaceOfAnother) {
  Slots& slots = AddSlots<Slots>();
  slots.Host().AddComponent<TouchArea>();
  // Rebuilds by entry ids instead of a count, which lets the list notice that a different entry
  // now occupies a place.
  const auto takesTapAfter = [&](const std::vector<std::int64_t>& ids) {
    slots.RebuildSlots<NameSlot>(ids, [](NameSlot&, std::int64_t) {});
    Wait(0.1);
    return PointerSystem::TakesPress(slots.Host(), {});
  };
  EXPECT_TRUE(takesTapAfter({1, 2, 3}));
  EXPECT_TRUE(takesTapAfter({1, 2, 3, 4})) << "all others are still where they were";
  EXPECT_TRUE(takesTapAfter({1, 2, 3}));
  // Entry 3 moves up to where 2 was, so a finger aimed at 2 would hit it. Adding or removing 4 at
  // the end moved nothing.
  EXPECT_FALSE(takesTapAfter({1, 3}));
  Wait(1);
  EXPECT_FALSE(takesTapAfter({1, 4}));
  Wait(1);
  slots.DestroySlots();
  EXPECT_TRUE(takesTapAfter({5, 6})) << "the list is filled anew";
}

TEST_F(SlotsTest, KeepsSurplusSlotsHidden) {
  Slots& slots = AddSlots<Slots>();
  Set(slots, "_keepInMemory", "5");
  Rebuild(slots, 6);
  Rebuild(slots, 2);
  // Five slots may stay: the two in use and three hidden ones, so the first surplus slot, 2, is
  // destroyed. The next rebuild takes the hidden 3 and 4 and renames them 2 and 3.
  EXPECT_EQ(Shown(slots), "0 1 (3) (4) (5) ");
  Rebuild(slots, 4);
  EXPECT_EQ(Shown(slots), "0 1 2 3 (5) ");
  EXPECT_EQ(NameSlot::Woken, "0 1 2 3 4 5 ");
  slots.DestroySlots();
  FrameLoop::Step();
  EXPECT_TRUE(slots.Host().Children().empty());
}

TEST_F(SlotsTest, LogsInvalidTemplates) {
  Slots& slots = AddSlots<Slots>();
  // The template has a NameSlot but no OtherSlot, so nothing may reach the callback.
  slots.RebuildSlots<OtherSlot>(2, [](OtherSlot&, int) { FAIL(); });
  EXPECT_NE(Written.find("created slot is not of type"), std::string::npos);
  EXPECT_TRUE(slots.SpawnedSlots().empty());
  Template.Destroy();
  FrameLoop::Step();
  Rebuild(slots, 1);
  EXPECT_NE(Written.find("cannot instantiate slot of type"), std::string::npos);
}

TEST_F(SlotsTest, AnIncompleteRowUsesTheFallbackSlots) {
  for (const auto& [order, grid, row] : {std::tuple("GridBeforeFallback", "0 1 2 3 4 5 ", "6 "),
                                         std::tuple("GridAfterFallback", "1 2 3 4 5 6 ", "0 ")}) {
    auto& slots = AddSlots<GridSlotsWithFallbackRow>();
    Slots& rest = AddSlots<Slots>("rest");
    auto& layout = slots.Host().AddComponent<GridGroup>();
    layout.SetConstraint(GridConstraint::FixedColumnCount, 3);
    Refer(slots, "_gridLayout", layout);
    Refer(slots, "_fallbackRowSlots", rest);
    Set(slots, "_order", order);
    // 7 entries in 3 columns leave 7 % 3 = 1 for the fallback row: the last entry or the first,
    // depending on the order. Iteration visits the grid first in both cases.
    Rebuild(slots, 7);
    EXPECT_EQ(Shown(rest), row);
    EXPECT_EQ(Shown(slots), std::string(grid) + row);
    // Fewer entries than columns: 2 % 3 = 2, so the grid stays empty and both go to the fallback
    // row.
    Rebuild(slots, 2);
    EXPECT_EQ(Shown(slots), "0 1 ");
    EXPECT_EQ(Shown(rest), "0 1 ");
    slots.DestroySlots();
    EXPECT_EQ(Shown(slots), "");
  }
}

TEST_F(SlotsTest, ReordersAndReusesSlotsOfDifferentTemplates) {
  auto& slots = SceneObject::Create("chat", Root).AddComponent<SlotsWithDifferentTemplates>();
  const auto rebuild = [&](const std::string& kinds) {
    slots.RebuildSlots<NameSlot>(
        static_cast<int>(kinds.size()), [](NameSlot& slot, int index) { slot.Name = std::to_string(index); },
        [&](int index) -> NameSlot* {
          const char kind = kinds[static_cast<std::size_t>(index)];
          if (kind == '-') return nullptr;
          // OtherSlot derives from NameSlot, so the same lookup works for both templates.
          return (kind == 'A' ? Template : OtherTemplate).GetComponent<NameSlot>();
        });
  };
  rebuild("AAB");
  const std::vector<Ref<Component>> before = slots.SpawnedSlots();
  // The second entry now needs the B slot and the third takes the remaining A. The old slots are
  // therefore used in the order 0, 2, 1, and their objects are moved to match.
  rebuild("ABA");
  EXPECT_EQ(slots.SpawnedSlots(), (std::vector<Ref<Component>>{before[0], before[2], before[1]}));
  EXPECT_EQ(slots.Host().Children()[1].get(), &before[2]->Host());
  EXPECT_EQ(NameSlot::Woken, "0 1 2 ");
  const auto fail = [](NameSlot&, int) { throw std::runtime_error("no data"); };
  const auto first = [&](int) { return Template.GetComponent<NameSlot>(); };
  // The callback's exception reaches the caller but must leave the list usable: the next rebuild
  // ends with exactly one child, since the entry without a template is skipped.
  EXPECT_THROW(slots.RebuildSlots<NameSlot>(3, fail, first), std::runtime_error);
  rebuild("B-");
  FrameLoop::Step();
  EXPECT_EQ(slots.Host().Children().size(), 1);
  EXPECT_NE(Written.find("provided template is null"), std::string::npos);
}

TEST_F(SlotsTest, ScrollsToTheEndOnNewEntries) {
  SceneObject& object = AddBox("view", *Root, {0, 0, 400, 300}, Colors::White).Host();
  auto& view = object.AddComponent<ScrollView>();
  view.SetHorizontal(false);
  SceneObject& content = Add("content", object, {0, 0, 400, 0});
  content.Rect().SetPivot({0, 1});
  content.AddComponent<VerticalGroup>().SetControlsSize(false, false);
  content.AddComponent<ContentSizeFitter>().SetVerticalFit(FitMode::PreferredSize);
  view.SetContent(&content);
  auto& slots = AddSlots<ScrolledSlots>();
  Refer(slots, "_scrollRect", view);
  slots.SetScrollOnNewElements(true);

  Rebuild(slots, 10);
  FrameLoop::Step();
  EXPECT_NEAR(view.NormalizedPosition().Y, 0, 0.001f);
  Rebuild(slots, 11);
  EXPECT_NEAR(view.NormalizedPosition().Y, 0, 0.001f) << "it was at its end";
  // 0 is the end of the list and 1 its start. Entry 5 of 11 has five others on either side, hence
  // 0.5.
  slots.ScrollTo(5);
  EXPECT_NEAR(view.NormalizedPosition().Y, 0.5f, 0.001f);
  Rebuild(slots, 12);
  EXPECT_GT(view.NormalizedPosition().Y, 0.4f) << "does not scroll when away from the end";
  const float place = view.NormalizedPosition().Y;
  // Valid indices are 0 to 11; the ones just outside are ignored.
  slots.ScrollTo(12);
  slots.ScrollTo(-1);
  EXPECT_EQ(view.NormalizedPosition().Y, place);
}

}  // namespace
}  // namespace Halvik
