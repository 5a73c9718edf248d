/*
 * Tests the ranking screens together with the models and controllers behind them. The fixture
 * wires a rankings controller to the live game model, and the tests then feed it either by letting
 * the view send its own request or by pushing JSON as the server would. What the screen shows is
 * read back by object path, and counted requests reveal when data was reused. Time, refusals and
 * answers that never come are controlled by the test, which makes the refresh limit and the
 * recovery from failures repeatable.
 */
#include "engine/app/Application.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/seasons/rankings/events/RankingSlot.h"
#include "game/seasons/rankings/events/RankingTab.h"
#include "game/seasons/rankings/events/UniversalRankingsController.h"
#include "game/seasons/rankings/model/EventRankings.h"
#include "game/seasons/rankings/model/GlobalRankings.h"
#include "game/seasons/rankings/model/GlobalRewards.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "parts/core/controller/PartsContainer.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Serves as both the general model and the rankings model, so the controller can reach the live
// rankings through the one adapter.
class RankingsGameplay : public ZemloGameplayModel, public IUniversalRankingsGameplayModel {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return nullptr; }
  // The type is written with its namespace because inside this class the plain name means the
  // method.
  std::shared_ptr<Zemlo::Rankings> Rankings() const override { return Live().Get<Zemlo::Rankings>(); }
};
class RankingsStatics : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
};
class RankingsAdapter : public FerrowModelAdapter<RankingsGameplay, RankingsStatics> {};

class RankingsTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    SceneObject& features = SceneObject::Create("Features", nullptr, false);
    RankingsAdapter& adapter = features.AddComponent<RankingsAdapter>();
    Controller = &features.AddComponent<UniversalRankingsController>();
    auto& provider = features.AddComponent<GlobalRankingControllersProvider>();
    // The field is found by its name at run time, so renaming it in the controller breaks this
    // test without a compile error. It has to be filled before Features is switched on below.
    const FieldInfo* providers = Type::Of<UniversalRankingsController>().FindField("_rankingControllerProviders");
    providers->Value->Refer(providers->In(static_cast<void*>(Controller.Get())), &provider);
    features.AddComponent<PartsContainer>().Adapter = &adapter;
    features.SetActive(true);
    Templates::Create("IdentityServices", &canvas);
  }

  // Returns a new object on each call, so callers depend on ids being compared by value and not by
  // address.
  static std::shared_ptr<const IRankingId> IdOf(GlobalRanking ranking) {
    return std::make_shared<EnumRankingId<GlobalRanking>>(ranking);
  }
  // Callers log in first. Setup is what makes the tab load its ranking.
  RankingTab& ShowRanking() {
    SceneObject& view = Templates::Create("EventRanking", &Panels().Host());
    auto& tab = *view.GetComponent<RankingTab>();
    tab.Setup(IdOf(GlobalRanking::HitThreeEventGlobal));
    return tab;
  }
  // A ranking in which the player has this place.
  void PushLadder(int count, int myPlace) {
    std::string ladder;
    for (int place = 1; place <= count; ++place) {
      // With count 3 and myPlace 2 the rows are [99999,5001], [99998, the player's id] and
      // [99997,5003]. Scores fall with the place, so the ladder is already in order.
      const std::int64_t id = place == myPlace ? Live().Player->GetId() : 5000 + place;
      ladder += Format("{0}[{1},{2}]", place == 1 ? "" : ",", 100000 - place, id);
    }
    // The player's own score is 7 here and not the value from the ladder, so a test can tell which
    // of the two is displayed.
    Push(Format(R"({{"ranking":{{"HitThreeEventGlobal":{{"ladder":[{0}],"player_rank":{{"rank":{1},"score":7}}}}}}}})",
                ladder, myPlace));
    Frame();
  }

  Ref<UniversalRankingsController> Controller;
};

TEST_F(RankingsTest, ARankingIsRefreshedAtMostEveryTenSeconds) {
  LogIn();
  RankingTab& tab = ShowRanking();
  EXPECT_TRUE(IsShown("EventRanking/list/loading"));
  EXPECT_TRUE(FramesUntil([] { return IsShown("EventRanking/list/view"); }));
  EXPECT_EQ(CountRequests("ranking/get"), 1);
  // Neither switching the view off and on nor setting it up again may send a request while the
  // entries are fresh.
  tab.Host().SetActive(false);
  tab.Host().SetActive(true);
  tab.Setup(IdOf(GlobalRanking::HitThreeEventGlobal));
  Pass(9);
  tab.Setup(IdOf(GlobalRanking::HitThreeEventGlobal));
  EXPECT_EQ(CountRequests("ranking/get"), 1);
  // 9 and 2 make 11 seconds, just past the limit, so the next Setup asks the server again.
  Pass(2);
  // Set only now, so the first request succeeded and there are old entries to keep.
  Server->Faults.Refuse("ranking/get", "closed");
  tab.Setup(IdOf(GlobalRanking::HitThreeEventGlobal));
  Settle();
  // The refused request is counted too.
  EXPECT_EQ(CountRequests("ranking/get"), 2);
  EXPECT_TRUE(IsShown("EventRanking/list/view")) << "the old entries stay";
  EXPECT_FALSE(IsShown("EventRanking/refreshing/die"));
}

