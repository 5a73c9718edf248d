/*
 * Connects the store service to the game. Setup creates the store with this component as its
 * delegate. From then on, game events drive the store: a login initializes it, and a login or a
 * data refresh makes it check unverified transactions. In the other direction, the store's
 * callbacks become payment events, messages and kept purchases. The event handlers look the store
 * up each time and do nothing while there is none.
 */
#include "game/shell/payments/StoreInitializer.h"

#include "engine/app/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/ShopActions.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/model/shop/Offers.h"
#include "game/shell/payments/PurchaseRewards.h"
#include "game/shell/payments/UnseenPurchases.h"
#include "services/payments/Store.h"

namespace Zemlo {

TYPE(StoreInitializer, Component) {
  Field("_settings", &StoreInitializer::_settings);
}

namespace {

void RaisePaymentState(PaymentEventData::StateType state) {
  Services::Core()->EventsHub->Rise(std::make_shared<PaymentEventData>(state));
}

// The text travels as an ErrorEventData even when the news is good, as with T_PAYMENT_SUCCESSFUL.
// Without a localization service it is empty.
void ShowPaymentMessage(std::string_view tag) {
  auto* localization = FindService<ILocalization>();
  Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>(localization ? localization->Translate(tag) : ""));
}

// An empty tag marks a result without a message, which OnPaymentStatus logs as not handled.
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
  GameServices::Subscribe<Player>(this);
  GameServices::Subscribe<RefreshDataEventData>(this);
}

void StoreInitializer::Setup() {
  if (Services::Initialized()) Store::Create(*Services::Core(), *this);
}

void StoreInitializer::OnEvent(GameStateEventData& event) {
  auto* store = FindService<IStoreClient>();
  if (store == nullptr || !event.Is<GameStatePlayerLoggedIn>()) return;
  // The store is initialized first, so that the check for unverified transactions runs on a store
  // that is ready.
  store->Initialize();
  store->CheckUnverifiedTransactions();
}

void StoreInitializer::OnEvent(Player& player) {
  if (auto* store = FindService<IStoreClient>()) store->SetHasAccount(player.GetId(), player.HasAccount());
}

void StoreInitializer::OnEvent(RefreshDataEventData&) {
  if (auto* store = FindService<IStoreClient>()) store->CheckUnverifiedTransactions();
}

// Loads the asset on the first call and keeps it. If loading fails, default settings are kept in
// its place, so the error is logged once and loading is not tried again.
const StoreSettings& StoreInitializer::Settings() {
  if (!_loadedSettings) _loadedSettings = Resources::Load<StoreSettings>(_settings);
  if (!_loadedSettings) {
    Services::Log()->Error("missing store settings: " + _settings);
    _loadedSettings = std::make_shared<StoreSettings>();
  }
  return *_loadedSettings;
}

// Returns null until the game data exists, so a caller has to ask again later. The wrapper is made
// once and lives in this component, so the pointer stays valid as long as the component does.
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

void StoreInitializer::OnPaidByAnotherPlayer() {
  ShowPaymentMessage("T_PAID_BY_ANOTHER_PLAYER");
}

void StoreInitializer::OnCredited(const std::string& transactionId, std::int32_t offerId) {
  // The offer may no longer be in the live data. The purchase is kept even then, with null for the
  // promised rewards.
  const auto offer = GetOrDefault(Live().Offers, offerId);
  UnseenPurchases::Keep(transactionId, offerId, offer ? offer->Reward : nullptr);
}

void StoreInitializer::OnPaymentStatus(const PaymentStatus& status) {
  const std::string_view tag = MessageTagOf(status.Status.Value());
  if (tag.empty()) {
    Services::Log()->Error(Format("payment status not handled: {0}", status.Status));
    return;
  }
  // Most purchases end with a popup that celebrates what was bought. That is answer enough.
  const bool hasPopup = !UnseenPurchases::IsEmpty() || PurchaseRewards::IsAnyShown();
  // A kept purchase counts as a popup because UnseenPurchases will still show it. So Ok with a
  // kept purchase stays silent, Ok with neither a kept purchase nor a popup shows
  // T_PAYMENT_SUCCESSFUL, and Error shows its message in both cases.
  if (!status.IsOk() || !hasPopup) ShowPaymentMessage(tag);
}

// The promise does not reject: a failed request or a missing Gameplay service resolves it with the
// status Error. Only success is also passed to OnPaymentStatus, so a failure shows no message from
// here.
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
