/*
 * Drives a grid collection and its selection extension through a real view and checks what the
 * slots show. The fixture wires the album, the loop grid and the slot template together, and
 * subscribes one listener that both filters the items and logs selection changes. Each test calls
 * Setup first, since that fills the grid with slots, then clicks slots and compares a compact text
 * of letters and state marks.
 */
#include "engine/ui/layout/Fitters.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/grids/VirtualGridLayoutGroup.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/pickers/collections/GridCollectionFilter.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {
namespace {

struct Stamp {
  char Letter;
  bool IsRare;
};
using Stamps = std::vector<std::shared_ptr<Stamp>>;

class StampSlot : public SelectableGridCollectionSlot<Stamp> {
 public:
  // Yields the letter plus a mark for the state: a space while nothing is chosen, "+" for the
  // chosen slot and "-" for the others once there is a choice.
  std::string Text() const { return std::string(1, Item()->Letter) + " -+"[static_cast<int>(State) % 3]; }
  void SetIsSelected(SelectedState state) override {
    SelectableGridCollectionSlot::SetIsSelected(state);
    State = state;
  }
  // Remembers the last state handed to SetIsSelected, so that Text() can show it.
  SelectedState State = SelectedState::Neutral;

 private:
  void SetupItem(const ConfigPtr&, const ItemPtr&) override {}
};
class Album : public ExtendableGridCollection<Stamp> {};
class Choice : public SelectableGridCollectionExtension<Stamp> {};
TYPE(StampSlot, SelectableGridCollectionSlot<Stamp>) {}
TYPE(Album, BasicGridCollection<Stamp>) {}
TYPE(Choice, SelectableGridCollectionExtension<Stamp>) {}

// The member initialisers run before the constructor body, so the body can already wire up
// Template, Shown and Chosen.
class GridCollectionTest : public ViewTest {
 protected:
  GridCollectionTest() {
    SceneObject& view = UiTest::Add("view", *Root, {0, 0, 400, 400});
    auto& scroll = view.AddComponent<ScrollRectEx>();
    SceneObject& content = UiTest::Add("content", view, {0, 0, 400, 400});
    scroll.SetContent(&content);
    // Cells of 100 by 100 in a view of 400 by 400 leave room for all three stamps at once, so each
    // gets a slot without scrolling.
    content.AddComponent<VirtualGridLayoutGroup>().SetCellSize({100, 100});
    auto& grid = content.AddComponent<LoopGridController>();
    Template.Rect().SetSizeDelta({100, 100});
    Template.AddComponent<StampSlot>();
    Refer(grid, "PrefabTemplate", Template);
    Refer(grid, "Scroll", scroll);
    Write(Chosen, "_multipleSelection", "false");
    // The grid reference is set through the field's type information, looked up on Album and
    // applied to the Shown instance.
    Type::Of<Album>().FindField("_grid")->Value->Refer(Type::Of<Album>().FindField("_grid")->In(&Shown), &grid);
    Shown.ApplyItemsFilterEvent().Subscribe(&Filter, &RareFilter::Apply);
    Chosen.SelectedSlotChangedEvent().Subscribe(&Filter, &RareFilter::OnChanged);
  }

  struct RareFilter : Tracked {
    void Apply(Album::Filtering& filtering) {
      if (HidesRare) std::erase_if(filtering.ShownItems, [](const auto& stamp) { return stamp->IsRare; });
    }
    // Logs the letter with "+" or "-" in order of arrival. It dereferences the item, so a change
    // must carry one.
    void OnChanged(Choice::SelectionChange& change) {
      Received += std::string(1, change.Item->Letter) + (change.IsSelected ? "+" : "-");
    }
    bool HidesRare = false;
    std::string Received;
  };

  // Searches the tree afresh at each call, so slots fetched after a Refresh or Setup are the
  // current ones.
  std::vector<StampSlot*> Slots() const { return Root->GetComponentsInChildren<StampSlot>(); }
  std::string Text() const {
    std::string text;
    for (const StampSlot* slot : Slots()) text += slot->Text();
    return text;
  }

