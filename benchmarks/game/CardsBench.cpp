/*
 * Times filling a price from spare cards of mixed qualities, against the same task with a tenth of
 * the copies and of the price.
 */
#include "benchmarks/Bench.h"
#include "game/cards/core/autofill/CollectiblesAutoFiller.h"
#include "game/config/items/StaticItem.h"

namespace Zemlo {
namespace {

using Source = std::vector<CollectiblesAutoFiller::SpareCopies>;

Source CopiesOf(const std::vector<std::int32_t>& qualities, std::int64_t count) {
  Source source;
  for (const std::int32_t quality : qualities) {
    const auto card = std::make_shared<StaticItem>();
    card->Key = source.size() + 1;
    card->Quality = quality;
    // The copies are shared out evenly: 2,000 over five qualities makes 400 of each, over ten 200.
    source.push_back({card, count / std::ssize(qualities)});
  }
  return source;
}

// Mixes with many choices, with a single one, and with none for an exact total.
std::function<void()> FillFrom(std::int64_t copies, std::int64_t price) {
  std::vector<CollectiblesAutoFiller> fillers;
  for (const std::vector<std::int32_t>& qualities :
       {std::vector{1, 2, 3, 4, 5}, {5, 4, 3, 2, 1, 1, 2, 3, 4, 5}, {4, 5}, {2, 4}, {3}}) {
    fillers.emplace_back(CopiesOf(qualities, copies));
  }
  return [fillers, price] {
    CollectiblesAutoFiller::Selection selection;
    // Asks for 999 or 99, both odd and divisible by 3: the qualities 2 and 4 add up only to even
    // totals, while 3 alone can reach them.
    for (const CollectiblesAutoFiller& filler : fillers) Bench::Use(filler.TryAutoFill(price - 1, selection));
  };
}

BENCH(CardFill, "card-fill") {
  Bench::Compare(name, FillFrom(2000, 1000), {{"tenth-of-the-price", FillFrom(200, 100)}});
}

}  // namespace
}  // namespace Zemlo
