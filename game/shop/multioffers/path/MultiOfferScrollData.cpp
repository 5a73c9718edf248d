/*
 * Sorts a flat list of offers into rows, one big offer or two small ones each, and numbers the
 * cards in path order. The rows are rebuilt from scratch on each call, and the row with the next
 * offer is marked for GetFirstAvailableRowIdx.
 */
#include "game/shop/multioffers/path/MultiOfferScrollData.h"

#include <algorithm>

namespace Zemlo {

std::int32_t MultiOfferScrollData::GetFirstAvailableRowIdx() const {
  const auto row = std::ranges::find_if(RowsDataList, &MultiOfferScrollRowConfig::FirstAvailable);
  return row == RowsDataList.end() ? -1 : static_cast<std::int32_t>(row - RowsDataList.begin());
}

void MultiOfferScrollData::InitRowsDataList(const Offer& firstAvailableOffer, const std::vector<Offer>& multiOffers) {
  RowsDataList.clear();
  std::int32_t cards = 0;
  Offer waiting;  // a small offer without its partner
  for (std::size_t at = 0; at < multiOffers.size(); ++at) {
    const Offer& offer = multiOffers[at];
    if (!offer) continue;
    if (offer->IsAssetBig.Value()) {
      // A big offer drops a small one still waiting. For big, small, small, big, small the rows
      // hold cards 0, 1 and 2, and 3; the last small offer gets neither row nor number.
      waiting = nullptr;
      const Offer next = at + 1 < multiOffers.size() ? multiOffers[at + 1] : nullptr;
      offer->SetIndex(cards++);
      RowsDataList.push_back({.RowIdx = GetRowsCount(),
                              .BigOffer = offer,
                              .FirstAvailable = offer == firstAvailableOffer,
                              .IsFirstOf2Big = next && next->IsAssetBig.Value()});
    } else if (!waiting) {
      waiting = offer;
    } else {
      waiting->SetIndex(cards++);
      offer->SetIndex(cards++);
      RowsDataList.push_back({.RowIdx = GetRowsCount(),
                              .SmallOffer1 = waiting,
                              .SmallOffer2 = offer,
                              .FirstAvailable = waiting == firstAvailableOffer || offer == firstAvailableOffer});
      waiting = nullptr;
    }
  }
}

}  // namespace Zemlo
