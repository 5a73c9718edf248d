/*
 * Tests item selection from the bottom up. The selection managers are first driven directly with
 * ids, which they resolve through a lookup into a card provider, to check order, limits and the
 * reported updates. The picker is then run with real slots, whose stored callbacks stand in for
 * user input, along with a filter and a listener for state changes. Items and selections are
 * compared as short texts, such as "A+B-".
 */
#include "framework/ui/pickers/ItemPickerDataProviderBase.h"
#include "framework/ui/pickers/ItemsPicker.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {
namespace {

// Its id is its letter.
struct Card : IAllowedElementsProvider {
  explicit Card(char letter) : Letter(letter) {}
  std::uint64_t GetId() const override { return static_cast<std::uint64_t>(Letter); }
  std::optional<std::set<std::uint64_t>> GetAllowedElements() const override { return Allowed; }

  char Letter;
  // The parts this card may hold; without a value, any part is accepted.
  std::optional<std::set<std::uint64_t>> Allowed;
};

// Apply returns true for the cards to hide, which are those whose letter is in Letters. Changing
// Letters alone tells nobody; Changed has to be raised afterwards.
struct HiddenCards : Tracked, IItemPickerDataFilter<Card> {
  bool Apply(const Card& card) const override { return Letters.find(card.Letter) != Letters.npos; }
  IWeakObservable<>& FilterChangedEvent() override { return Changed; }
  std::string Letters;
  WeakEvent<> Changed;
};

struct Cards : ItemPickerDataProviderBase<Card> {
  explicit Cards(const std::string& letters, Filter filter = nullptr) : ItemPickerDataProviderBase(std::move(filter)) {
    for (const char letter : letters) All.push_back(std::make_shared<Card>(letter));
  }
  std::vector<std::shared_ptr<Card>> GetDataInternal() override {
    // Counts how often the data is built, so a test can notice needless rebuilds.
    ++Builds;
    return All;
  }
  std::vector<std::shared_ptr<Card>> All;
  int Builds = 0;
};

std::string Text(const PickerSlotData<int>& item) {
  return static_cast<char>(item.Id()) + std::to_string(item.State);
}
std::string Text(const PickerSlotData<bool>& item) {
  // The letter has to become a string first, because adding a char to a literal would be pointer
  // arithmetic.
  return std::string(1, static_cast<char>(item.Id())) + (item.State ? "+" : "-");
}
std::string Text(const PickerSlotData<ElementsSetState>& item) {
  std::string text{static_cast<char>(item.Id())};
  // Parts are joined without a separator, so the tests keep to single digits: A with parts 1 and 5
  // reads "A15".
  for (const std::uint64_t part : item.State.Data()) text += std::to_string(part);
  return text;
}
template <class T>
std::string Text(const std::vector<T>& items) {
  std::string text;
  for (const T& item : items) text += (text.empty() ? "" : " ") + Text(item);
  return text;
}

struct SelectionCase {
  // No value means no limit, while 0 means that nothing can stay selected.
  std::optional<int> Limit;
  std::string_view Changes;  // a word starting with "=" replaces the whole selection
  std::string_view Updated;  // by the last change
  std::string_view Selected;
};

class PickerSelections : public testing::TestWithParam<SelectionCase> {};

// Plays the words of Changes in turn. "A1" sets A to state 1, and "=D1A1" replaces the selection
// with D then A, read as pairs of letter and digit. Only single changes write to updated, so a
// replacement leaves the earlier result in place.
TEST_P(PickerSelections, KeepOrderAndLimit) {
  Cards cards("ABCD");
  const auto find = [&](std::uint64_t id) { return cards.GetData(id); };
  BasicItemPickerSelectionManager<int> selection(GetParam().Limit, find);
  std::istringstream words{std::string(GetParam().Changes)};
  std::vector<PickerSlotData<int>> updated;
  for (std::string word; words >> word;) {
    if (word[0] == '=') {
      std::vector<PickerSlotData<int>> items;
      for (std::size_t at = 1; at < word.size(); at += 2) {
        // Makes new cards instead of taking those of the provider, so items can only be matched by
        // id.
        items.emplace_back(std::make_shared<Card>(word[at]), word[at + 1] - '0');
      }
      selection.UpdateSelection(items);
    } else {
      updated = selection.ChangeSelectionState(static_cast<std::uint64_t>(word[0]), word[1] - '0');
    }
  }
  EXPECT_EQ(Text(updated), GetParam().Updated) << GetParam().Changes;
  EXPECT_EQ(Text(selection.SelectedItems()), GetParam().Selected) << GetParam().Changes;
}

// A freed place is reused: after B0, D lands between A and C. Repeating a state, or clearing an
// item that isn't selected, reports nothing. In a replacement the unknown X is dropped, and the
// second A overwrites the state of the first but keeps its place. With limit 2, "=A1B1C1" keeps A
// and B; C1 then pushes out A, the oldest, and reports "C1 A0". With limit 0, A is added and
// pushed out in the same change.
INSTANTIATE_TEST_SUITE_P(ItemsPicker, PickerSelections,
                         testing::Values(SelectionCase{{}, "A1 B1 C1 B0 D1", "D1", "A1 D1 C1"},  //
                                         SelectionCase{{}, "A1 =D1A1", "A1", "D1 A1"},           //
                                         SelectionCase{{}, "A2 A5", "A5", "A5"},                 //
                                         SelectionCase{{}, "A2 A2", "", "A2"},                   //
                                         SelectionCase{{}, "B0", "", ""},                        //
                                         SelectionCase{{}, "=A1X1B1A3", "", "A3 B1"},            //
                                         SelectionCase{1, "A1 B1", "B1 A0", "B1"},               //
                                         SelectionCase{2, "=A1B1C1 C1", "C1 A0", "B1 C1"},       //
                                         SelectionCase{0, "A1", "A1 A0", ""}));

TEST(GroupedPickerSelection, CountsPartsOfAllItems) {
  Cards cards("AB");
  cards.All[1]->Allowed = {2, 7, 9};
  const auto find = [&](std::uint64_t id) { return cards.GetData(id); };
  // The limit of 3 counts parts across all cards, not cards.
  GroupedItemsPickerSelectionManager selection(3, find);
  using State = ElementsSetState;

  selection.ChangeSelectionState('A', State({1, 2}));
  selection.ChangeSelectionState('B', State({7}));
  // A holds 1 and 2, so B growing from one part to two makes four. A gives up 1 and keeps 2, and
  // the update lists both cards, the changed one first.
  EXPECT_EQ(Text(selection.ChangeSelectionState('B', State({7, 9}))), "B79 A2");
  EXPECT_EQ(Text(selection.ChangeSelectionState('B', State({2, 7, 9}))), "B279 A");
  EXPECT_EQ(Text(selection.SelectedItems()), "A B279") << "an item that lost all its parts stays";
  // Feeding the selection back in drops A, which has no parts left.
  selection.UpdateSelection(selection.SelectedItems());
  EXPECT_EQ(Text(selection.SelectedItems()), "B279");

  // B may not hold 1, so only 7 counts, leaving room for two parts. A takes them in ascending
  // order, 1 and 5, and 9 no longer fits.
  selection.UpdateSelection({{cards.All[1], State({1, 7})}, {cards.All[0], State({5, 1, 9})}});
  EXPECT_EQ(Text(selection.SelectedItems()), "B7 A15");
}

// Keeps the text it was given and the picker's callback, so a test can report a state change as
// the slot itself would.
class CardSlot : public Component {
 public:
  std::string Shown;
  ItemsPicker<bool>::OnStateChanged Change;
};
TYPE(CardSlot, Component) {}

class ItemsPickerTest : public ViewTest {
 protected:
  ItemsPickerTest() {
    Template.AddComponent<CardSlot>();
    Refer(Rows, "_slotTemplate", Template);
    Refer(Picker, "_nonVirtualSlots", Rows);
    Write(Picker, "_slotsType", "Slots");
    Picker.SelectedStateChangedEvent().Subscribe(&Listen, &Listener::OnChanged);
  }
  void SetUpPicker(std::optional<int> limit, const std::vector<PickerSlotData<bool>>& selected = {}) {
    const auto show = [](const PickerSlotData<bool>& item, CardSlot& slot, const auto& onStateChanged) {
      slot.Shown = Text(item);
      slot.Change = onStateChanged;
    };
    // Refused is read at each call, so a test can set it after Setup. Its initial 0 matches no
    // card.
    const auto mayApply = [this](std::uint64_t id, bool, bool) { return id != static_cast<std::uint64_t>(Refused); };
    Picker.Setup<CardSlot>(Provider, show, mayApply, selected, limit);
  }
  std::string Shown() {
    std::string shown;
    // Inactive rows add nothing, so a card that was filtered out vanishes from the text.
    Rows.ExecuteOnEach<CardSlot>([&](CardSlot& slot) { shown += slot.Host().IsActive() ? slot.Shown : ""; });
    return shown;
  }
  // The row picks whose callback is used and the letter picks the id it sends, so the caller has
  // to keep the two in step.
  void Choose(std::size_t row, char letter, bool state) {
    dynamic_cast<CardSlot&>(*Rows.SpawnedSlots()[row]).Change(static_cast<std::uint64_t>(letter), state);
  }

