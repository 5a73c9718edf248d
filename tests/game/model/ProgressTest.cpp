/*
 * Checks the parts of the model that track progress: league tables and schedules, levels, items,
 * messages, offers and simple server answers. Most tests send a frame, query the result at its
 * boundaries and then send a second frame to show what is replaced. Some expectations depend on
 * the local time zone, which is why the schedule test builds its timestamps from local midnight.
 * The message test also needs a scene object with reward views, which it creates and destroys
 * itself.
 */
#include <ctime>

#include "game/config/items/StaticItems.h"
#include "game/config/rewards/Items.h"
#include "game/model/league/DivisionPromotion.h"
#include "game/model/league/LeaguePreview.h"
#include "game/model/league/Season.h"
#include "game/model/player/Levels.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/session/Setup.h"
#include "game/model/shop/Offers.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

struct ProgressTest : ModelTest {};

TEST_F(ProgressTest, ReturnsLeagueRowsAroundAGuild) {
  std::string rows;
  // Builds ten rows, guilds 100 to 109, so a guild's place is its id minus 99.
  for (int guild = 100; guild < 110; ++guild) rows += (rows.empty() ? "[" : ",[") + std::to_string(guild) + ",12]";
  Receive(R"({"league_ranking":[)" + rows + "]}");
  struct Case {
    std::int64_t Guild;
    std::int32_t Offset, First, Count;
  };
  // First is the place of the first row returned. Guild 105 is in place 6, so offset 2 gives
  // places 4 to 8. Guild 100 has nobody above it, so the window starts at 1 and still holds five
  // rows.
  for (const Case& c :
       {Case{105, 2, 4, 5}, {100, 2, 1, 5}, {109, 2, 6, 5}, {106, 2, 6, 5}, {103, 0, 4, 1}, {104, 9, 1, 10}}) {
    const auto around = Live->LeagueRanking->GetAroundGuild(c.Guild, c.Offset);
    ASSERT_EQ(around.size(), static_cast<std::size_t>(c.Count)) << c.Guild;
    EXPECT_EQ(around[0]->Place, c.First) << c.Guild;
  }
  EXPECT_TRUE(Live->LeagueRanking->GetAroundGuild(5, 2).empty());
  EXPECT_EQ(Live->LeagueRanking->Positions()[0]->LinesWon, 12);
  // The new table replaces the old one, so guild 100 now has place 0, meaning not ranked. A row
  // holding just a guild id is still counted.
  Receive(R"({"league_ranking":[[7,1,2,3],[8]],"ls_guild_ranks":{"global":{"cur_g_pos":3,"id":9}}})");
  EXPECT_EQ(Live->LeagueRanking->GetGuildPlace(8), 2);
  EXPECT_EQ(Live->LeagueRanking->GetGuildPlace(100), 0);
}

TEST_F(ProgressTest, GroupsTheScheduleByLocalDay) {
  std::tm date{};  // in the local time zone
  date.tm_year = 2023 - 1900;
  date.tm_mon = 11;
  date.tm_mday = 12;
  // Lets mktime decide whether daylight saving time applies, so the result is local midnight in
  // whichever zone the test runs.
  date.tm_isdst = -1;
  const std::int64_t midnight = std::mktime(&date);
  const auto at = [&](std::int64_t seconds) { return std::to_string(midnight + seconds) + "}"; };
  // Around local midnight, battle 2 starts at 23:30 the day before, 3 at 00:10 and 1 at 00:30.
  // Battle 4 is three days later, which gives three distinct days, the last four days after the
  // first.
  Receive(R"({"league_preview":[{"b":1,"g1":5,"ts":)" + at(1800) + R"(,{"b":2,"g2":5,"ts":)" + at(-1800) +
          R"(,{"b":3,"g1":6,"ts":)" + at(600) + R"(,{"b":4,"g1":5,"ts":)" + at(3 * 86400) + "]}");
  LeaguePreview& schedule = *Live->LeaguePreview;
  const auto days = schedule.GetAllDays();
  ASSERT_EQ(days.size(), 3u);
  EXPECT_EQ(LeaguePreview::GetDaysDifference(days[2], days[0]), 4);
  const DateTime late = schedule.GetBattle(2)->GetStartDate();
  const DateTime early = schedule.GetBattle(1)->GetStartDate();
  EXPECT_EQ(early - days[1], std::chrono::minutes(30));
  // The battles are one hour apart but on different calendar days, so the difference is a whole
  // day, counted from the second argument to the first.
  EXPECT_EQ(LeaguePreview::GetDaysDifference(late, early), -1);
  EXPECT_TRUE(LeaguePreview::IsSameDay(early, days[1]) && LeaguePreview::IsSameDay({}, {}));
  EXPECT_FALSE(LeaguePreview::IsSameDay(early, late) || LeaguePreview::IsSameDay(early, {}));
  // League days are numbered from 1 over days that have battles: battle 4 is on day 3 although
  // four calendar days have passed. An unknown battle gives 0.
  EXPECT_EQ(schedule.GetLeagueDay(2), 1);
  EXPECT_EQ(schedule.GetLeagueDay(4), 3);
  EXPECT_EQ(schedule.GetLeagueDay(9), 0);
  // Battles within a day are sorted by start time, so 3 precedes 1 although it came later in the
  // frame.
  EXPECT_EQ(schedule.GetBattles(days[1])[0]->BattleId.Value(), 3);
  EXPECT_EQ(schedule.GetMyBattle(days[1], 5)->BattleId.Value(), 1);
  EXPECT_EQ(schedule.GetMyBattle(days[1], 7), nullptr);
  Live->Clear();
  EXPECT_TRUE(schedule.GetAllDays().empty());
}

