/*
 * Drives purchases through the platform's purchasing service and keeps those that are paid but not
 * yet confirmed. A purchase reported by the platform is stored in _notConfirmedTransactions,
 * turned into verification data and handed out through BuyVerification. The verdict comes back
 * from outside: OnTransactionSuccess confirms the credited purchases at the platform and sends
 * analytics, while OnTransactionFails leaves them stored for a later check. Initialize must come
 * first, since it sets the handlers and the listener's callbacks. While CanProcessPurchases is
 * false, verification is held back.
 */
#include "services/payments/platform/EngineStore.h"

#include <algorithm>

#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "services/payments/platform/Receipts.h"
#include "services/payments/transactions/StoreLocalData.h"
#include "services/platform/analytics/AnalyticsPurchaseEvent.h"

namespace Halvik {

namespace {

// The first delay applies to a single purchase in Validate, the second to a check of the whole
// list in CheckUnverifiedTransactions.
constexpr float ValidationRetrySeconds = 1;
constexpr float UnverifiedRetrySeconds = 2;

}  // namespace

EngineStore::EngineStore(const std::shared_ptr<ILogger>& logger, IAnalyticsService* analytics,
                         StoreLocalData& localData)
    : _logger(logger->GetWrapper("STORE")), _analytics(analytics), _localData(localData) {}

// Initialization and products.

void EngineStore::Initialize(std::vector<ProductDefinition> productDefinitions, Handlers handlers,
                             bool sendBuyEventsAfterConfirmation) {
  _logger->Info("initialization starts");
  // The handlers must be in place before the listener is set up, because its callbacks call them
  // without checking.
  _handlers = std::move(handlers);
  _sendBuyEventsAfterConfirmation = sendBuyEventsAfterConfirmation;
  _listener->Setup({
      .OnInitialized = [this] { OnInitialized(); },
      .OnInitializeFailed = [this](auto reason) { _logger->Info(Format("Purchasing is not supported: {0}", reason)); },
      .ProcessPurchase = std::bind_front(&EngineStore::ProcessPurchase, this),
      .OnPurchaseFailed = std::bind_front(&EngineStore::OnPurchaseFailed, this),
  });

  // The listener may already be initialized while this object is not. Then the platform is not
  // asked again, and only the local part, the product list and the waiting actions, is caught up.
  if (_isInitialized) {
    _logger->Info("initialization neglected, already initialized");
  } else if (_listener->IsInitialized()) {
    OnInitialized();
  } else if (auto* purchasing = FindService<IPurchasing>()) {
    purchasing->Initialize(_listener, std::move(productDefinitions));
  } else {
    // Goes through the listener, so a device without a store ends in the same failure callback as
    // a refusal by the platform.
    _listener->OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable, "this device has no app store");
  }
}

// Returns false and drops the action if the store is already initialized, so the caller must then
// run it itself.
bool EngineStore::SubscribeForInitialization(std::function<void()> action) {
  if (_isInitialized) return false;
  _onInitializedOnce.push_back(std::move(action));
  return true;
}

void EngineStore::Shutdown() {
  _logger->Info("shutdown");
  // The callbacks given to the listener capture a raw `this`, which is why it is cleared here.
  _listener->Clear();
}

void EngineStore::OnInitialized() {
  _logger->Info("initialized");
  // The flag and the products are set before the waiting actions run, so that an action can
  // already call Buy or GetProduct.
  _isInitialized = true;
  PrepareProducts();
  // The exchange empties the list first, so an action runs once even if OnInitialized is called
  // again.
  for (const auto& action : std::exchange(_onInitializedOnce, {})) action();
}

void EngineStore::PrepareProducts() {
  _logger->Info("prepare all products");
  // Rebuilding the list invalidates pointers that GetProduct returned earlier.
  _storeProducts.clear();
  std::string currencyCode;
  for (const PlatformProduct& product : _listener->Controller()->Products()) {
    _storeProducts.push_back({.ID = product.Id(),
                              .Name = product.Title,
                              .Description = product.Description,
                              .SimplifiedPrice = product.LocalizedPrice.ToShortString(),
                              .CurrencyCode = product.IsoCurrencyCode,
                              .Price = product.LocalizedPrice,
                              .FormattedPrice = product.LocalizedPriceText,
                              .ProductType = product.Definition.Type});
    _logger->Info("received product: " + product.Id());
    // The last code that is not empty wins: "USD", "" and "EUR" leave "EUR".
    if (!product.IsoCurrencyCode.empty()) currencyCode = product.IsoCurrencyCode;
  }
  // If no product has a currency, the code stored earlier is kept.
  if (!currencyCode.empty()) _localData.LastCurrencyCode.Set(currencyCode);
}

