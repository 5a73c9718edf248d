/*
 * Binds a shop offer to its wire keys and decides whether it is still running and whether the
 * player may buy it again. The two checks are independent, so an offer can be active yet sold out
 * for this player. Both refuse until the value they depend on has been sent.
 */
#include "game/model/shop/Offers.h"

namespace Zemlo::Model {

TYPE(Offer, Bridge) {
  Member("id", &Offer::CustomId);
  Member("i1", &Offer::BackgroundAssetId);
  Member("i3", &Offer::ForegroundAssetId);
  Member("i2", &Offer::HomeAssetId);
  Member("i4", &Offer::PopupAssetId);
  Member("i5", &Offer::InfoPopupAssetId);
  Member("pid", &Offer::ProductId);
  Member("pr", &Offer::Price);
  Member("rw", &Offer::Reward);
  Member("t1", &Offer::Text1);
  Member("sid", &Offer::SubId);
  Member("typ", &Offer::Type);
  Member("cnt", &Offer::BoughtCount);
  Member("exp", &Offer::ExpiredTime);
  Member("lim", &Offer::BuyLimit);
  Member("repl", &Offer::ReplaceId);
  Member("featured", &Offer::Featured);
  Member("prm", &Offer::IsPromoPopup);
  Member("hr_fl", &Offer::HideRewardsOnFlashPopupData);
  Member("as", &Offer::AssetSmallId);
  Member("am", &Offer::AssetMediumId);
  Member("ab", &Offer::AssetBigId);
  Member("as2", &Offer::NewAssetSmallId);
  Member("am2", &Offer::NewAssetMediumId);
  Member("ab2", &Offer::NewAssetBigId);
  Member("hk", &Offer::QmarkTag);
  Member("mo", &Offer::MultiOfferGroupId);
  Member("mo_blocked", &Offer::MultiOfferBlocked);
}

bool Offer::IsActive(std::int64_t currentTimestamp) const {
  // An unsent time must not pass for 0, which would make the offer endless.
  if (!ExpiredTime.IsSent()) return false;
  // The end itself is excluded: an offer that expires at 500 is active at 499 but not at 500.
  return ExpiredTime.Value() <= 0 || currentTimestamp < ExpiredTime.Value();
}

bool Offer::CanBeBought() const {
  if (!BuyLimit.IsSent()) return false;
  // A limit of 0 or less means no limit, and the count is then not needed. With a limit of 3,
  // counts up to 2 allow a purchase and 3 does not; an unsent count refuses.
  return BuyLimit.Value() <= 0 || (BoughtCount.IsSent() && BoughtCount.Value() < BuyLimit.Value());
}

}  // namespace Zemlo::Model
