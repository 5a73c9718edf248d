/*
 * Fills the small widgets that show an event's symbol, colour, point values, rewards and badges.
 * Most are given a static event or a list by their owner and pass it down: the tooltip hands it to
 * its slots, and a slot to its icons. The two badges instead look up gifts whenever they refresh,
 * one by time and the other by event id. The panel button keeps the event from Setup until a press
 * opens the screen with it.
 */
#include "game/events/hitthree/widgets/HitThreeWidgets.h"

#include <algorithm>

#include "engine/ui/graphic/Graphic.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/Services.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/events/hitthree/HitThreePanelType.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/panels/HitThreeConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(HitThreeEventCurrencyIcon, Component) {
  Field("_currencySwitch", &HitThreeEventCurrencyIcon::_currencySwitch);
  Field("_currencyIconDefaultSwitch", &HitThreeEventCurrencyIcon::_currencyIconDefaultSwitch);
  Field("_currencyIconAssetLoader", &HitThreeEventCurrencyIcon::_currencyIconAssetLoader);
}
// Ties the states of this switch to RollSlotType. The field is given as a string, so renaming it
// has to be done here too.
static const SwitchStates hitThreeEventCurrencyIconCurrencyIconDefaultSwitch(typeid(HitThreeEventCurrencyIcon),
                                                                             "_currencyIconDefaultSwitch",
                                                                             StatesOf<RollSlotType>());
TYPE(HitThreeEventColor, Component) {
  Field("_graphics", &HitThreeEventColor::_graphics);
}
TYPE(HitThreeEventTooltipSlot, Component) {
  Field("_hitPointsText", &HitThreeEventTooltipSlot::_hitPointsText);
  Field("_infoText", &HitThreeEventTooltipSlot::_infoText);
  Field("_hitThreeEventCurrencyIcons", &HitThreeEventTooltipSlot::_hitThreeEventCurrencyIcons);
}
TYPE(HitThreeEventTooltip, Component) {
  Field("_tooltipActive", &HitThreeEventTooltip::_tooltipActive);
  Field("_slots", &HitThreeEventTooltip::_slots);
  Handler("ToggleTooltip", &HitThreeEventTooltip::ToggleTooltip);
  Handler("CloseTooltip", &HitThreeEventTooltip::CloseTooltip);
}
TYPE(HitThreeEventRewardsPresenter, Component) {
  Field("_isMultiRewardSwitch", &HitThreeEventRewardsPresenter::_isMultiRewardSwitch);
  Field("_singleReward", &HitThreeEventRewardsPresenter::_singleReward);
  Field("_multiRewards", &HitThreeEventRewardsPresenter::_multiRewards).ListOf<ItemSpawner>();
}
TYPE(HitThreeEventRewardsBadge, Component) {
  Field("_switch", &HitThreeEventRewardsBadge::_switch);
}
TYPE(HitThreeCollectableBadge, Component) {
  Field("_switch", &HitThreeCollectableBadge::_switch);
}
TYPE(HitThreeEventPanelButton, Component) {
  Field("_hitThreeEventCurrencyIcon", &HitThreeEventPanelButton::_hitThreeEventCurrencyIcon);
  Handler("OpenEventPanel", &HitThreeEventPanelButton::OpenEventPanel);
}

void HitThreeEventCurrencyIcon::Setup(const StaticHitThreeEvent* event) {
  if (event == nullptr) return;
  // An asset id of 0 means that the event has no picture of its own, so the icon falls back to the
  // event's type.
  const bool hasPicture = event->AssetCurrencyId != 0;
  _currencySwitch->SetState(hasPicture);
  if (hasPicture) {
    _currencyIconAssetLoader->LoadAssetAsync(event->AssetCurrencyId);
  } else {
    _currencyIconDefaultSwitch->SetState(event->Type);
  }
}

void HitThreeEventColor::Setup(const StaticHitThreeEvent* event) {
  const auto parsed = event == nullptr ? std::nullopt : Color::Parse(event->Color.Value());
  // A missing event and a colour that cannot be parsed both end in white. The result is stored
  // because OnEnable applies it again.
  _color = parsed.value_or(Colors::White);
  Apply();
}

