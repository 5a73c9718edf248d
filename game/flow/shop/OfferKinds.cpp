/*
 * Builds the shop's offer lists by kind. Each Fill walks the server's offers or the static
 * products, picks the ones of its kind that are on offer now and stores them by id in the table it
 * is given. In the gem and energy lists, a running promotion pushes out the entry it replaces.
 * Events that change the source data clear the cache, and the gem getters load it again before
 * they read their own tables.
 */
#include "game/flow/shop/OfferKinds.h"

#include <algorithm>
#include <set>

#include "game/config/StaticData.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/EventData.h"
#include "game/flow/utils/ServerTime.h"
#include "game/model/shop/Offers.h"

namespace Zemlo {

namespace {

// The comparison is exact, so "GemFirstBuy" does not match "Gem".
bool IsOneOf(const Model::Offer& offer, std::initializer_list<std::string_view> types) {
  return std::ranges::count(types, std::string_view(offer.Type.Value())) > 0;
}

// Drops the ids and keeps the table's order.
template <class TList>
TList ToList(const auto& table) {
  TList list;
  for (const auto& [id, offer] : table) list.push_back(offer);
  return list;
}

}  // namespace

LiveOffers::LiveOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
                       const std::shared_ptr<EventsHub>& eventsHub)
    : OffersCache(std::move(data), std::move(localData), eventsHub) {
  if (eventsHub) eventsHub->Subscribe<Offers>(this);
}

// Whether an offer is active depends on server time, so nothing can be listed until that is known.
// ForEachActive dereferences Root->Offers without a check and relies on this one.
bool LiveOffers::IsDataValid() const {
  return IsServerTimeKnown() && Data->Root->Offers && !Data->Root->Offers->Value().empty();
}

std::shared_ptr<Model::Offer> LiveOffers::GetOfferToReplace(std::int64_t id) const {
  // Offer keys are 32-bit. An id such as 4294967301 would be cut to 5 and find an unrelated offer,
  // so an id that does not survive the cast gives null.
  const bool isKey = id == static_cast<std::int32_t>(id);
  return isKey ? GetOrDefault(Data->Root->Offers, static_cast<std::int32_t>(id)) : nullptr;
}

void LiveOffers::ForEachActive(std::int64_t now,
                               FunctionRef<void(std::int64_t id, const std::shared_ptr<Model::Offer>&)> visit) const {
  for (const auto& [id, offer] : Data->Root->Offers->Value()) {
    // Entries in the table may be null, and visitors dereference the offer unchecked.
    if (offer && offer->IsActive(now)) visit(id, offer);
  }
}

// --- Gems

GemOffers::GemOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
                     const std::shared_ptr<EventsHub>& eventsHub)
    : LiveOffers(std::move(data), std::move(localData), eventsHub) {
  if (eventsHub) eventsHub->Subscribe<DailyReloadTimestampChangedEventData>(this);
}

bool GemOffers::IsPromoGemOffer(const Model::Offer& offer) {
  return IsOneOf(offer, {"PromoSeasonAll", "PromoRandomOne", "GemFirstBuy"});
}
bool GemOffers::IsGemOffer(const Model::Offer& offer) {
  return IsOneOf(offer, {"Gem", "DailyFree"}) || IsPromoGemOffer(offer);
}

