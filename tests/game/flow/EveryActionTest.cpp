/*
 * Runs a long table of player actions and checks that the client undoes its optimistic changes
 * when the server refuses, stalls, is gone or dies midway. FailAll starts the whole table in one
 * burst, then compares a snapshot of the affected state from before with one taken after the last
 * request has ended. Each outage test arranges its own trouble, repairs it and then proves with a
 * real roll that the game still works. The other tests cover calls that should reach the server,
 * input that must send nothing, overlapping claims and the events that follow a rollback. The
 * constructor prepares the ids and the local state on which the table relies.
 */
#include <set>

#include "game/flow/AnalyticsActions.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/chat/ChatActions.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/flow/shop/ShopActions.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayerMessages.h"
#include "game/net/StartRequests.h"
#include "parts/core/gifts/Gifts.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/game/flow/LogFixture.h"

namespace Zemlo {
namespace {

// A player action and whether it reports failure.
struct ActionCase {
  const char* Name;
  std::function<void(Gameplay& play, Finished onFinished)> Do;
  // True means that a failure must call onFinished with false. With false a failure stays silent,
  // although many of these actions would still report success. Entries that omit the value must
  // report, and this includes "guild" and "apply" in the later group.
  bool ReportsFailure = true;
};

// These ids must match the letter and the gift that the constructor pushes as JSON.
constexpr std::int64_t Letter = 901, Gift = 902;

struct KeepGifts : GuildActions::IGiftCollectingStrategy {
  void BeforeRequest(const GiftConfig&) override {}
  // The result has to be passed on here; without this call the collection would never report back
  // to the test.
  void OnSuccess(const GiftConfig&, ServerAnswer, Done onSuccess) override { onSuccess(); }
  void OnFail(const GiftConfig&, Done onFail) override { onFail(); }
};

// Turns the two outcomes of a promise into the single yes-or-no callback that the table uses.
void ForwardResult(const Promise<>& answer, const Finished& onFinished) {
  answer.Then(Yes(onFinished));
  answer.Catch(No(onFinished));
}

// Returns the context of the first difference, or an empty string if the strings are equal.
std::string Difference(const std::string& before, const std::string& after) {
  if (before == after) return "";
  // The search stops at the end of the shorter string, so the position lies within both strings
  // and neither substr below can throw.
  const auto at = static_cast<std::size_t>(std::ranges::mismatch(before, after).in1 - before.begin());
  // Compared before subtracting, because an unsigned difference below zero would wrap around. A
  // difference at 10 shows the text from 0, one at 200 the text from 140.
  const std::size_t from = at < 60 ? 0 : at - 60;
  return before.substr(from, 160) + "\n  => " + after.substr(from, 160);
}

struct EveryActionTest : GameTest {
  EveryActionTest() {
    // Several tests restart the server and then go on with the same account, guild and battle.
    KeepWorldAcrossRestarts();
    TolerateError("you are not GM right now");  // once the player has made another one the master
    LogIn();
    // The letter is unread with its reward untaken, and the gift is there to be collected, so the
    // actions on them pass the local checks and have something to change.
    Push(R"({"player_messages":{"901":{"ts":1,"t":"Hi","rd":0,"tkn":0,"reward":{"gems":5}}},)"
         R"("gifts":{"902":{"ts":1,"type":"Gems","cnt":3}},"player":{"en_skir":4}})");
    const auto guild = MyGuild();
    GuildId = guild->Id;
    for (const auto& [id, one] : guild->Members->Value()) {
      // Shifts the ids along: each new one goes to Member, the old Member to Kicked[0] and the old
      // Kicked[0] to Kicked[1]. Members 11, 12 and 13 end up as Member 13, Kicked[0] 12 and
      // Kicked[1] 11. The guild needs at least three members who are neither deputies nor the
      // player, or some ids stay 0.
      if (id != MyId() && !one->Deputy.Value()) Kicked[1] = std::exchange(Kicked[0], std::exchange(Member, id));
    }
    // Make the player guild master on the client, to pass the local permission checks.
    for (const auto& [id, one] : guild->Members->Value()) one->GuildMaster.Update(id == MyId());
    BattleId = MyBattle()->Id;
  }

