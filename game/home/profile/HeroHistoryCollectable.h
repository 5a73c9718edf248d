#pragma once

#include <cstdint>
#include <memory>

#include "game/flow/RefreshedOn.h"
#include "game/model/player/PlayersHistory.h"
#include "game/shell/binding/PlayerProperties.h"

namespace Zemlo {

std::shared_ptr<PlayerHistory> FindPlayerHistory(std::int64_t playerId);  // null if it has not been received

// The base of views of a player's history. Wire them to a HeroIdProperty.
class HeroHistoryCollectable : public RefreshedOn<Collectable, PlayersHistory> {
 protected:
  std::int64_t PlayerId() const { return _playerId; }
  std::shared_ptr<PlayerHistory> FindHistory() const { return FindPlayerHistory(_playerId); }

 private:
  friend struct HeroHistoryCollectableType;

  void OnPropertyChanged(Ref<HeroIdProperty> property);

  std::int64_t _playerId = 0;
};

}  // namespace Zemlo