// Gives null both for an unknown id and before the platform is initialized, so callers need no
// separate check. The pointer refers to the controller's own product list.
const PlatformProduct* EngineStore::FindPlatformProduct(const std::string& id) const {
  if (!_listener->IsInitialized()) return nullptr;
  const auto& products = _listener->Controller()->Products();
  const auto found = std::ranges::find(products, id, &PlatformProduct::Id);
  return found == products.end() ? nullptr : &*found;
}

const StoreProduct* EngineStore::GetProduct(const std::string& productId) {
  const auto product = std::ranges::find(_storeProducts, productId, &StoreProduct::ID);
  if (product == _storeProducts.end()) return nullptr;
  // Fills gaps left when the list was built, using what the platform reports now. Values that are
  // already set are not refreshed.
  if (const PlatformProduct* latest = FindPlatformProduct(productId)) {
    if (product->CurrencyCode.empty()) product->CurrencyCode = latest->IsoCurrencyCode;
    if (product->FormattedPrice.empty()) product->FormattedPrice = latest->LocalizedPriceText;
    // The two price fields are replaced together, so that the short text keeps matching the
    // amount.
    if (product->Price.IsZero()) {
      product->Price = latest->LocalizedPrice;
      product->SimplifiedPrice = latest->LocalizedPrice.ToShortString();
    }
  }
  return &*product;
}

// Purchases.

bool EngineStore::Buy(const std::string& productId) {
  if (!_isInitialized) {
    _logger->Info("cannot buy, store is not initialized");
    return false;
  }
  if (productId.empty()) {
    _logger->Error("null product id to buy");
    return false;
  }
  if (FindPlatformProduct(productId) == nullptr) {
    _logger->Error("Purchasing is supported but no product was found in received controller by id: " + productId);
    _logger->Error("product not found: " + productId);
    return false;
  }
  _logger->Info("buying " + productId);
  // Comes before InitiatePurchase, so that a platform callback arriving during that call finds the
  // transaction already started.
  _handlers.OnTransactionStart();
  _listener->Controller()->InitiatePurchase(productId);
  return true;
}

void EngineStore::ProcessPurchase(const PlatformProduct& purchase) {
  // Returns before the purchase is stored, so neither a later check nor ConfirmAllTransactions
  // will know of it.
  if (!SendVerificationRequest) {
    _logger->Info("TEST - disabled validation request sending...");
    return;
  }
  // The platform may report a purchase again until it is confirmed. If T1 arrives twice, the count
  // is 1 the second time and the list keeps one entry.
  if (std::ranges::count(_notConfirmedTransactions, purchase.TransactionId, &PlatformProduct::TransactionId) == 0) {
    _notConfirmedTransactions.push_back(purchase);
  }
  // The purchase is already stored at this point, so CheckUnverifiedTransactions can pick it up
  // later; no retry is scheduled here.
  if (!CanProcessPurchases) {
    _logger->Info(
        Format("Product purchase processing is waiting for loading to end: TransactionId({0}), ProductId({1})",
               purchase.TransactionId, purchase.Id()));
    return;
  }
  _logger->Info("process purchase: " + purchase.Id());
  // Must precede Validate, so that the receiver knows the paid transaction before BuyVerification
  // or OnCantVerifyTransaction refers to it.
  _handlers.OnStoreDialogClosed(purchase, std::nullopt);
  Validate(purchase);
}

// The handlers run before any logging: dialog closed, transaction ended, then the extra notice for
// a declined payment. A cancellation by the player is an ordinary outcome and gets no further log
// entry.
void EngineStore::OnPurchaseFailed(const PlatformProduct& product, const PurchaseFailure& failure) {
  _handlers.OnStoreDialogClosed(product, Format("{0}: {1}", failure.Reason, failure.Message));
  OnBuyFinished();
  if (failure.Reason == PurchaseFailureReason::PaymentDeclined) _handlers.OnPaymentDeclined();

  const std::string details = "Purchase failed, Product details: Id (" + product.Id() + ")";
  const std::string description = "description: " + failure.Message;
  switch (failure.Reason) {
    case PurchaseFailureReason::UserCancelled:
      break;
    case PurchaseFailureReason::SignatureInvalid:
      _logger->Error("SIGNATURE NOT VALID !!!!");
      break;
    case PurchaseFailureReason::Unknown:
      _logger->Info("unknown reason fon purchase failure\n" + details + "\n" + description);
      break;
    default:
      _logger->Warning(Format("Purchase have failed because of: {0}", failure.Reason), {details, description});
  }
}

void EngineStore::OnBuyFinished() {
  _logger->Info("buy finished");
  _handlers.OnTransactionEnd();
}

// Verification.

