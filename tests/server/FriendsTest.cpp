/*
 * Checks invitations, friendships and the online list through real connections to a server in the
 * same process. The fixture logs Ann in before each test, and further clients join where a test
 * needs them. Answers show what a player asked for, while Until waits for what the server pushes
 * on its own. Advance moves the shared clock, which lets bots answer and lists go out.
 */
#include <atomic>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "tests/server/ClientFixture.h"

namespace Server::Tests {

namespace {

// The clock moves only when a test advances it.
class FriendsServerTest : public testing::Test {
 protected:
  FriendsServerTest() { Ann.Login(); }

  // Each second gets a tick of its own, so that events follow one another as they would in real
  // time. The clock moves inside WithWorld and thus not in the middle of other work on the world.
  void Advance(Int seconds) {
    for (; seconds > 0; --seconds) {
      Server.WithWorld([&](World&) { ++Now; });
      Server.CatchUp();
    }
  }
  // JSON keys are strings, hence the conversion. A player who is not in the list makes at() throw,
  // which fails the test.
  static std::string StatusOf(const Json& answer, Int player) {
    return answer.at("player_friends").at(std::to_string(player)).at("s");
  }

  // The order matters: the clock must exist before the server reads it, and the server before Ann
  // connects. Destruction runs the other way round.
  std::atomic<Int> Now = 1'800'000'000;
  GameServer Server{Options{.LineSeconds = 600, .Clock = [this] { return Now.load() * 1'000'000'000; }}};
  Client Ann{Server.Port()};
};

TEST_F(FriendsServerTest, BotsAnswerAfterAWhile) {
  // Any bot will do, so the loop simply keeps the last one.
  Int bot = 0;
  Server.WithWorld([&](World& world) {
    for (const auto& [id, player] : world.Players)
      if (player.IsBot()) bot = id;
  });
  Json answer = Ann.Ask("logged/friends/invitefriend", {{"player_id", bot}});
  EXPECT_EQ(StatusOf(answer, bot), "InvitedByMe");
  Advance(20);
  EXPECT_EQ(StatusOf(Ann.Ask("logged/friends/getfriends"), bot), "Accepted");
}

TEST_F(FriendsServerTest, AMemberOfTheNewGuildInvitesThePlayer) {
  Advance(200);
  const Json friends = Ann.Ask("logged/friends/getfriends").at("player_friends");
  ASSERT_EQ(friends.size(), 1u);
  // This is the receiver's view of an invitation. The sender's view would be "InvitedByMe".
  EXPECT_EQ(friends.begin()->at("s"), "WaitingForMyApproval");
}

// The same request withdraws an invitation and ends a friendship.
TEST_F(FriendsServerTest, WithdrawingAnInvitationTooLateKeepsTheFriend) {
  Client ben(Server.Port());
  ben.Login();
  // The friend may be gone from the list altogether, so contains() comes before at().
  const auto accepted = [&](Client& client, Int other) {
    const Json friends = client.Ask("logged/friends/getfriends").at("player_friends");
    return friends.contains(std::to_string(other)) && friends.at(std::to_string(other)).at("s") == "Accepted";
  };
  const auto remove = [](Client& client, Int other) {
    return client.Ask("logged/friends/handleinvitation", {{"player_id", other}, {"confirm", 0}});
  };
  Ann.Ask("logged/friends/invitefriend", {{"player_id", ben.Id}});
  ben.Ask("logged/friends/handleinvitation", {{"player_id", Ann.Id}, {"confirm", 1}});
  // Ben has accepted, but Ann may still believe that she withdraws an invitation. Her request is
  // refused, and both sides keep the friend.
  EXPECT_TRUE(remove(Ann, ben.Id).contains("ymsg"));
  EXPECT_TRUE(accepted(Ann, ben.Id) && accepted(ben, Ann.Id));

  Advance(5);
  EXPECT_FALSE(remove(Ann, ben.Id).contains("ymsg")) << "a friend whom Ann has seen";
  EXPECT_FALSE(accepted(Ann, ben.Id) || accepted(ben, Ann.Id));
}

TEST_F(FriendsServerTest, AReturningClientLearnsWhoHasInvitedIt) {
  Client ben(Server.Port());
  ben.Login();
  ben.Ask("logged/friends/invitefriend", {{"player_id", Ann.Id}});
  ben.Ask("logged/player/invitetoguild", {{"player_id", Ann.Id}, {"message", ""}});
  // This request takes the place of a login, so it has to bring both kinds of invitation and the
  // details of the sender.
  const Json answer = Ann.Ask("logged/player/backgroundrestore");
  EXPECT_TRUE(answer.at("pinfo").contains(std::to_string(ben.Id)));
  EXPECT_TRUE(answer.contains("invitation_list"));
}

TEST_F(FriendsServerTest, ShowsWhichFriendsOfOtherGuildsAreOnline) {
  // The pointer lets the test disconnect Ben in the middle. His id is copied because it is needed
  // after that.
  auto ben = std::make_unique<Client>(Server.Port());
  ben->Login();
  const Int id = ben->Id;
  const auto isListed = [&](const Json& answer) { return std::ranges::count(answer.at("onids"), Json(id)) == 1; };
  // Ben leaves the guild he got at login, so that friendship alone can put him on Ann's list.
  ben->Ask("logged/guild/removemember", {{"member_id", id}, {"reason", 0}});
  Advance(1);
  ASSERT_FALSE(isListed(Ann.Login(Ann.Token)));

  Ann.Ask("logged/friends/invitefriend", {{"player_id", id}});
  ben->Ask("logged/friends/handleinvitation", {{"player_id", Ann.Id}, {"confirm", 1}});
  Advance(1);
  Ann.Until([&](const Json& push) { return push.contains("onids") && isListed(push); });
  EXPECT_TRUE(isListed(Ann.Login(Ann.Token)));

  // Until looks through Pushes first, and an old list from before the friendship would lack Ben
  // too.
  Ann.Pushes.clear();
  ben.reset();
  Advance(2);
  Ann.Until([&](const Json& push) { return push.contains("onids") && !isListed(push); });
}

TEST_F(FriendsServerTest, RemembersFriendsOnFacebook) {
  Client ben(Server.Port());
  ben.Login();
  const std::string benId = std::to_string(ben.Id);
  // Nobody has linked these ids yet, so the answer is empty, but the server has to keep them.
  Json answer = Ann.Ask("logged/player/fbfriends", {{"facebookid_csv", "ben-1,eve-2"}, {"force", 1}});
  EXPECT_TRUE(answer.at("player2facebook").empty());
  ben.Ask("logged/player/setplatformid", {{"facebook_id", "ben-1"}});
  // The empty list adds no ids. Ben is found through those sent in the first request.
  answer = Ann.Ask("logged/player/fbfriends", {{"facebookid_csv", ""}});
  EXPECT_TRUE(answer.at("player2facebook").contains(benId));
  EXPECT_TRUE(answer.at("pinfo").contains(benId));
}

}  // namespace

}  // namespace Server::Tests
