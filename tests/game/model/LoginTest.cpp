/*
 * Feeds server frames through the parser and the merge and checks what ends up in the live model,
 * from a full login to small follow-up frames. The tests keep shared pointers and references
 * across frames, because a merge updates existing records in place, and deletion or Clear empties
 * them while they stay readable. OneTickTest records the order of update, merge, answer and hub
 * callbacks as one growing string. The roll test follows a single move object through level-ups
 * and through clears during and after the tutorial.
 */
#include "game/model/battle/BattleMove.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Levels.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/session/Setup.h"
#include "game/model/shop/Offers.h"
#include "parts/core/contracts/RewardContracts.h"
#include "parts/core/gifts/Gifts.h"
#include "tests/game/model/FeaturesFixture.h"

namespace Zemlo {
namespace {

// The ids tie the sections together: player 1 belongs to guild 5, where member 1 carries the gm
// flag, and that guild lists battle 11, where fighter 1 stands under key 0. Changing one id here
// breaks lookups in the other sections.
constexpr std::string_view Login =
    R"({"req_id":4,"ts":1700000000,"staticdata_ts":7,"levels":{"1":0,"2":100,"3":250},
 "setup":{"max_en":50,"max_en_pass":80,"rate_en":300,"next_en":1,"lines_count":2,"linepoints":[1,2]},
 "player":{"id":1,"name":"Ann","guild":5,"kicked_from_guild":0,"en":50,"sh":3,"xp":0,"xp0":0,"xp1":100,"lvl":1,
   "gems":200,"platform":5,"spass":{"pts":0,"tkn_n":1,"tkn_p":6,"ex":500}},
 "player_items":{"1":{"id":7,"c":2}},"season":{"no":1},"gifts":{},"offers":{},
 "guilds":{"5":{"n":"Reds","c":"PL","div":1,"battles":[11],"banner":[1,2],
   "members":{"1":{"name":"Ann","lvl":1,"gm":true},"2":{"name":"Dummy","deputy":true}}},"9":{"n":"Blues","div":1}},
 "battle_log":{"11":{"typ":"battle","guild1":5,"guild2":9,"livets":1700000000,"linesec":3600,"linescnt":2,"finline":0,
   "fighters":{"0":[{"id":1,"nm":"Ann","tm":1,"ow":1,"sc":0}],"1":[]}}}})";

struct LoginTest : ModelTest {};

