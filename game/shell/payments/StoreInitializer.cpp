#include "game/shell/payments/StoreInitializer.h"

#include <algorithm>

#include "engine/app/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/data/Json.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/Offer.h"
#include "game/flow/shop/ShopActions.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/PurchaseRewards.h"
#include "services/payments/Store.h"

namespace Zemlo {

TYPE(StoreInitializer, Component) {
  Field("_settings", &StoreInitializer::_settings);
}

namespace {

LocalDataSetting<std::vector<UnseenPurchase>>& UnseenPurchases() {
  return *GameServices::LocalData()->UnseenPurchases;
}

bool MayShowLatePurchase() {
  const PanelsManager* panels = PanelsManager::Instance();
  return panels != nullptr && panels->IsFirstPanelDisplayed() && Live().Offers;
}

void RaisePaymentState(PaymentEventData::StateType state) {
  Services::Core()->EventsHub->Rise(std::make_shared<PaymentEventData>(state));
}

void ShowPaymentMessage(std::string_view tag) {
  auto* localization = FindService<ILocalization>();
  Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>(localization ? localization->Translate(tag) : ""));
}

std::string_view MessageTagOf(PaymentTransactionResult result) {
  switch (result) {
    case PaymentTransactionResult::Empty:
      return "T_EMPTY_TRANSACTION";
    case PaymentTransactionResult::Ok:
      return "T_PAYMENT_SUCCESSFUL";
    case PaymentTransactionResult::Error:
      return "T_PAYMENT_ERROR";
    case PaymentTransactionResult::FixAll:
      return "T_FIX_TRANSACTIONS";
    default:
      return {};
  }
}

}  // namespace

void StoreInitializer::Awake() {
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<RefreshDataEventData>(this);
  GameServices::Subscribe<WebPurchaseEventData>(this);
}

void StoreInitializer::Setup() {
  if (Services::Initialized()) Store::Create(*Services::Core(), *this);
}

void StoreInitializer::OnEvent(GameStateEventData& event) {
  auto* store = FindService<IStoreClient>();
  if (store == nullptr || !event.Is<GameStatePlayerLoggedIn>()) return;
  _shownByBuyer.clear();
  ShowUnseen();
  store->Initialize();
  store->CheckUnverifiedTransactions();
}

void StoreInitializer::OnEvent(RefreshDataEventData&) {
  if (auto* store = FindService<IStoreClient>()) store->CheckUnverifiedTransactions();
}

const StoreSettings& StoreInitializer::Settings() {
  if (!_loadedSettings) _loadedSettings = Resources::Load<StoreSettings>(_settings);
  if (!_loadedSettings) {
    Services::Log()->Error("missing store settings: " + _settings);
    _loadedSettings = std::make_shared<StoreSettings>();
  }
  return *_loadedSettings;
}

IStorePayments* StoreInitializer::GetDataRoot() {
  if (!_payments) {
    if (Root* root = GameServices::Data()) _payments.emplace(*root);
  }
  return _payments ? &*_payments : nullptr;
}

void StoreInitializer::OnTransactionStart() {
  RaisePaymentState(PaymentEventData::StateType::Started);
}

void StoreInitializer::OnTransactionEnd() {
  RaisePaymentState(PaymentEventData::StateType::Finished);
}

void StoreInitializer::OnCannotVerifyTransaction() {
  ShowPaymentMessage("T_CANNOT_VERIFY_TRANSACTION");
}

void StoreInitializer::OnPaymentDeclined() {
  ShowPaymentMessage("T_PAYMENT_DECLINED");
}

void StoreInitializer::OnCredited(const std::string& transactionId, std::int32_t offerId, bool isAwaited) {
  if (isAwaited) _shownByBuyer.insert(transactionId);
  Keep(transactionId, offerId);
}

void StoreInitializer::OnEvent(WebPurchaseEventData& event) {
  const std::int32_t offerId = Logic::Offer(Json::Clone(*event.Offer)).Id();
  const std::string id = Format("web {0} {1}", offerId, GameServices::GetCurrentTimestamp());
  _shownByBuyer.insert(id);
  Keep(id, offerId, event.Offer->Reward);
}