// Fills three tables: `offers` gets every accepted offer, _offers the paid ones and _freeOffers
// the daily free ones, so that the getters need not filter. The two members are cleared first
// because old entries would otherwise stay in them.
void GemOffers::Fill(Table& offers, std::int64_t now) {
  _offers.Clear();
  _freeOffers.Clear();
  std::set<std::int64_t> replaced;
  ForEachActive(now, [&](std::int64_t id, const std::shared_ptr<Model::Offer>& offer) {
    // Replacement works in either order. If 12 replaces 7 and 7 comes first, 7 is added and later
    // removed; if 12 comes first, 7 is already in `replaced` and is skipped here.
    if (replaced.contains(id) || !IsGemOffer(*offer)) return;
    const auto other = GetOfferToReplace(offer->ReplaceId.Value());
    // A gem promotion is listed only if the offer it replaces is known. PromoOffers takes season
    // and random promotions that were sent with ReplaceId 0.
    if (!other && IsPromoGemOffer(*offer)) return;
    if (other && other->IsActive(now)) {
      replaced.insert(other->Id);
      _offers.Remove(other->Id);
      offers.Remove(other->Id);
    }
    const bool isFree = IsOneOf(*offer, {"DailyFree"});
    // A daily free offer stays listed even when it cannot be bought, which is why
    // IsSomethingNewInFreeOffers tests CanBeBought again.
    if (!isFree && !offer->CanBeBought()) return;
    const auto made = std::make_shared<Logic::Offer>(offer, other);
    (isFree ? _freeOffers : _offers).Set(id, made);
    offers.Set(id, made);
  });
}

void GemOffers::ClearCache() {
  _offers.Clear();
  _freeOffers.Clear();
  LiveOffers::ClearCache();
}

GemOffers::List GemOffers::Get() {
  PreloadCache();
  return ToList<List>(_offers);
}
GemOffers::List GemOffers::GetFreeOffers() {
  PreloadCache();
  return ToList<List>(_freeOffers);
}
bool GemOffers::IsSomethingNewInFreeOffers() {
  return std::ranges::any_of(GetFreeOffers(), [](const Offer& offer) { return offer->CanBeBought(); });
}
bool GemOffers::IsPromoOfferAvailable() {
  return std::ranges::any_of(Get(), [](const Offer& offer) { return IsPromoGemOffer(*offer->Data); });
}

bool GemOffers::IsBasicOffer(std::int64_t id) {
  const Offer offer = GetOffer(id);
  return offer && offer->Type() == "Gem";
}

// Each day's offers reuse the same ids.
void GemOffers::OnEvent(DailyReloadTimestampChangedEventData& reload) {
  const auto& player = Data->Root->Player;
  if (!player || !player->DailyReloadTimestamp.IsSent()) return;
  // Only a later reload counts: going from 100 to 200 resets the seen ids, while 200 to 200 does
  // nothing.
  if (reload.PreviousReloadTimestamp >= player->DailyReloadTimestamp.Value()) return;
  LocalDataManager->SeenGemOffers->Set({});
  ClearCache();
}

// --- Energy

EnergyOffers::EnergyOffers(std::shared_ptr<DataProvider> data, std::shared_ptr<Zemlo::LocalDataManager> localData,
                           const std::shared_ptr<EventsHub>& eventsHub)
    : OffersCache(std::move(data), std::move(localData), eventsHub) {
  if (!eventsHub) return;
  eventsHub->Subscribe<Login>(this);
  eventsHub->Subscribe<StaticShops>(this);
  eventsHub->Subscribe<ShopPromotions>(this);
}

bool EnergyOffers::IsDataValid() const {
  return IsServerTimeKnown() && !Data->StaticData->StaticShops->GetAll().empty();
}

// Returns a new wrapper without an end time, not the cached entry, or null if no product has the
// id.
EnergyOffers::Offer EnergyOffers::GetProductToReplace(std::int64_t id) const {
  for (const auto& product : Data->StaticData->StaticShops->GetAll()) {
    if (product->Id.Value() == id) return std::make_shared<ShopProduct>(product);
  }
  return nullptr;
}

