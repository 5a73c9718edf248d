/*
 * Combines the separate offer caches into the lists for the shop and the home screen. The lists
 * are rebuilt on each call: GetSpecialOffers merges promo, flash and chain offers, and
 * GetFeaturedOffers and GetHomeOffers filter or extend its result. Seen state stays with the
 * caches, which are asked or marked in turn. Promotions that arrive through the events hub are
 * written to the local data.
 */
#include "game/flow/shop/PlayerOffers.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <typeindex>

#include "game/flow/EventData.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"

namespace Zemlo {

namespace {

void Append(PlayerOffers::List& list, const PlayerOffers::List& more) {
  list.insert(list.end(), more.begin(), more.end());
}
void SortByEnd(PlayerOffers::List& offers) {
  std::ranges::stable_sort(offers, {}, [](const auto& offer) { return offer->EndTimestamp(); });
}

}  // namespace

// The caches are declared before the private fields and so are built first, from copies; the
// arguments are moved only afterwards.
PlayerOffers::PlayerOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
                           std::shared_ptr<EventsHub> eventsHub, AdditionalOffers additionalOffers)
    : GemOffers(data, localData, eventsHub),
      EnergyOffers(data, localData, eventsHub),
      FlashOffers(data, localData, eventsHub),
      PromoOffers(data, localData, eventsHub),
      ChainOffers(data, localData, eventsHub),
      _data(std::move(data)),
      _localDataManager(std::move(localData)),
      _eventsHub(std::move(eventsHub)),
      _additionalOffers(std::move(additionalOffers)) {
  std::set<std::type_index> kinds;
  for (const auto& offers : _additionalOffers) {
    // typeid sees the dynamic class. GetAdditionalOffers returns the first exact match, so a
    // second cache of that class could never be found through it.
    if (!kinds.insert(typeid(*offers.get())).second) throw std::invalid_argument("two offer caches of the same type");
  }
  if (_eventsHub) _eventsHub->Subscribe<ShopPromotions>(this);
}

PlayerOffers::Offer PlayerOffers::GetOffer(std::int64_t id) {
  for (OffersCache<Logic::Offer>* offers :
       std::initializer_list<OffersCache<Logic::Offer>*>{&GemOffers, &PromoOffers, &FlashOffers, &ChainOffers}) {
    if (Offer found = offers->GetOffer(id)) return found;
  }
  for (const auto& offers : _additionalOffers) {
    if (Offer found = offers->GetOffer(id)) return found;
  }
  return nullptr;
}

PlayerOffers::Offer PlayerOffers::GetSeasonPassOffer() const {
  // Reads the model directly instead of a cache, so each call that finds an offer wraps it in a
  // new object.
  const auto& offers = _data->Root->Offers;
  if (!offers) return nullptr;
  for (const auto& [id, offer] : offers->Value()) {
    if (offer && offer->Type.Value() == "SeasonPass") return std::make_shared<Logic::Offer>(offer);
  }
  return nullptr;
}

PlayerOffers::List PlayerOffers::GetSpecialOffers(bool includeFeatured) {
  List offers = PromoOffers.Get();
  Append(offers, FlashOffers.Get());
  // Sorted before the chain offers are added, which keeps those last. Promo offers at 5 and 2 and
  // a flash offer at 2 give promo 2, flash 2, promo 5.
  std::ranges::stable_sort(offers, {}, [](const Offer& offer) { return offer->Price(); });
  Append(offers, ChainOffers.GetHomeOffers());
  if (!includeFeatured) std::erase_if(offers, [](const Offer& offer) { return offer->IsFeatured(); });
  return offers;
}

std::int32_t PlayerOffers::GetSpecialOffersCount(bool includeFeatured, bool additional) {
  std::int32_t count = static_cast<std::int32_t>(GetSpecialOffers(includeFeatured).size());
  if (!additional) return count;
  for (const auto& offers : _additionalOffers) {
    // The caches that opt in are counted whole, whatever `includeFeatured` says.
    if (offers->ShowSpecialOffersInShop()) count += offers->OffersCount();
  }
  return count;
}

PlayerOffers::List PlayerOffers::GetFeaturedOffers() {
  List offers = GetSpecialOffers(true);
  std::erase_if(offers, [](const Offer& offer) { return !offer->IsFeatured(); });
  return offers;
}

PlayerOffers::List PlayerOffers::GetHomeOffers() {
  List offers = GetSpecialOffers(true);
  List gems = GemOffers.Get();
  SortByEnd(gems);
  // Adds at most one gem offer per type, the one that ends first. The icon is checked during the
  // search, since an offer without one would take the place and then be dropped below.
  for (const std::string_view type : {"PromoRandomOne", "PromoSeasonAll"}) {
    const auto first = std::ranges::find_if(
        gems, [&](const Offer& offer) { return offer->Type() == type && offer->HomeAssetId() != 0; });
    if (first != gems.end()) offers.push_back(*first);
  }
  for (const auto& additional : _additionalOffers) Append(offers, additional->GetHomeOffers());
  std::erase_if(offers, [](const Offer& offer) { return offer->HomeAssetId() == 0; });
  SortByEnd(offers);
  return offers;
}

bool PlayerOffers::IsSomethingNew() {
  // Stops at the first cache with something new, so this call may leave the later ones unfilled.
  return GemOffers.IsSomethingNew() || GemOffers.IsSomethingNewInFreeOffers() || EnergyOffers.IsSomethingNew() ||
         FlashOffers.IsSomethingNew() || PromoOffers.IsSomethingNew() || ChainOffers.IsSomethingNew() ||
         std::ranges::any_of(_additionalOffers, [](const auto& offers) { return offers->IsSomethingNew(); });
}

void PlayerOffers::MarkAsSeenAll() {
  GemOffers.MarkAsSeenAll();
  EnergyOffers.MarkAsSeenAll();
  FlashOffers.MarkAsSeenAll();
  PromoOffers.MarkAsSeenAll();
  ChainOffers.MarkAsSeenAll();
  for (const auto& offers : _additionalOffers) offers->MarkAsSeenAll();
  if (_eventsHub) _eventsHub->Rise(std::make_shared<SeenOffersUpdatedEventData>());
}

// The server sends a promotion only once, so it is stored to survive restarts.
void PlayerOffers::OnEvent(ShopPromotions& promotions) {
  // An empty event must not wipe the stored promotions, because a new set replaces the old one
  // whole.
  if (promotions.Value().empty()) return;
  PromotionEnds ends;
  for (const auto& [product, end] : promotions.Value()) ends.Set(product, end);
  _localDataManager->ShopPromotions->Set(std::move(ends));
}

}  // namespace Zemlo
