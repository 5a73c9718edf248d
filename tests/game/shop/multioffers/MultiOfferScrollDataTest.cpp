/*
 * Checks how offers along a path are laid out in rows: a big offer fills a row and two small ones
 * share one. RowsOf builds offers from a short text, runs the layout and writes the rows back as
 * text.
 */
#include <gtest/gtest.h>

#include "framework/data/Json.h"
#include "game/shop/multioffers/path/MultiOfferScrollData.h"

namespace Zemlo {
namespace {

// Describes rows as "0+1 2 3+4", with the numbers of the offers along the path.
std::string RowsOf(std::string_view sizes, std::size_t firstAvailable, std::int32_t& availableRow) {
  std::vector<MultiOfferScrollData::Offer> offers;
  // B is a big offer, a dash is a missing one and any other letter is a small one.
  for (const char size : sizes) {
    const auto offer = std::make_shared<MultiOffersGroupOffer>();
    offer->IsAssetBig.Update(size == 'B');
    offers.push_back(size == '-' ? nullptr : offer);
  }
  MultiOfferScrollData data;
  data.InitRowsDataList(offers[firstAvailable], offers);
  availableRow = data.GetFirstAvailableRowIdx();
  std::string text;
  for (const auto& row : data.RowsDataList) {
    if (!text.empty()) text += ' ';
    text += row.BigOffer ? std::to_string(row.BigOffer->Index)
                         : std::to_string(row.SmallOffer1->Index) + "+" + std::to_string(row.SmallOffer2->Index);
    if (row.IsFirstOf2Big) text += '!';
  }
  return text;
}

TEST(MultiOfferScrollDataTest, SmallOffersShareARow) {
  struct Case {
    std::string_view Sizes;
    std::size_t FirstAvailable;
    std::string_view Rows;
    std::int32_t AvailableRow;
  };
  // A small offer without a partner gets no row: in "sB" the big one becomes number 0, and in
  // "ssBs" the available offer is the one left out, which gives -1.
  for (const Case& expected : {Case{"ssBss", 2, "0+1 2 3+4", 1}, Case{"sB", 1, "0", 0}, Case{"BBss", 3, "0! 1 2+3", 2},
                               Case{"s-s", 0, "0+1", 0}, Case{"ssBs", 3, "0+1 2", -1}}) {
    std::int32_t row = 0;
    EXPECT_EQ(RowsOf(expected.Sizes, expected.FirstAvailable, row), expected.Rows) << expected.Sizes;
    EXPECT_EQ(row, expected.AvailableRow) << expected.Sizes;
  }
}

}  // namespace
}  // namespace Zemlo
