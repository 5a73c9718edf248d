/*
 * Plays scripts on pages with item pickers and compares what was chosen with the taps. ChosenIn
 * reads the state from the picker itself, while the expect lines and the search for marks check
 * what is shown on the screen. The two can differ after scrolling, when slots are used again for
 * other cards.
 */
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "framework/ui/pickers/ItemsPicker.h"
#include "tests/demos/gallery/ViewGallery.h"

namespace Halvik {
namespace {

template <class T>
using Choices = std::map<std::uint64_t, T>;

// Returns the selection, keyed by card number.
template <class T>
Choices<T> ChosenIn(std::string_view picker) {
  Choices<T> chosen;
  for (const auto& item : OnScreen::Get(picker).GetComponent<ItemsPicker<T>>()->SelectedItems()) {
    // Cards in the default state are left out, for example false or an amount of 0, so a choice
    // that was taken back leaves no entry.
    if (item.State != T()) chosen[item.Id()] = item.State;
  }
  return chosen;
}

TEST_F(ViewGallery, Pickers) {
  Play("GalleryPickers", R"(
      wait 0.2
      tap one/GalleryChoice[1]/touch
      tap one/GalleryChoice[2]/touch
      tap "spawned 2/touch"
      tap "spawned 4/touch"
      tap "spawned 5/touch"
      tap "spawned 1/touch"
      drag three 0 900 0.3
      wait 2
      drag three 0 -900 0.1
      wait 0.3
      drag three 0 -900 0.1
      wait 3
      picture pickers)");
  // The second tap replaces the first. Index 2 in the script is card 3.
  EXPECT_EQ(ChosenIn<bool>("one"), (Choices<bool>{{3, true}}));
  // Cards 2, 4, 5 and 1 were tapped in this order, and the first of them is no longer chosen.
  EXPECT_EQ(ChosenIn<bool>("three"), (Choices<bool>{{1, true}, {4, true}, {5, true}})) << "a drag chooses nothing";
  // Marks are identified by the text next to them, because the slot that shows a card can change
  // while scrolling. A set makes their order irrelevant.
  std::set<std::string> marked;
  for (const SceneObject* mark : OnScreen::Find("three/chosen")) marked.insert(*OnScreen::TextOf(*mark->Parent()));
  EXPECT_EQ(marked, (std::set<std::string>{"Knight 1", "Cook 4", "Goblin 5"})) << "in slots that were used again";
}

TEST_F(ViewGallery, AmountsAndParts) {
  Play("GalleryAmounts", R"(
      expect text total "Nobody yet"
      picture amounts-none
      tap GalleryAmount[0]/more
      tap clear
      expect text total "Nobody yet"
      tap GalleryAmount[1]/more
      tap GalleryAmount[1]/more
      tap GalleryAmount[2]/more
      tap GalleryAmount[0]/less
      expect text GalleryAmount[1]/amount "2"
      expect text total "3 heroes"
      tap GallerySet[0]/gem
      tap GallerySet[0]/potion
      tap GallerySet[1]/shield
      tap GallerySet[2]/gem
      tap GallerySet[2]/shield
      wait 0.3
      picture amounts)");
  // Card 1 was cleared, and a tap on less at zero did not change it. Two taps and one tap on the
  // next cards give the total of 3.
  EXPECT_EQ(ChosenIn<int>("amounts"), (Choices<int>{{2, 2}, {3, 1}}));
  EXPECT_TRUE(OnScreen::Get("clear").GetComponent<Button>()->IsInteractable());
  using Parts = ElementsSetState;
  // Gem is element 0, shield 1 and potion 2. In the first set the potion replaced the gem, while
  // the third keeps both gem and shield.
  EXPECT_EQ(ChosenIn<Parts>("parts"), (Choices<Parts>{{1, Parts({2})}, {2, Parts({1})}, {3, Parts({0, 1})}}));
}

}  // namespace
}  // namespace Halvik
