/*
 * Stands between the platform's listener interface and a replaceable set of handlers. Setup
 * installs the handlers, and each callback then runs the one that matches it. The controller and
 * extensions are kept apart from the handlers, so replacing or clearing handlers doesn't affect
 * them.
 */
#pragma once

#include <functional>

#include "services/payments/platform/IPurchasing.h"

namespace Halvik {

// Receives the platform store's callbacks and keeps its controller. Without handlers, purchases simply stay pending.
class EngineStoreListener : public IStoreListener {
 public:
  struct Handlers {
    std::function<void()> OnInitialized;
    std::function<void(InitializationFailureReason)> OnInitializeFailed;
    std::function<void(const PlatformProduct&)> ProcessPurchase;
    std::function<void(const PlatformProduct&, const PurchaseFailure&)> OnPurchaseFailed;
  };

  void Setup(Handlers handlers) { _handlers = std::move(handlers); }
  void Clear() { _handlers = {}; }

  bool IsInitialized() const { return _controller != nullptr; }
  IStoreController* Controller() const { return _controller; }
  IAppleExtensions* Extensions() const { return _extensions; }

  void OnInitialized(IStoreController& controller, IAppleExtensions* extensions) override;
  void OnInitializeFailed(InitializationFailureReason reason, const std::string& message) override;
  void ProcessPurchase(const PlatformProduct& purchase) override;
  void OnPurchaseFailed(const PlatformProduct& product, const PurchaseFailure& failure) override;

 private:
  Handlers _handlers;
  // Not owned. It is set by OnInitialized and never reset here, so IsInitialized() stays true even
  // after Clear().
  IStoreController* _controller = nullptr;
  // Null except on iOS, even after a successful initialization.
  IAppleExtensions* _extensions = nullptr;
};

}  // namespace Halvik
