#include "server/game/Feature.h"
#include "server/game/Game.h"

// Plays the IP geolocation service. Every client is on this machine, so all are in the same country.

namespace Server {

namespace {

struct LocationState {
  std::string Country = "PL";

  SAVED_FIELDS(LocationState, Country)
};

HttpResponse CheckLocation(Game& game, const HttpRequest&) {
  const Json answer = {{"country_code", game.World.State<LocationState>().Country}};
  return {.Type = "application/json", .Body = answer.dump()};
}

void SetLocation(Call& call, const CommandArguments& arguments) {
  if (arguments.Words.empty() || arguments.Words[0].size() != 2) throw Refusal("A country code has two letters");
  call.Game.World.State<LocationState>().Country = arguments.Words[0];
}

const FeatureRegistration LocationFeature(
    {.Name = "location",
     .HttpRoutes = {{"/geo/check", CheckLocation}},
     .Commands = {{"setlocation", "sets the country that geolocation reports", {"country"}, SetLocation}}});

}  // namespace

}  // namespace Server
