/*
 * Passes each store callback on to the handler set for it, and drops the callback if that handler
 * is empty. A failed initialization is also logged, with or without a handler.
 */
#include "services/payments/platform/EngineStoreListener.h"

#include "framework/core/ILogger.h"
#include "framework/core/Services.h"

namespace Halvik {

void EngineStoreListener::OnInitialized(IStoreController& controller, IAppleExtensions* extensions) {
  // Both pointers are stored before the handler runs, so the handler can already use Controller()
  // and Extensions().
  _controller = &controller;
  _extensions = extensions;
  if (_handlers.OnInitialized) _handlers.OnInitialized();
}

void EngineStoreListener::OnInitializeFailed(InitializationFailureReason reason, const std::string& message) {
  Services::Log()->Info("error initializing store: " + message);
  if (_handlers.OnInitializeFailed) _handlers.OnInitializeFailed(reason);
}

void EngineStoreListener::ProcessPurchase(const PlatformProduct& purchase) {
  if (_handlers.ProcessPurchase) _handlers.ProcessPurchase(purchase);
}

void EngineStoreListener::OnPurchaseFailed(const PlatformProduct& product, const PurchaseFailure& failure) {
  if (_handlers.OnPurchaseFailed) _handlers.OnPurchaseFailed(product, failure);
}

}  // namespace Halvik
