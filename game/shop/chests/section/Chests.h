#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/Season.h"
#include "game/model/player/PlayerItems.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Halvik {
class Slots;
}

namespace Zemlo {

class SeasonChest;

// The list of the chests that are on sale now.
class Chests : public ListeningTo<Component, Player, PlayerItems, Season> {
 public:
  enum class DisplayContext {
    Shop = 0,            // for gems
    StarsForChests = 1,  // for duplicate cards
  };

  void Refresh();
  void BuyChest(std::int64_t chestId);  // once, for gems
  bool ShouldIgnoreLevelConstrain() const { return _displayContext == DisplayContext::StarsForChests; }

  void OnEvent(Player&) override { UpdateChests(); }
  void OnEvent(PlayerItems&) override { UpdateChests(); }
  void OnEvent(Season&) override { UpdateChests(); }

 protected:
  void OnEnable() override;

 private:
  friend struct ChestsType;
  using List = std::vector<std::shared_ptr<SeasonChest>>;

  List FilteredChests() const;
  void UpdateChests();
  Sequence RefreshAfterEnd();

  Ref<Slots> _slots;
  Ref<MultiSwitch> _switch;
  DisplayContext _displayContext = DisplayContext::Shop;
  std::vector<ChestType> _types;  // lists only these; empty: all

  List _shown;
};

}  // namespace Zemlo
