#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Map.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// What features do with an offer is Logic::Offer.
namespace Model {

// Something that the shop offers this player. Pictures are ids of graphic files.
class Offer : public Bridge {
 public:
  std::int32_t Id = 0;
  Primitive<std::int32_t> CustomId;
  Primitive<std::uint64_t> BackgroundAssetId;
  Primitive<std::uint64_t> ForegroundAssetId;
  Primitive<std::uint64_t> HomeAssetId;
  Primitive<std::uint64_t> PopupAssetId;
  Primitive<std::uint64_t> InfoPopupAssetId;
  Primitive<std::string> ProductId;  // in the store of the device
  Primitive<std::int32_t> Price;
  std::shared_ptr<Zemlo::Reward> Reward;
  Primitive<std::string> Text1;
  Primitive<std::uint32_t> SubId;
  Primitive<std::string> Type;
  Primitive<std::int32_t> BoughtCount;
  Primitive<std::int64_t> ExpiredTime;  // 0: never
  Primitive<std::int32_t> BuyLimit;     // 0: none
  Primitive<std::int64_t> ReplaceId;    // the offer in whose place this one stands
  Primitive<std::int32_t> Featured;
  Primitive<std::int32_t> IsPromoPopup;
  Primitive<std::int32_t> HideRewardsOnFlashPopupData;
  Primitive<std::uint64_t> AssetSmallId, AssetMediumId, AssetBigId;
  Primitive<std::uint64_t> NewAssetSmallId, NewAssetMediumId, NewAssetBigId;
  Primitive<std::string> QmarkTag;  // the help behind the question mark
  Primitive<std::int64_t> MultiOfferGroupId;
  Primitive<std::int32_t> MultiOfferBlocked;

  void SetKey(std::int32_t key) { Id = key; }

  bool IsFeatured() const { return Featured.Value() > 0; }
  bool ShowPromoPopup() const { return IsPromoPopup.Value() > 0; }
  bool HideRewardsOnFlashPopup() const { return HideRewardsOnFlashPopupData.Value() > 0; }
  bool ShowInfoOfferPopup() const { return InfoPopupAssetId.Value() != 0; }

  bool IsActive(std::int64_t currentTimestamp) const;
  bool CanBeBought() const;
};

}  // namespace Model

class Offers : public Map<std::int32_t, Model::Offer> {};
class OfferRewards : public Map<std::int32_t, Reward> {};
class ShopPromotions : public Map<std::int64_t, std::int64_t> {};

}  // namespace Zemlo
