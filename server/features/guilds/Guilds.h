#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr std::size_t MaxGuildMembers = 30;
inline constexpr Int GuildCost = 100;

void JoinGuild(Game& game, Player& player, Guild& guild);
void JoinSomeGuild(Game& game, Player& newcomer);  // one that is open, has room and fights now
enum class LeaveReason { Left, Removed };
void LeaveGuild(Game& game, Player& player, LeaveReason reason);

bool IsDeputy(const Guild& guild, Int player);
bool IsLeader(const Guild& guild, Int player);            // master or deputy
Guild& OwnAsMaster(Call& call);                           // refuses the request unless the caller is a guild master
std::vector<Int> BattlesOf(const Game& game, Int guild);  // of the season
Int GuildPower(Game& game, const Guild& guild);

// What a client is told about them.
Json PublicPlayer(Game& game, const Player& player);
Json PassOf(const Player& player);
Json MemberOf(Game& game, const Guild& guild, const Player& player);
void PushMemberToGuild(Game& game, const Player& player);  // to the other members of the guild
Json GuildCard(Game& game, const Guild& guild);            // without members
Json GuildWithMembers(Game& game, const Guild& guild);
void AddGuildCard(Game& game, Int guild, Json& answer);  // below "guilds"; a guild that is gone is left out
void AddPlayer(Game& game, Int player, Json& answer);    // below "pinfo"

}  // namespace Server
