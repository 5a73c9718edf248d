/*
 * Picks spare card copies to pay a price in stars. TryFillExactly counts the copies by quality,
 * lets ReachableSums work out which sums they can make, and then chooses from quality 1 up to 5.
 * Only if no exact sum exists does TryFillInOrder take copies in source order and accept
 * overpaying.
 */
#include "game/cards/core/autofill/CollectiblesAutoFiller.h"

#include <algorithm>
#include <array>

#include "engine/math/Saturated.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

namespace {

constexpr int MaxQuality = 5;
using Counts = std::array<std::int64_t, MaxQuality + 1>;  // copies by quality

// Leaves out null cards, cards without a spare copy (an amount of 0 gives a count of -1) and
// qualities that would index outside Counts.
bool HasStars(const CollectiblesAutoFiller::SpareCopies& copies) {
  return copies.Count > 0 && copies.Card && copies.Card->Quality >= 1 && copies.Card->Quality <= MaxQuality;
}

// For each quality, which sums can be made from copies of this and all higher qualities.
class ReachableSums {
 public:
  ReachableSums(const Counts& available, std::size_t stars) {
    _sums[MaxQuality + 1].assign(stars + 1, false);
    _sums[MaxQuality + 1][0] = true;
    std::vector<std::int64_t> used(stars + 1);  // the fewest copies of the current quality that make each sum
    for (std::size_t quality = MaxQuality; quality >= 1; --quality) {
      const std::vector<char>& higher = _sums[quality + 1];
      std::vector<char>& sums = _sums[quality];
      sums.assign(stars + 1, false);
      // Goes upwards so that sum - quality is already done for this quality. With one two-star and
      // one five-star copy, 7 is reachable through 5, but 4 is not, as 2 has used the only
      // two-star copy.
      for (std::size_t sum = 0; sum <= stars; ++sum) {
        const bool canAddCopy = sum >= quality && sums[sum - quality] && used[sum - quality] < available[quality];
        sums[sum] = higher[sum] || canAddCopy;
        // A sum that higher qualities can make needs no copy of this one, which leaves the most
        // copies for larger sums.
        used[sum] = higher[sum] || !canAddCopy ? 0 : used[sum - quality] + 1;
      }
    }
  }

  bool Has(int lowestQuality, std::int64_t sum) const {
    return _sums[static_cast<std::size_t>(lowestQuality)][static_cast<std::size_t>(sum)];
  }

 private:
  std::array<std::vector<char>, MaxQuality + 2> _sums;
};

}  // namespace

CollectiblesAutoFiller::CollectiblesAutoFiller(const std::vector<std::uint64_t>& sourceIds) {
  for (const std::uint64_t id : sourceIds) {
    _source.push_back({FindStaticItem(id), PlayerItemsExtensions::GetAmount(id) - 1});
  }
}

bool CollectiblesAutoFiller::TryAutoFill(std::int64_t starsToFill, Selection& selection) const {
  selection.clear();
  // TryFillExactly adds nothing unless it succeeds, so TryFillInOrder starts with an empty
  // selection.
  return starsToFill <= 0 || TryFillExactly(starsToFill, selection) || TryFillInOrder(starsToFill, selection);
}

bool CollectiblesAutoFiller::TryFillExactly(std::int64_t stars, Selection& selection) const {
  Counts available{};
  std::int64_t availableStars = 0;
  for (const SpareCopies& copies : _source) {
    if (!HasStars(copies)) continue;
    AddSaturated(available[static_cast<std::size_t>(copies.Card->Quality)], copies.Count);
    AddSaturated(availableStars, SaturatedProduct(copies.Card->Quality, copies.Count));
  }
  if (availableStars < stars) return false;
  const ReachableSums sums(available, static_cast<std::size_t>(stars));
  if (!sums.Has(1, stars)) return false;

  for (int quality = 1; quality <= MaxQuality; ++quality) {
    // Has(quality, stars) holds at the start of each round, so some count from 0 up fits and the
    // loop below ends. For 6 stars from three one-star copies and one five-star copy, chosen drops
    // from 3 to 1. After quality 5 the rest is 0.
    std::int64_t chosen = std::min(available[static_cast<std::size_t>(quality)], stars / quality);
    while (!sums.Has(quality + 1, stars - chosen * quality)) --chosen;
    stars -= chosen * quality;
    for (const SpareCopies& copies : _source) {
      if (chosen == 0) break;
      if (!HasStars(copies) || copies.Card->Quality != quality) continue;
      const std::int64_t taken = std::min(chosen, copies.Count);
      selection.emplace_back(copies.Card, static_cast<int>(taken));
      chosen -= taken;
    }
  }
  return true;
}

bool CollectiblesAutoFiller::TryFillInOrder(std::int64_t stars, Selection& selection) const {
  for (const SpareCopies& copies : _source) {
    if (stars <= 0) break;
    if (!HasStars(copies)) continue;
    // Rounds up, so the last card may overpay: 7 stars in three-star copies need (7 + 2) / 3 = 3
    // copies, and stars ends at -2.
    const std::int64_t needed = (stars + copies.Card->Quality - 1) / copies.Card->Quality;
    const std::int64_t taken = std::min(copies.Count, needed);
    selection.emplace_back(copies.Card, static_cast<int>(taken));
    stars -= taken * copies.Card->Quality;
  }
  return stars <= 0;
}

}  // namespace Zemlo
