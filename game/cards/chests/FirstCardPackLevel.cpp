/*
 * Finds the lowest required level among the offered card packs that have a price, and shows it or
 * switches to the state without packs.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/cards/chests/CardChests.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/Season.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/SeasonChests.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

// Names the level from which the shop sells card packs.
class FirstCardPackLevel : public RefreshedOn<Component, Season> {
  friend struct FirstCardPackLevelType;

  void Refresh() override {
    std::int32_t first = 0;
    // Levels are ignored here, so that packs the player cannot buy yet are found too.
    for (const auto& chest : OfferedChests(/*ignoreLevel=*/true)) {
      const auto known = ChestsDataProvider::GetChest(chest->Id.Value());
      const bool isPack = known && known->Type == ChestType::CardPack && known->Price > 0;
      // 0 means that no level was found yet. Packs for levels 12, 5 and 8 take the value from 0 to
      // 12, then to 5, where it stays.
      if (isPack && (first == 0 || known->RequiredLevel < first)) first = known->RequiredLevel;
    }
    _hasPacks->SetState(first > 0);
    _level->SetText(first);
  }

  Ref<MultiSwitch> _hasPacks;
  Ref<TextSetter> _level;
};

TYPE(FirstCardPackLevel, Component) {
  Field("_hasPacks", &FirstCardPackLevel::_hasPacks);
  Field("_level", &FirstCardPackLevel::_level);
}

}  // namespace Zemlo