TEST_F(ProgressTest, EventStateRespectsOptionalBounds) {
  const auto stateAt = [](std::string_view json, std::int64_t now) {
    return Json::Deserialize<SeasonEvent>(json)->GetState(now);
  };
  // A bound of 0 means no bound. The start second belongs to the event and the end second does
  // not, so 19 is active and 20 finished.
  EXPECT_EQ(stateAt(R"({"s":0,"e":0})", 5), SeasonEventState::Active);
  EXPECT_EQ(stateAt(R"({"s":10})", 9), SeasonEventState::Future);
  EXPECT_EQ(stateAt(R"({"s":10,"e":20})", 19), SeasonEventState::Active);
  EXPECT_EQ(stateAt(R"({"s":10,"e":20})", 20), SeasonEventState::Finished);
  EXPECT_EQ(Season().SeasonChests(), nullptr);
}

TEST_F(ProgressTest, LevelsAndLinePointsReflectUpdates) {
  Receive(R"({"levels":{"3":250,"2":100},"setup":{"linepoints":[1,2,3],"lines_count":5,"div_prom":{"2":[3,4]}}})");
  // 50 XP is below the lowest threshold, 100, and the lowest known level is returned. XP beyond
  // the last threshold stays at the last level.
  EXPECT_EQ(Live->Levels->GetLevelForXp(50), 2);
  EXPECT_EQ(Live->Levels->GetLevelForXp(1000), 3);
  EXPECT_EQ(Live->Levels->GetXpForLevel(3), 250);
  EXPECT_EQ(Live->Setup->GetRegularLinesOrder(1), (std::vector{4, 3, 0}));
  EXPECT_EQ(Live->Setup->DivisionPromotionSetup->Get(2)->DemoteCount, 4);
  Receive(R"({"setup":{"linepoints":[2,2]}})");
  EXPECT_EQ(Live->Setup->GetRegularLinesOrder(1), (std::vector{4, 3, 2}));
  EXPECT_EQ(Live->Setup->GetLinePoints(-1), 1);
}

TEST_F(ProgressTest, CountsItemsByType) {
  Data->StaticItems->ProcessLine("|2|3");
  Data->StaticItems->ProcessLine(R"(7,1,Boost,{"t":"Boost"})");
  Data->StaticItems->ProcessLine(R"(8,1,Card,{"t":"Card"})");
  Receive(R"({"player_items":{"1":{"id":7,"c":2},"2":{"id":7,"c":3},"3":{"id":8,"c":1},"4":{"id":9,"c":1}}})");
  const PlayerItems& items = *Live->PlayerItems;
  const StaticItems* known = Data->StaticItems.get();
  EXPECT_EQ(items.Get(7)->Amount, 2);
  EXPECT_EQ(items.GetItem(8)->ItemAmount(), 1);
  EXPECT_EQ(items.GetAmount(known, ItemType::Boost), 5);
  // Item 7 has two records, with 2 and 3. The total adds them up to 5, but the map by id holds the
  // later amount, and Get returns the first record until it is deleted.
  EXPECT_EQ(items.GetAmountsByIds(known, ItemType::Boost).at(7), 3);
  // Item 9 has no static entry and is left out, so three of the four records remain.
  EXPECT_EQ(items.GetAll(known, PlayerGender::Male).size(), 3u);
  EXPECT_EQ(items.GetAllStaticItems(known, ItemType::Card).size(), 1u);
  EXPECT_EQ(items.GetAmount(nullptr, ItemType::Boost), 0);
  Receive(R"({"player_items":{"1":{"del":1}}})");
  EXPECT_EQ(items.Get(7)->Amount, 3);
}

