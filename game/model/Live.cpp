/*
 * Gives null-free access to the live root by falling back to one shared empty Root, so the id
 * getters need only check Player.
 */
#include "game/model/Live.h"

#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Zemlo {

const Root& Live() {
  static const Root empty;
  const Root* root = DataProvider::CurrentRoot();
  return root == nullptr ? empty : *root;
}

std::int64_t MyPlayerId() {
  const auto& player = Live().Player;
  return player ? player->GetId() : 0;
}

std::int64_t MyGuildId() {
  const auto& player = Live().Player;
  return player ? player->GuildId.Value() : 0;
}

}  // namespace Zemlo
