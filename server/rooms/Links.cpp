#include <algorithm>

#include "server/base/Text.h"
#include "server/game/Rules.h"
#include "server/game/Seasons.h"

// Links with a gift inside, each once for a player. What stands behind a link's last slash tells which one it is.

namespace Server {

namespace {

struct Link {
  std::string_view Name;
  Int Energy = 0, Gems = 0;
  Int FromLevel = 1, FromSeasonDay = 0;
};
constexpr Link kLinks[] = {{.Name = "welcome", .Energy = 25, .Gems = 10},
                           {.Name = "veteran", .Gems = 100, .FromLevel = 10},
                           {.Name = "finale", .Energy = 50, .FromSeasonDay = kSeasonDays}};

// Several links may come at once, but there is one verdict: a gift outweighs whatever was wrong with the others.
void UseLinks(Call& call) {
  Int energy = 0, gems = 0;
  std::string verdict = "expired";
  Json& used = call.Me.Notes["links"];
  for (const auto& text : Split(call.Ask.Text("code"), ';')) {
    std::string name = text.substr(text.rfind('/') + 1);
    auto link = std::ranges::find(kLinks, name, &Link::Name);
    if (link == std::end(kLinks)) continue;
    if (used.contains(name)) {
      verdict = "used";
    } else if (call.Game.World.Season.Day < link->FromSeasonDay) {
      verdict = "before_activation";
    } else if (call.Me.Level < link->FromLevel) {
      verdict = "too_low_level";
      call.Answer["available_from_level"] = link->FromLevel;
    } else {
      used[name] = call.Game.Now();
      energy += link->Energy;
      gems += link->Gems;
    }
  }
  if (energy + gems > 0) {
    verdict = "ok";
    Json reward = {{"en", energy}, {"gems", gems}};
    Give(call.Game, call.Me, reward, call.Answer);
    call.Answer["deep_link"] = reward;
  }
  call.Answer["deeplink_status"] = verdict;
}

const OpenRoom kRoom({.Name = "links", .Tasks = {{"player/usedeeplink", UseLinks}}});

}  // namespace

}  // namespace Server
