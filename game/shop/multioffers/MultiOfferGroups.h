#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

namespace Zemlo {

// An offer's place in its group.
class MultiOffersGroupOffer : public Bridge {
 public:
  std::int32_t Index = 0;
  Primitive<std::int32_t> StaticOfferId;  // in the map of all offers
  Primitive<std::uint64_t> BackgroundAssetId;
  Primitive<bool> IsAssetBig;  // the card takes a whole row

  void SetIndex(std::int32_t index) { Index = index; }
};

class MultiOfferGroupOffers : public Array<MultiOffersGroupOffer> {};

// Offers that are bought one after another. The server unlocks the next one. Asset ids refer to graphic files.
class MultiOfferGroup : public Bridge {
 public:
  std::int64_t Key = 0;
  Primitive<std::uint64_t> HomeIconAssetId;
  Primitive<std::uint64_t> OfferHeaderAssetId;
  Primitive<std::uint64_t> LayoutAssetId;
  Primitive<std::uint64_t> ShopAssetId;
  Primitive<std::uint64_t> SplashAssetId;
  Primitive<std::string> QmarkTag;
  Primitive<bool> IsScrollOffer;
  std::shared_ptr<MultiOfferGroupOffers> Offers;  // in buying order
  Primitive<std::string> Type;

  void SetKey(std::int64_t key) { Key = key; }
  std::int64_t Id() const { return Key; }
};

class MultiOfferGroups : public Map<std::int64_t, MultiOfferGroup> {};

}  // namespace Zemlo
