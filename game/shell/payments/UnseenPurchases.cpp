/*
 * Remembers credited purchases in the local data until the player has closed a popup about them.
 * Keep adds a record, and Follow ties it to a popup and deletes it once that popup ends as Closed.
 * A popup opened elsewhere is tied to its record through ShownIn. ShowOthers runs for as long as
 * the component does and opens a popup for each record that has none. Records in a popup are
 * listed in _inPopups, so that none is shown twice at once.
 */
#include "game/shell/payments/UnseenPurchases.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "framework/data/Json.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/PurchaseRewards.h"

namespace Zemlo {

TYPE(UnseenPurchases, Component) {}

namespace {

LocalDataSetting<std::vector<UnseenPurchase>>& Saved() {
  return *GameServices::LocalData()->UnseenPurchases;
}

// The offers must have arrived, because Show would otherwise take each offer for one that is gone.
bool MayShow() {
  const PanelsManager* panels = PanelsManager::Instance();
  return panels != nullptr && panels->IsFirstPanelDisplayed() && Live().Offers && !PurchaseRewards::IsAnyShown();
}

// An offer that has ended may be gone.
Promise<PanelEnd> Show(const UnseenPurchase& purchase) {
  const auto offer = GetOrDefault(Live().Offers, purchase.OfferId);
  const Configs rewards = purchase.Rewards ? purchase.Rewards->Get() : Configs();
  if (offer) return PurchaseRewards::Show(Logic::Offer(offer), rewards, "T_YOUR_PURCHASE");
  // With neither offer nor rewards there is nothing to show. Closed makes Follow delete the
  // record, so it does not come up again.
  return rewards.empty() ? Promise<PanelEnd>::Resolved(PanelEnd::Closed)
                         : PurchaseRewards::Show(rewards, "T_YOUR_PURCHASE", {});
}

}  // namespace

// The rewards are copied, because a restart clears them and a credited purchase is not delivered again.
void UnseenPurchases::Keep(const std::string& id, std::int32_t offerId, const std::shared_ptr<Reward>& promised) {
  Saved().Modify([&](std::vector<UnseenPurchase>& unseen) {
    // A transaction that is reported twice keeps its first record.
    if (std::ranges::count(unseen, id, &UnseenPurchase::TransactionId) > 0) return;
    const auto granted = GetOrDefault(Live().OfferRewards, offerId);
    const auto& rewards = granted ? granted : promised;
    unseen.push_back({id, offerId, rewards ? Json::Clone(*rewards) : nullptr});
  });
  GameServices::LocalData()->Write();
}

bool UnseenPurchases::IsEmpty() {
  return Saved().Get().empty();
}

void UnseenPurchases::Awake() {
  if (!Services::Initialized()) return;
  // Lets the static ShownIn find this instance.
  Services::Core()->AddSceneService<UnseenPurchases>(this);
  StartSequence(ShowOthers());
}

// If purchases A and B of offer 7 are both unseen, the first call takes A and the second B, as A
// is in a popup by then.
void UnseenPurchases::ShownIn(std::int32_t offerId, const Promise<PanelEnd>& popup) {
  auto* purchases = FindService<UnseenPurchases>();
  const UnseenPurchase* bought = purchases == nullptr ? nullptr : purchases->FindOutsidePopups(offerId);
  if (bought != nullptr) purchases->Follow(bought->TransactionId, popup);
}

void UnseenPurchases::Follow(const std::string& id, const Promise<PanelEnd>& popup) {
  // Comes before Then, because the popup may be over already and the handler has to find the id.
  _inPopups.insert(id);
  popup.Then(this, [this, id](PanelEnd end) {
    _inPopups.erase(id);
    // After any other end the record stays, and ShowOthers picks it up again.
    if (end != PanelEnd::Closed) return;
    Saved().Modify(
        [&](auto& unseen) { std::erase_if(unseen, [&](const auto& one) { return one.TransactionId == id; }); });
  });
}

// Without an id, any offer matches. The pointer leads into the saved list, so do not hold it
// across a change to that list.
const UnseenPurchase* UnseenPurchases::FindOutsidePopups(std::optional<std::int32_t> offerId) const {
  const auto& unseen = Saved().Get();
  const auto found = std::ranges::find_if(unseen, [&](const UnseenPurchase& one) {
    return !_inPopups.contains(one.TransactionId) && (!offerId || one.OfferId == *offerId);
  });
  return found == unseen.end() ? nullptr : &*found;
}

Sequence UnseenPurchases::ShowOthers() {
  while (true) {
    co_await Until([this] { return FindOutsidePopups() != nullptr && MayShow(); });
    // A copy, because the list can change while the popup is open.
    const UnseenPurchase purchase = *FindOutsidePopups();
    Services::Core()->EventsHub->Rise(std::make_shared<LatePurchaseEventData>());
    const Promise<PanelEnd> popup = Show(purchase);
    Follow(purchase.TransactionId, popup);
    const PanelEnd end = co_await popup;
    // Without the pause, a refused popup would be requested again straight away.
    if (end == PanelEnd::NotShown) co_await Seconds(1);  // for example because its panel still sells the season pass
  }
}

}  // namespace Zemlo
