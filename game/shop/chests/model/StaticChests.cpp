/*
 * Describes the configured chests: how their fields are named in the data, what a preview lists
 * and which chests name a key. The group "static_chests" makes them available to
 * ChestsDataProvider, through which the shop's logic looks them up by id.
 */
#include "game/shop/chests/model/StaticChests.h"

#include "framework/data/BoolConverter.h"
#include "framework/staticdata/StaticData.h"
#include "parts/core/items/ItemConfig.h"

namespace Zemlo {

ENUM(ChestType, Chest, CardPack, Lottery, EventCardPack).UnknownIsZero();

// The strings have to match the names in the configuration data. The C++ members can be renamed
// freely, the strings cannot.
TYPE(StaticChest, Bridge) {
  Member("t", &StaticChest::Type);
  Member("n", &StaticChest::Name);
  Member("a1", &StaticChest::ShopPreviewId);
  Member("a2", &StaticChest::BackgroundId);
  Member("a3", &StaticChest::ChestAnimationId);
  Member("a4", &StaticChest::Background2Id);
  Member("a5", &StaticChest::SeasonChestBackground);
  Member("a6", &StaticChest::ChestPreviewAssetId);
  Member("a7", &StaticChest::SeasonBannerChestId);
  Member("a8", &StaticChest::HomeIconId);
  Member("lvl", &StaticChest::RequiredLevel);
  Member("fea", &StaticChest::FeaturedItems);
  Member("pr1", &StaticChest::Price);
  // The price of the whole batch, not of one opening in it.
  Member("pr10", &StaticChest::PriceX10);
  Member("epr1", &StaticChest::EventPrice);
  Member("epr10", &StaticChest::EventPriceX10);
  Member("prv_en", &StaticChest::EnergyRewards);
  Member("prv_gems", &StaticChest::GemRewards);
  Member("prv_skins", &StaticChest::ItemRewards);
  Member("prv_xp", &StaticChest::XpRewards);
  Member("prv_qual", &StaticChest::Chances);
  Member("is_ev", &StaticChest::IsEvent);
  Member("pr_sp", &StaticChest::SpecialCurrencyPrice);
  Member("q", &StaticChest::Quantity);
  Member("ao", &StaticChest::AutoOpen).Read<BoolConverter>();
  Member("pr_ex", &StaticChest::PriceExchange);
  Member("pr_exr", &StaticChest::PriceExchangeReset);
  Member("ex_cd", &StaticChest::ExchangeCooldownHours);
  // Belongs to "prv_skins" by position, so both lists must keep the same order.
  Member("prv_quan", &StaticChest::ItemRewardsQuantity);
  Member("w_qual", &StaticChest::SlotQualities);
  Member("w_pct", &StaticChest::ChancesPerQuality);
  Member("w_jack", &StaticChest::WheelJackpots);
  Member("pr_w1", &StaticChest::PricesX1);
  Member("pr_w10", &StaticChest::PricesX10);
  // Zero means that the chest names no key. Unless it is an event chest, ChestsLogic then counts
  // chest keys of every kind for it.
  Member("key", &StaticChest::_keyToOpen);
  Member("w_one", &StaticChest::_isOneTimeReward).Read<BoolConverter>();
}

static const Data::StaticGroup<StaticChests> ChestsGroup("static_chests");

// Pairs items and amounts by index. A missing amount becomes 0 and surplus amounts are ignored:
// three items with the amounts 5 and 2 give 5, 2 and 0.
ItemConfigs StaticChest::ChestPreviewItems() const {
  ItemConfigs items;
  for (std::size_t index = 0; index < ItemRewards.size(); ++index) {
    const std::int32_t amount = index < ItemRewardsQuantity.size() ? ItemRewardsQuantity[index] : 0;
    items.push_back(std::make_shared<Parts::ItemConfig>(ItemRewards[index], amount));
  }
  return items;
}

// Leaves out chests that open with any chest key, since they name none. The key in a season's
// offer of an event chest is not considered here.
std::vector<std::shared_ptr<IStaticChest>> StaticChests::GetChestsWithKeys() const {
  std::vector<std::shared_ptr<IStaticChest>> chests;
  for (const auto& chest : GetAll()) {
    if (chest->KeyToOpen() != 0) chests.push_back(chest);
  }
  return chests;
}

}  // namespace Zemlo
