#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "framework/ui/panels/PanelEnd.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/shop/UnseenPurchase.h"
#include "services/payments/IStoreDelegate.h"

namespace Zemlo {

// Creates the store, initializes it after each login and turns its callbacks into the game's events.
class StoreInitializer : public Component,
                         public IStoreDelegate,
                         public IEventListener<GameStateEventData>,
                         public IEventListener<RefreshDataEventData>,
                         public IEventListener<WebPurchaseEventData> {
 public:
  // Registers the IStoreClient service. Call it before the login, and after creating Analytics.
  void Setup();

  const StoreSettings& Settings() override;
  IStorePayments* GetDataRoot() override;
  std::int64_t PlayerId() override { return MyPlayerId(); }
  void OnTransactionStart() override;
  void OnTransactionEnd() override;
  void OnCannotVerifyTransaction() override;
  void OnPaymentDeclined() override;
  void OnCredited(const std::string& transactionId, std::int32_t offerId, bool isAwaited) override;
  void OnPaymentStatus(const PaymentStatus& status) override;
  Promise<PaymentStatusPtr> SendFakeBuyRequest(const IOffer& offer) override;
  // Always rejects: screens claim free offers through ShopActions.
  Promise<PaymentStatusPtr> ClaimFreeOffer(const IOffer& offer) override;

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(RefreshDataEventData&) override;  // after a reconnection
  void OnEvent(WebPurchaseEventData& event) override;

 protected:
  void Awake() override;

 private:
  friend struct StoreInitializerType;

  // Saves what a purchase has brought until the player has seen it.
  void Keep(const std::string& transactionId, std::int32_t offerId, const std::shared_ptr<Reward>& promised = nullptr);
  bool IsLate(const UnseenPurchase& purchase) const;
  void ShowUnseen();
  Sequence ShowUnseenPurchases();
  static Promise<PanelEnd> Show(const UnseenPurchase& purchase);

  std::string _settings = "game/StoreSettings";  // the path of the settings asset
  std::shared_ptr<const StoreSettings> _loadedSettings;
  std::optional<RootPayments> _payments;
  std::set<std::string> _shownByBuyer;  // transactions of this login that another screen shows
  SequenceHandle _showing;
};

}  // namespace Zemlo
