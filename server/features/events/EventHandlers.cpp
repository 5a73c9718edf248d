/*
 * Answers requests for the global rankings of bosses, dice hunts and treasure hunts. GetRanking
 * picks the ladder by the requested type, finds the caller's own row and adds the profiles or
 * guilds that the rows refer to.
 */
#include <algorithm>

#include "server/features/boss/Bosses.h"
#include "server/features/events/DiceHunts.h"
#include "server/features/events/TreasureHunts.h"
#include "server/features/guilds/Guilds.h"

namespace Server {

namespace {

constexpr std::size_t WorldLadderSize = 100;

// The global ladder of a hunt: [[score, id], ...].
Json HuntLadder(Call& call, const std::string& type) {
  const bool isTreasure = type == "LotteryEventGlobal";
  if (!isTreasure && type != "HitThreeEventGlobal") throw Refusal("There is no such ranking");
  const EventScores scores = isTreasure ? RunningTreasureHunt(call.Game, call.Me) : RunningDiceHunt(call.Game);
  // Run id 0 means that no hunt is available, and the ranking is then empty instead of refused.
  return scores.Run.Id == 0 ? Json::array() : WorldLadder(call.Game, scores);
}

// The global ranking of an event.
void GetRanking(Call& call) {
  std::string type = call.Request.Text("type");
  bool ofGuilds = type == "BossEventGuildGlobal", ofBoss = ofGuilds || type == "BossEventGlobal";
  Json ladder = ofBoss ? BossLadder(call.Game, ofGuilds) : HuntLadder(call, type);
  Int id = ofGuilds ? call.Me.Guild : call.Me.Id;
  // The own row is looked up before the ladder is cut to 100, so a player in place 250 still gets
  // that rank. Without a row the rank stays an empty object.
  auto own = std::ranges::find_if(ladder, [&](const Json& row) { return row[1] == id; });
  Json rank = Json::object();
  if (own != ladder.end()) rank = {{"rank", own - ladder.begin() + 1}, {"score", (*own)[0]}};
  if (ladder.size() > WorldLadderSize) ladder.erase(ladder.begin() + WorldLadderSize, ladder.end());
  if (ofGuilds) {
    for (const Json& row : ladder) AddGuildSummary(call.Game, row[1], call.Answer);
  } else {
    AddRivals(call, ladder);
  }
  call.Answer["ranking"][type] = {
      {"type", ofGuilds ? "Guilds" : "Players"}, {"ladder", ladder}, {ofGuilds ? "guild_rank" : "player_rank", rank}};
}

const FeatureRegistration EventsFeature({.Name = "season events", .Tasks = {{"ranking/get", GetRanking}}});

}  // namespace

}  // namespace Server
