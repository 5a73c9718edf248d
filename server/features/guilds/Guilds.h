#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr std::size_t MaxGuildMembers = 30;
inline constexpr std::size_t MaxGuildTextLength = 200;
inline constexpr Int GuildCost = 100;

struct Invitation {
  Int Id = 0, Sender = 0, Guild = 0;
  std::string Message;
  bool Automatic = false;  // recommended by the server

  SAVED_FIELDS(Invitation, Id, Sender, Guild, Message, Automatic)
};

std::vector<Invitation>& InvitationsOf(Player& player);  // those the player has received
bool IsInvited(const Player& player, Int guild);         // by a member; recommendations do not count
void PushInvitations(Game& game, Player& player);
bool IsRejoinBlocked(const Game& game, const Player& player, const Guild& guild);  // an invitation lifts the block
bool IsOpenFor(const Game& game, const Player& player, const Guild& guild);
bool WouldChangeGuild(Game& game, const Player& bot);
bool HasApplied(const Guild& guild, Int player);
void HandOverApplications(Game& game, Guild& guild, Int leader);  // to a new leader; bots decline them
void WithdrawApplications(Game& game, const Player& player);

void JoinGuild(Game& game, Player& player, Guild& guild);
void JoinSomeGuild(Game& game, Player& newcomer);  // picks the smallest open guild that accepts the player
enum class LeaveReason { Left, Removed };
void LeaveGuild(Game& game, Player& player, LeaveReason reason);

bool IsDeputy(const Guild& guild, Int player);
bool IsLeader(const Guild& guild, Int player);            // true for the master and deputies
bool IsMasterOfOthers(Game& game, const Player& player);  // the master of a guild with other members cannot leave it
Guild& OwnGuildAsMaster(Call& call);                      // refuses the request unless the caller is a guild master
std::vector<Int> BattlesOf(const Game& game, Int guild);  // league battles only
Int GuildPower(Game& game, const Guild& guild);
// The season in which a player founded the guild; 0 for those of the first bots. What was before belongs to the guild
// that it replaced.
Int FoundingSeason(const Guild& guild);

// Client views of players and guilds.
Json PublicPlayer(Game& game, const Player& player);
Json PassView(const Player& player);
Json MemberView(Game& game, const Guild& guild, const Player& player);
void PushPlayer(Game& game, const Player& player, Int except = 0);  // after a change that others see
Json GuildSummary(Game& game, const Guild& guild);                  // without members
Json GuildSize(Game& game, const Guild& guild);  // the part of the summary that changes with the members
Json AcademyTies(Game& game, Int guild);         // the part of the summary about its academies
void EndAcademyTies(Game& game, Int guild);
void AddTiedGuilds(Game& game, Int guild, Json& answer);  // adds the summaries of its academies and its prime guild
Json GuildWithMembers(Game& game, const Guild& guild);
void AddGuildSummary(Game& game, Int guild, Json& answer);  // adds to "guilds"; skips an unknown guild
void AddPlayer(Game& game, Int player, Json& answer);       // adds the whole profile to "pinfo"
void AddPlayerWithGuild(Game& game, Int player, Json& answer);
// Adds to "pinfo" what an avatar shows, unless the player is there already.
void AddPlayerSummary(Game& game, Int player, Json& answer);

}  // namespace Server
