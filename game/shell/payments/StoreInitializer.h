#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "services/payments/IStoreDelegate.h"

namespace Zemlo {

// Creates the store, connects it at the first login and turns its callbacks into the game's events.
class StoreInitializer : public Component,
                         public IStoreDelegate,
                         public IEventListener<GameStateEventData>,
                         public IEventListener<Player>,
                         public IEventListener<RefreshDataEventData> {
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
  void OnPaidByAnotherPlayer() override;
  void OnCredited(const std::string& transactionId, std::int32_t offerId) override;
  void OnPaymentStatus(const PaymentStatus& status) override;
  Promise<PaymentStatusPtr> SendFakeBuyRequest(const IOffer& offer) override;
  // Always rejects: screens claim free offers through ShopActions.
  Promise<PaymentStatusPtr> ClaimFreeOffer(const IOffer& offer) override;

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(Player& player) override;
  void OnEvent(RefreshDataEventData&) override;  // after a reconnection

 protected:
  void Awake() override;

 private:
  friend struct StoreInitializerType;

  std::string _settings = "game/StoreSettings";  // the path of the settings asset
  std::shared_ptr<const StoreSettings> _loadedSettings;
  std::optional<RootPayments> _payments;
};

}  // namespace Zemlo
