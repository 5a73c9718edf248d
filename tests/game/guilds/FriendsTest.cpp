/*
 * Tests friendships from the server's status table up to the views that use them. Pushed JSON
 * covers reading the table, while a second client on the same test server sends real invitations
 * and answers. FriendsLogic shows a change at once and corrects it when the server refuses, so
 * several tests set up answers and pushes that cross each other. The rest covers rewards, Facebook
 * friends and the player search, where a late answer must not win.
 */
#include "engine/template/Templates.h"
#include "engine/ui/layout/LayoutElement.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/flow/player/SocialActions.h"
#include "game/guilds/friends/FriendPicker.h"
#include "game/guilds/friends/Friends.h"
#include "game/guilds/friends/FriendsLogic.h"
#include "game/guilds/friends/FriendsRewards.h"
#include "game/guilds/players_browser/PlayerSearch.h"
#include "game/model/Live.h"
#include "game/shell/binding/GuildProperties.h"
#include "tests/game/shell/ShellFixture.h"
#include "tests/server/ClientFixture.h"

namespace Zemlo {
namespace {

class FriendsTest : public ShellTest {
 protected:
  // Puts FriendsLogic into the scene up front; the tests later fetch it through GameServices.
  void OnSceneCreated(SceneObject& canvas) override {
    SceneObject::Create("Friends", &canvas).AddComponent<FriendsLogic>();
    Templates::Create("IdentityServices", &canvas);
    Canvas = &canvas;
  }
  static PlayerFriendStatus StatusOf(std::int64_t playerId) {
    return FriendsDataProvider::Friends()->GetStatus(playerId);
  }

  Ref<SceneObject> Canvas;
};

TEST_F(FriendsTest, ReadsTheServersStatus) {
  LogIn();
  // Covers each status once, plus the unknown "Soulmate" and two invitations that wait for the
  // player, which differ in their time.
  Push(R"({"player_friends":{"7":{"s":"Accepted","ts":5},"8":{"s":"InvitedByMe","ts":6},"9":{"s":"Soulmate"},
                             "10":{"s":"WaitingForMyApproval","ts":8},"11":{"s":"WaitingForMyApproval","ts":9}}})");
  const auto friends = FriendsDataProvider::Friends();
  EXPECT_EQ(FriendsDataProvider::FriendIds(), (std::vector<std::int64_t>{7, 9})) << "an unknown status is a friend";
  EXPECT_EQ(StatusOf(8), PlayerFriendStatus::InvitationSentByMe);
  EXPECT_EQ(StatusOf(12), PlayerFriendStatus::NotAFriend);
  // Counts both directions: 8 was sent by the player, 10 and 11 were received. Of the received
  // ones, 11 is the newest because its "ts" of 9 is above 8.
  EXPECT_EQ(friends->GetAllInvitations().size(), 3u);
  const auto newest = friends->GetTheNewestInvitation(PlayerFriendInvitationStatus::WaitingForMyApproval);
  ASSERT_TRUE(newest);
  EXPECT_EQ(newest->Key, 11);
  Push(R"({"player_friends":{"7":{"del":1}}})");
  EXPECT_EQ(StatusOf(7), PlayerFriendStatus::NotAFriend);
}

TEST_F(FriendsTest, ARemovedFriendReturnsIfTheServerRefuses) {
  LogIn();
  Server::Tests::Client other(Server->Port());
  other.Login();
  other.Ask("logged/friends/invitefriend", {{"player_id", MyId()}});
  // The invitation reaches this client through a later frame, so it must be waited for; before
  // that there is nothing to accept.
  ASSERT_TRUE(FramesUntil([&] { return StatusOf(other.Id) == PlayerFriendStatus::WaitingForMyApproval; }));
  auto& logic = *GameServices::GetService<FriendsLogic>();
  logic.AcceptInvitation(other.Id);
  ASSERT_TRUE(FramesUntil([&] { return StatusOf(other.Id) == PlayerFriendStatus::Friend; }));

  // The refusal must be in place before the request goes out. The friend then vanishes locally at
  // once and has to come back when the refusal arrives in Settle.
  Phone->Game.RefusedRequest = "friends/handleinvitation";
  logic.RejectInvitation(other.Id);
  EXPECT_EQ(StatusOf(other.Id), PlayerFriendStatus::NotAFriend) << "shown at once";
  Settle();
  EXPECT_EQ(StatusOf(other.Id), PlayerFriendStatus::Friend);

  Phone->Game.RefusedRequest = "";
  logic.RejectInvitation(other.Id);
  Settle();
  EXPECT_EQ(StatusOf(other.Id), PlayerFriendStatus::NotAFriend);
  EXPECT_EQ(Alert(), Translated("I_FRIEND_INVITATION_REJECTED"));
}

TEST_F(FriendsTest, AnInvitationThatTheOtherPlayerHasJustWithdrawnStaysAway) {
  LogIn();
  Push(R"({"player_friends":{"7":{"s":"WaitingForMyApproval","ts":5}}})");
  // The withdrawal arrives from the server while the rejection is under way. Undoing the local
  // change after the refusal must not restore the entry from before the request, since the
  // invitation no longer exists.
  Server->Faults.Push(R"({"player_friends":{"7":{"del":1}}})");
  GameServices::GetService<FriendsLogic>()->RejectInvitation(7);  // the server refuses: it knows no such friend
  Settle();
  EXPECT_EQ(StatusOf(7), PlayerFriendStatus::NotAFriend);
}