TEST_F(RankingsTest, TheOwnRowFollowsThePlayersPlace) {
  LogIn();
  RankingTab& tab = ShowRanking();
  Settle();
  PushLadder(1000, 500);
  EXPECT_EQ(TextAt("EventRanking/mine/place"), "500");
  // World heights grow upwards, so a larger value means higher on the screen.
  const auto heightOf = [&](std::string_view path) { return OnScreen::Get(path).Rect().WorldPosition().Y; };
  // The list still stands at its beginning, far above place 500, so the player's row waits at the
  // lower edge.
  const float below = heightOf("EventRanking/mine");
  auto* scroll = tab.Host().Find("list/view")->GetComponent<ScrollView>();
  // 0.5 is the middle of 1000 rows, where place 500 is in view, so the row moves up to its own
  // place in the list.
  scroll->SetNormalizedPosition({0, 0.5f});
  Frame();
  Frame();
  const float inside = heightOf("EventRanking/mine");
  EXPECT_GT(inside, below + 100);
  // 0 is the end of the list. Place 500 now lies above the visible part, and the row goes to the
  // other edge.
  scroll->SetNormalizedPosition({0, 0});
  Frame();
  Frame();
  EXPECT_GT(heightOf("EventRanking/mine"), inside + 100) << "it sticks to the upper edge";
  PushLadder(999, 1);
  // The value comes from player_rank. The ladder row for first place says 99999.
  EXPECT_EQ(TextAt("EventRanking/mine/points/value"), "7");
}

TEST_F(RankingsTest, AnUnknownRankingIsShownEmpty) {
  LogIn();
  RankingTab& tab = ShowRanking();
  Settle();
  struct OtherId : IRankingId {
    // This id claims to match any other, and still no controller may be found for it.
    bool HasSameValue(const IRankingId&) const override { return true; }
  };
  EXPECT_EQ(Controller->GetRankingController(std::make_shared<OtherId>()), nullptr);
  tab.Setup(std::make_shared<OtherId>());
  EXPECT_TRUE(IsShown("EventRanking/list/empty"));
  // Two separate id objects with the same value lead to the same controller.
  EXPECT_EQ(Controller->GetRankingController(IdOf(GlobalRanking::HitThreeEventGlobal)),
            Controller->GetRankingController(IdOf(GlobalRanking::HitThreeEventGlobal)));
  using enum UniversalRanking::RankingType;
  EXPECT_EQ(Controller->GetPlayerRankingId(Unknown), 0);
  // For guilds the own entry is the player's guild, so its id is returned and not the player's.
  EXPECT_EQ(Controller->GetPlayerRankingId(Guilds), Live().Player->GuildId.Value());
}

TEST_F(RankingsTest, ARowCanBelongToAGuild) {
  LogIn();
  Application::AddContentFolder("tests/game/seasons/content");
  // The order matters: first the folder is added, then the templates are forgotten, and only then
  // is one created from it.
  Templates::Forget();
  // Only the place and the id are given. The slot finds the guild's name by itself.
  Templates::Create<RankingSlot>("GuildRankingSlot", &Panels().Host())
      .Setup({.Place = 4, .RankingEntryId = MyGuild()->Id});
  EXPECT_EQ(TextAt("GuildRankingSlot/guildName"), MyGuild()->Name.Value());
  EXPECT_EQ(TextAt("GuildRankingSlot/place"), "4");
}

TEST_F(RankingsTest, ALayoutCanFollowWhichObjectIsLarger) {
  LogIn();
  Application::AddContentFolder("tests/game/seasons/content");
  Templates::Forget();
  SceneObject& view = Templates::Create("SizeComparison", &Panels().Host());
  EXPECT_TRUE(IsShown("SizeComparison/no")) << "only the height counts";
  view.Find("first")->Rect().SetHeight(201);
  // The sizes are compared again when the object is switched on, so the new height shows after
  // this pair of calls.
  view.SetActive(false);
  view.SetActive(true);
  EXPECT_TRUE(IsShown("SizeComparison/yes"));
}