  // The actions copy the locals they use, since the list outlives this call. Ids are read through
  // the fixture when an action runs, so the list must not outlive the fixture. The order matters
  // too: the tests with a silent server rely on what stands before and after the blocked request.
  std::vector<ActionCase> ActionCases() const {
    const Messages::PlatformIds google{.GooglePlayId = "ann"};
    const auto keep = std::make_shared<KeepGifts>();
    return {
        {"roll",
         [=, this](Gameplay& play, Finished onFinished) {
           // Read when the action runs, because the newest line can change after the list is
           // built.
           const auto line = Live().BattleLog->GetBattle(BattleId)->LinesCount.Value() - 1;
           ASSERT_TRUE(play.BattleActions->BattleRollDices({.Line = line, .BattleId = BattleId}, Yes(onFinished),
                                                           No(onFinished)));
         }},
        {"train",
         [](Gameplay& play, Finished onFinished) {
           ASSERT_TRUE(play.BattleActions->TrainingRollDices(1, 1, 1, false, 1, Yes(onFinished), No(onFinished)));
         }},
        {"write",
         [](Gameplay& play, Finished onFinished) {
           const auto sent = play.ChatActions->SendGuildChat("Hello", nullptr);
           // Any status counts as success here; what matters is that the promise was fulfilled.
           sent.Then([=](ChatMessageStatus) { onFinished(true); });
           sent.Catch(No(onFinished));
         }},
        {"read chat",
         [](Gameplay& play, Finished onFinished) {
           ForwardResult(play.ChatActions->GetGuildChat({}, nullptr), onFinished);
         }},
        {"change name",
         [](Gameplay& play, Finished onFinished) { play.PlayerActions->ChangePlayerName("Annabel", onFinished); }},
        {"profile", [=, this](Gameplay& play,
                              Finished onFinished) { play.PlayerActions->GetPlayerProfile(Member, true, onFinished); }},
        {"profiles", [=, this](Gameplay& play,
                               Finished onFinished) { play.PlayerActions->GetPlayersProfile({Member}, onFinished); }},
        {"daily reward",
         [](Gameplay& play, Finished onFinished) { play.PlayerActions->ClaimDailyRewards(onFinished); }},
        {"letter",
         [](Gameplay& play, Finished onFinished) { play.PlayerActions->ClaimMessageRewards(Letter, onFinished); }},
        {"item", [](Gameplay& play,
                    Finished onFinished) { ForwardResult(play.PlayerActions->AddPredefinedItem(5), onFinished); }},
        {"gifts",
         [](Gameplay& play, Finished onFinished) { ForwardResult(play.GuildActions->GetGifts(), onFinished); }},
        {"collect",
         [=](Gameplay& play, Finished onFinished) {
           // The strategy is shared with the lambda, so it lives as long as the action does.
           play.GuildActions->CollectGifts({Gift}, keep, Yes(onFinished), No(onFinished));
         }},
        {"edit guild",
         [](Gameplay& play, Finished onFinished) { play.GuildActions->EditGuild("Reds", "", 1, true, onFinished); }},
        {"guilds",
         [=, this](Gameplay& play, Finished onFinished) { play.GuildActions->GetGuilds({GuildId}, onFinished); }},
        {"kick", [=, this](Gameplay& play,
                           Finished onFinished) { play.GuildActions->RemoveGuildMember(Kicked[0], 1, onFinished); }},
        {"kick another",
         [=, this](Gameplay& play, Finished onFinished) {
           // Removes a second member while the first removal is still open. Each rollback has to
           // bring back its own member, or the snapshots will differ.
           play.GuildActions->RemoveGuildMember(Kicked[1], 1, onFinished);
         }},
        {"invite", [=, this](Gameplay& play,
                             Finished onFinished) { play.GuildActions->InviteToGuild(Member, "Come", onFinished); }},
        {"join", [=, this](Gameplay& play,
                           Finished onFinished) { play.GuildActions->JoinGuild(GuildId, {}, false, onFinished); }},
        {"buy", [](Gameplay& play, Finished onFinished) { play.ShopActions->BuyShopProduct(1, onFinished); }},
        {"free offer", [](Gameplay& play, Finished onFinished) { play.ShopActions->BuyFreeOffer(110, onFinished); }},
        {"fake offer",
         [](Gameplay& play, Finished onFinished) { ForwardResult(play.ShopActions->FakeBuyOffer(101), onFinished); }},
        {"rate", [](Gameplay& play, Finished onFinished) { play.GameActions->RateGame({}, "Fun", 5, onFinished); }},
        {"push token",
         [](Gameplay& play, Finished onFinished) { play.GameActions->SendPushNotificationToken({}, onFinished); }},
        {"attribution",
         [](Gameplay& play, Finished onFinished) { play.ServerActions->SendAppsFlyerData("x", onFinished); }},
        {"command",
         [](Gameplay& play, Finished onFinished) { play.ServerActions->ExecuteServerCommand("help", onFinished); }},
        {"link account",
         [=](Gameplay& play, Finished onFinished) { play.SocialActions->SetPlatformId(google, onFinished); }},
        {"friend code",
         [](Gameplay& play, Finished onFinished) { play.SocialActions->SendFriendCode("abc", onFinished); }},
        {"friends reward",
         [](Gameplay& play, Finished onFinished) { play.SocialActions->ClaimFacebookFriendsReward(1, onFinished); }},

        // These actions do not report failure.
        {"mark read", [](Gameplay& play, Finished) { play.PlayerActions->MarkMessageAsRead(Letter); }, false},
        {"wear", [](Gameplay& play, Finished onFinished) { play.PlayerActions->ActivateMount(7, Yes(onFinished)); },
         false},
        {"gift code",
         [](Gameplay& play, Finished onFinished) { play.PlayerActions->UseGiftCode("abc", Yes(onFinished)); }, false},
        {"skip tutorial",
         [](Gameplay& play, Finished onFinished) { play.PlayerActions->SkipTutorial(Yes(onFinished)); }, false},
        {"collect one",
         [](Gameplay& play, Finished onFinished) { play.GuildActions->CollectGift(Gift, Yes(onFinished)); }, false},
        {"send gift", [](Gameplay& play, Finished) { EXPECT_TRUE(play.GuildActions->SendBattleGift(1)); }, false},
        {"master", [=, this](Gameplay& play, Finished) { play.GuildActions->MakeGuildMaster(Member); }, false},
        {"deputy", [=, this](Gameplay& play, Finished) { play.GuildActions->MakeDeputy(Member); }, false},
        {"no deputy", [=, this](Gameplay& play, Finished) { play.GuildActions->DemoteDeputy(Member); }, false},
        {"new guild", [](Gameplay& play, Finished) { play.GuildActions->CreateGuild("Reds", "", {}, 1, true); }, false},
        {"guild",
         [=, this](Gameplay& play, Finished onFinished) { play.GuildActions->GetGuildInfo(GuildId, onFinished); }},
        {"apply",
         [=, this](Gameplay& play, Finished onFinished) { play.GuildActions->ApplyToGuild(GuildId, "", onFinished); }},
        {"battle",
         [=, this](Gameplay& play, Finished onFinished) {
           // Only a success callback is passed, so a failure leaves no entry in the results.
           play.BattleActions->GetBattle(BattleId, false, false, Yes(onFinished));
         },
         false},
        {"line",
         [=, this](Gameplay& play, Finished onFinished) {
           play.BattleActions->GetLineState(BattleId, 0, Yes(onFinished));
         },
         false},
        {"skirmish",
         [](Gameplay& play, Finished onFinished) { play.BattleActions->ClaimSkirmishEnergy(Yes(onFinished)); }, false},
        {"season pass",
         [](Gameplay& play, Finished onFinished) { play.SeasonActions->ClaimSeasonPassRewards(3, 2, Yes(onFinished)); },
         false},
        {"next tier",
         [](Gameplay& play, Finished onFinished) { play.SeasonActions->ClaimSeasonPassRewards(4, 0, Yes(onFinished)); },
         false},
        {"league", [](Gameplay& play, Finished) { play.SeasonActions->GetLeague(); }, false},
        {"offers", [](Gameplay& play, Finished onFinished) { play.ShopActions->DownloadOffers(Yes(onFinished)); },
         false},
        {"typing", [](Gameplay& play, Finished) { play.ChatActions->ReportWriting(nullptr); }, false},
        {"like", [](Gameplay& play, Finished) { play.ChatActions->LikeChatMessage(1, 1, nullptr); }, false},
        {"click", [](Gameplay& play, Finished) { play.AnalyticsActions->SendBiOfferClickMessage(101, false); }, false},
    };
  }

