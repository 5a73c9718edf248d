#pragma once

#include <set>
#include <string_view>
#include <vector>

#include "game/flow/shop/OfferKinds.h"
#include "game/shop/multioffers/MultiOfferGroups.h"

namespace Zemlo {

// The offers that are sold in groups, and the groups that are still running. A group runs as long as its first offer.
class MultiOffers : public LiveOffers {
 public:
  using Group = std::shared_ptr<MultiOfferGroup>;
  using LiveOffers::LiveOffers;

  static bool IsMultiOffer(const Model::Offer& offer);
  // Groups of a hidden type belong to another feature and are not shown as offers.
  static bool IsHiddenGroupType(std::string_view groupType);

  std::vector<Group> GetGroups(bool includeHidden);
  bool IsGroupBought(std::int64_t groupId);
  std::int64_t GetGroupEndTs(std::int64_t groupId);  // server time; 0 if the group is not running

  List GetHomeOffers() override;        // the first offer of each visible group
  std::int32_t OffersCount() override;  // the number of visible groups, if the shop shows them
  bool ShowSpecialOffersInShop() const override;
  void ClearCache() override;

 protected:
  void Fill(Table& offers, std::int64_t now) override;

 private:
  std::int64_t EndOf(const MultiOfferGroup& group) const;
  bool IsHidden(std::int64_t groupId) const { return _hiddenGroups.contains(groupId); }

  KeyTable<std::int64_t, Group> _groups;
  std::set<std::int64_t> _hiddenGroups;
};

// Access for the views. Both return null while there is no such data.
struct MultiOffersDataProvider {
  static std::shared_ptr<MultiOfferGroups> Groups();
  static MultiOffers* Offers();
};

}  // namespace Zemlo
