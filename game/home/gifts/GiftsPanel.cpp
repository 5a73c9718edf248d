/*
 * Fills the gift list and the optional energy offer whenever gifts, messages, player infos or
 * offers change. Refresh hands the work to a per-frame throttler, and ShowGifts then rebuilds
 * everything from the current data. Disabling the panel records the newest gift as seen, which is
 * the mark GiftsBadge compares new gifts with.
 */
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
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
class GiftsPanel : public RefreshedOn<GamePanel, Gifts, PlayerMessages, PlayersInfo, UpdateOffersEventData> {
  friend struct GiftsPanelType;

  void OnDisable() override;
  void Refresh() override {
    // Several of the events can arrive in the same frame, and each would otherwise rebuild the
    // whole list.
    EventThrottler::OncePerFrame<Gifts>([this] { ShowGifts(); }, this);
  }
  void ShowGifts();
  void ShowEnergyOffer();

  Ref<MultiSwitch> _noGiftsSwitch;
  Ref<GiftOfferSlot> _energyOffer;
  Ref<GiftsSlots> _giftsSlots;
};

TYPE(GiftsPanel, GamePanel) {
  Field("_noGiftsSwitch", &GiftsPanel::_noGiftsSwitch).Optional();
  Field("_energyOffer", &GiftsPanel::_energyOffer).Optional();
  Field("_giftsSlots", &GiftsPanel::_giftsSlots);
}

void GiftsPanel::OnDisable() {
  RefreshedOn::OnDisable();
  const Gameplay* game = GameServices::Game();
  const auto newest = game == nullptr ? nullptr : game->GiftsInventory->GetNewestGift();
  auto* localData = FindService<LocalDataManager>();
  // Stores the gift's own timestamp, not the current time. With no gift, no game or no local data
  // the former mark stays.
  if (newest && localData != nullptr) localData->GiftsLastSeenTs->Set(newest->Timestamp);
}

void GiftsPanel::ShowGifts() {
  ShowEnergyOffer();
  const auto gifts = GameServices::Game()->GiftsInventory->GetGifts(GameServices::GetCurrentTimestamp());
  SetStateSafe(_noGiftsSwitch, gifts.empty());
  _giftsSlots->Setup({gifts.begin(), gifts.end()});
}

void GiftsPanel::ShowEnergyOffer() {
  // The template may leave this slot out, as its field is optional.
  if (!_energyOffer) return;
  const bool isOn = IsSettingOn(&StaticGameSettings::EnergyOfferOnGiftsPanel);
  // With the setting off the offer stays null, which hides the slot just as a missing promotion
  // does.
  const auto offer = isOn ? GameServices::Game()->PlayerOffers->EnergyOffers.GetPromoOffer() : nullptr;
  if (offer) _energyOffer->Setup(offer);
  // Without an offer the slot is only hidden: Setup isn't called, so it still holds its last
  // product.
  ChangeActive(&_energyOffer->Host(), offer != nullptr);
}

}  // namespace Zemlo
