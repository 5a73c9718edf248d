#include <set>

#include "game/flow/AnalyticsActions.h"
#include "game/flow/ShopActions.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/battle/SeasonActions.h"
#include "game/flow/people/ChatActions.h"
#include "game/flow/people/GuildActions.h"
#include "game/flow/people/PlayerActions.h"
#include "game/flow/people/SocialActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayerMessages.h"
#include "game/net/StartRequests.h"
#include "parts/core/gifts/Gifts.h"
#include "tests/game/flow/GameFixture.h"

namespace Zemlo {
namespace {

// What a player does, and whether he is told of a failure.
struct Deed {
  const char* Name;
  std::function<void(Gameplay& play, Finished tell)> Do;
  bool TellsFailure = true;
};

constexpr std::int64_t Letter = 901, Gift = 902;

struct KeepGifts : GuildActions::IGiftCollectingStrategy {
  void BeforeRequest(const GiftConfig&) override {}
  void OnSuccess(const GiftConfig&, std::int32_t, Done onSuccess) override { onSuccess(); }
  void OnFail(const GiftConfig&, Done onFail) override { onFail(); }
};

void Tell(const Promise<>& answer, const Finished& tell) {
  answer.Then(Yes(tell));
  answer.Catch(No(tell));
}

// Where two long texts part; empty when they are the same.
std::string Difference(const std::string& before, const std::string& after) {
  if (before == after) return "";
  const auto at = static_cast<std::size_t>(std::ranges::mismatch(before, after).in1 - before.begin());
  const std::size_t from = at < 60 ? 0 : at - 60;
  return before.substr(from, 160) + "\n  => " + after.substr(from, 160);
}

struct EveryActionTest : GameTest {
  EveryActionTest() {
    LogIn();
    Push(R"({"player_messages":{"901":{"ts":1,"t":"Hi","rd":0,"tkn":0,"reward":{"gems":5}}},)"
         R"("gifts":{"902":{"ts":1,"type":"Gems","cnt":3}},"player":{"en_skir":4}})");
    const auto guild = MyGuild();
    GuildId = guild->Id;
    for (const auto& [id, one] : guild->Members->Value()) {
      if (id != MyId() && !one->Deputy.Value()) Kicked[1] = std::exchange(Kicked[0], std::exchange(Member, id));
    }
    // So that the player may do what only a master may, as far as the client knows.
    for (const auto& [id, one] : guild->Members->Value()) one->GuildMaster.Update(id == MyId());
    BattleId = MyBattle()->Id;
  }

