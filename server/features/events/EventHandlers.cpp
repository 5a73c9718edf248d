#include "server/features/events/DiceHunts.h"
#include "server/features/events/TreasureHunts.h"

namespace Server {

namespace {

// The global ranking of an event.
void GetRanking(Call& call) {
  std::string type = call.Request.Text("type");
  auto [run, points] = RunningHunt(call.Game, call.Me);
  if (type.starts_with("Lottery")) {
    TreasureStanding standing = RunningTreasureHunt(call.Game, call.Me);
    run = standing.Run;
    points = standing.Points;
  }
  Json ladder = run.Id == 0 ? Json::array() : EventLadder(call.Game, call.Me, run, points, 900);
  AddRivals(call, ladder);
  call.Answer["ranking"][type] = {{"type", "Players"},
                                  {"ladder", ladder},
                                  {"player_rank", {{"rank", PlaceIn(ladder, call.Me.Id)}, {"score", points}}}};
}

const FeatureRegistration EventsFeature({.Name = "season events", .Tasks = {{"ranking/get", GetRanking}}});

}  // namespace

}  // namespace Server