TEST_F(LoginTest, FillsTheWholeModel) {
  EXPECT_EQ(Live->Player, nullptr);
  Receive(Login);
  const Player& player = *Live->Player;
  EXPECT_EQ(player.Name.Value(), "Ann");
  // There is no earlier energy to compare with on the first frame, so the difference is 0 and not
  // 50.
  EXPECT_EQ(player.EnergyDiff(), 0);
  // The platform value 5 is 4 + 1, binary 101, and two of the four connection checks below hold,
  // as many as there are set bits.
  EXPECT_EQ(player.PlatformString(), "101");
  EXPECT_TRUE(player.IsConnectedToAppleId() && player.IsConnectedToFacebook());
  EXPECT_FALSE(player.IsConnectedToGooglePlay() || player.IsConnectedToYurt());
  EXPECT_TRUE(player.AmIGuildMaster(Live->Guilds.get()));
  EXPECT_FALSE(player.AmIDeputy(Live->Guilds.get()));
  EXPECT_FALSE(player.AmIGuildMaster(nullptr));
  // tkn_p is 6, binary 110, whose highest set bit is the third, in line with the expected 3.
  EXPECT_EQ(player.SeasonPassData->GetMaxTakenNo(true), 3);
  EXPECT_EQ(Live->Levels->GetLevelForXp(99), 1);
  EXPECT_EQ(Live->Setup->GetEnergyLimit(true), 80);
  // The lookup goes by the item's id field, 7, and not by its key in the frame, 1.
  EXPECT_EQ(Live->PlayerItems->Get(7)->Amount, 2);
  EXPECT_EQ(Live->Guilds->GetGuild(5)->Members->GetMember(2)->Name(), "");  // no localization service yet
  EXPECT_EQ(Live->BattleLog->GetBattle(11)->Type(), BattleType::Battle);
  EXPECT_EQ(Live->BattleLog->GetAnyBattleFighter(1)->Name(), "Ann");
  EXPECT_TRUE(Live->BattleLog->IsBattleLoaded(11));
  EXPECT_EQ(Live->ServerTimestamp.Value(), 1'700'000'000);
  EXPECT_EQ(Logged().find("ERROR"), std::string::npos);

  const auto kept = Live->Player;
  // A partial frame merges into the same Player object, so the reference taken above stays valid
  // and absent fields keep their values. Energy falls from 50 to 47, a difference of -3; the
  // repeated 47 further down brings the difference back to 0.
  Receive(R"({"player":{"en":47,"xp":5,"gems":200}})");
  EXPECT_EQ(Live->Player, kept);
  EXPECT_EQ(player.EnergyDiff(), -3);
  EXPECT_EQ(player.GemsDiff(), 0);
  EXPECT_EQ(player.Name.Value(), "Ann");
  Receive(R"({"player":{"en":47}})");
  EXPECT_EQ(player.EnergyDiff(), 0);
}

TEST_F(LoginTest, RetainedRecordsStayReadableAfterDeletion) {
  Receive(Login);
  const auto guild = Live->Guilds->GetGuild(5);
  const auto member = guild->Members->GetMember(2);
  const auto battle = Live->BattleLog->GetBattle(11);
  // The three pointers taken above share ownership of their records, so they can still be read
  // once the model has dropped them. The battle's fighter list is emptied too: Ann was in it
  // before this frame.
  Receive(R"({"guilds":{"5":{"members":{"2":{"del":1}}}},"battle_log":{"11":{"del":1}}})");
  EXPECT_EQ(guild->GetMembersCsv(), "1");
  EXPECT_EQ(member->Name(), "");
  EXPECT_EQ(battle->GetActions<BattleActions>()->GetTeams(0).Team1.size(), 0u);
  Receive(R"({"guilds":{"5":{"del":1}}})");
  EXPECT_EQ(Live->Guilds->GetGuild(5), nullptr);
  EXPECT_EQ(guild->MembersCount(), 0);
  EXPECT_EQ(guild->Name.Value(), "");

  // Clear resets the sections but leaves Player non-null, so code that holds on to it sees id 0.
  // With the level table empty, 99 XP maps to level 0 instead of 1.
  Live->Clear();
  EXPECT_NE(Live->Player, nullptr);
  EXPECT_EQ(Live->Player->GetId(), 0);
  EXPECT_EQ(Live->Levels->GetLevelForXp(99), 0);
}

// --- event order within one tick

struct OneTickTest : ModelTest,
                     Tracked,
                     IEventListener<IPlayer>,
                     IEventListener<Player>,
                     IEventListener<Chat>,
                     IEventListener<IPlayerInventory> {
  // The subscription order differs from the order the test expects, so the expected order must
  // come from the publishing side.
  OneTickTest() {
    auto& hub = *Core->EventsHub;
    hub.Subscribe<IPlayer>(this);
    hub.Subscribe<Player>(this);
    hub.Subscribe<Chat>(this);
    hub.Subscribe<IPlayerInventory>(this);
    Features.Setup();
    Live->AfterUpdateEvent().Subscribe(this, &OneTickTest::OnMerged);
  }
  // GetAllRewards is static and would outlive this fixture, so it is emptied before another test
  // can use it.
  ~OneTickTest() override { Gift::GetAllRewards = {}; }

  std::string Gems() const { return Live->Player ? std::to_string(Live->Player->Gems.Value()) : "none"; }
  // Runs before the merge and therefore reads the old gems, or "none" on the first frame. It adds
  // no leading space, which is why "merged:6update:6" appears joined below.
  void OnUpdate(Root&) override { Story += "update:" + Gems(); }
  void OnMerged() { Story += " merged:" + Gems(); }
  void OnAnswer(const NetworkResponseArrived& answer) override { Story += " answer" + std::to_string(answer.ReqId); }
  void OnEvent(IPlayer& player) override { Story += " IPlayer:" + std::to_string(player.Gems.Value()); }
  void OnEvent(Player& player) override { Story += " Player:" + std::to_string(player.Gems.Value()); }
  void OnEvent(IPlayerInventory&) override { Story += " IPlayerInventory"; }
  void OnEvent(Chat&) override { Story += " Chat"; }

  std::string Story;
  Adapter Features{*Live, *Data};
};

TEST_F(OneTickTest, RunsInAFixedOrder) {
  Receive(R"({"req_id":3,"player":{"gems":5},"chat":{},"player_items":{"1":{"id":7,"c":1}}})");
  EXPECT_EQ(Story, "update:none merged:5 answer3");
  Story.clear();
  Core->Tick();
  // Hub events wait for Core's tick; Receive alone produces the update, merged and answer steps.
  EXPECT_EQ(Story, " IPlayer:5 IPlayerInventory Player:5 Chat");
  EXPECT_EQ(Services::Core()->TryGetService<IModelAdapter>(), &Features);
  // The gift's JSON is empty, so its three rewards must come from elsewhere than the gift itself.
  EXPECT_EQ(Json::Deserialize<Gift>("{}")->GetRewards().size(), 3u);

  // One event per type, regardless of the number of messages in the frame.
  Story.clear();
  Receive(R"({"player":{"gems":6}})" + std::string(DataParser::SEPARATOR) + R"({"player":{"gems":7}})");
  Core->Tick();
  // Both messages merge one after the other, and then both answers follow, with id 0 because
  // neither frame part has a req_id. The hub handlers run later still, so they all read 7; IPlayer
  // arrives twice here and Player once.
  EXPECT_EQ(Story, "update:5 merged:6update:6 merged:7 answer0 answer0 IPlayer:7 IPlayer:7 Player:7");
}

// --- rolls

using RollTest = LoginTest;

TEST_F(RollTest, DetectsLevelUp) {
  Receive(R"({"levelup_rewards":{"gems":5,"attack":[10,12]}})");
  Receive(
      R"({"move":{"slots":["Attack","Crit","Sabotage"],"type":"Crit","val":30,"crit_result":{"sc":100,"uncap_sc":150,
              "xp":5,"uncap_xp":5},"critgame_init":{"range_a":0.4,"range_b":0.6}}})");
  const auto move = Live->BattleMove;
  // The rewards came in an earlier frame than the move, and that does not count as a level-up.
  EXPECT_FALSE(move->WasLevelUp);
  EXPECT_EQ(move->Slots->Get(2), RollSlotType::Sabotage);
  EXPECT_EQ(move->CritResult->GetUncappedScore(), 150);
  // xp and uncap_xp are both 5, so there is no separate uncapped value to report; the scores, 100
  // and 150, do differ.
  EXPECT_EQ(move->CritResult->GetUncappedXp(), std::nullopt);
  EXPECT_TRUE(move->CritgameInit->IsWin(0.45f, false));
  EXPECT_FALSE(move->CritgameInit->IsWin(0.3f, true));

  move->ChangedGuildRankingPosition = true;
  // A move and level-up rewards in the same frame set WasLevelUp. The new move also drops the
  // ranking flag that was set locally above. Rewards arriving alone later leave the result as it
  // is, and the next move without rewards resets it.
  Receive(R"({"move":{"val":1},"levelup_rewards":{"attack":[12]}})");
  EXPECT_TRUE(move->WasLevelUp);
  EXPECT_FALSE(move->ChangedGuildRankingPosition);
  EXPECT_EQ(Live->LevelUpRewards->Attack->Current, 0);
  Receive(R"({"levelup_rewards":{"gems":6}})");
  EXPECT_TRUE(move->WasLevelUp);
  Receive(R"({"move":{"val":2},"crit_game":{"is_win":"TRUE","score":7}})");
  EXPECT_FALSE(move->WasLevelUp);
  EXPECT_EQ(Live->CritGame->SuccessScore(), 0);

  Tutorial->IsActive = true;
  // While a tutorial is active, Clear keeps the move and the level-up rewards; once it is
  // inactive, the same call resets them, even for the pointer held here.
  Live->Clear();
  EXPECT_EQ(move->Amount.Value(), 2);
  EXPECT_EQ(Live->LevelUpRewards->Gems.Value(), 6u);
  Tutorial->IsActive = false;
  Live->Clear();
  EXPECT_EQ(move->Amount.Value(), 0);
  EXPECT_EQ(Live->LevelUpRewards->Gems.Value(), 0u);
}

}  // namespace
}  // namespace Zemlo
