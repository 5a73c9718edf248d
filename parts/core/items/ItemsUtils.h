#pragma once

#include "parts/core/items/IItemConfig.h"

namespace Parts::ItemsUtils {

// Sums matching entries, keeping the order of first appearance.
ItemConfigs CombineItems(const ItemConfigs& items);

}  // namespace Parts::ItemsUtils
