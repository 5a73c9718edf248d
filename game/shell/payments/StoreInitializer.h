#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "framework/ui/panels/PanelEnd.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "services/payments/IStoreDelegate.h"

namespace Zemlo {

// Creates the store, initializes it after each login and turns its callbacks into the game's events.
class StoreInitializer : public Component,
                         public IStoreDelegate,
                         public IEventListener<GameStateEventData>,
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
  void OnLatePurchase(std::int32_t offerId) override;
  void OnPaymentStatus(const PaymentStatus& status) override;
  Promise<PaymentStatusPtr> SendFakeBuyRequest(const IOffer& offer) override;
  // Always rejects: screens claim free offers through ShopActions.
  Promise<PaymentStatusPtr> ClaimFreeOffer(const IOffer& offer) override;

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(RefreshDataEventData&) override;  // after a reconnection

 protected:
  void Awake() override;

 private:
  friend struct StoreInitializerType;

  // A purchase that was credited after its buyer had stopped waiting. It is kept until the player has seen it.
  struct LatePurchase {
    std::int64_t PlayerId;
    std::int32_t OfferId;
    Configs Rewards;
  };

  static bool MayShowLatePurchase();
  Sequence ShowLatePurchases();
  static Promise<PanelEnd> Show(const LatePurchase& purchase);

  std::string _settings = "game/StoreSettings";  // the path of the settings asset
  std::shared_ptr<const StoreSettings> _loadedSettings;
  std::optional<RootPayments> _payments;
  std::deque<LatePurchase> _latePurchases;
  SequenceHandle _showing;
};

}  // namespace Zemlo
