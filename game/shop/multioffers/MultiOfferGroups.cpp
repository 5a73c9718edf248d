/*
 * Binds the multi-offer classes to the keys of the incoming data and registers the map of groups
 * as a root member. The keys are independent of the C++ names, so renaming a member must leave its
 * key as it is.
 */
#include "game/shop/multioffers/MultiOfferGroups.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

static const Data::RootMember<MultiOfferGroups> MultiOfferGroupsMember("multioffer_groups");

TYPE(MultiOffersGroupOffer, Bridge) {
  Member("offer_id", &MultiOffersGroupOffer::StaticOfferId);
  Member("ob", &MultiOffersGroupOffer::BackgroundAssetId);
  Member("is_big", &MultiOffersGroupOffer::IsAssetBig);
}

// Key is not bound here; it is set through SetKey.
TYPE(MultiOfferGroup, Bridge) {
  Member("i1", &MultiOfferGroup::HomeIconAssetId);
  Member("i2", &MultiOfferGroup::OfferHeaderAssetId);
  Member("i3", &MultiOfferGroup::LayoutAssetId);
  Member("am", &MultiOfferGroup::ShopAssetId);
  Member("ab", &MultiOfferGroup::SplashAssetId);
  Member("hk", &MultiOfferGroup::QmarkTag);
  Member("is_scroll", &MultiOfferGroup::IsScrollOffer);
  Member("offers", &MultiOfferGroup::Offers);
  Member("typ", &MultiOfferGroup::Type);
}

}  // namespace Zemlo