  RareFilter Filter;
  SceneObject& Template = SceneObject::Create("stamp", &SceneTree::Prototypes());
  Album& Shown = Add<Album>("album");
  // Sits on the same host object as Shown, so Shown has to be declared before it.
  Choice& Chosen = Shown.Host().AddComponent<Choice>();
  Stamps All{std::make_shared<Stamp>('A', false), std::make_shared<Stamp>('B', true),
             std::make_shared<Stamp>('C', false)};
};

TEST_F(GridCollectionTest, SingleSelection) {
  Shown.Setup({}, All);
  EXPECT_EQ(Text(), "A B C ");
  Slots()[0]->OnClickToSelect();
  EXPECT_EQ(Text(), "A+B-C-");
  // Moving the choice from A to C is logged as "C+" alone, with no "A-". The second click on C
  // takes the choice back, logs "C-" and returns all slots to neutral.
  Slots()[2]->OnClickToSelect();
  Slots()[2]->OnClickToSelect();
  EXPECT_EQ(Text(), "A B C ");
  EXPECT_EQ(Filter.Received, "A+C+C-");
  EXPECT_EQ(Chosen.SelectedSlot(), nullptr);
  // Choosing null still leaves one entry in SelectedItems, yet no slot is marked and all stay
  // neutral.
  Chosen.SetSelectedItem(nullptr);
  EXPECT_EQ(Chosen.SelectedItems().size(), 1u);
  EXPECT_EQ(Text(), "A B C ");
}

TEST_F(GridCollectionTest, MultipleSelection) {
  Write(Chosen, "_multipleSelection", "true");
  Shown.Setup({}, All);
  for (StampSlot* slot : Slots()) slot->OnClickToSelect();
  // With several items chosen, SelectedItem gives the earliest one still chosen: A at first, then
  // B once A is clicked off.
  EXPECT_EQ(Chosen.SelectedItem(), All[0]);
  Slots()[0]->OnClickToSelect();
  EXPECT_EQ(Chosen.SelectedItem(), All[1]);
  EXPECT_EQ(Text(), "A-B+C+");
}

TEST_F(GridCollectionTest, FiltersWorkOnACopy) {
  Shown.Setup({}, All);
  Slots()[0]->OnClickToSelect();
  Filter.HidesRare = true;
  Shown.Refresh();
  EXPECT_EQ(Text(), "A C ") << "and nothing is chosen any more";
  EXPECT_EQ(Shown.OriginalItems().size(), 3u);
  // Indices count the shown items only: with B hidden, index 1 is C and index 2 is past the end,
  // which gives null.
  EXPECT_EQ(Shown.GetItemAtIndex(1), All[2]);
  EXPECT_EQ(Shown.GetItemAtIndex(2), nullptr);
  Filter.HidesRare = false;
  Shown.Refresh();
  EXPECT_EQ(Text(), "A B C ");
}

TEST_F(GridCollectionTest, UnselectableItemsAndHintsInvokeTheirCallbacks) {
  auto config = std::make_shared<StampSlot::SelectableConfig>();
  std::string received;
  config->CanSelectionStateChange = [](const auto& stamp, SelectedState) { return !stamp->IsRare; };
  config->ClickedNotSelectableAction = [&](const auto& stamp) { received += std::string("no ") + stamp->Letter; };
  Shown.Setup({config}, All);
  Slots()[1]->OnClickToSelect();
  // A may be selected, but no hint action is set yet, so the hint click falls back to
  // ClickedNotSelectableAction and adds "no A". Once HintClickedAction is set, the same click adds
  // " hint A" instead.
  Slots()[0]->OnHintClick();
  config->HintClickedAction = [&](const auto& stamp) { received += std::string(" hint ") + stamp->Letter; };
  Shown.Setup({config}, All);
  Slots()[0]->OnHintClick();
  EXPECT_EQ(received, "no Bno A hint A");
  EXPECT_EQ(Chosen.SelectedItem(), nullptr);
}

}  // namespace
}  // namespace Halvik