// The rewards are copied, because a restart clears them and a credited purchase is not delivered again.
void StoreInitializer::Keep(const std::string& transactionId, std::int32_t offerId,
                            const std::shared_ptr<Reward>& promised) {
  if (UnseenPurchases().Get().empty()) PurchaseRewards::TakeLoss();  // of an earlier popup
  UnseenPurchases().Modify([&](std::vector<UnseenPurchase>& unseen) {
    if (std::ranges::count(unseen, transactionId, &UnseenPurchase::TransactionId) > 0) return;
    const auto granted = GetOrDefault(Live().OfferRewards, offerId);
    const auto& rewards = granted ? granted : promised;
    unseen.push_back({transactionId, offerId, rewards ? Json::Clone(*rewards) : nullptr});
  });
  GameServices::LocalData()->Write();
  ShowUnseen();
}

bool StoreInitializer::IsLate(const UnseenPurchase& purchase) const {
  return !_shownByBuyer.contains(purchase.TransactionId);
}

void StoreInitializer::ShowUnseen() {
  if (!_showing.IsRunning()) _showing = StartSequence(ShowUnseenPurchases());
}

// A popup that has ended before the player has closed it, for example because the game has restarted, is shown again.
Sequence StoreInitializer::ShowUnseenPurchases() {
  while (!UnseenPurchases().Get().empty()) {
    co_await NextFrame();  // the same verdict may open the popup of a purchase that is awaited
    co_await Until([] { return !PurchaseRewards::IsAnyShown(); });
    if (PurchaseRewards::TakeLoss()) _shownByBuyer.clear();
    const auto isLate = std::bind_front(&StoreInitializer::IsLate, this);
    if (!std::ranges::all_of(UnseenPurchases().Get(), isLate)) {
      UnseenPurchases().Modify([&](auto& unseen) { std::erase_if(unseen, std::not_fn(isLate)); });
    }
    if (UnseenPurchases().Get().empty()) co_return;
    if (!MayShowLatePurchase()) continue;
    const UnseenPurchase purchase = UnseenPurchases().Get().front();
    Services::Core()->EventsHub->Rise(std::make_shared<LatePurchaseEventData>());
    const Promise<PanelEnd> over = Show(purchase);
    co_await over;
    if (over.Get() != PanelEnd::Closed) continue;
    UnseenPurchases().Modify([&](auto& left) {
      std::erase_if(left, [&](const auto& other) { return other.TransactionId == purchase.TransactionId; });
    });
  }
}

// A verdict names no rewards for the season pass. The offer tells what it has brought.
Promise<PanelEnd> StoreInitializer::Show(const UnseenPurchase& purchase) {
  const auto offer = GetOrDefault(Live().Offers, purchase.OfferId);
  const bool isOfSeasonDay = offer && offer->Type.Value() == "SeasonDay";
  if (const Configs rewards = purchase.Rewards ? purchase.Rewards->Get() : Configs(); !rewards.empty()) {
    return PurchaseRewards::Show(rewards, "T_YOUR_PURCHASE", {.CanShowChainedOffer = !isOfSeasonDay});
  }
  return offer ? PurchaseRewards::Show(*offer, "T_YOUR_PURCHASE") : Promise<PanelEnd>::Resolved(PanelEnd::Closed);
}

void StoreInitializer::OnPaymentStatus(const PaymentStatus& status) {
  const std::string_view tag = MessageTagOf(status.Status.Value());
  if (tag.empty()) {
    Services::Log()->Error(Format("payment status not handled: {0}", status.Status));
    return;
  }
  // Most purchases end with a popup that celebrates what was bought. That is answer enough.
  const bool hasPopup =
      std::ranges::any_of(UnseenPurchases().Get(), std::bind_front(&StoreInitializer::IsLate, this)) ||
      PurchaseRewards::IsAnyShown();
  if (!status.IsOk() || !hasPopup) ShowPaymentMessage(tag);
}

Promise<PaymentStatusPtr> StoreInitializer::SendFakeBuyRequest(const IOffer& offer) {
  const Promise<PaymentStatusPtr> result;
  const auto succeed = [this, result] {
    const PaymentStatusPtr status = PaymentStatus::Of(PaymentTransactionResult::Ok);
    result.Resolve(status);
    OnPaymentStatus(*status);
  };
  const auto fail = [result] { result.Resolve(PaymentStatus::Of(PaymentTransactionResult::Error)); };
  if (const auto* gameplay = FindService<Gameplay>()) {
    gameplay->ShopActions->FakeBuyOffer(offer.Id()).Then(this, succeed).Catch(fail);
  } else {
    fail();
  }
  return result;
}

Promise<PaymentStatusPtr> StoreInitializer::ClaimFreeOffer(const IOffer&) {
  return Promise<PaymentStatusPtr>::Rejected("ClaimFreeOffer... NOT IMPLEMENTED");
}

}  // namespace Zemlo
