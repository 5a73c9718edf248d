#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/math/Color.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/events/hitthree/model/HitThreeEvents.h"
#include "game/events/hitthree/model/StaticHitThreeEvents.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "parts/core/gifts/Gifts.h"

namespace Engine {
class Graphic;
}

namespace Halvik {
class AssetImage;
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class ItemSpawner;

// The symbol that an event counts: a picture of its own, or that of the die face.
class HitThreeEventCurrencyIcon : public Component {
 public:
  void Setup(const StaticHitThreeEvent* event);  // null changes nothing

 private:
  friend struct HitThreeEventCurrencyIconType;

  Ref<MultiSwitch> _currencySwitch;             // 0: the die face, 1: a picture of its own
  Ref<MultiSwitch> _currencyIconDefaultSwitch;  // takes a RollSlotType
  Ref<AssetImage> _currencyIconAssetLoader;
};

// Paints graphics in the colour of an event.
class HitThreeEventColor : public Component {
 public:
  void Setup(const StaticHitThreeEvent* event);

 protected:
  void OnEnable() override { Apply(); }

 private:
  friend struct HitThreeEventColorType;

  void Apply() const;

  std::vector<Ref<Graphic>> _graphics;
  Color _color = Colors::White;
};

// Shows what a number of symbols in one roll is worth.
class HitThreeEventTooltipSlot : public Component {
 public:
  void Setup(const StaticHitThreeEvent* event, int index);

 private:
  friend struct HitThreeEventTooltipSlotType;

  Ref<TextSetter> _hitPointsText;
  Ref<TextSetter> _infoText;
  std::vector<Ref<HitThreeEventCurrencyIcon>> _hitThreeEventCurrencyIcons;
};

class HitThreeEventTooltip : public Component {
 public:
  void Setup(const StaticHitThreeEvent* event);

 private:
  friend struct HitThreeEventTooltipType;

  void ToggleTooltip() { _tooltipActive = !_tooltipActive.Value(); }
  void CloseTooltip() { _tooltipActive = false; }

  BoolMultiSwitchProperty _tooltipActive;
  std::vector<Ref<HitThreeEventTooltipSlot>> _slots;
};

// Shows the rewards of a milestone.
class HitThreeEventRewardsPresenter : public Component {
 public:
  void Setup(const Configs& rewards);  // an empty list changes nothing

 private:
  friend struct HitThreeEventRewardsPresenterType;

  Ref<MultiSwitch> _isMultiRewardSwitch;
  Ref<ItemSpawner> _singleReward;
  Ref<Slots> _multiRewards;
};

// Announces rewards that have come since the player last saw the milestones.
class HitThreeEventRewardsBadge : public RefreshedOn<Component, GiftsSeenEventData> {
 public:
  void Refresh() override;

 private:
  friend struct HitThreeEventRewardsBadgeType;

  Ref<MultiSwitch> _switch;
};

// Is on while the player can collect rewards of an event's milestones.
class HitThreeCollectableBadge : public RefreshedOn<Component, Gifts> {
 public:
  void Setup(std::uint64_t eventId);
  void Refresh() override;

 private:
  friend struct HitThreeCollectableBadgeType;

  Ref<MultiSwitch> _switch;
  std::uint64_t _eventId = 0;
};

// Opens the screen of an event.
class HitThreeEventPanelButton : public Component {
 public:
  void Setup(std::shared_ptr<SeasonHitThreeEvent> event);

 private:
  friend struct HitThreeEventPanelButtonType;

  void OpenEventPanel();

  Ref<HitThreeEventCurrencyIcon> _hitThreeEventCurrencyIcon;
  std::shared_ptr<SeasonHitThreeEvent> _seasonHitThreeEvent;
};

}  // namespace Zemlo