  std::vector<Deed> Deeds() const {
    const Messages::PlatformIds google{.GooglePlayId = "ann"};
    const auto keep = std::make_shared<KeepGifts>();
    return {
        {"roll",
         [=, this](Gameplay& play, Finished tell) {
           const auto line = Live().BattleLog->GetBattle(BattleId)->LinesCount.Value() - 1;
           ASSERT_TRUE(play.BattleActions->BattleRollDices({.Line = line, .BattleId = BattleId}, Yes(tell), No(tell)));
         }},
        {"train",
         [](Gameplay& play, Finished tell) {
           ASSERT_TRUE(play.BattleActions->TrainingRollDices(1, 1, 1, false, 1, Yes(tell), No(tell)));
         }},
        {"write",
         [](Gameplay& play, Finished tell) {
           const auto sent = play.ChatActions->SendGuildChat("Hello", nullptr);
           sent.Then([=](ChatMessageStatus) { tell(true); });
           sent.Catch(No(tell));
         }},
        {"read chat", [](Gameplay& play, Finished tell) { Tell(play.ChatActions->GetGuildChat({}, nullptr), tell); }},
        {"change name", [](Gameplay& play, Finished tell) { play.PlayerActions->ChangePlayerName("Annabel", tell); }},
        {"profile",
         [=, this](Gameplay& play, Finished tell) { play.PlayerActions->GetPlayerProfile(Member, true, tell); }},
        {"profiles",
         [=, this](Gameplay& play, Finished tell) { play.PlayerActions->GetPlayersProfile({Member}, tell); }},
        {"daily reward", [](Gameplay& play, Finished tell) { play.PlayerActions->ClaimDailyRewards(tell); }},
        {"letter", [](Gameplay& play, Finished tell) { play.PlayerActions->ClaimMessageRewards(Letter, tell); }},
        {"item", [](Gameplay& play, Finished tell) { Tell(play.PlayerActions->AddPredefinedItem(5), tell); }},
        {"gifts", [](Gameplay& play, Finished tell) { Tell(play.GuildActions->GetGifts(), tell); }},
        {"collect",
         [=](Gameplay& play, Finished tell) { play.GuildActions->CollectGifts({Gift}, keep, Yes(tell), No(tell)); }},
        {"edit guild", [](Gameplay& play, Finished tell) { play.GuildActions->EditGuild("Reds", "", 1, true, tell); }},
        {"guilds", [=, this](Gameplay& play, Finished tell) { play.GuildActions->GetGuilds({GuildId}, tell); }},
        {"kick",
         [=, this](Gameplay& play, Finished tell) { play.GuildActions->RemoveGuildMember(Kicked[0], 1, tell); }},
        {"kick another",
         [=, this](Gameplay& play, Finished tell) { play.GuildActions->RemoveGuildMember(Kicked[1], 1, tell); }},
        {"invite",
         [=, this](Gameplay& play, Finished tell) { play.GuildActions->InviteToGuild(Member, "Come", tell); }},
        {"join", [=, this](Gameplay& play, Finished tell) { play.GuildActions->JoinGuild(GuildId, {}, false, tell); }},
        {"buy", [](Gameplay& play, Finished tell) { play.ShopActions->BuyShopProduct(1, tell); }},
        {"free offer", [](Gameplay& play, Finished tell) { play.ShopActions->BuyFreeOffer(110, tell); }},
        {"fake offer", [](Gameplay& play, Finished tell) { Tell(play.ShopActions->FakeBuyOffer(101), tell); }},
        {"rate", [](Gameplay& play, Finished tell) { play.GameActions->RateGame({}, "Fun", 5, tell); }},
        {"push token", [](Gameplay& play, Finished tell) { play.GameActions->SendPushNotificationToken({}, tell); }},
        {"attribution", [](Gameplay& play, Finished tell) { play.ServerActions->SendAppsFlyerData("x", tell); }},
        {"command", [](Gameplay& play, Finished tell) { play.ServerActions->ExecuteServerCommand("help", tell); }},
        {"link account", [=](Gameplay& play, Finished tell) { play.SocialActions->SetPlatformId(google, tell); }},
        {"friend code", [](Gameplay& play, Finished tell) { play.SocialActions->SendFriendCode("abc", tell); }},
        {"friends reward",
         [](Gameplay& play, Finished tell) { play.SocialActions->ClaimFacebookFriendsReward(1, tell); }},

        // Who waits for these is told of success only.
        {"mark read", [](Gameplay& play, Finished) { play.PlayerActions->MarkMessageAsRead(Letter); }, false},
        {"wear", [](Gameplay& play, Finished tell) { play.PlayerActions->ActivateMount(7, Yes(tell)); }, false},
        {"gift code", [](Gameplay& play, Finished tell) { play.PlayerActions->UseGiftCode("abc", Yes(tell)); }, false},
        {"skip tutorial", [](Gameplay& play, Finished tell) { play.PlayerActions->SkipTutorial(Yes(tell)); }, false},
        {"collect one", [](Gameplay& play, Finished tell) { play.GuildActions->CollectGift(Gift, Yes(tell)); }, false},
        {"send gift", [](Gameplay& play, Finished) { EXPECT_TRUE(play.GuildActions->SendBattleGift(1)); }, false},
        {"master", [=, this](Gameplay& play, Finished) { play.GuildActions->MakeGuildMaster(Member); }, false},
        {"deputy", [=, this](Gameplay& play, Finished) { play.GuildActions->MakeDeputy(Member); }, false},
        {"no deputy", [=, this](Gameplay& play, Finished) { play.GuildActions->DemoteDeputy(Member); }, false},
        {"new guild", [](Gameplay& play, Finished) { play.GuildActions->CreateGuild("Reds", "", {}, 1, true); }, false},
        {"guild", [=, this](Gameplay& play, Finished tell) { play.GuildActions->GetGuildInfo(GuildId, Yes(tell)); },
         false},
        {"apply", [=, this](Gameplay& play, Finished tell) { play.GuildActions->ApplyToGuild(GuildId, "", Yes(tell)); },
         false},
        {"battle",
         [=, this](Gameplay& play, Finished tell) { play.BattleActions->GetBattle(BattleId, false, false, Yes(tell)); },
         false},
        {"line", [=, this](Gameplay& play, Finished tell) { play.BattleActions->GetLineState(BattleId, 0, Yes(tell)); },
         false},
        {"skirmish", [](Gameplay& play, Finished tell) { play.BattleActions->ClaimSkirmishEnergy(Yes(tell)); }, false},
        {"season pass",
         [](Gameplay& play, Finished tell) { play.SeasonActions->ClaimSeasonPassRewards(3, 2, Yes(tell)); }, false},
        {"next tier",
         [](Gameplay& play, Finished tell) { play.SeasonActions->ClaimSeasonPassRewards(4, 0, Yes(tell)); }, false},
        {"league", [](Gameplay& play, Finished) { play.SeasonActions->GetLeague(); }, false},
        {"offers", [](Gameplay& play, Finished tell) { play.ShopActions->DownloadOffers(Yes(tell)); }, false},
        {"typing", [](Gameplay& play, Finished) { play.ChatActions->ReportWriting(nullptr); }, false},
        {"like", [](Gameplay& play, Finished) { play.ChatActions->LikeChatMessage(1, 1, nullptr); }, false},
        {"click", [](Gameplay& play, Finished) { play.AnalyticsActions->SendBiOfferClickMessage(101, false); }, false},
    };
  }