  // Serializes all state that actions may update optimistically.
  std::string Seen() const {
    const Root& live = Live();
    // Found by the remembered id and not through the player, whose guild may be changed by the
    // actions.
    const auto guild = live.Guilds->GetGuild(GuildId);
    std::set<std::string> members;  // sorted, because a restored member may change position
    // The id is part of the text, so two members with equal data still count as two entries.
    for (const auto& [id, member] : guild->Members->Value()) members.insert(std::to_string(id) + ToJson(member));
    std::string seen = ToJson(live.Player) + ToJson(live.Gifts) + ToJson(live.PlayerMessages);
    for (const std::string& member : members) seen += member;
    // The count is added separately, so that a wrong count shows even when the list of members is
    // right again.
    return seen + std::to_string(guild->MembersCount());
  }

  // Runs every action and waits until all have failed.
  void FailAll(const std::function<void()>& meanwhile = [] {}) {
    // Answers are appended and not overwritten, so an action that reports twice shows up as
    // "nono".
    std::map<std::string, std::string> results;
    std::set<std::string> expected;
    const std::string before = Seen();
    for (const ActionCase& action : ActionCases()) {
      if (action.ReportsFailure) expected.insert(action.Name);
      action.Do(Play(), [&results, name = action.Name](bool isSuccess) { results[name] += isSuccess ? "yes" : "no"; });
    }
    // Without a visible change up front, the final comparison would pass even if nothing were ever
    // rolled back.
    EXPECT_NE(Seen(), before) << "actions are applied optimistically";
    // Runs when all actions have been started and none has been waited for, which is the moment to
    // let time run out.
    meanwhile();
    // An empty queue means that no request is open any more, so all answers and rollbacks are due
    // by now.
    ASSERT_TRUE(FramesUntil([&] { return Phone->Game.Client->ScheduledMessagesCount() == 0; }));
    // Accepts exactly one "no". A success, or a second report of any kind, fails.
    for (const auto& [name, answers] : results) EXPECT_EQ(answers, "no") << name;
    // The loop above sees only actions that have reported; this one finds those that stayed silent
    // though they should not.
    for (const std::string& name : expected) EXPECT_TRUE(results.contains(name)) << name;
    EXPECT_EQ(Difference(before, Seen()), "") << "failed actions are rolled back";
  }

