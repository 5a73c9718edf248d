/*
 * Tests how spare copies of cards are picked to reach a number of stars, first on hand-made cases
 * and then against a full search on random ones. Filled runs the filler once and keeps its
 * selection in two forms: the slots in the filler's order, and the sorted stars, which can be
 * compared whichever cards they came from.
 */
#include <random>

#include <gtest/gtest.h>

#include "game/cards/core/autofill/CollectiblesAutoFiller.h"
#include "game/config/items/StaticItem.h"

namespace Zemlo {
namespace {

using Copies = std::vector<std::pair<std::int32_t, std::int64_t>>;  // the quality and the number of copies of each card

CollectiblesAutoFiller FillerOf(const Copies& cards) {
  std::vector<CollectiblesAutoFiller::SpareCopies> source;
  for (const auto& [quality, count] : cards) {
    const auto card = std::make_shared<StaticItem>();
    // Keys count from 1 in the order of the list, so Filled finds a card's quality at its id minus
    // 1.
    card->Key = source.size() + 1;
    card->Quality = quality;
    source.push_back({card, count});
  }
  return CollectiblesAutoFiller(source);
}

struct Filled {
  bool IsEnough = false;
  std::vector<int> Stars;  // of each copy, ascending
  std::string Slots;       // e.g. "1:2 3:1": card and copies

  explicit Filled(const Copies& cards, std::int64_t target) {
    CollectiblesAutoFiller::Selection selection;
    IsEnough = FillerOf(cards).TryAutoFill(target, selection);
    for (const auto& slot : selection) {
      Slots += std::to_string(slot.Id()) + ":" + std::to_string(slot.State) + " ";
      Stars.insert(Stars.end(), static_cast<std::size_t>(slot.State), cards[slot.Id() - 1].first);
    }
    std::ranges::sort(Stars);
  }
};

TEST(AutoFill, ChoosesTheCheapestCardsThatFit) {
  struct Case {
    Copies Cards;
    std::int64_t Target;
    bool IsEnough;
    const char* Slots;
  };
  // In the second case 1 + 1 + 4 makes exactly 6, so the card with five stars stays out. In the
  // fourth, two copies of 2 stars give 4 for a target of 3, which still counts as enough.
  for (const Case& c : std::initializer_list<Case>{
           {{{1, 1}, {1, 1}, {1, 1}}, 3, true, "1:1 2:1 3:1 "},
           {{{1, 2}, {4, 1}, {5, 1}}, 6, true, "1:2 2:1 "},
           {{{1, 1}, {2, 2}, {1, 2}}, 4, true, "1:1 3:1 2:1 "},  // an earlier card first
           {{{2, 2}}, 3, true, "1:2 "},                          // there is no exact choice
           {{{2, 2}, {5, 0}}, 5, false, "1:2 "},
           {{{3, 4}}, 0, true, ""},
           {{}, 2, false, ""},
       }) {
    const Filled filled(c.Cards, c.Target);
    EXPECT_EQ(filled.Slots, c.Slots);
    EXPECT_EQ(filled.IsEnough, c.IsEnough) << c.Slots;
  }
}

// Finds the smallest choice by trying all of them, lowest stars first.
bool FindSmallest(std::array<int, 6> counts, int from, int left, std::vector<int>& chosen) {
  if (left == 0) return true;
  for (int stars = from; stars <= std::min(left, 5); ++stars) {
    // The count drops below zero when no copy is left, which still reads as none. The array is
    // passed by value, so the caller's counts stay as they were.
    if (counts[static_cast<std::size_t>(stars)]-- <= 0) continue;
    chosen.push_back(stars);
    // Starting again from the same stars allows further copies and keeps the choice ascending, so
    // the first hit is the smallest.
    if (FindSmallest(counts, stars, left - stars, chosen)) return true;
    chosen.pop_back();
    ++counts[static_cast<std::size_t>(stars)];
  }
  return false;
}

TEST(AutoFill, FindsTheSameChoiceAsAFullSearch) {
  // A fixed seed gives the same 500 rounds in each run, so a reported round can be repeated.
  std::mt19937 random(7);
  for (int round = 0; round < 500; ++round) {
    std::array<int, 6> counts{};
    Copies cards;
    for (int stars = 1; stars <= 5; ++stars) {
      counts[static_cast<std::size_t>(stars)] = static_cast<int>(random() % 4);
      cards.emplace_back(stars, counts[static_cast<std::size_t>(stars)]);
    }
    const int target = 1 + static_cast<int>(random() % 30);
    std::vector<int> smallest;
    // Skips targets that no choice meets exactly, as the search has no answer to compare with.
    if (!FindSmallest(counts, 1, target, smallest)) continue;
    EXPECT_EQ(Filled(cards, target).Stars, smallest) << "round " << round;
  }
}

}  // namespace
}  // namespace Zemlo
