/*
 * Redeems gift links: the semicolon-separated list in a request is reduced to names, each is
 * looked up in a constant table, and the rewards of the usable ones are added up and given once.
 * Used names are saved per player. A refused link only leaves a status behind, which a later link
 * or a success overwrites.
 */
#include <algorithm>

#include "server/base/Text.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// Gift links, each usable once per player. The last path segment identifies the link.

namespace Server {

namespace {

struct GiftLink {
  std::string_view Name;
  Int Energy = 0, Gems = 0;
  Int FromLevel = 1, FromSeasonDay = 0;
};
constexpr GiftLink GiftLinks[] = {{.Name = "welcome", .Energy = 25, .Gems = 10},
                                  {.Name = "veteran", .Gems = 100, .FromLevel = 10},
                                  {.Name = "finale", .Energy = 50, .FromSeasonDay = SeasonDays}};

struct GiftLinkState {
  std::set<std::string> Used;

  SAVED_FIELDS(GiftLinkState, Used)
};

// A request may carry several links but gets one status. Any successful link makes it "ok".
void UseLinks(Call& call) {
  Int energy = 0, gems = 0;
  std::string status = "expired";
  auto& used = call.Me.State<GiftLinkState>().Used;
  for (const auto& text : Split(call.Request.Text("code"), ';')) {
    // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole text is the name.
    std::string name = text.substr(text.rfind('/') + 1);
    auto link = std::ranges::find(GiftLinks, name, &GiftLink::Name);
    if (link == std::end(GiftLinks)) continue;
    if (used.contains(name)) {
      status = "used";
    } else if (call.Game.World.Season.Day < link->FromSeasonDay) {
      status = "before_activation";
    } else if (call.Me.Level < link->FromLevel) {
      status = "too_low_level";
      call.Answer["available_from_level"] = link->FromLevel;
    } else {
      // Recorded at once, so welcome;welcome in one request pays 25 energy and 10 gems, not
      // double.
      used.insert(name);
      energy += link->Energy;
      gems += link->Gems;
    }
  }
  // A nonzero sum stands for success, so an entry in the table must grant energy or gems.
  if (energy + gems > 0) {
    status = "ok";
    Json reward = {{"en", energy}, {"gems", gems}};
    GiveReward(call.Game, call.Me, reward, call.Answer);
    call.Answer["deep_link"] = reward;
  }
  call.Answer["deeplink_status"] = status;
}

const FeatureRegistration LinksFeature({.Name = "links", .Tasks = {{"player/usedeeplink", UseLinks}}});

}  // namespace

}  // namespace Server
