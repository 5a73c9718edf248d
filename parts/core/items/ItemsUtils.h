#pragma once

#include "parts/core/items/IItemConfig.h"

namespace Parts::ItemsUtils {

// Entries that stand for one thing added up, in the order in which they first appear.
ItemConfigs CombineItems(const ItemConfigs& items);

}  // namespace Parts::ItemsUtils