bool EngineStore::Validate(const PlatformProduct& purchase) {
  _logger->Info("validating product: " + purchase.Id());
  if (!CanProcessPurchases) {
    _logger->Info("delaying validation of product: " + purchase.Id());
    // Captures the purchase by value, because its list entry may be gone when the retry runs. The
    // retry repeats until CanProcessPurchases is true.
    RetryAfter(ValidationRetrySeconds, [this, purchase] { Validate(purchase); });
    return false;
  }
  if (const std::string data = GetTransactionData(purchase); !data.empty()) {
    _handlers.BuyVerification(purchase, data);
    return true;
  }
  _logger->Warning("empty transaction data");
  // The transaction ends here, but the purchase stays in the list and unconfirmed at the platform.
  _handlers.OnCantVerifyTransaction(purchase);
  OnBuyFinished();
  return false;
}

// Returns an empty string whenever there is nothing to verify, and callers rely on that instead of
// exceptions. On iOS the result is the receipt of the whole app, whichever purchase is passed;
// elsewhere it comes from the purchase's own receipt.
std::string EngineStore::GetTransactionData(const PlatformProduct& purchase) const {
  _logger->Info("getting transaction data for product: " + purchase.Id());
  if (DeviceInfo::Platform() == Platform::IOS) {
    if (const IAppleExtensions* apple = _listener->Extensions()) return apple->AppReceipt();
    _logger->Warning("store configuration is null");
    return {};
  }
  if (purchase.Receipt.empty()) {
    _logger->Warning("Purchased product do not have receipt");
    return {};
  }
  try {
    const auto payload = Receipt::EngineReceipt::Parse(purchase.Receipt).GetAndroidPayload();
    // A missing payload or verification object is not an error here; both end as an empty string.
    const auto verification = payload ? payload->GetVerificationObject() : std::nullopt;
    return verification ? verification->Serialize() : "";
  } catch (const std::exception&) {
    _logger->Warning("Cannot return transaction data exception was thrown", {DescribeException()});
    return {};
  }
}

void EngineStore::CheckUnverifiedTransactions() {
  if (!CanProcessPurchases) {
    _logger->Info("delaying check unverified transactions");
    RetryAfter(UnverifiedRetrySeconds, [this] { CheckUnverifiedTransactions(); });
    return;
  }
  const auto isVerifiable = [this](const PlatformProduct& purchase) { return !GetTransactionData(purchase).empty(); };
  // The count only decides whether to start. With three stored purchases, one of them without
  // data, it is 2, yet the loop validates all three and the third ends in OnCantVerifyTransaction.
  const auto count = std::ranges::count_if(_notConfirmedTransactions, isVerifiable);
  if (count == 0) return;
  _logger->Info(Format("checking unverified transactions, count: {0}", count));
  // Iterates over a copy, because a handler called by Validate may lead to Confirm or
  // ConfirmAllTransactions, which change the list.
  for (const PlatformProduct& purchase : std::vector(_notConfirmedTransactions)) {
    if (Validate(purchase)) _handlers.OnTransactionStart();
  }
}

void EngineStore::RetryAfter(float seconds, std::function<void()> action) {
  // Without a coroutine runner the action is dropped and no retry follows. The actions capture
  // `this`, hence the WhileAlive wrapper.
  if (auto* runner = FindService<ICoroutineRunner>()) {
    runner->ScheduleWithSeconds(WhileAlive(this, std::move(action)), seconds);
  }
}

// Confirmation.

void EngineStore::OnTransactionSuccess(const PaymentStatus::Transactions& confirmedTransactions) {
  _logger->Info("transaction success");
  if (confirmedTransactions.empty()) {
    _logger->Warning("Can't confirm any product, given products list is null or count is <= 0");
  }
  std::vector<PlatformProduct> unreported;
  for (const auto& transaction : confirmedTransactions) {
    std::optional<PlatformProduct> purchase = Confirm(*transaction);
    // No stored purchase means no analytics event, so a verdict for T1 that arrives twice is
    // reported once: the first Confirm removes T1 from the list, and the second finds nothing.
    if (!purchase) continue;
    // With the flag set, purchases A and B are both confirmed before either is reported. Otherwise
    // the order is confirm A, report A, confirm B, report B.
    if (_sendBuyEventsAfterConfirmation) {
      unreported.push_back(*std::move(purchase));
    } else {
      SendPurchaseEvent(*purchase);
    }
  }
  for (const PlatformProduct& purchase : unreported) SendPurchaseEvent(purchase);
  OnBuyFinished();
}

// Leaves _notConfirmedTransactions untouched, so the purchase can be verified again.
void EngineStore::OnTransactionFails() {
  _logger->Info("transaction fails");
  _handlers.OnTransactionEnd();
}