void HitThreeEventColor::Apply() const {
  for (const Ref<Graphic>& graphic : _graphics) {
    // Entries of the list may be empty and are skipped.
    if (graphic) graphic->SetTint(_color);
  }
}

void HitThreeEventTooltipSlot::Setup(const StaticHitThreeEvent* event, int index) {
  if (event == nullptr) return;
  // The list of points may be absent or shorter than the row of slots. With two entries, the slot
  // at index 2 still shows the number 3, but its points stay blank.
  const bool hasPoints = event->HitPoints && index < std::ssize(event->HitPoints->Value());
  // Slots count from 0, whereas the number of symbols shown starts at 1.
  _infoText->SetText(index + 1);
  _hitPointsText->SetText(hasPoints ? std::to_string(event->HitPoints->Get(index)) : "");
  for (const auto& icon : _hitThreeEventCurrencyIcons) icon->Setup(event);
}

void HitThreeEventTooltip::Setup(const StaticHitThreeEvent* event) {
  // Closing comes first and does not depend on the event, so a tooltip left open for an earlier
  // event is shut even when null is passed.
  CloseTooltip();
  int index = 0;
  // A slot's place in the list decides which entry of the points it shows, so the order of _slots
  // matters.
  for (const auto& slot : _slots) slot->Setup(event, index++);
}

void HitThreeEventRewardsPresenter::Setup(const Configs& rewards) {
  // The early return also protects front() below, which must not be called on an empty list.
  if (rewards.empty()) return;
  const bool isMulti = rewards.size() > 1;
  _isMultiRewardSwitch->SetState(isMulti);
  if (isMulti) {
    RebuildRewards(*_multiRewards, rewards);
  } else {
    _singleReward->Setup(rewards.front());
  }
}

void HitThreeEventRewardsBadge::Refresh() {
  const std::int64_t seen = GameServices::LocalData()->HitThreeEventGiftsLastSeenTs->Get();
  const auto gifts = GameServices::Game()->GiftsInventory->GetGifts(GiftGroup::HitThreeEventMilestone);
  const auto run = HitThreeDataProvider::RunningEvent();  // an earlier one may have left gifts
  _switch->SetState(std::ranges::any_of(gifts, [&](const auto& gift) {
    // A gift counts if it is newer than the last look and not older than the running event. With a
    // last look at 500 and a start at 800, a gift from 600 is ignored and one from 900 turns the
    // badge on. With no running event, the first test decides alone.
    return gift->Timestamp > seen && (!run || gift->Timestamp >= run->StartTimestamp.Value());
  }));
}

void HitThreeCollectableBadge::Setup(std::uint64_t eventId) {
  // The id is stored before Refresh reads it, and it is kept for the later refreshes that Gifts
  // updates cause.
  _eventId = eventId;
  Refresh();
}

void HitThreeCollectableBadge::Refresh() {
  // Testing for 0 first skips the gift lookup while no event has been set.
  _switch->SetState(_eventId != 0 && !HitThreeLogic::GetMilestoneGifts(_eventId).empty());
}

void HitThreeEventPanelButton::Setup(std::shared_ptr<SeasonHitThreeEvent> event) {
  if (!event) {
    Services::Log()->Warning("Cant setup: HitThreeEventPanelButton, event data is null");
    // An event from an earlier Setup is kept, so the button still opens that one.
    return;
  }
  _seasonHitThreeEvent = std::move(event);
  // Reads the id through the member because the parameter is empty after the move.
  _hitThreeEventCurrencyIcon->Setup(HitThreeDataProvider::StaticEvent(_seasonHitThreeEvent->Id.Value()).get());
}

void HitThreeEventPanelButton::OpenEventPanel() {
  // Before a successful Setup a press does nothing. Afterwards the config receives the stored
  // event, not whichever one is running at the time of the press.
  if (!_seasonHitThreeEvent) return;
  PanelsManager::Show(HitThreePanelType::HitThreeEventPanel,
                      std::make_shared<HitThreeEventPanelConfig>(_seasonHitThreeEvent));
}

}  // namespace Zemlo