  // Checks recovery by making a successful roll.
  void ExpectPlayable() {
    // Lets the recovery finish first, so that the roll meets a quiet client.
    Settle();
    const Logic::BattleActions::Roll roll{.Line = MyBattle()->LinesCount.Value() - 1, .BattleId = BattleId};
    EXPECT_TRUE(Succeeds(
        [&](Finished onFinished) { Play().BattleActions->BattleRollDices(roll, Yes(onFinished), No(onFinished)); }));
  }

  // Member is invited, promoted and demoted, while the two in Kicked are removed. Keeping them
  // apart prevents a rank change and a removal from meeting on the same person.
  std::int64_t GuildId = 0, Member = 0, BattleId = 0;
  std::int64_t Kicked[2] = {};
};

TEST_F(EveryActionTest, RollsBackWhenTheServerRejectsEverything) {
  const std::string token = Phone->Game.LocalData->Token->Get();
  // Requests now carry a token that belongs to no player, so the server is reachable but refuses
  // them.
  Phone->Game.LocalData->Token->Set("nobody's");
  FailAll();
  // The real token has to be back before the roll, which would otherwise be refused like the rest.
  Phone->Game.LocalData->Token->Set(token);
  ExpectPlayable();
}

TEST_F(EveryActionTest, RollsBackWhenTheServerDoesNotRespond) {
  // The roll is the first entry of the table, so the whole burst waits behind its unanswered
  // request.
  Server->Faults.NeverAnswer("logged/battle/move");  // blocks all later requests
  // Time must run out only after the burst has started, so this is passed to FailAll instead of
  // being called before it.
  FailAll([&] { RunOutOfTime(); });
  WaitForState("PlayerLoggedIn");
  ExpectPlayable();
}

TEST_F(EveryActionTest, RollsBackWithoutAServer) {
  // Stopped before the burst, so that none of the actions can reach a server.
  StopServer();
  FailAll();
  StartServer();
  // The client has to notice the returned server and refresh before a roll can succeed.
  WaitForState("Refresh");
  ExpectPlayable();
}

TEST_F(EveryActionTest, ReportsOnceWhenTheServerDiesMidway) {
  std::map<std::string, std::string> results;
  // Entries before "change name" in the table can still succeed; this one gets no answer and holds
  // up those behind it.
  Server->Faults.NeverAnswer("logged/player/changename");
  for (const ActionCase& action : ActionCases()) {
    action.Do(Play(), [&results, name = action.Name](bool isSuccess) { results[name] += isSuccess ? "yes" : "no"; });
  }
  // "read chat" stands directly before "change name", so its answer shows that the queue has
  // reached the silent request.
  ASSERT_TRUE(FramesUntil([&] { return results.contains("read chat"); }));
  // The server restarts while "change name" is still open.
  StartServer();
  WaitForState("Refresh");
  ExpectPlayable();
  // What was answered before the restart keeps its success, and the open request is reported as
  // failed.
  EXPECT_EQ(results["roll"] + " " + results["write"] + " " + results["change name"], "yes yes no");
  for (const ActionCase& action : ActionCases()) {
    const std::string& answers = results[action.Name];
    // Actions that report failure must have exactly one answer, whichever it is: both "yesno" and
    // no answer at all fail. The silent ones all stand behind "change name" in the table and must
    // not have reported success.
    EXPECT_TRUE(action.ReportsFailure ? answers == "yes" || answers == "no" : answers.empty())
        << action.Name << " " << answers;
  }
}

TEST_F(EveryActionTest, ActionsThatNoScreenOffersReachTheServer) {
  Gameplay& play = Play();
  EXPECT_TRUE(Succeeds([&](Finished onFinished) { play.ServerActions->GetClientStrings("pl", Yes(onFinished)); }));
  EXPECT_TRUE(
      Succeeds([&](Finished onFinished) { play.ServerActions->DownloadGraphics("1.0", "android", 100, onFinished); }));
  EXPECT_TRUE(Succeeds([&](Finished onFinished) { play.GuildActions->GetGuildsLeft(Yes(onFinished)); }));
  // Drops what was recorded so far, so that the count below covers just the next two calls.
  Phone->Game.Requests.clear();
  play.PlayerActions->SetPlayerInfoMessage("I roll sixes");
  play.PlayerActions->SetNotifications(5);
  Settle();
  // Fatal on purpose, because the lines below index into the list. The requests are expected in
  // the order of the calls.
  ASSERT_EQ(Phone->Game.Requests.size(), 2u);
  EXPECT_NE(Phone->Game.Requests[0].Json.find(R"("info":"I roll sixes")"), std::string::npos);
  EXPECT_NE(Phone->Game.Requests[1].Json.find(R"("opt":5)"), std::string::npos) << Phone->Game.Requests[1].Json;
}

TEST_F(EveryActionTest, SendsNothingForInvalidInput) {
  std::string results;
  const Finished onFinished = [&](bool isSuccess) { results += isSuccess ? "yes " : "no "; };
  Gameplay& play = Play();
  // Claimed and marked as read in advance, so that the same calls further down find nothing left
  // to do.
  play.PlayerActions->ClaimMessageRewards(Letter, {});
  play.PlayerActions->MarkMessageAsRead(Letter);
  // Without the rank and the guild, the guild actions below have to stop at the client's own
  // checks.
  MyGuild()->Members->Get(MyId())->GuildMaster.Update(false);
  Live().Player->GuildId.Update(0);
  // Comes after the preparation, whose own requests must not count.
  Phone->Game.Requests.clear();

  play.PlayerActions->CheckPlayerName("");
  play.PlayerActions->ActivateMount(0, Yes(onFinished));
  play.PlayerActions->GetHeroHistory(0);
  play.PlayerActions->GetPlayerProfile(0, false, onFinished);
  play.PlayerActions->GetPlayersProfile({}, onFinished);
  play.PlayerActions->ClaimMessageRewards(Letter, onFinished);
  // No letter has the id 951, so there is nothing to claim.
  play.PlayerActions->ClaimMessageRewards(Letter + 50, onFinished);
  play.PlayerActions->MarkMessageAsRead(Letter);
  play.BattleActions->GetBattles({}, Yes(onFinished));
  play.BattleActions->DeleteBattleObserver(BattleId);
  EXPECT_FALSE(play.BattleActions->TrainingRollDices(100'000, 1, 1, false, 1, Yes(onFinished), No(onFinished)));
  play.SeasonActions->GetLeague();
  play.SeasonActions->GetLeagueAllData();
  play.SeasonActions->GetLeagueStats();
  play.ShopActions->BuyFreeOffer(0, onFinished);
  play.AnalyticsActions->SendBiOfferClickMessage(0, true);
  play.GuildActions->CreateGuild("", "", {}, 1, true);
  play.GuildActions->EditGuild("", "", 1, true, onFinished);
  play.GuildActions->RemoveGuildMember(0, 1, onFinished);
  play.GuildActions->MakeDeputy(Member);
  play.GuildActions->GetGuildInfo(0, onFinished);
  play.GuildActions->GetGuilds({}, onFinished);
  play.GuildActions->GetGuildFullInfo(-1);
  play.GuildActions->CollectGift(Gift + 50, Yes(onFinished));
  // Announced before the two calls that cause it. Gift numbers 0 and 4 are both out of range,
  // while 1 is accepted in the table above.
  ExpectError("wrong gift number");
  EXPECT_FALSE(play.GuildActions->SendBattleGift(0));
  EXPECT_FALSE(play.GuildActions->SendBattleGift(4));
  play.SocialActions->SendDeepLinks("", onFinished);
  // Up to here the calls are dropped silently: the callback must not be called, not even with
  // false. No frame runs in between, so this covers what happens inside the calls themselves.
  EXPECT_EQ(results, "");

  // These four also send nothing, but they do answer, and at once: each adds one "no" before its
  // call returns.
  play.ShopActions->BuyShopProduct(0, onFinished);
  play.GuildActions->JoinGuild(0, {}, false, onFinished);
  play.SocialActions->LoginByPlatformId({.FacebookToken = "only a token"}, onFinished);
  play.SocialActions->SetPlatformId({}, onFinished);
  EXPECT_EQ(results, "no no no no ");
  // Prints each request that should not exist, which tells more than a wrong count would.
  for (const auto& request : Phone->Game.Requests) ADD_FAILURE() << request.Json;
}

TEST_F(EveryActionTest, TheAnswerToOneClaimDoesNotOfferAnotherAgain) {
  // Gives the player enough points on the server for both tiers, so that both claims can succeed.
  Server->WithWorld([this](Server::World& world) { world.Players.at(MyId()).Pass.Points = 5000; });
  int claimed = 0;
  // The second claim starts while the first is still open, so the first answer arrives when the
  // client already shows both tiers as taken.
  for (const int tier : {1, 2}) Play().SeasonActions->ClaimSeasonPassRewards(tier, 0, [&](ServerAnswer) { ++claimed; });
  const auto& pass = *Live().Player->SeasonPassData;
  EXPECT_TRUE(FramesUntil([&] {
    // Checked in every frame and not just at the end. A tier offered again by the first answer
    // would be taken again after the second, and a final check would miss that.
    EXPECT_TRUE(pass.IsTaken(1, false) && pass.IsTaken(2, false)) << "after " << claimed;
    return claimed == 2;
  }));
}

TEST_F(EveryActionTest, NotifiesViewsOfRollbacks) {
  struct Views : Tracked, IEventListener<Player>, IEventListener<PlayerMessages>, IEventListener<Gifts> {
    void OnEvent(Player&) override { Received.insert("player"); }
    void OnEvent(PlayerMessages&) override { Received.insert("letters"); }
    void OnEvent(Gifts&) override { Received.insert("gifts"); }
    // A set, because it matters which kinds of event arrive and not how often or in which order.
    std::set<std::string> Received;
  } views;
  Phone->Core->EventsHub->Subscribe<Player>(&views);
  Phone->Core->EventsHub->Subscribe<PlayerMessages>(&views);
  Phone->Core->EventsHub->Subscribe<Gifts>(&views);
  StopServer();
  // One action for each kind of event: the season pass belongs to the player, and the other two
  // touch the letters and the gifts. The callbacks are empty, since only the events count here.
  Play().SeasonActions->ClaimSeasonPassRewards(3, 0, {});
  Play().PlayerActions->MarkMessageAsRead(Letter);
  Play().GuildActions->CollectGift(Gift, {});
  // Gives the requests time to fail and the rollbacks time to send their events.
  Settle();
  EXPECT_EQ(views.Received, (std::set<std::string>{"gifts", "letters", "player"}));
}

}  // namespace
}  // namespace Zemlo
