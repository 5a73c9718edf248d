#pragma once

#include <cstdint>

#include "engine/ui/graphic/Label.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"
#include "game/shell/identity/CountryFlags.h"

namespace Zemlo {

// Shows the name and the country of a player; nothing if the player is unknown.
inline void ShowNameAndCountry(std::int64_t playerId, const Ref<Label>& name, const Ref<Image>& countryFlag) {
  const Gameplay* game = FindService<Gameplay>();
  const PlayersCache* players = game == nullptr ? nullptr : game->PlayersCache.get();
  if (name) name->SetText(players == nullptr ? "" : players->GetPlayerName(playerId));
  CountryFlags::Show(countryFlag, players == nullptr ? "" : players->GetPlayerCountryCode(playerId));
}

}  // namespace Zemlo
