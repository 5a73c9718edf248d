/*
 * Describes items and chests as read-only lookups for features. The two collections resolve an id
 * to a shared object, and IStaticItems can also list the ids of cooking recipes. Items are
 * identified by unsigned 64-bit ids and chests by signed ones, so the two kinds of key should not
 * be mixed.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Bridge.h"
#include "parts/core/items/IItemConfig.h"

// Static data interfaces for features. Asset and bundle ids refer to graphic files.

namespace Parts {

class IStaticItem : public Bridge {
 public:
  // A plain member, unlike the accessors below, and 0 until it is assigned.
  std::uint64_t Key = 0;

  virtual std::uint64_t IconAssetId() const = 0;
  virtual bool IsCookingRecipe() const = 0;
  virtual std::int32_t GetNameTag() const = 0;
  virtual std::int32_t GetQuality() const = 0;
};

class IStaticItems {
 public:
  virtual ~IStaticItems() = default;
  // Not virtual: implementers override FindItem instead. A derived class that declares its own
  // GetItem hides this one, and calls through IStaticItems still end in FindItem.
  std::shared_ptr<IStaticItem> GetItem(std::uint64_t id) const { return FindItem(id); }
  virtual std::vector<std::uint64_t> GetCookingRecipes() = 0;

 protected:
  virtual std::shared_ptr<IStaticItem> FindItem(std::uint64_t id) const = 0;
};

class IStaticChest {
 public:
  virtual ~IStaticChest() = default;
  virtual std::int64_t Key() const = 0;
  // This and the other lists are returned by value, so keep the result in a variable instead of
  // calling again for each element.
  virtual ItemConfigs ChestPreviewItems() const = 0;
  virtual std::vector<std::uint64_t> ChestFeaturedItems() const = 0;
  virtual std::vector<std::int32_t> ChestSlotQualities() const = 0;
  virtual std::vector<float> ChestRewardQualityChances() const = 0;
  virtual bool CanBeOpenedOnlyWithKeys() const = 0;
  virtual std::string ChestNameTag() const = 0;
  virtual std::int32_t RequiredPlayerLevel() const = 0;
  virtual std::vector<std::int32_t> JackpotIndexes() const = 0;
  virtual std::vector<std::int32_t> WheelPricesX1() const = 0;
  virtual std::vector<std::int32_t> WheelPricesX10() const = 0;
  virtual bool IsOneTimeReward() const = 0;
  virtual std::uint64_t HomeIconAssetId() const = 0;
  virtual std::uint64_t WheelAssetsBundleId() const = 0;
  virtual std::uint64_t WheelMusicBundleId() const = 0;
  virtual bool IsAutoOpen() const = 0;
  virtual std::uint64_t KeyToOpen() const = 0;  // the item that opens it
};

class IStaticChests {
 public:
  virtual ~IStaticChests() = default;
  virtual std::shared_ptr<IStaticChest> GetChest(std::int64_t chestId) const = 0;
  virtual std::vector<std::shared_ptr<IStaticChest>> GetChestsWithKeys() const = 0;
};

}  // namespace Parts