// The transaction id decides where there is one: a repeated verdict must not end a newer purchase of the same product.
std::optional<PlatformProduct> EngineStore::Confirm(const ConfirmedTransaction& transaction) {
  const std::string& productId = transaction.StoreProductId.Value();
  const std::string& transactionId = transaction.TransactionId.Value();
  if (FindPlatformProduct(productId) == nullptr) {
    _logger->Warning("Can't get product from store but it was received as confirmed from server. Product type: " +
                     productId);
    return std::nullopt;
  }
  _logger->Info("Confirming product: " + productId);
  // If the server sent no transaction id, the first stored purchase of the product is taken.
  const auto found = std::ranges::find_if(_notConfirmedTransactions, [&](const PlatformProduct& purchase) {
    return purchase.Id() == productId && (transactionId.empty() || purchase.TransactionId == transactionId);
  });
  const bool isKnown = found != _notConfirmedTransactions.end();
  // The copy must be made before the erase below, which destroys the list entry.
  std::optional<PlatformProduct> purchase = isKnown ? std::optional(*found) : std::nullopt;

  _logger->Info("Trying to remove: " + productId + " from the not confirmed products");
  if (isKnown) _notConfirmedTransactions.erase(found);
  _logger->Info(productId + (isKnown ? " product is successfully removed from list of not Confirmed transactions"
                                     : " product was not removed from list of not Confirmed transactions"));
  if (purchase) _handlers.OnCredited(*purchase, transaction);
  // The stored id is preferred, since the server's may be empty. A purchase that is not stored
  // here is still confirmed, by the server's id, but OnCredited is not called for it.
  _listener->Controller()->ConfirmPendingPurchase(purchase ? purchase->TransactionId : transactionId);
  return purchase;
}

void EngineStore::ConfirmAllTransactions() {
  if (!_isInitialized) return;
  _logger->Info("confirmation of all transactions");
  // Empties the list before the loop, so a call that comes back here meanwhile finds nothing to
  // confirm twice. Purchases confirmed this way trigger neither OnCredited nor an analytics event.
  for (const PlatformProduct& purchase : std::exchange(_notConfirmedTransactions, {})) {
    _listener->Controller()->ConfirmPendingPurchase(purchase.TransactionId);
    _logger->Info("Confirming pending transaction" + purchase.Id());
  }
}

// An unreadable receipt does not stop the event: the exception is caught and logged, and the event
// goes out without receipt and signature.
void EngineStore::SendPurchaseEvent(const PlatformProduct& purchase) {
  auto event = AnalyticsPurchaseEvent::Create(purchase.LocalizedPrice, purchase.IsoCurrencyCode, purchase.Id());
  if (DeviceInfo::Platform() == Platform::Android) {
    try {
      if (const auto payload = Receipt::EngineReceipt::Parse(purchase.Receipt).GetAndroidPayload()) {
        event.SetReceipt(payload->Data).SetSignature(payload->Signature);
      }
    } catch (const std::exception& error) {
      _logger->Error("purchase get payload error",
                     {purchase.Receipt.empty() ? "<missing receipt>" : "", "\n", error.what()});
    }
    if (!event.Receipt()) _logger->Warning("cannot get receipt from google play purchase");
    if (!event.Signature()) _logger->Info("cannot get signature from google play purchase");
  }
  if (_analytics != nullptr) _analytics->SendPurchaseEvent(&event);
}

// iOS.

void EngineStore::RestoreTransactions(std::function<void(bool)> onRestored) {
  // Outside iOS or before initialization nothing happens, and onRestored is not called.
  if (DeviceInfo::Platform() != Platform::IOS || !_listener->IsInitialized()) return;
  _logger->Info("restoring transactions started");
  IAppleExtensions* apple = _listener->Extensions();
  if (apple == nullptr) {
    _logger->Error("Can't restore transactions");
    if (onRestored) onRestored(false);
    return;
  }
  // Captures the logger instead of `this`, so the answer may arrive after this object is gone.
  apple->RestoreTransactions([logger = _logger, onRestored](bool success, const std::string& error) {
    logger->Info(Format("restoring transactions ended, success: {0}", success));
    if (!success) logger->Warning("error restoring transaction: " + error);
    if (onRestored) onRestored(success);
  });
}

void EngineStore::RestoreTransactionData(std::function<void(const std::string&)> errorCallback) {
  if (DeviceInfo::Platform() != Platform::IOS || !_listener->IsInitialized()) return;
  if (IAppleExtensions* apple = _listener->Extensions()) {
    // On iOS the app receipt is the verification data, so once it is refreshed the stored
    // purchases are checked again.
    apple->RefreshAppReceipt(WhileAlive(this, [this] { CheckUnverifiedTransactions(); }), std::move(errorCallback));
    return;
  }
  const std::string error = "Can't restore transaction data because apple extensions are null";
  _logger->Error(error);
  if (errorCallback) errorCallback(error);
}

}  // namespace Halvik
