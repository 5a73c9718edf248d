/*
 * Sells offers and lets the server verify paid purchases. Buy takes one of three routes: a free
 * claim, a fake purchase or a paid one. A paid purchase is first announced to the server, then
 * goes through the store dialog and a queue of verifications, and its promise settles when the
 * verdict arrives. _purchase is the one purchase a caller is waiting for, while _verifications can
 * also hold purchases left from earlier runs. The verdict reaches OnEvent through the events hub
 * after OnVerificationAnswered has marked the front of the queue.
 */
#include "services/payments/Store.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ICallDelayer.h"
#include "framework/core/IDevTools.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/EngineServicesWrapper.h"
#include "framework/data/Json.h"
#include "framework/net/NetworkEvents.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/WhileAlive.h"
#include "services/payments/network/PaymentRequests.h"
#include "services/platform/analytics/Analytics.h"

namespace Halvik {

namespace {

// A lost answer restarts the game, which then asks again. After some failures in a row it waits.
constexpr int MaxFailedChecks = 2;
// Counted from the latest failure. If the second failure in a row happens 1000 s after startup,
// the next check is allowed from 1300 s.
constexpr double SecondsBetweenChecks = 300;
constexpr std::int32_t FakeBuyDelayMilliseconds = 1000;
constexpr std::int32_t VerificationDelayFrames = 2;

// Returns an error whose nested exception is `cause`.
std::exception_ptr ErrorCausedBy(const std::string& message, const std::exception_ptr& cause) {
  // throw_with_nested stores the exception that is being handled, so the cause is thrown again
  // first and the result is caught. The cause must not be null, because rethrow_exception needs an
  // exception.
  try {
    try {
      std::rethrow_exception(cause);
    } catch (...) {
      std::throw_with_nested(std::runtime_error(message));
    }
  } catch (...) {
    return std::current_exception();
  }
}

void AppendToIdList(std::string& list, const std::string& id) {
  list += (list.empty() ? "" : ";") + id;
}

}  // namespace

// Adds the store as a service only if the game has a data root, because buying and verifying read
// the server's answers from there.
void Store::Create(ServiceLocator& services, IStoreDelegate& storeDelegate) {
  if (storeDelegate.GetDataRoot() == nullptr) {
    services.Logger->GetWrapper("STORE")->Exception(
        std::make_exception_ptr(std::runtime_error("Data root does not implements IStorePayments")));
    return;
  }
  services.AddService<IStoreClient>(std::make_shared<Store>(services, storeDelegate));
}

Store::Store(ServiceLocator& services, IStoreDelegate& storeDelegate)
    : _services(services),
      _delegate(storeDelegate),
      _logger(services.Logger->GetWrapper("STORE")),
      _localData(services),
      _store(services.Logger, services.TryGetService<Analytics>(), _localData),
      _transactionDataCollector(_logger, services, _localData),
      _useFakeBuy((services.DevTools && services.DevTools->Enabled()) || DeviceInfo::IsPTR()) {
  _logger->Info("constructor");
  // Subscribing here, before anyone can call Initialize, ensures that AfterInitialization is not
  // missed.
  _store.SubscribeForInitialization([this] { AfterInitialization(); });
  if (services.ApplicationController) {
    services.ApplicationController->AddOnApplicationQuit({this, &Store::OnApplicationQuit});
  }
  services.EventsHub->Subscribe<PaymentStatus>(this);
}

// The delegate is destroyed with the scene, so nothing may reach it from here on.
void Store::OnApplicationQuit() {
  _store.Shutdown();
  _services.EventsHub->Unsubscribe<PaymentStatus>(this);
}

// Initialization and products.

void Store::Initialize() {
  if (_store.IsInitialized()) return;
  _logger->Info("initialize");
  _services.EngineServicesWrapper->OnEngineServicesInitialized().Then(this, [this] {
    const StoreSettings& settings = _delegate.Settings();
    std::vector<ProductDefinition> definitions;
    for (const ProductData& product : settings.Products) {
      if (!product.Id.empty()) definitions.push_back({settings.GetCatalogueId(product), product.Type});
    }
    const auto onCantVerify = [this](const PlatformProduct& purchase) {
      _delegate.OnCannotVerifyTransaction();
      // Without a receipt there will be no verdict to settle the promise, so it is rejected here.
      // A purchase that no caller awaits only reaches the delegate.
      if (IsAwaited(purchase.TransactionId)) AbandonPurchase("empty transaction data");
    };
    const auto onCredited = [this](const PlatformProduct& purchase, const ConfirmedTransaction& transaction) {
      _delegate.OnCredited(purchase.TransactionId, static_cast<std::int32_t>(transaction.SubId));
    };
    _store.Initialize(std::move(definitions),
                      {.OnTransactionStart = [this] { _delegate.OnTransactionStart(); },
                       .OnTransactionEnd = [this] { EndTransaction(); },
                       .BuyVerification = std::bind_front(&Store::BuyVerification, this),
                       .OnStoreDialogClosed = std::bind_front(&Store::OnStoreDialogClosed, this),
                       .OnPaymentDeclined = [this] { _delegate.OnPaymentDeclined(); },
                       .OnCantVerifyTransaction = onCantVerify,
                       .OnCredited = onCredited},
                      /*sendBuyEventsAfterConfirmation=*/true);
    // Set last, when the callbacks above are in place to receive purchases.
    _store.CanProcessPurchases = true;
  });
}

void Store::AfterInitialization() {
  _logger->Info("after initialization");
  // The editor shows the configured dev prices. They are filled in before the event is raised, so
  // that its listeners already see them.
  if (DeviceInfo::IsEngineEditor()) {
    const StoreSettings& settings = _delegate.Settings();
    const auto catalogueId = [&](const ProductData& data) { return settings.GetCatalogueId(data); };
    for (StoreProduct& product : _store.Products()) {
      const auto data = std::ranges::find(settings.Products, settings.ConvertToDevProduct(product.ID), catalogueId);
      if (data == settings.Products.end()) continue;
      product.CurrencyCode = "USD";
      product.CurrencySymbol = "$";
      product.Price = GetPrice(data->DevPrice);
      product.FormattedPrice = data->DevPrice;
      product.ProductType = data->Type;
    }
  }
  _initializedEvent.Raise();
}

Money Store::GetPrice(const std::string& formattedPrice) const {
  if (formattedPrice.empty()) return {};
  std::string number = formattedPrice;
  // Only digits and points survive: "$1,299.99" becomes "1299.99". The input must therefore use a
  // point for decimals, not a comma.
  std::erase_if(number, [](char character) { return character != '.' && (character < '0' || character > '9'); });
  const std::optional<Money> price = Money::Parse(number);
  if (!price) _logger->Warning("cannot parse price: " + formattedPrice);
  return price.value_or(Money());
}

bool Store::RequireInitialized(std::string_view operation) const {
  if (!_store.IsInitialized()) _logger->Info(Format("{0}: store not initialized", operation));
  return _store.IsInitialized();
}

const StoreProduct* Store::GetProduct(const std::string& productId) {
  if (!RequireInitialized("GetProduct")) return nullptr;
  if (productId.empty()) {
    _logger->Error("product id is null, cannot get any product");
    return nullptr;
  }
  const StoreSettings& settings = _delegate.Settings();
  const StoreProduct* product = _store.GetProduct(settings.GetPlatformProductId(productId));
  if (product == nullptr) _logger->Error("cannot find product with id: '" + settings.GetFullProductId(productId) + "'");
  return product;
}

void Store::CheckUnverifiedTransactions() {
  // Two failures in a row cause a wait until _nextCheckAt. After it one check may pass. If that
  // fails too, the wait starts again, because the count drops to 0 only after an answer that
  // brought a verdict.
  const bool mustWait =
      _failedChecks >= MaxFailedChecks && _services.TimestampGenerator->GetSecondsFromStartup() < _nextCheckAt;
  const bool isDone = _checkUnverified || mustWait;
  if (!RequireInitialized("CheckUnverifiedTransactions") || isDone || _store.Products().empty()) return;
  // Stays set until a verification is postponed, so repeated calls don't start the same check
  // twice.
  _checkUnverified = true;
  _store.CheckUnverifiedTransactions();
}

void Store::ConfirmAllTransactions() {
  if (RequireInitialized("ConfirmAllTransactions")) _store.ConfirmAllTransactions();
}

void Store::RestoreTransactions(std::function<void(bool)> onRestored) {
  if (RequireInitialized("RestoreTransactions")) _store.RestoreTransactions(std::move(onRestored));
}

// Buying.

Promise<PaymentStatusPtr> Store::Buy(std::shared_ptr<const IOffer> offer) {
  if (!RequireInitialized("Buy")) return Promise<PaymentStatusPtr>::Rejected("Buy: store not initialized");
  if (!offer) {
    _logger->Warning("cannot buy null offer");
    return Promise<PaymentStatusPtr>::Rejected("cannot buy null offer");
  }
  _logger->Info(Format("buying offer id:{0} product_id:{1} sub_id:{2}", offer->Id(),
                       _delegate.Settings().GetFullProductId(offer->StoreProductId()), offer->SubId()));
  if (offer->IsFree()) {
    _logger->Info("about to claim free offer");
    return _delegate.ClaimFreeOffer(*offer);
  }
  return _useFakeBuy ? FakeBuy(std::move(offer)) : PaidBuy(std::move(offer));
}

// _purchase is not set here, so fake purchases are not limited to one at a time and OnEvent does
// not settle their promises.
Promise<PaymentStatusPtr> Store::FakeBuy(std::shared_ptr<const IOffer> offer) {
  _logger->Info("sending fake buy");
  _delegate.OnTransactionStart();
  const Promise<> delay;
  _services.CallDelayer->TryToDelayCall(FakeBuyDelayMilliseconds, [delay] { delay.Resolve(); });
  // Finally ends the transaction after a failed request as well, so the game does not go on
  // showing a payment in progress.
  return delay.Then(this, [this, offer] { return _delegate.SendFakeBuyRequest(*offer); }).Finally(this, [this] {
    EndTransaction();
  });
}

Promise<PaymentStatusPtr> Store::PaidBuy(std::shared_ptr<const IOffer> offer) {
  if (_purchase) {
    _logger->Warning("cannot buy, another purchase is in progress");
    return Promise<PaymentStatusPtr>::Rejected("cannot buy, another purchase is in progress");
  }
  const std::string productId = _delegate.Settings().GetPlatformProductId(offer->StoreProductId());
  if (IsPaidByAnotherPlayer(productId)) {
    _delegate.OnPaidByAnotherPlayer();
    return Promise<PaymentStatusPtr>::Rejected("cannot buy, another player has paid for it and not received it yet");
  }
  const Promise<PaymentStatusPtr> result;
  // Set before the server is asked, so that a second Buy is refused while the request is still
  // running.
  _purchase = {.Result = result, .ProductId = productId};

  const auto openDialog = [this, offer, productId, result] {
    if (!result.IsPending()) return;  // abandoned meanwhile
    // A pending result means that _purchase is still this purchase, because the code that settles
    // a result clears _purchase first.
    _transactionDataCollector.SetTransaction(*offer, productId, _delegate.PlayerId());
    // Set before the call, because OnStoreDialogClosed ignores a result while no dialog is open,
    // and the store might report one at once.
    _purchase->IsDialogOpen = true;
    if (!_store.Buy(productId)) AbandonPurchase("product not found: " + productId);
  };
  const auto refuse = [this, result](const std::exception_ptr& cause) {
    const std::string message = "cannot add pending transaction, cannot buy";
    _logger->Error(message);
    if (!result.IsPending()) return;
    // Cleared before the rejection, so that a caller who reacts to it by buying again is not
    // refused.
    _purchase.reset();
    result.Reject(ErrorCausedBy(message, cause));
  };
  AddPending(*offer).Then(this, openDialog).Catch(this, refuse);
  return result;
}

// The platform does not sell a product again while a purchase of it is unconfirmed. It would deliver that one.
bool Store::IsPaidByAnotherPlayer(const std::string& productId) {
  return std::ranges::any_of(_store.NotConfirmedTransactions(), [&](const PlatformProduct& purchase) {
    return purchase.Id() == productId &&
           _transactionDataCollector.IsKeptForAnotherPlayer(purchase.TransactionId, _delegate.PlayerId());
  });
}

Promise<> Store::AddPending(const IOffer& offer) {
  // A value of 1 left from an earlier order would otherwise be taken for this order's approval.
  if (auto* previous = _delegate.GetDataRoot()->AddPendingPayment()) previous->Clear();
  const StoreProduct* product = GetProduct(offer.StoreProductId());
  if (product == nullptr) return Promise<>::Rejected("cannot find store product with id " + offer.StoreProductId());

  return SendRequest<OfferAddPendingMessage>(offer.StoreProductId(), offer.Id(), product->CurrencyCode, product->Price)
      .Then(this, [this] {
        const AddPendingPayment* answer = _delegate.GetDataRoot()->AddPendingPayment();
        // Only 1 lets the purchase go on. A missing node or another value stops it before the
        // player can pay.
        if (answer != nullptr && answer->Value() == 1) return Promise<>::Resolved();
        return Promise<>::Rejected(
            Format("add pending failed, current value: {0}", answer ? std::to_string(answer->Value()) : ""));
      });
}

void Store::OnStoreDialogClosed(const PlatformProduct& product, const std::optional<std::string>& failure) {
  _logger->Info(Format("store dialog closed, status: {0}", !failure));
  _transactionDataCollector.UpdateTransactionDataAfterPurchase(product, failure);
  // The result may belong to an abandoned purchase or another product, and must not touch the
  // current one.
  if (!_purchase || !_purchase->IsDialogOpen || _purchase->ProductId != product.Id()) return;
  _purchase->IsDialogOpen = false;
  if (failure) {
    AbandonPurchase(*failure);
  } else {
    // From here on IsAwaited recognises this purchase. Until then TransactionId holds no value and
    // matches nothing.
    _purchase->TransactionId = product.TransactionId;
  }
}

bool Store::IsAwaited(const std::string& transactionId) const {
  return _purchase && _purchase->TransactionId == transactionId;
}

void Store::AbandonPurchase(const std::string& reason) {
  // _purchase is emptied before the promise is rejected, so a second call, or one without a
  // purchase, does nothing.
  if (const auto purchase = std::exchange(_purchase, std::nullopt)) purchase->Result.Reject(reason);
}

// Verification.

void Store::BuyVerification(const PlatformProduct& purchase, const std::string& transactionData) {
  _logger->Info(Format("buy verification, data size: {0}", transactionData.size()));
  // If a purchase is delivered again while it waits here, the request already queued for it is
  // enough.
  if (std::ranges::count(_verifications, purchase.TransactionId, &Verification::TransactionId) > 0) return;
  _verifications.push_back({purchase.TransactionId, transactionData});
  // Only the first entry starts the chain. With A in the queue, B just waits, and
  // FinishVerification schedules it once A is done.
  if (_verifications.size() == 1) ScheduleVerification();
}

void Store::ScheduleVerification() {
  _services.CallDelayer->TryToDelayCallFrames(VerificationDelayFrames,
                                              WhileAlive(this, [this] { SendVerification(); }));
}

void Store::SendVerification() {
  // The server might credit this player, who may have ordered the same product.
  if (_transactionDataCollector.IsOfAnotherPlayer(_verifications.front().TransactionId, _delegate.PlayerId())) {
    // Nothing is sent and _failedChecks is not raised, so this does not bring the buyer's purchase
    // closer to the long wait.
    PostponeVerification("the buyer is not logged in");
    return;
  }
  // Otherwise the lists of the previous verdict would survive one that omits them.
  if (auto* previous = _delegate.GetDataRoot()->PaymentStatus()) previous->Clear();
  SendRequest<OfferVerifyTransactionMessage>(_verifications.front().Data)
      .Then(this, [this](ServerAnswer answer) { OnVerificationAnswered(answer); })
      .Catch(this, [this] { FailVerification(); });
}

// Requests are answered before their data events are delivered, so the next verdict is this verification's own.
void Store::OnVerificationAnswered(ServerAnswer answer) {
  const PaymentStatus* verdict = _delegate.GetDataRoot()->PaymentStatus();
  // Shows whether the answer brought a verdict. For an answer numbered 42, a node at 42 is new,
  // while one still at 41 means that none came and the verification fails.
  if (verdict != nullptr && verdict->UpdateNumber() >= answer.UpdateNumber()) {
    // The entry stays in the queue until OnEvent, which finishes it when the verdict is delivered.
    _verifications.front().IsAnswered = true;
    _failedChecks = 0;
  } else {
    FailVerification();
  }
}

void Store::FailVerification() {
  const std::string message = "Cannot verify transaction";
  if (_checkUnverified) ++_failedChecks;  // an outage fails all waiting verifications, but counts once
  // Moved on by every failure, also by that of a fresh purchase, which does not raise the count.
  _nextCheckAt = _services.TimestampGenerator->GetSecondsFromStartup() + SecondsBetweenChecks;
  _services.EventsHub->Rise(std::make_shared<ErrorEventData>(message));
  PostponeVerification(message);
}

// Takes the verification off the queue without confirming the purchase, so a later check can queue
// it again. Clearing _checkUnverified permits that check.
void Store::PostponeVerification(const std::string& reason) {
  const std::string transactionId = FinishVerification();
  _checkUnverified = false;
  EndTransaction();
  if (IsAwaited(transactionId)) AbandonPurchase(reason);
}

std::string Store::FinishVerification() {
  // The id is moved out first, because pop_front destroys the entry. The queue must not be empty.
  std::string transactionId = std::move(_verifications.front().TransactionId);
  _verifications.pop_front();
  if (!_verifications.empty()) ScheduleVerification();
  return transactionId;
}

void Store::OnEvent(PaymentStatus& paymentStatus) {
  if (!_verifications.empty()) {
    // A verdict that comes before the answer is not this verification's own, so the entry stays.
    // Finishing an entry only schedules the next request for a later frame, so this verdict is
    // processed first.
    const auto finished = _verifications.front().IsAnswered ? std::optional(FinishVerification()) : std::nullopt;
    OnTransactionResult(paymentStatus);
    // On iOS, the receipt of another purchase may already have credited the one that is awaited.
    const bool isCredited = std::ranges::any_of(
        paymentStatus.Confirmed(), [this](const auto& one) { return IsAwaited(one->TransactionId.Value()); });
    // IsAwaited has shown that _purchase and its transaction id are set, which ResolvePurchase
    // relies on.
    if (isCredited || (finished && IsAwaited(*finished))) ResolvePurchase(paymentStatus);
  }
  _services.Logger->Info(Format("PAYMENT RESULT: {0}", paymentStatus.Status));
  _delegate.OnPaymentStatus(paymentStatus);
}

void Store::OnTransactionResult(const PaymentStatus& paymentStatus) {
  const auto record = [this](const std::string& transactionId, bool isAccepted) {
    _transactionDataCollector.UpdateTransactionDataAfterVerification(transactionId, isAccepted);
    _transactionDataCollector.UpdateTransactionDataSummary(transactionId, isAccepted);
  };
  const PaymentStatus::Transactions confirmed = paymentStatus.Confirmed();
  std::string confirmedIds;
  std::string errorIds;
  for (const auto& transaction : confirmed) {
    // OnTransactionSuccess below gets the same objects, so it sees the platform's product ids
    // instead of the server's.
    transaction->StoreProductId.Update(_delegate.Settings().GetPlatformProductId(transaction->StoreProductId.Value()));
    record(transaction->TransactionId.Value(), true);
    AppendToIdList(confirmedIds, transaction->StoreProductId.Value());
  }
  for (const std::string& transactionId : paymentStatus.Errors()) {
    record(transactionId, false);
    AppendToIdList(errorIds, transactionId);
  }
  _logger->Info(
      Format("transaction result:{0}\nconfirmed:{1}\nerror:{2}", paymentStatus.Status, confirmedIds, errorIds));

  switch (paymentStatus.Status.Value()) {
    case PaymentTransactionResult::Ok:
      _store.OnTransactionSuccess(confirmed);
      break;
    case PaymentTransactionResult::FixAll:
      // This also confirms purchases that the verdict does not mention.
      ConfirmAllTransactions();
      EndTransaction();
      break;
    case PaymentTransactionResult::Empty:
    case PaymentTransactionResult::Error:
      _store.OnTransactionFails();
      break;
    default:
      _logger->Error(Format("unknown transaction status: {0}", paymentStatus.Status));
      _store.OnTransactionFails();
  }
}

// The caller gets a copy, because the live node is reused for the next verdict.
void Store::ResolvePurchase(const PaymentStatus& paymentStatus) {
  const Purchase purchase = *std::exchange(_purchase, std::nullopt);
  const std::shared_ptr<PaymentStatus> verdict = Json::Clone(paymentStatus);
  // An iOS receipt covers several purchases, and "Ok" may refer to the others.
  if (verdict->IsOk() && std::ranges::count(verdict->Errors(), *purchase.TransactionId) > 0) {
    // If the receipt covers A and B, and A is confirmed but B refused, the caller waiting for B
    // gets Error although the status was Ok. Only the copy is changed.
    verdict->Status.Update(PaymentTransactionResult::Error);
  }
  purchase.Result.Resolve(verdict);
}

}  // namespace Halvik