TEST_F(RankingsTest, GlobalRankingsAreChosenByRegionAndSorting) {
  LogIn();
  Push(R"({"grankings":{"top":{"global":[[1,10,5]],"zone":[[2,20]],"country":[[3]],"power":[[4]],
           "fastest_growing":[[5,50,7]]},
           "cur_g":{"r":{"global":11,"zone":12,"country":13,"power":14,"fastest_growing":15}}},
           "prankings":{"cardpoints":{"zone":{"ladder":[[8,9]],"my":[250,3]}}}})");
  const auto guilds = RankingsDataProvider::Guilds();
  using Sorting = GuildsRankingSortingType;
  struct Case {
    RankingRegion Region;
    Sorting Sort;
    std::int64_t First;
    std::int32_t Place;
  };
  // Sorting matters only for the global region: Local with Power still gives the zone list, and
  // Country with Power the country list. The rest of the world shares the country list, whose
  // first id is 3, but the player has no place there and gets 0.
  for (const Case& one : {Case{RankingRegion::Global, Sorting::Score, 1, 11},
                          {RankingRegion::Local, Sorting::Power, 2, 12},
                          {RankingRegion::Country, Sorting::Power, 3, 13},
                          {RankingRegion::Global, Sorting::Power, 4, 14},
                          {RankingRegion::Global, Sorting::FastestGrowing, 5, 15},
                          {RankingRegion::RestOfTheWorld, Sorting::Score, 3, 0}}) {
    // Get takes a position, whereas GetById further down takes the guild's id.
    EXPECT_EQ(guilds->GetRanking(one.Region, one.Sort)->Array::Get(0)->Id, one.First);
    EXPECT_EQ(guilds->GetPlayerPlace(one.Region, one.Sort), one.Place);
  }
  EXPECT_EQ(guilds->Top->FastestGrowing->GetById(5)->LevelGrowthPercent(), 7);
  // The row [2,20] has no third value, and the property then reads as 0.
  EXPECT_EQ(guilds->Top->Local->GetById(2)->WonLines(), 0);
  const auto players = RankingsDataProvider::Players();
  // The position is the first number of "my", so [250,3] means place 250.
  EXPECT_EQ(players->GetRanking(RankingRegion::Local, PlayersRankingSortingType::CardPoints)->My->Position, 250);
  // No list was pushed for this region and sorting, so the result is null and not an empty
  // ranking.
  EXPECT_EQ(players->GetRanking(RankingRegion::Global, PlayersRankingSortingType::Level), nullptr);
}

TEST_F(RankingsTest, TheScreenRecoversFromAFailedRequest) {
  LogIn();
  // Set before the screen opens, because opening it already sends the request.
  Server->Faults.Refuse("player/getplayerrankings", "closed");
  Open(PanelType::GlobalRanking);
  Settle();
  EXPECT_TRUE(IsShown("GlobalRanking/players/ladder/failed"));
  Server->Faults.Clear();
  Press("GlobalRanking/players/ladder/retry");
  Settle();
  EXPECT_TRUE(IsShown("GlobalRanking/players/ladder/view"));
  EXPECT_EQ(CountRequests("player/getplayerrankings"), 2);

  Press("GlobalRanking/toGuilds");
  Settle();
  // Arrives while the guilds are open. From then on the country button leads to the rest of the
  // world, which has its own title and no choice of sorting.
  Push(R"({"grankings":{"cur_g":{"d":{"is_rest_of_world":true}}}})");
  Press("GlobalRanking/guilds/toCountry");
  EXPECT_EQ(TextAt("GlobalRanking/guildsTitle"), Translated("T_RANKING_REST_OF_WORLD"));
  EXPECT_FALSE(IsShown("GlobalRanking/guilds/sorting"));
  // Changing the region did not ask again, because one answer holds the lists of all regions.
  EXPECT_EQ(CountRequests("guild/getguildrankings"), 1);
}

TEST_F(RankingsTest, AnAnswerForTheClosedTabLeavesTheHeading) {
  LogIn();
  // With the guilds' request left hanging, the answer for the players is the one that could still
  // touch the heading.
  Server->Faults.NeverAnswer("logged/guild/getguildrankings");
  Open(PanelType::GlobalRanking);
  Press("GlobalRanking/toGuilds");
  Press("GlobalRanking/guilds/toZone");
  // The players' answer must really have arrived after the switch to the guilds, otherwise the
  // check below would prove nothing.
  ASSERT_TRUE(FramesUntil([] { return RankingsDataProvider::Players() != nullptr; }));
  Frame();
  // The state of the emblem is the number of the region, so it must still be the zone chosen last.
  EXPECT_EQ(OnScreen::Get("GlobalRanking/emblem").GetComponent<MultiSwitch>()->State(),
            static_cast<int>(RankingRegion::Local));
}

TEST(GlobalRewardsTest, AreSortedByPlace) {
  // The lists run in parallel: the first range, 11 to 50, belongs to the first gem amount, 1.
  // Sorting has to move each reward with its range, which gives 1:2, 2:3 and 11:1.
  const auto rewards = Json::Deserialize<GlobalRewards>(
      R"({"place":[[11,50],[1,1],[2,10]],"reward":{"gems":[1,2,3],"items":[[],[],[]]}})");
  std::string places;
  for (const auto& [range, configs] : rewards->GetRewardsSorted()) {
    // The item lists are empty, so the gems are the first reward of each range.
    places += Format("{0}:{1} ", range->Min, std::dynamic_pointer_cast<GemConfig>(configs.at(0))->Amount);
  }
  EXPECT_EQ(places, "1:2 2:3 11:1 ");
}

}  // namespace
}  // namespace Zemlo
