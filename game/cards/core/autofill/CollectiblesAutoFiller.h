#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/pickers/PickerSlotData.h"

namespace Zemlo {

class StaticItem;

// Chooses duplicates that pay for a card chest. Each copy is worth its quality in stars. The copies are counted in the
// constructor, which needs the main thread; the choice can be made on any thread.
class CollectiblesAutoFiller {
 public:
  // The spare copies of one card: all but the first, which stays in the album.
  struct SpareCopies {
    std::shared_ptr<StaticItem> Card;
    std::int64_t Count = 0;
  };
  using Selection = std::vector<PickerSlotData<int>>;  // the cards with the number of copies

  // The cards to choose from. Earlier ones are used up first.
  explicit CollectiblesAutoFiller(const std::vector<std::uint64_t>& sourceIds);
  explicit CollectiblesAutoFiller(std::vector<SpareCopies> source) : _source(std::move(source)) {}

  // Chooses copies worth exactly `starsToFill`: as many one-star copies as possible, then as many two-star copies, and
  // so on. If that is impossible, it takes copies in order until they are worth enough. Returns false if all of them
  // are not; `selection` then has all of them.
  bool TryAutoFill(std::int64_t starsToFill, Selection& selection) const;

 private:
  bool TryFillExactly(std::int64_t stars, Selection& selection) const;
  bool TryFillInOrder(std::int64_t stars, Selection& selection) const;

  std::vector<SpareCopies> _source;
};

}  // namespace Zemlo
