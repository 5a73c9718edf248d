/*
 * Merges a list of item configs by repeatedly taking the first remaining entry, folding its
 * matches into it and carrying the others over to the next pass.
 */
#include "parts/core/items/ItemsUtils.h"

namespace Parts {

ItemConfigs ItemsUtils::CombineItems(const ItemConfigs& items) {
  ItemConfigs combined;
  ItemConfigs rest = items;
  // Null entries must go first, because the loop dereferences the entries.
  std::erase(rest, nullptr);
  while (!rest.empty()) {
    const std::shared_ptr<IItemConfig> first = rest.front();
    std::shared_ptr<IItemConfig> sum = first;
    ItemConfigs others;
    for (std::size_t at = 1; at < rest.size(); ++at) {
      if (!first->IsSameAs(*rest[at])) {
        others.push_back(rest[at]);
      } else if (sum) {
        sum = sum->CombineWith(*rest[at]);
      }
    }
    if (sum) combined.push_back(std::move(sum));
    rest = std::move(others);
  }
  return combined;
}

}  // namespace Parts
