/*
 * Chooses between a hidden badge, an attention mark and a number, and does so again on each event
 * it listens to. What counts as new is measured from GiftsLastSeenTs, which GiftsPanel moves
 * forward when it is disabled.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"

namespace Zemlo {

// Marks new gifts and those that expire within a day, or else counts the gifts to collect.
class GiftsBadge : public RefreshedOn<Component, Gifts, GiftsSeenEventData> {
  friend struct GiftsBadgeType;
  enum class State { Hidden, Attention, Count };

  void Refresh() override {
    const GiftsInventory& gifts = *GameServices::Game()->GiftsInventory;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const std::int32_t toClaim = gifts.GetVisibleGiftsToClaimCount(now);
    // Attention wins over the count: with 3 gifts to claim, one of them new, the state is
    // Attention. With 3 older gifts that aren't close to expiring it is Count.
    if (!gifts.GetNewVisibleGifts(GameServices::LocalData()->GiftsLastSeenTs->Get(), now).empty() ||
        gifts.GetVisibleGiftsSoonToExpireCount(now) > 0) {
      _switch->SetState(State::Attention);
    } else {
      _switch->SetState(toClaim > 0 ? State::Count : State::Hidden);
    }
    _number->SetText(toClaim);
  }

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _number;
};

TYPE(GiftsBadge, Component) {
  Field("_switch", &GiftsBadge::_switch);
  Field("_number", &GiftsBadge::_number);
}

}  // namespace Zemlo
