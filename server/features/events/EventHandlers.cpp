#include <algorithm>

#include "server/features/boss/Bosses.h"
#include "server/features/events/DiceHunts.h"
#include "server/features/events/TreasureHunts.h"
#include "server/features/guilds/Guilds.h"

namespace Server {

namespace {

// The global ladder of a hunt: [[score, id], ...].
Json HuntLadder(Call& call, const std::string& type) {
  auto [run, points] = RunningHunt(call.Game, call.Me);
  if (type == "LotteryEventGlobal") {
    TreasureStanding standing = RunningTreasureHunt(call.Game, call.Me);
    run = standing.Run;
    points = standing.Points;
  } else if (type != "HitThreeEventGlobal") {
    throw Refusal("There is no such ranking");
  }
  return run.Id == 0 ? Json::array() : EventLadder(call.Game, call.Me, run, points, 900);
}

// The global ranking of an event.
void GetRanking(Call& call) {
  std::string type = call.Request.Text("type");
  bool ofGuilds = type == "BossEventGuildGlobal", ofBoss = ofGuilds || type == "BossEventGlobal";
  Json ladder = ofBoss ? BossLadder(call.Game, ofGuilds) : HuntLadder(call, type);
  if (ofGuilds) {
    for (const Json& row : ladder) AddGuildCard(call.Game, row[1], call.Answer);
  } else {
    AddRivals(call, ladder);
  }
  Int id = ofGuilds ? call.Me.Guild : call.Me.Id;
  auto own = std::ranges::find_if(ladder, [&](const Json& row) { return row[1] == id; });
  Json rank = Json::object();
  if (own != ladder.end()) rank = {{"rank", own - ladder.begin() + 1}, {"score", (*own)[0]}};
  call.Answer["ranking"][type] = {
      {"type", ofGuilds ? "Guilds" : "Players"}, {"ladder", ladder}, {ofGuilds ? "guild_rank" : "player_rank", rank}};
}

const FeatureRegistration EventsFeature({.Name = "season events", .Tasks = {{"ranking/get", GetRanking}}});

}  // namespace

}  // namespace Server