  // What the player sees: all that an action may change before it is answered.
  std::string Seen() const {
    const Root& live = Live();
    const auto guild = live.Guilds->GetGuild(GuildId);
    std::set<std::string> members;  // in no order: who comes back takes any free place
    for (const auto& [id, member] : guild->Members->Value()) members.insert(std::to_string(id) + ToJson(member));
    std::string seen = ToJson(live.Player) + ToJson(live.Gifts) + ToJson(live.PlayerMessages);
    for (const std::string& member : members) seen += member;
    return seen + std::to_string(guild->MembersCount());
  }

  // Does everything, one after the other, and waits until all of it has failed.
  void FailAll(const std::function<void()>& meanwhile = [] {}) {
    std::map<std::string, std::string> told;
    std::set<std::string> expected;
    const std::string before = Seen();
    for (const Deed& deed : Deeds()) {
      if (deed.TellsFailure) expected.insert(deed.Name);
      deed.Do(Play(), [&told, name = deed.Name](bool isSuccess) { told[name] += isSuccess ? "yes" : "no"; });
    }
    EXPECT_NE(Seen(), before) << "views show at once what was done";
    meanwhile();
    ASSERT_TRUE(FramesUntil([&] { return Phone->Game.Client->ScheduledMessagesCount() == 0; }));
    for (const auto& [name, answers] : told) EXPECT_EQ(answers, "no") << name;
    for (const std::string& name : expected) EXPECT_TRUE(told.contains(name)) << name;
    EXPECT_EQ(Difference(before, Seen()), "") << "what failed is put back";
  }

  // The game found its way back when a roll succeeds.
  void ExpectPlayable() {
    Settle();
    const Logic::BattleActions::Roll roll{.Line = MyBattle()->LinesCount.Value() - 1, .BattleId = BattleId};
    EXPECT_TRUE(Succeeds([&](Finished tell) { Play().BattleActions->BattleRollDices(roll, Yes(tell), No(tell)); }));
  }