struct GemsView : ItemBase {
  void Setup(IItemConfig&) override {}
  // Accepts any configuration, so the message's gems reward finds a matching view.
  bool IsValid(const IItemConfig&) const override { return true; }
};

TEST_F(ProgressTest, MessagesExpireOnlyWithAnExpiryTime) {
  SceneObject& host = SceneObject::Create("Items");
  host.AddComponent<Items>().Add(host.AddComponent<GemsView>());
  Receive(R"({"player_messages":{"1":{"ts":5,"t":"Hello","reward":{"gems":5}},"2":{"ts":9,"exp":1000},
              "3":{"ts":7,"rd":1,"exp":900}}})");
  PlayerMessages& inbox = *Live->PlayerMessages;
  // Messages are listed newest first, but the first unread one is the oldest: 1 here, then 2,
  // because 3 is already read.
  EXPECT_EQ(IdsOf(inbox.GetMessages()), "2 3 1");
  EXPECT_EQ(inbox.GetFirstUnreadMessage()->Id, 1);
  EXPECT_EQ(inbox.GetAwardsToClaimCount(), 1);
  // The end is two seconds before the sent expiry, 1000 - 2, and a message is removed once that
  // moment is reached. Message 1 has no expiry and stays.
  EXPECT_EQ(inbox.GetMessageById(2)->GetEndTimestamp(), 998);
  inbox.Get(1)->SetAsTaken();
  inbox.Get(1)->SetAsRead();
  EXPECT_EQ(inbox.GetAwardsToClaimCount(), 0);
  EXPECT_EQ(inbox.GetFirstUnreadMessage()->Id, 2);
  EXPECT_TRUE(inbox.RemoveExpired(998));
  EXPECT_EQ(IdsOf(inbox.GetMessages()), "1");
  // The host object lives in the scene, not in a local variable, so it has to be removed here.
  SceneTree::DestroyAll();
}

TEST_F(ProgressTest, OffersExpireAndSellOut) {
  struct Case {
    std::string_view Json;
    bool IsActive, CanBeBought;
  };
  // An explicit 0 means unlimited, but a missing field does not: without exp an offer is inactive,
  // and without lim it cannot be bought. An offer ends at its expiry second, so 100 is over at
  // time 100 and 101 is not.
  const Case cases[] = {
      {R"({"exp":0,"lim":0,"cnt":99})", true, true},
      {R"({"exp":100,"lim":3,"cnt":3})", false, false},
      {R"({"exp":101,"lim":3,"cnt":2})", true, true},
      {R"({"lim":3})", false, false},
      {R"({"exp":-1})", true, false},
  };
  for (const Case& c : cases) {
    const auto offer = Json::Deserialize<Model::Offer>(c.Json);
    EXPECT_EQ(offer->IsActive(100), c.IsActive) << c.Json;
    EXPECT_EQ(offer->CanBeBought(), c.CanBeBought) << c.Json;
  }
  Receive(R"({"offers":{"4":{"typ":"gems","i5":3,"featured":1}}})");
  EXPECT_EQ(Live->Offers->Get(4)->Id, 4);
  EXPECT_TRUE(Live->Offers->Get(4)->IsFeatured() && Live->Offers->Get(4)->ShowInfoOfferPopup());
}

TEST_F(ProgressTest, ParsesSimpleResponses) {
  // Availability is false before an answer has arrived and again after Clear, so a missing answer
  // must be kept apart from a positive one.
  EXPECT_FALSE(Live->CheckName.IsLastNameAvailable());
  Receive(R"({"checkname":"taken","deeplink_status":"expired","set_platform_id":"need-confirm","onids":[3,4],
              "console":{"msg":"done","ok":true}})");
  EXPECT_FALSE(Live->CheckName.IsLastNameAvailable());
  EXPECT_TRUE(Live->DeepLinkStatus.IsExpired() && !Live->DeepLinkStatus.IsCorrect());
  EXPECT_TRUE(Live->SetPlatformId.NeedConfirm());
  EXPECT_TRUE(Live->OnlinePlayers->IsOnline(4) && !Live->OnlinePlayers->IsOnline(5));
  Live->Console->ClearResponse();
  EXPECT_EQ(Live->Console->Response.Value(), "");
  Receive(R"({"checkname":""})");
  EXPECT_TRUE(Live->CheckName.IsLastNameAvailable());
  Live->Clear();
  EXPECT_FALSE(Live->CheckName.IsLastNameAvailable()) << "a cleared response does not mean available";
}

}  // namespace
}  // namespace Zemlo
