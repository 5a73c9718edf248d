#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/shop/multioffers/MultiOfferGroups.h"

namespace Zemlo {

// One row of the path: a big offer, or two small ones in buying order.
struct MultiOfferScrollRowConfig {
  std::int32_t RowIdx = 0;
  std::shared_ptr<MultiOffersGroupOffer> BigOffer;
  std::shared_ptr<MultiOffersGroupOffer> SmallOffer1;
  std::shared_ptr<MultiOffersGroupOffer> SmallOffer2;
  bool FirstAvailable = false;  // holds the next offer that can be bought
  bool IsFirstOf2Big = false;   // another big row follows
};

// Arranges the offers of a group in rows.
struct MultiOfferScrollData {
  using Offer = std::shared_ptr<MultiOffersGroupOffer>;

  std::vector<MultiOfferScrollRowConfig> RowsDataList;

  std::int32_t GetRowsCount() const { return static_cast<std::int32_t>(RowsDataList.size()); }
  std::int32_t GetFirstAvailableRowIdx() const;  // -1 if there is none
  // Numbers the offers along the path. Small offers need to come in pairs; a single one is left out.
  void InitRowsDataList(const Offer& firstAvailableOffer, const std::vector<Offer>& multiOffers);
};

}  // namespace Zemlo
