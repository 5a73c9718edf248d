/*
 * Looks up received player histories in Live by player id and refreshes the view when its
 * HeroIdProperty changes; a missing property gives player 0.
 */
#include "game/home/profile/HeroHistoryCollectable.h"

#include "game/model/Live.h"

namespace Zemlo {

TYPE(HeroHistoryCollectable, Collectable) {
  Handler("OnPropertyChanged", &HeroHistoryCollectable::OnPropertyChanged);
}

std::shared_ptr<PlayerHistory> FindPlayerHistory(std::int64_t playerId) {
  return GetOrDefault(Live().PlayersHistory, playerId);
}

void HeroHistoryCollectable::OnPropertyChanged(Ref<HeroIdProperty> property) {
  _playerId = property ? property->Value() : 0;
  Refresh();
}

}  // namespace Zemlo
