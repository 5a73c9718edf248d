/*
 * Maps data keys to the fields of shop products and daily login rewards. Nested rewards are read
 * through their own types, and the map keys are set separately through SetKey.
 */
#include "game/config/shop/StaticShops.h"

namespace Zemlo {

TYPE(ShopRewards, Bridge) {
  Member("en", &ShopRewards::Energy);
}
TYPE(StaticShopProduct, Bridge) {
  Member("i1", &StaticShopProduct::AssetId);
  Member("id", &StaticShopProduct::Id);
  Member("n", &StaticShopProduct::Name);
  Member("pr", &StaticShopProduct::GemsPrice);
  Member("t1", &StaticShopProduct::Description);
  Member("is_promo", &StaticShopProduct::IsPromo);
  Member("rewards", &StaticShopProduct::Rewards);
  Member("repl", &StaticShopProduct::ReplaceId);
}
TYPE(DailyLoginReward, Bridge) {
  Member("No", &DailyLoginReward::No);
  Member("day", &DailyLoginReward::Day);
  Member("reward", &DailyLoginReward::Reward);
}

}  // namespace Zemlo
