/*
 * Picks the multi-offers out of the active offers and keeps the groups that are still running.
 * Fill builds the offer table and then the two group tables, and ClearCache empties the group
 * tables along with the base class's cache. Queries that read the groups load the cache first,
 * because only Fill puts anything into them. A group has no end time of its own; EndOf takes it
 * from the first offer.
 */
#include "game/shop/multioffers/MultiOffers.h"

#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/shop/Offers.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "game/shop/multioffers/MultiOfferPanelConfig.h"

namespace Zemlo {

ENUM(MultiOffersPanelType, MultiOfferPanel);

bool MultiOffers::IsMultiOffer(const Model::Offer& offer) {
  return offer.Type.Value() == "MultiOffer";
}

bool MultiOffers::IsHiddenGroupType(std::string_view groupType) {
  return groupType == "LotteryKey";
}

void MultiOffers::Fill(Table& offers, std::int64_t now) {
  ForEachActive(now, [&](std::int64_t id, const std::shared_ptr<Model::Offer>& data) {
    if (!IsMultiOffer(*data)) return;
    const auto offer = std::make_shared<Logic::Offer>(data, GetOfferToReplace(data->ReplaceId.Value()));
    // Captures the group's id rather than the offer: an action stored in the offer that also held
    // a shared pointer to it would keep the offer alive.
    offer->AssignOnHomeIconClickedAction([group = offer->MultiOfferGroupId()] {
      PanelsManager::Show(MultiOffersPanelType::MultiOfferPanel, std::make_shared<MultiOfferPanelConfig>(group));
    });
    offers.Set(id, offer);
  });

  // Cleared before the null check below, so that missing group data leaves nothing over from an
  // earlier fill.
  _groups.Clear();
  _hiddenGroups.clear();
  const auto& groups = Data->Root->Get<MultiOfferGroups>();
  if (!groups) return;
  for (const auto& [id, group] : groups->Value()) {
    // The end must lie after now. At a now of 1000, a group that ends at 1000 is dropped and one
    // that ends at 1001 stays. The 0 that EndOf returns for an unknown end drops the group too.
    if (!group || EndOf(*group) <= now) continue;
    _groups.Set(id, group);
    if (IsHiddenGroupType(group->Type.Value())) _hiddenGroups.insert(id);
  }
}

void MultiOffers::ClearCache() {
  _groups.Clear();
  _hiddenGroups.clear();
  LiveOffers::ClearCache();
}

std::int64_t MultiOffers::EndOf(const MultiOfferGroup& group) const {
  if (!group.Offers || group.Offers->Value().empty() || !Cache) return 0;
  const auto& first = group.Offers->Value().front();
  const Offer* offer = first ? Cache->Find(first->StaticOfferId.Value()) : nullptr;
  return offer == nullptr ? 0 : (*offer)->EndTimestamp();
}

std::int64_t MultiOffers::GetGroupEndTs(std::int64_t groupId) {
  PreloadCache();
  const Group* group = _groups.Find(groupId);
  return group == nullptr ? 0 : EndOf(**group);
}

std::vector<MultiOffers::Group> MultiOffers::GetGroups(bool includeHidden) {
  PreloadCache();
  std::vector<Group> groups;
  for (const auto& [id, group] : _groups) {
    if (includeHidden || !IsHidden(id)) groups.push_back(group);
  }
  return groups;
}

// A blocked offer is still waiting for its turn, so it keeps the group from counting as bought.
// The test for an empty list is needed because none_of is true for one, which would make each
// group look bought before there are any offers.
bool MultiOffers::IsGroupBought(std::int64_t groupId) {
  const List offers = Get();
  return !offers.empty() && std::ranges::none_of(offers, [&](const Offer& offer) {
    return offer->MultiOfferGroupId() == groupId && (offer->CanBeBought() || offer->MultiOfferBlocked());
  });
}

// Keeps the order of Get and takes the first offer met for each group. Offers of groups 7, 7 and 9
// give the first and the third; if 7 is hidden, only the third.
MultiOffers::List MultiOffers::GetHomeOffers() {
  List firsts;
  std::set<std::int64_t> seen;
  for (const Offer& offer : Get()) {
    const std::int64_t group = offer->MultiOfferGroupId();
    if (!IsHidden(group) && seen.insert(group).second) firsts.push_back(offer);
  }
  return firsts;
}

std::int32_t MultiOffers::OffersCount() {
  return ShowSpecialOffersInShop() ? static_cast<std::int32_t>(GetGroups(false).size()) : 0;
}

bool MultiOffers::ShowSpecialOffersInShop() const {
  auto* settings = StaticGameSettingsExtensions::Find();
  return settings != nullptr && settings->MultiOfferShopBanner();
}

std::shared_ptr<MultiOfferGroups> MultiOffersDataProvider::Groups() {
  return Live().Get<MultiOfferGroups>();
}

MultiOffers* MultiOffersDataProvider::Offers() {
  return GameServices::Game()->PlayerOffers->GetAdditionalOffers<MultiOffers>();
}

}  // namespace Zemlo