void EnergyOffers::Fill(Table& offers, std::int64_t now) {
  const auto& promotions = LocalDataManager->ShopPromotions->Get();
  std::set<std::int64_t> replaced;
  for (const auto& product : Data->StaticData->StaticShops->GetAll()) {
    const std::int64_t id = product->Id.Value();
    // The product was replaced by a promotion that came earlier in the list. One that came before
    // its promotion is removed below instead.
    if (replaced.contains(id)) continue;
    if (!product->IsPromo.Value()) {
      offers.Set(id, std::make_shared<ShopProduct>(product));
      continue;
    }
    const std::int64_t* end = promotions.Find(id);
    // The end time is exclusive, as in ShopProduct::IsActive: a promotion ending at 1000 is listed
    // at 999 and gone at 1000.
    if (end == nullptr || *end <= now) continue;
    const Offer other = GetProductToReplace(product->ReplaceId.Value());
    if (other) {
      replaced.insert(other->Product->Id.Value());
      offers.Remove(other->Product->Id.Value());
    }
    offers.Set(id, std::make_shared<ShopProduct>(product, other, *end));
  }
}

EnergyOffers::Offer EnergyOffers::GetPromoOffer() {
  const auto& promotions = LocalDataManager->ShopPromotions->Get();
  if (promotions.empty()) return nullptr;
  const std::int64_t now = ServerTime(*Data);
  const auto running = std::ranges::find_if(promotions, [&](const auto& promotion) { return promotion.second > now; });
  // The first promotion still running wins, even if a later one ends sooner. When all have ended,
  // id 0 is looked up.
  return GetOffer(running == promotions.end() ? 0 : running->first);
}

bool EnergyOffers::IsBasicOffer(std::int64_t id) {
  const Offer offer = GetOffer(id);
  // An unknown id counts as basic here, unlike in GemOffers.
  return !offer || !offer->ReplacedProduct;
}

// --- Special offers

bool FlashOffers::IsFlashOffer(const Model::Offer& offer) {
  // "PromoSeasonAllPack" lacks the prefix, so it is matched by its full name.
  return offer.Type.Value().starts_with("Flash") || IsOneOf(offer, {"PromoSeasonAllPack"});
}
void FlashOffers::Fill(Table& offers, std::int64_t now) {
  ForEachActive(now, [&](std::int64_t id, const auto& offer) {
    if (!IsFlashOffer(*offer) || !offer->CanBeBought()) return;
    // The replaced offer is only attached to the new one; it is not removed from a list here.
    offers.Set(id, std::make_shared<Logic::Offer>(offer, GetOfferToReplace(offer->ReplaceId.Value())));
  });
}

bool PromoOffers::IsSpecialOffer(const Model::Offer& offer) {
  return IsOneOf(offer, {"PromoSeasonAll", "PromoRandomOne"});
}
void PromoOffers::Fill(Table& offers, std::int64_t now) {
  ForEachActive(now, [&](std::int64_t id, const auto& offer) {
    // A field that was not sent also reads as 0, so IsSent is needed to accept only an explicit 0.
    const bool replacesNothing = offer->ReplaceId.IsSent() && offer->ReplaceId.Value() == 0;
    if (!IsSpecialOffer(*offer) || !replacesNothing || !offer->CanBeBought()) return;
    offers.Set(id, std::make_shared<Logic::Offer>(offer));
  });
}

bool ChainOffers::IsChainOffer(const Model::Offer& offer) {
  return IsOneOf(offer, {"Chain"});
}
void ChainOffers::Fill(Table& offers, std::int64_t now) {
  ForEachActive(now, [&](std::int64_t id, const auto& offer) {
    if (IsChainOffer(*offer) && offer->CanBeBought()) offers.Set(id, std::make_shared<Logic::Offer>(offer));
  });
}
ChainOffers::List ChainOffers::GetHomeOffers() {
  List offers = Get();
  // Sorts a copy, so the cache keeps its order. Offers of equal price keep their relative order.
  std::ranges::stable_sort(offers, {}, [](const Offer& offer) { return offer->Price(); });
  return offers;
}
ChainOffers::Offer ChainOffers::GetNewChainOffer() {
  PreloadCache();
  const Ids& seen = LocalDataManager->SeenChainOffers->Get();
  for (const auto& [id, offer] : *Cache) {
    // Seen ids are compared with the table keys, not with Offer::Id, which may return a CustomId.
    if (std::ranges::count(seen, id) == 0) return offer;
  }
  return nullptr;
}

}  // namespace Zemlo
