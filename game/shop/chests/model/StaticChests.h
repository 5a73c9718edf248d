/*
 * Holds the definition of one chest and the table that finds definitions by their 64-bit key. Code
 * that knows the concrete class reads the public fields, while code behind the IStaticChest
 * contract goes through the overrides, which mostly forward to the same fields. Some fields serve
 * two purposes depending on the chest's type, so a change to one can reach both a chest's pictures
 * and a wheel's bundles.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/staticdata/LazyMap.h"
#include "parts/core/contracts/StaticContracts.h"

namespace Zemlo {

// The opening panel uses the value as the state of its type switch, and takes CardPack when the
// chest is unknown.
enum class ChestType : std::int32_t { Chest = 0, CardPack = 1, Lottery = 2, EventCardPack = 3 };

// The definition of a chest, a card pack or a wheel. Asset and bundle ids refer to graphic files.
class StaticChest : public Bridge, public IStaticChest {
 public:
  ChestType Type = ChestType::Chest;
  Primitive<std::string> Name;  // a translation tag
  std::uint64_t ShopPreviewId = 0;
  std::uint64_t BackgroundId = 0;
  // Zero means that there is no model to animate. The opening panel then shows the rewards without
  // a chest.
  std::uint64_t ChestAnimationId = 0;
  std::uint64_t Background2Id = 0;
  std::uint64_t SeasonChestBackground = 0;
  std::uint64_t ChestPreviewAssetId = 0;
  std::uint64_t SeasonBannerChestId = 0;
  std::uint64_t HomeIconId = 0;
  std::int32_t RequiredLevel = 0;

  // Prices of one and of ten openings. Event chests cost their event key instead of gems.
  std::int32_t Price = 0;
  // Kept apart from Price so that ten openings can cost less than ten single ones. With Price 100
  // and PriceX10 900, the preview of an ordinary chest shows 1000 as the normal price and 900 as
  // the real one.
  std::int32_t PriceX10 = 0;
  std::int32_t EventPrice = 0;
  std::int32_t EventPriceX10 = 0;
  std::int32_t SpecialCurrencyPrice = 0;  // in card points
  std::int32_t PriceExchange = 0;         // in duplicate cards
  std::int32_t PriceExchangeReset = 0;    // gems for skipping the exchange's cooldown
  std::int32_t ExchangeCooldownHours = 0;

  // What the chest can contain, for display.
  std::vector<std::uint64_t> FeaturedItems;
  std::vector<std::uint64_t> EnergyRewards;
  std::vector<std::uint64_t> GemRewards;
  std::vector<std::uint64_t> ItemRewards;
  std::vector<std::int32_t> ItemRewardsQuantity;
  std::vector<std::uint64_t> XpRewards;
  std::vector<float> Chances;  // in percent: common, uncommon, rare, artifact
  std::int32_t Quantity = 0;   // cards in a pack

  std::int32_t IsEvent = 0;
  bool AutoOpen = false;

  // Wheels
  std::vector<std::int32_t> SlotQualities;
  std::vector<float> ChancesPerQuality;
  std::vector<std::int32_t> WheelJackpots;
  std::vector<std::int32_t> PricesX1;
  std::vector<std::int32_t> PricesX10;

  void SetKey(std::int64_t key) { _key = key; }

  // Exactly 1 counts as an event; any other value, even a non-zero one, does not.
  bool IsEventChest() const { return IsEvent == 1; }
  // A RequiredLevel of 0 means no limit. With 10, level 9 is refused and level 10 passes, unless
  // the caller ignores the limit.
  bool IsLevelRequirementMet(std::int32_t level, bool ignoreLevelConstrain) const {
    return ignoreLevelConstrain || RequiredLevel == 0 || level >= RequiredLevel;
  }

  std::int64_t Key() const override { return _key; }
  ItemConfigs ChestPreviewItems() const override;
  std::vector<std::uint64_t> ChestFeaturedItems() const override { return FeaturedItems; }
  std::vector<std::int32_t> ChestSlotQualities() const override { return SlotQualities; }
  std::vector<float> ChestRewardQualityChances() const override { return ChancesPerQuality; }
  bool CanBeOpenedOnlyWithKeys() const override { return IsEventChest(); }
  std::string ChestNameTag() const override { return Name.Value(); }
  std::int32_t RequiredPlayerLevel() const override { return RequiredLevel; }
  std::vector<std::int32_t> JackpotIndexes() const override { return WheelJackpots; }
  std::vector<std::int32_t> WheelPricesX1() const override { return PricesX1; }
  std::vector<std::int32_t> WheelPricesX10() const override { return PricesX10; }
  bool IsOneTimeReward() const override { return _isOneTimeReward; }
  std::uint64_t HomeIconAssetId() const override { return HomeIconId; }
  // A wheel takes its bundle from the field that holds an ordinary chest's preview model.
  std::uint64_t WheelAssetsBundleId() const override { return ChestPreviewAssetId; }
  // For a wheel this field names the music; for a chest in the preview panel it names the picture
  // behind the model.
  std::uint64_t WheelMusicBundleId() const override { return BackgroundId; }
  bool IsAutoOpen() const override { return AutoOpen; }
  std::uint64_t KeyToOpen() const override { return _keyToOpen; }

 private:
  friend struct StaticChestType;

  std::int64_t _key = 0;
  std::uint64_t _keyToOpen = 0;
  bool _isOneTimeReward = false;
};

class StaticChests : public LazyMap<std::int64_t, StaticChest>, public IStaticChests {
 public:
  using LazyMap::LazyMap;

  std::shared_ptr<IStaticChest> GetChest(std::int64_t chestId) const override { return Get(chestId); }
  std::vector<std::shared_ptr<IStaticChest>> GetChestsWithKeys() const override;
};

}  // namespace Zemlo
