#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/home/gifts/GiftOfferSlot.h"
#include "game/home/gifts/slots/GiftSlot.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// The player's gifts and notices of losses, newest first, and the energy that is on promotion.
class GiftsPanel : public GamePanel,
                   public IEventListener<Gifts>,
                   public IEventListener<PlayerMessages>,
                   public IEventListener<PlayersInfo>,
                   public IEventListener<UpdateOffersEventData> {
 public:
  void OnEvent(Gifts&) override { RequestRefresh(); }
  void OnEvent(PlayerMessages&) override { RequestRefresh(); }
  void OnEvent(PlayersInfo&) override { RequestRefresh(); }
  void OnEvent(UpdateOffersEventData&) override { RequestRefresh(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

  virtual void Refresh();
  virtual GiftsSlots::Awards GetGifts() const;
  void RebuildSlots(const GiftsSlots::Awards& gifts) { _giftsSlots->Setup(gifts); }

 private:
  friend struct GiftsPanelType;

  void RequestRefresh() {
    EventThrottler::OncePerFrame<Gifts>([this] { Refresh(); }, this);
  }
  void ManageEnergyOffer();

  Ref<MultiSwitch> _noGiftsSwitch;
  Ref<GiftOfferSlot> _energyOffer;
  Ref<GiftsSlots> _giftsSlots;

  std::shared_ptr<ShopProduct> _currentOffer;
  GiftsSlots::Awards _gifts;
};

TYPE(GiftsPanel, GamePanel) {
  Field("_noGiftsSwitch", &GiftsPanel::_noGiftsSwitch).Optional();
  Field("_energyOffer", &GiftsPanel::_energyOffer).Optional();
  Field("_giftsSlots", &GiftsPanel::_giftsSlots);
}

void GiftsPanel::OnEnable() {
  GameServices::Subscribe<Gifts>(this);
  GameServices::Subscribe<PlayerMessages>(this);
  GameServices::Subscribe<PlayersInfo>(this);
  GameServices::Subscribe<UpdateOffersEventData>(this);
  RequestRefresh();
}

void GiftsPanel::OnDisable() {
  GameServices::Unsubscribe<Gifts>(this);
  GameServices::Unsubscribe<PlayerMessages>(this);
  GameServices::Unsubscribe<PlayersInfo>(this);
  GameServices::Unsubscribe<UpdateOffersEventData>(this);
  const Gameplay* game = GameServices::Game();
  const auto newest = game == nullptr ? nullptr : game->GiftsInventory->GetNewestGift();
  auto* localData = FindService<LocalDataManager>();
  if (newest && localData != nullptr) localData->GiftsLastSeenTs->Set(newest->Timestamp);
}

void GiftsPanel::Refresh() {
  ManageEnergyOffer();
  _gifts = GetGifts();
  SetStateSafe(_noGiftsSwitch, _gifts.empty());
  RebuildSlots(_gifts);
}

GiftsSlots::Awards GiftsPanel::GetGifts() const {
  const Gameplay* game = GameServices::Game();
  if (game == nullptr) return {};
  const GiftsInventory::List gifts = game->GiftsInventory->GetGifts(GameServices::GetCurrentTimestamp());
  return {gifts.begin(), gifts.end()};
}

void GiftsPanel::ManageEnergyOffer() {
  if (!_energyOffer) return;
  const Gameplay* game = GameServices::Game();
  const bool isOff = FindStaticGameSettings() != nullptr && !IsSettingOn(&StaticGameSettings::EnergyOfferOnGiftsPanel);
  _currentOffer = game == nullptr || isOff ? nullptr : game->PlayerOffers->EnergyOffers.GetPromoOffer();
  if (_currentOffer) _energyOffer->Setup(_currentOffer);
  ChangeActive(&_energyOffer->Host(), _currentOffer != nullptr);
}

}  // namespace Zemlo
