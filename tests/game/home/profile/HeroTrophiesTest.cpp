/*
 * Feeds season histories into the model and checks which season the provider picks as a player's
 * best trophy. Best turns the first trophy into one line of text, so place, season and ownership
 * are compared together.
 */
#include "engine/template/Templates.h"
#include "game/home/profile/HeroTrophyViews.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

struct HeroTrophiesTest : ModelTest {
  // The list must never be empty, as at(0) would throw. Even the unknown player 77 gets an entry,
  // with -1 for place and season.
  std::string Best(const HeroTrophiesProvider::Trophies& trophies) {
    const IHeroTrophy& best = *trophies.at(0);
    return Format("place {0}, season {1}, {2}", best.Place(), best.SeasonNo(), best.Owned() ? "owned" : "missing");
  }
  SeasonHeroTrophiesProvider& Provider = SceneObject::Create("provider").AddComponent<SeasonHeroTrophiesProvider>();
};

// For player 5, seasons 2 and 3 share the best place, 2, and season 3 wins with division 2 against
// 4. Place 4 earns nothing, nor does place 0 or a season without values.
TEST_F(HeroTrophiesTest, TheBestPlaceInTheHighestDivisionWins) {
  // Each season: lines, battles and the guild's place.
  Receive(R"({"player_history":{
      "5":[{"s":1,"d":1,"v":[9,9,3]},{"s":2,"d":4,"v":[9,9,2]},{"s":3,"d":2,"v":[9,9,2]},{"s":4,"d":1,"v":[9,9,4]}],
      "6":[{"s":7,"d":1,"v":[9,9,0]},{"s":8,"d":1}]}})");
  EXPECT_EQ(Best(Provider.Get(5)), "place 2, season 3, owned");
  EXPECT_EQ(Best(Provider.GetBySeason(5, 1)), "place 3, season 1, owned");
  EXPECT_EQ(Best(Provider.GetBySeason(5, 4)), "place -1, season 4, missing");
  EXPECT_EQ(Best(Provider.Get(6)), "place -1, season -1, missing");
  EXPECT_EQ(Best(Provider.Get(77)), "place -1, season -1, missing");
}

}  // namespace
}  // namespace Zemlo
