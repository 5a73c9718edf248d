#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/pickers/ItemsPicker.h"

namespace Zemlo {

// A picker that lists sets with the template CardPickerSet.
namespace CardSetsPicker {

// At most `limit` cards can be selected, and none that needs a higher level than the player's.
void Setup(GroupedItemsPicker& picker, std::shared_ptr<IItemsPickerDataProvider> sets, int limit);
std::vector<std::uint64_t> SelectedCards(const GroupedItemsPicker& picker);

}  // namespace CardSetsPicker

}  // namespace Zemlo
