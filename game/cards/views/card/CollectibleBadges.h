#pragma once

#include <cstdint>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class PlayerItems;

// The base of the marks for cards that the player has received but not looked at.
class NewCollectiblesMark : public RefreshedOn<Component, SeenItemsEventData, PlayerItems> {
 protected:
  Ref<MultiSwitch> _switch;

 private:
  friend struct NewCollectiblesMarkType;
};

// Marks one card.
class CollectibleBadge : public NewCollectiblesMark {
 public:
  void Setup(std::uint64_t cardId);

 protected:
  void Refresh() override;

 private:
  std::uint64_t _cardId = 0;
};

// Counts the new cards of a set.
class CollectiblesSetBadge : public NewCollectiblesMark {
 public:
  void Setup(std::uint64_t setId);

 protected:
  void Refresh() override;

 private:
  friend struct CollectiblesSetBadgeType;

  Ref<Label> _label;
  std::uint64_t _setId = 0;
};

}  // namespace Zemlo
