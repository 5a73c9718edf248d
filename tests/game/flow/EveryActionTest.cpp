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

Done Yes(const Finished& tell) {
  return [tell] { tell(true); };
}
Done No(const Finished& tell) {
  return [tell] { tell(false); };
}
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
    Server->Mischief.Push(R"({"player_messages":{"901":{"ts":1,"title":"Hi","rd":0,"tkn":0,"reward":{"gems":5}}},)"
                          R"("gifts":{"902":{"ts":1,"type":"Gems","amount":3}}})");
    EXPECT_TRUE(FramesUntil([&] { return GetOrDefault(Live().Gifts, Gift) != nullptr; }));
    const auto guild = Live().Guilds->GetGuild(Live().Player->GuildId.Value());
    GuildId = guild->Id;
    for (const auto& [id, one] : guild->Members->Value()) {
      if (id != Live().Player->GetId()) Member = id;
    }
    // So that the player may do what only a master may, as far as the client knows.
    for (const auto& [id, one] : guild->Members->Value()) one->GuildMaster.Update(id == Live().Player->GetId());
    for (const auto& battle : Live().BattleLog->GetAllBattles()) {
      if (battle->Actions()->IsMyBattle()) BattleId = battle->Id;
    }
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
        {"kick", [=, this](Gameplay& play, Finished tell) { play.GuildActions->RemoveGuildMember(Member, 1, tell); }},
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
    return ToJson(live.Player) + ToJson(live.Guilds->GetGuild(GuildId)) + ToJson(live.Gifts) +
           ToJson(live.PlayerMessages);
  }

  // Does everything, one after the other, and waits until all of it has failed.
  void FailAll() {
    std::map<std::string, std::string> told;
    std::set<std::string> expected;
    const std::string before = Seen();
    for (const Deed& deed : Deeds()) {
      if (deed.TellsFailure) expected.insert(deed.Name);
      deed.Do(Play(), [&told, name = deed.Name](bool isSuccess) { told[name] += isSuccess ? "yes" : "no"; });
    }
    EXPECT_NE(Seen(), before) << "views show at once what was done";
    ASSERT_TRUE(FramesUntil(
        [&] { return told.size() >= expected.size() && Phone->Game.Client->ScheduledMessagesCount() == 0; }));
    for (const auto& [name, answers] : told) EXPECT_EQ(answers, "no") << name;
    for (const std::string& name : expected) EXPECT_TRUE(told.contains(name)) << name;
    EXPECT_EQ(Difference(before, Seen()), "") << "what failed is put back";
  }

  // The game found its way back when a roll succeeds.
  void ExpectPlayable() {
    ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn() && Phone->Game.Client->ScheduledMessagesCount() == 0; }))
        << Phone->Shell.TakeStates();
    const auto line = Live().BattleLog->GetBattle(BattleId)->LinesCount.Value() - 1;
    std::string result;
    const Logic::BattleActions::Roll roll{.Line = line, .BattleId = BattleId};
    ASSERT_TRUE(Play().BattleActions->BattleRollDices(
        roll, [&] { result = "rolled"; }, [&] { result = "failed"; }));
    FramesUntil([&] { return !result.empty(); });
    EXPECT_EQ(result, "rolled");
  }

  std::int64_t GuildId = 0, Member = 0, BattleId = 0;
};

TEST_F(EveryActionTest, OfAServerThatRefusesAll) {
  const std::string token = Phone->Game.LocalData->Token->Get();
  Phone->Game.LocalData->Token->Set("nobody's");
  FailAll();
  Phone->Game.LocalData->Token->Set(token);
  ExpectPlayable();
}

TEST_F(EveryActionTest, OfAServerThatIsSilent) {
  Server->Mischief.DropFrames(1'000'000);
  FailAll();
  Server->Mischief.DropFrames(0);
  ExpectPlayable();
}

TEST_F(EveryActionTest, WithoutAServer) {
  const std::uint16_t port = Server->Port();
  Server = nullptr;
  FailAll();
  StartServer(port);
  ExpectPlayable();
}

TEST_F(EveryActionTest, OfAServerThatDiesMeanwhile) {
  const std::uint16_t port = Server->Port();
  std::map<std::string, int> told;
  std::size_t expected = 0;
  for (const Deed& deed : Deeds()) {
    expected += deed.TellsFailure;
    deed.Do(Play(), [&told, name = deed.Name](bool) { ++told[name]; });
    if (told.size() == 3) Server = nullptr;
    for (int frame = 0; frame < 5; ++frame) Frame();
  }
  Server = nullptr;
  ASSERT_TRUE(FramesUntil([&] { return told.size() >= expected; }));
  StartServer(port);
  ExpectPlayable();
  for (const auto& [name, times] : told) EXPECT_EQ(times, 1) << name;
}

}  // namespace
}  // namespace Zemlo
