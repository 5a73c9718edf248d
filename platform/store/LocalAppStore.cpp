/*
 * Plays a phone's app store using a catalogue asset and a file of pending purchases. Initialize()
 * leads to Connect(), which matches the game's products with the catalogue, hands the controller
 * to the listener and delivers what is still pending. A purchase goes from InitiatePurchase()
 * through AskPlayer() and OnAnswer(), which records it, to Deliver(), and stays pending until
 * ConfirmPendingPurchase() removes it. The listener is held weakly, so once it is gone its answers
 * are dropped.
 */
#include "platform/store/LocalAppStore.h"

#include <algorithm>

#include "engine/app/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/ICallDelayer.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Crypto.h"
#include "framework/ui/base/WhileAlive.h"
#include "services/payments/platform/Receipts.h"

namespace Halvik {

namespace {

struct StoreListing {
  std::string Id;  // the last part of the product id
  std::string Title;
  std::string Description;
  // A plain number such as "0.99", without a symbol: it is parsed as Money and also appended to
  // the currency symbol.
  std::string Price;
};

struct AppStoreCatalogue {
  std::string CurrencyCode;
  std::string CurrencySymbol;
  std::vector<StoreListing> Products;
};

// These names are the keys of the catalogue asset, so renaming one means changing the asset too.
TYPE(StoreListing, void) {
  Member("Id", &StoreListing::Id);
  Member("Title", &StoreListing::Title);
  Member("Description", &StoreListing::Description);
  Member("Price", &StoreListing::Price);
}

TYPE(AppStoreCatalogue, void) {
  Member("CurrencyCode", &AppStoreCatalogue::CurrencyCode);
  Member("CurrencySymbol", &AppStoreCatalogue::CurrencySymbol);
  Member("Products", &AppStoreCatalogue::Products);
}

// The token and the signature are derived from the order, so neither is stored.
std::string MakeAndroidReceipt(const PendingPurchase& purchase) {
  // Serialized first, because the signature is the hash of exactly this text. For the product
  // "com.example.gems" the package name is "com.example"; an id without a dot is used whole.
  const std::string data = ToJson(
      Receipt::AndroidSignedDataResponse{.PurchaseToken = Crypto::GenerateSha1(purchase.OrderId),
                                         .OrderId = purchase.OrderId,
                                         .PackageName = purchase.ProductId.substr(0, purchase.ProductId.rfind('.')),
                                         .ProductId = purchase.ProductId,
                                         .PurchaseTime = purchase.Time});
  const Receipt::Payload payload{.Signature = Crypto::GenerateSha1(data), .Data = data};
  // JSON nested as text: the receipt holds the payload and the payload holds the data, so a reader
  // has to parse three times.
  return ToJson(
      Receipt::EngineReceipt{.Store = "Local", .TransactionID = purchase.OrderId, .Payload = ToJson(payload)});
}

}  // namespace

// Keeps a reference to the services, so they must outlive the store. The purchases left from
// earlier runs are read here, before Initialize().
LocalAppStore::LocalAppStore(const ServiceLocator& services, Dialog dialog)
    : _services(services), _dialog(std::move(dialog)), _pending(services.FileStorage) {}

void LocalAppStore::Initialize(std::weak_ptr<IStoreListener> listener, std::vector<ProductDefinition> products) {
  _listener = std::move(listener);
  InNextFrame([this, products] { Connect(products); });
}

void LocalAppStore::Connect(const std::vector<ProductDefinition>& definitions) {
  const auto listener = _listener.lock();
  if (!listener) return;
  const auto catalogue = Resources::Load<AppStoreCatalogue>("platform/AppStore");
  if (!catalogue) {
    listener->OnInitializeFailed(InitializationFailureReason::AppNotKnown, "the store has no catalogue");
    return;
  }
  _products.clear();
  for (const ProductDefinition& definition : definitions) {
    // The part after the last dot: "com.example.gems" gives "gems". Without a dot, rfind returns
    // npos, and npos + 1 wraps to 0, which keeps the whole id.
    const std::string name = definition.Id.substr(definition.Id.rfind('.') + 1);
    const auto listing = std::ranges::find(catalogue->Products, name, &StoreListing::Id);
    // A product that the catalogue lacks is left out silently; initialization fails only if none
    // remains.
    if (listing == catalogue->Products.end()) continue;
    _products.push_back({.Definition = definition,
                         .Title = listing->Title,
                         .Description = listing->Description,
                         .LocalizedPrice = Money::Parse(listing->Price).value_or(Money()),
                         .LocalizedPriceText = catalogue->CurrencySymbol + listing->Price,
                         .IsoCurrencyCode = catalogue->CurrencyCode});
  }
  if (_products.empty()) {
    listener->OnInitializeFailed(InitializationFailureReason::NoProductsAvailable, "no product is in the catalogue");
    return;
  }
  // The listener gets the controller before the pending purchases arrive, because it needs the
  // controller to confirm them.
  listener->OnInitialized(*this, DeviceInfo::Platform() == Platform::IOS ? this : nullptr);
  DeliverAll();
}

void LocalAppStore::InitiatePurchase(const std::string& productId) {
  InNextFrame([this, productId] { AskPlayer(productId); });
}

void LocalAppStore::AskPlayer(const std::string& productId) {
  const auto found = std::ranges::find(_products, productId, &PlatformProduct::Id);
  if (found == _products.end()) {
    Fail({.Definition = {productId}}, PurchaseFailureReason::ProductUnavailable, "the store does not sell this");
    return;
  }
  const PlatformProduct product = *found;
  // Like the phones' stores, it does not charge for a product again before the game has confirmed the last purchase.
  const auto earlier = std::ranges::find(_pending.All(), productId, &PendingPurchase::ProductId);
  if (earlier != _pending.All().end()) {
    // Copied, because the listener may confirm the purchase during the calls below, which erases
    // it from the list that the iterator points into.
    const PendingPurchase purchase = *earlier;
    Fail(product, PurchaseFailureReason::DuplicateTransaction, "delivering the earlier purchase again");
    Deliver(purchase);
    return;
  }
  _dialog("App store", Format("{0}\n{1}", product.Title, product.Description),
          {{"buy", "Buy for " + product.LocalizedPriceText}, {"decline", "Pay with a declined card"}})
      .Then(this, [this, product](const TestDialog::Answer& answer) { OnAnswer(product, answer); });
}

void LocalAppStore::OnAnswer(const PlatformProduct& product, const TestDialog::Answer& answer) {
  if (!answer) {
    Fail(product, PurchaseFailureReason::UserCancelled, "the player cancelled");
  } else if (*answer != "buy") {
    Fail(product, PurchaseFailureReason::PaymentDeclined, "the card was declined");
  } else if (const auto purchase = _pending.Add(product.Id(), _services.DeviceInfo->DeviceId(),
                                                _services.UnixTimeProvider->GetUnixTimeMilliseconds())) {
    // Add() has already written the purchase to disk, so quitting before the next frame does not
    // lose it: DeliverAll() hands it over after the next start.
    InNextFrame([this, purchase] { Deliver(*purchase); });
  } else {
    Fail(product, PurchaseFailureReason::PurchasingUnavailable, "the purchase cannot be saved");
  }
}

// A purchase of a product that this build does not sell stays pending.
void LocalAppStore::Deliver(const PendingPurchase& purchase) {
  const auto listener = _listener.lock();
  const auto found = std::ranges::find(_products, purchase.ProductId, &PlatformProduct::Id);
  if (!listener || found == _products.end()) return;
  // A copy, so that the order id and the receipt belong to this delivery and do not stay in the
  // product list.
  PlatformProduct product = *found;
  product.TransactionId = purchase.OrderId;
  if (DeviceInfo::Platform() != Platform::IOS) product.Receipt = MakeAndroidReceipt(purchase);
  listener->ProcessPurchase(product);
}

void LocalAppStore::DeliverAll() {
  // Goes through a copy, since the listener may confirm a purchase during its delivery and so
  // change the pending list.
  for (const PendingPurchase& purchase : std::vector(_pending.All())) Deliver(purchase);
}

void LocalAppStore::Fail(const PlatformProduct& product, PurchaseFailureReason reason, const std::string& message) {
  if (const auto listener = _listener.lock()) listener->OnPurchaseFailed(product, {reason, message});
}

void LocalAppStore::InNextFrame(std::function<void()> action) {
  _services.CallDelayer->TryToDelayCallFrames(1, WhileAlive(this, std::move(action)));
}

// The local server's format: {"purchases": [{"order": ..., "product": ..., "time": ...}]}.
std::string LocalAppStore::AppReceipt() const {
  return R"({"purchases":)" + ToJson(_pending.All()) + "}";
}

// Only pending purchases can be restored, because the catalogue has no lasting products.
void LocalAppStore::RestoreTransactions(std::function<void(bool, const std::string&)> onFinished) {
  InNextFrame([this, onFinished] {
    // The purchases reach the listener before the caller hears that restoring has finished.
    DeliverAll();
    onFinished(true, {});
  });
}

void LocalAppStore::RefreshAppReceipt(std::function<void()> onSuccess, std::function<void(const std::string&)>) {
  // AppReceipt() is built from the pending list on each call, so there is nothing to fetch and the
  // error callback is not used.
  InNextFrame(std::move(onSuccess));
}

}  // namespace Halvik
