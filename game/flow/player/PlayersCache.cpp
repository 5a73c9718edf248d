/*
 * Finds one player's data across three sources that store it in different record types. Each
 * public getter passes a generic lambda to Query, which applies it to the first matching record,
 * so the lookup order is kept in one place. Where the record types differ, as with names and guild
 * ids, an overload or a compile-time branch picks the right access.
 */
#include "game/flow/player/PlayersCache.h"

#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"

namespace Zemlo {

namespace {

std::string NameOf(const Player& player) {
  return player.Name.Value();
}
std::string NameOf(const OtherPlayer& player) {
  // A profile can arrive without its name; that gives an empty string.
  return player.NameData.IsSent() ? player.Name() : "";
}

}  // namespace

// The callback must accept all three record types. Returns a default value if the player is unknown.
template <class F>
auto PlayersCache::Query(std::int64_t playerId, F&& getter) const {
  using Result = decltype(getter(std::declval<const PlayerInfo&>()));
  const Root& root = *_game.DataProvider->Root;
  // The id is compared only once the server has sent it, so an unset id cannot match.
  if (root.Player && root.Player->Id.IsSent() && root.Player->GetId() == playerId) return getter(*root.Player);
  if (root.Guilds) {
    if (const auto member = root.Guilds->FindGuildMember(playerId)) return getter(*member);
  }
  if (const auto other = GetOrDefault(root.PlayersInfo, playerId)) return getter(*other);
  return Result{};
}

std::int32_t PlayersCache::GetPlayerLevel(std::int64_t playerId) const {
  return Query(playerId, [](const auto& player) { return player.Level.Value(); });
}

std::string PlayersCache::GetPlayerName(std::int64_t playerId) const {
  return Query(playerId, [](const auto& player) { return NameOf(player); });
}

std::int64_t PlayersCache::GetPlayerGuildId(std::int64_t playerId) const {
  // The return type is spelled out because all returns in Query must deduce the same type. A guild
  // member is answered with the id of the guild that holds it; Guilds is set in that branch, since
  // the member was found there.
  return Query(playerId, [&]<class T>(const T& player) -> std::int64_t {
    if constexpr (std::is_same_v<T, GuildMember>) {
      return _game.DataProvider->Root->Guilds->FindGuildByGuildMember(playerId)->Id;
    } else {
      return player.GuildId.Value();
    }
  });
}

std::string PlayersCache::GetPlayerCountryCode(std::int64_t playerId) const {
  return Query(playerId, [](const auto& player) { return player.CountryCode.Value(); });
}

bool PlayersCache::HasPlayerActivePass(std::int64_t playerId, std::int64_t timestamp) const {
  return Query(playerId, [&](const auto& player) {
    // A record without season pass data counts as having no active pass.
    return player.SeasonPassData && player.SeasonPassData->IsPremiumActive(timestamp);
  });
}

std::shared_ptr<PlayerInfo> FindPlayerInfo(std::int64_t playerId) {
  return GetOrDefault(Live().PlayersInfo, playerId);
}

std::string MyPlayerName() {
  const auto& player = Live().Player;
  return player ? player->Name.Value() : "";
}

}  // namespace Zemlo