TEST_F(FriendsTest, AnInvitationWithdrawnTooLateMakesAFriend) {
  LogIn();
  Server::Tests::Client other(Server->Port());
  other.Login();
  auto& logic = *GameServices::GetService<FriendsLogic>();
  logic.Invite(other.Id);
  Settle();
  ASSERT_EQ(StatusOf(other.Id), PlayerFriendStatus::InvitationSentByMe);
  // The other player accepts on the server while this client still shows its own invitation as
  // open. The withdrawal that follows comes too late, and the client must end up with the server's
  // result, a friend.
  other.Ask("logged/friends/handleinvitation", {{"player_id", MyId()}, {"confirm", 1}});
  logic.RejectInvitation(other.Id);  // before the client has read the acceptance
  Settle();
  EXPECT_EQ(StatusOf(other.Id), PlayerFriendStatus::Friend);
}

TEST_F(FriendsTest, AnInvitedPlayerWithoutAGuildLeavesNoGapBelowTheName) {
  LogIn();
  SceneObject& slot = Templates::Create("FriendInviteSlot", Canvas.Get());
  const auto& guildName = *slot.Find("texts/guildName")->GetComponent<LayoutElement>();
  // Without a guild the name's element is taken out of the layout; setting the guild id puts it
  // back.
  EXPECT_TRUE(guildName.IgnoresLayout());
  slot.GetComponent<GuildIdProperty>()->SetValue(MyGuildId());
  EXPECT_FALSE(guildName.IgnoresLayout());
}

TEST_F(FriendsTest, FindsTheNextReward) {
  LogIn();
  auto& rewards = GameServices::StaticData()->Get<StaticFriendsRewards>();
  // The argument is a bit mask of the rewards already taken, where bit 0 stands for number 1. For
  // 0b101, numbers 1 and 3 are taken and 2 is next; with each bit set no reward is left, which the
  // helper turns into 0.
  const auto next = [&](std::uint64_t taken) {
    const auto reward = rewards.GetNextReward(taken);
    return reward ? reward->Number : 0;
  };
  EXPECT_EQ(next(0), 1);
  EXPECT_EQ(next(0b101), 2);
  EXPECT_EQ(next(~std::uint64_t{0}), 0);
  EXPECT_EQ(rewards.GetLastReward()->Number, 5);

  auto& onFacebook = GameServices::StaticData()->Get<FacebookFriendsRewards>();
  EXPECT_EQ(onFacebook.ForFbConnectRewardKey(), 1);
  // Nothing is taken yet, but key 1 belongs to connecting the account, so the search begins at key
  // 2.
  EXPECT_EQ(onFacebook.GetNextReward(0)->Key, 2) << "the reward for connecting is not for friends";
}

TEST_F(FriendsTest, FriendsOnFacebookCountOnlyWithALinkedAccount) {
  LogIn();
  // Created without a parent, so the test destroys it itself at the end.
  FriendsLoader& loader = SceneObject::Create("loader", nullptr).AddComponent<FriendsLoader>();
  Push(R"({"player_friends":{"7":{"s":"Accepted"}},"player2facebook":{"7":"a","8":"b"}})");
  // Player 8 is known from the Facebook table alone and stays out until the account is linked.
  // After the platform update, 7 carries both flags and 8 just the Facebook one.
  EXPECT_EQ(loader.Friends(), (FriendsLoader::FriendTypes{{7, FriendType::PlayerFriend}}));
  Live().Player->Platform.Update(4);
  EXPECT_EQ(loader.Friends(), (FriendsLoader::FriendTypes{{7, FriendType::FacebookFriend | FriendType::PlayerFriend},
                                                          {8, FriendType::FacebookFriend}}));
  loader.Host().Destroy();
}

TEST_F(FriendsTest, ALateAnswerNeverReplacesNewerResults) {
  LogIn();
  Server::Tests::Client other(Server->Port());
  other.Login();
  other.Ask("logged/player/changename", {{"name", "Xylophone"}});
  PlayersBrowserController& browser = PlayersBrowserController::Instance();
  int answers = 0;
  // Two searches start back to back, and the second makes the first obsolete. The first must
  // neither call back nor replace the result, whichever answer comes in first.
  browser.SearchPlayers("nobody at all", [&](bool) { ++answers; });
  browser.SearchPlayers("xylo", [&](bool) { ++answers; });
  ASSERT_TRUE(FramesUntil([&] { return answers > 0; }));
  EXPECT_TRUE(browser.IsSuccessfulResult());
  EXPECT_EQ(browser.Found(), (std::vector<std::int64_t>{other.Id}));
  EXPECT_EQ(Live().PlayersInfo->GetPlayer(other.Id)->Name(), "Xylophone");

  // What another search leaves in the live data does not matter either.
  Push(R"({"player_search_result":"not_found","player_search_rows":[]})");
  // The browser keeps its own copy of the result, so a push that empties the search rows changes
  // neither the list nor the number of answers.
  EXPECT_EQ(browser.Found().size(), 1u);
  EXPECT_EQ(answers, 1);

  // Two letters are too few to search for. The callback still runs, and the reason is then
  // available as text.
  browser.SearchPlayers("xy", [&](bool) { ++answers; });
  ASSERT_TRUE(FramesUntil([&] { return answers > 1; }));
  EXPECT_EQ(browser.GetResultInfo(), Translated("PLAYER_SEARCH_RESULT_TOO_SHORT"));
  browser.Clear();
}

}  // namespace
}  // namespace Zemlo