  std::int64_t GuildId = 0, Member = 0, BattleId = 0;
  std::int64_t Kicked[2] = {};
};

TEST_F(EveryActionTest, OfAServerThatRefusesAll) {
  const std::string token = Phone->Game.LocalData->Token->Get();
  Phone->Game.LocalData->Token->Set("nobody's");
  FailAll();
  Phone->Game.LocalData->Token->Set(token);
  ExpectPlayable();
}

TEST_F(EveryActionTest, OfAServerThatIsSilent) {
  Server->Faults.NeverAnswer("logged/battle/move");  // all others wait behind it
  FailAll([&] { RunOutOfTime(); });
  WaitForState("PlayerLoggedIn");
  ExpectPlayable();
}

TEST_F(EveryActionTest, WithoutAServer) {
  StopServer();
  FailAll();
  StartServer();
  WaitForState("Refresh");
  ExpectPlayable();
}

TEST_F(EveryActionTest, OfAServerThatDiesMeanwhile) {
  std::map<std::string, std::string> told;
  Server->Faults.NeverAnswer("logged/player/changename");
  for (const Deed& deed : Deeds()) {
    deed.Do(Play(), [&told, name = deed.Name](bool isSuccess) { told[name] += isSuccess ? "yes" : "no"; });
  }
  ASSERT_TRUE(FramesUntil([&] { return told.contains("read chat"); }));
  StartServer();
  WaitForState("Refresh");
  ExpectPlayable();
  EXPECT_EQ(told["roll"] + " " + told["write"] + " " + told["change name"], "yes yes no");
  for (const Deed& deed : Deeds()) {
    const std::string& answers = told[deed.Name];
    EXPECT_TRUE(deed.TellsFailure ? answers == "yes" || answers == "no" : answers.empty())
        << deed.Name << " " << answers;
  }
}

TEST_F(EveryActionTest, ThatCannotSucceedSendsNothing) {
  std::string told;
  const Finished tell = [&](bool isSuccess) { told += isSuccess ? "yes " : "no "; };
  Gameplay& play = Play();
  play.PlayerActions->ClaimMessageRewards(Letter, {});
  play.PlayerActions->MarkMessageAsRead(Letter);
  MyGuild()->Members->Get(MyId())->GuildMaster.Update(false);
  Live().Player->GuildId.Update(0);
  Phone->Game.Requests.clear();

  play.PlayerActions->CheckPlayerName("");
  play.PlayerActions->ActivateMount(0, Yes(tell));
  play.PlayerActions->GetHeroHistory(0);
  play.PlayerActions->GetPlayerProfile(0, false, tell);
  play.PlayerActions->GetPlayersProfile({}, tell);
  play.PlayerActions->ClaimMessageRewards(Letter, tell);
  play.PlayerActions->ClaimMessageRewards(Letter + 50, tell);
  play.PlayerActions->MarkMessageAsRead(Letter);
  play.BattleActions->GetBattles({}, Yes(tell));
  play.BattleActions->DeleteBattleObserver(BattleId);
  EXPECT_FALSE(play.BattleActions->TrainingRollDices(100'000, 1, 1, false, 1, Yes(tell), No(tell)));
  play.SeasonActions->GetLeague();
  play.SeasonActions->GetLeagueAllData();
  play.SeasonActions->GetLeagueStats();
  play.ShopActions->BuyFreeOffer(0, tell);
  play.AnalyticsActions->SendBiOfferClickMessage(0, true);
  play.GuildActions->CreateGuild("", "", {}, 1, true);
  play.GuildActions->EditGuild("", "", 1, true, tell);
  play.GuildActions->RemoveGuildMember(0, 1, tell);
  play.GuildActions->MakeDeputy(Member);
  play.GuildActions->GetGuildInfo(0, Yes(tell));
  play.GuildActions->GetGuilds({}, tell);
  play.GuildActions->GetGuildFullInfo(-1);
  play.GuildActions->CollectGift(Gift + 50, Yes(tell));
  EXPECT_FALSE(play.GuildActions->SendBattleGift(0));
  EXPECT_FALSE(play.GuildActions->SendBattleGift(4));
  play.SocialActions->SendDeepLinks("", Yes(tell));
  EXPECT_EQ(told, "");

  play.ShopActions->BuyShopProduct(0, tell);
  play.GuildActions->JoinGuild(0, {}, false, tell);
  play.SocialActions->LoginByPlatformId({.FacebookToken = "only a token"}, tell);
  play.SocialActions->SetPlatformId({}, tell);
  EXPECT_EQ(told, "no no no no ");
  for (const auto& request : Phone->Game.Requests) ADD_FAILURE() << request.Json;
}

TEST_F(EveryActionTest, ThatIsPutBackIsToldToTheViews) {
  struct Views : Tracked, IEventListener<Player>, IEventListener<PlayerMessages>, IEventListener<Gifts> {
    void OnEvent(Player&) override { Heard.insert("player"); }
    void OnEvent(PlayerMessages&) override { Heard.insert("letters"); }
    void OnEvent(Gifts&) override { Heard.insert("gifts"); }
    std::set<std::string> Heard;
  } views;
  Phone->Core->EventsHub->Subscribe<Player>(&views);
  Phone->Core->EventsHub->Subscribe<PlayerMessages>(&views);
  Phone->Core->EventsHub->Subscribe<Gifts>(&views);
  StopServer();
  Play().SeasonActions->ClaimSeasonPassRewards(3, 0, {});
  Play().PlayerActions->MarkMessageAsRead(Letter);
  Play().GuildActions->CollectGift(Gift, {});
  Settle();
  EXPECT_EQ(views.Heard, (std::set<std::string>{"gifts", "letters", "player"}));
}

}  // namespace
}  // namespace Zemlo
