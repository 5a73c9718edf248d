#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Map.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// Features use offers through Logic::Offer.
namespace Model {

// A shop offer for this player. Asset ids refer to graphic files.
class Offer : public Bridge {
 public:
  std::int32_t Id = 0;
  Primitive<std::int32_t> CustomId;
  Primitive<std::uint64_t> BackgroundAssetId;
  Primitive<std::uint64_t> ForegroundAssetId;
  Primitive<std::uint64_t> HomeAssetId;
  Primitive<std::uint64_t> PopupAssetId;
  Primitive<std::uint64_t> InfoPopupAssetId;
  Primitive<std::string> ProductId;  // id in the platform store
  Primitive<std::int32_t> Price;
  std::shared_ptr<Zemlo::Reward> Reward;
  Primitive<std::string> Text1;
  Primitive<std::uint32_t> SubId;
  Primitive<std::string> Type;
  Primitive<std::int32_t> BoughtCount;
  Primitive<std::int64_t> ExpiredTime;  // 0: never
  Primitive<std::int32_t> BuyLimit;     // 0: unlimited
  Primitive<std::int64_t> ReplaceId;    // the offer that this one replaces
  Primitive<std::int32_t> Featured;
  Primitive<std::int32_t> IsPromoPopup;
  Primitive<std::int32_t> HideRewardsOnFlashPopupData;
  Primitive<std::uint64_t> AssetSmallId, AssetMediumId, AssetBigId;
  Primitive<std::uint64_t> NewAssetSmallId, NewAssetMediumId, NewAssetBigId;
  Primitive<std::string> QmarkTag;  // help text for the question mark button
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
