#include "game/cards/exchange/Jokers.h"

#include <algorithm>

#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"

namespace Zemlo {

std::vector<std::shared_ptr<Parts::Gift>> GetValidJokers() {
  const Gameplay* game = GameServices::Game();
  if (game == nullptr || !game->GiftsInventory) return {};
  auto jokers = game->GiftsInventory->GetJokerCardGifts(GameServices::GetCurrentTimestamp());
  std::ranges::stable_sort(jokers, {}, [](const auto& joker) { return joker->EndTimestamp(); });
  return jokers;
}

}  // namespace Zemlo