  struct Listener : Tracked {
    void OnChanged(PickerSlotData<bool>& item) { Received += Text(item); }
    std::string Received;
  };
  Listener Listen;
  char Refused = 0;
  std::shared_ptr<HiddenCards> Filter = std::make_shared<HiddenCards>();
  // Takes Filter as it is built, so Filter has to be declared first.
  std::shared_ptr<Cards> Provider = std::make_shared<Cards>("ABC", Filter);
  SceneObject& Template = SceneObject::Create("card", &SceneTree::Prototypes());
  Slots& Rows = Add<Slots>("rows");
  SingleSelectItemsPicker& Picker = Add<SingleSelectItemsPicker>("picker");
};

TEST_F(ItemsPickerTest, ShowsTheSelection) {
  SetUpPicker(1);
  EXPECT_EQ(Shown(), "A-B-C-");
  Choose(0, 'A', true);
  Choose(1, 'B', true);
  // Choosing B again changes nothing and raises no event. The earlier switch to B logged "B+"
  // before "A-", as the limit of 1 pushed A out.
  Choose(1, 'B', true);
  EXPECT_EQ(Shown(), "A-B+C-");
  // Empties the log too, so the later checks see new events only.
  EXPECT_EQ(std::exchange(Listen.Received, {}), "A+B+A-");

  Refused = 'C';
  Choose(2, 'C', true);
  EXPECT_EQ(Shown(), "A-B+C-");
  EXPECT_EQ(Listen.Received, "");

  // A direct update selects C even though Refused still names it, and the listener hears nothing.
  Picker.UpdateSelection({{Provider->All[2], true}});
  EXPECT_EQ(Shown(), "A-B-C+");
  EXPECT_EQ(Listen.Received, "");
}

TEST_F(ItemsPickerTest, DeselectsFilteredItems) {
  SetUpPicker({}, {{Provider->All[0], true}, {Provider->All[1], true}});
  EXPECT_EQ(Provider->Builds, 2) << "one for the selection, one for the slots";
  Filter->Letters = "B";
  // Raising the event makes the picker drop B from both the rows and the selection. Unlike the
  // initial selection, this deselection is reported to the listener.
  Filter->Changed.Raise();
  EXPECT_EQ(Shown(), "A+C-");
  EXPECT_EQ(Listen.Received, "B-");
  EXPECT_EQ(Text(Picker.SelectedItems()), "A+");
}

}  // namespace
}  // namespace Halvik
