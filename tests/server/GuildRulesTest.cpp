/*
 * Checks the rules for founding, joining, leading and leaving guilds by sending tasks to a server
 * in the same process and then looking at its world. The fixture founds a guild for Master before
 * each test, and the tests go on from there through Ask, or through WhyNot where a refusal is
 * possible. Bots answer as time goes by, and the clock moves only in Pass, so a test decides to
 * the second what has fallen due.
 */
#include <set>

#include <gtest/gtest.h>

#include "server/GameServer.h"
#include "server/features/guilds/Guilds.h"

namespace Server::Tests {
namespace {

// Time stands still unless a test passes some.
class GuildRulesTest : public testing::Test {
 protected:
  GuildRulesTest() {
    Options options;
    options.Clock = [this] { return Now.load(); };
    Server = std::make_unique<GameServer>(options);
    Master = Server->CreatePlayer();
    // Exactly the price, so that the zero checked after the takeover shows that it was charged
    // once and in full.
    Server->WithWorld([&](World& world) { world.Players[Master].Gems = GuildCost; });
    Ask(Master, "guild/takeover", {{"name", "Pine Cones"}, {"desc", ""}, {"is_open", 1}, {"req_level", 1}});
    Own = GuildOf(Master);
    Server->WithWorld([&](World& world) { EXPECT_EQ(world.Players[Master].Gems, 0) << "the guild has its price"; });
  }

  Json Ask(Int player, const std::string& task, const Json& parameters) {
    return Server->Ask(player, "logged/" + task, parameters);
  }
  // Returns the reason of a refusal, or an empty text.
  std::string WhyNot(Int player, const std::string& task, const Json& parameters) {
    try {
      Ask(player, task, parameters);
      return "";
    } catch (const std::exception& refusal) {
      return refusal.what();
    }
  }
  // This really tries to join: an empty text means that the player is now a member, which later
  // steps of a test build on.
  std::string WhyNotJoin(Int player) { return WhyNot(player, "guild/join", {{"guild_id", Own}}); }
  Int GuildOf(Int player) {
    Int guild = 0;
    Server->WithWorld([&](World& world) { guild = world.Players[player].Guild; });
    return guild;
  }
  // The clock moves before the server catches up, so a test can check right afterwards what these
  // seconds have brought.
  void Pass(Int seconds) {
    Now += seconds * NanosecondsPerSecond;
    Server->CatchUp();
  }

  // Declared before Server and so destroyed after it, because the server's clock reads this
  // member.
  std::atomic<Int> Now = 1'800'000'000 * NanosecondsPerSecond;
  std::unique_ptr<GameServer> Server;
  Int Master = 0, Own = 0;
};

// The players of two guilds meet in battles, where only their names tell them apart.
TEST_F(GuildRulesTest, NoTwoPlayersOfANewWorldHaveTheSameName) {
  Server->WithWorld([](World& world) {
    std::set<std::string> names;
    for (const auto& [id, player] : world.Players) EXPECT_TRUE(names.insert(player.Name).second) << player.Name;
    // Without this, a world with no players would pass the loop above unnoticed.
    EXPECT_GT(names.size(), 500U);
  });
}

TEST_F(GuildRulesTest, ExplainsWhyAPlayerCannotJoin) {
  const Int ann = Server->CreatePlayer();
  const auto setRules = [&](bool isOpen, Int level) {
    Server->WithWorld([&](World& world) {
      world.Guilds[Own].Open = isOpen;
      world.Guilds[Own].RequiredLevel = level;
    });
  };
  setRules(false, 1);
  EXPECT_EQ(WhyNotJoin(ann), "{{SERVER-GUILD-CLOSED}}");
  setRules(true, 9);
  EXPECT_EQ(WhyNotJoin(ann), "{{SERVER-GUILD-LEVEL}}");
  setRules(true, 1);
  EXPECT_EQ(WhyNotJoin(ann), "");

  Ask(Master, "guild/removemember", {{"member_id", ann}, {"reason", 0}});
  // The block still holds after seven days to the second; further down, one second more ends it.
  Pass(7 * SecondsPerDay);
  EXPECT_EQ(WhyNotJoin(ann), "{{SERVER-GUILD-REJOIN}}");
  Ask(Master, "player/invitetoguild", {{"player_id", ann}, {"message", ""}});
  EXPECT_EQ(WhyNotJoin(ann), "") << "an invitation lifts the block";
  // The invitation has made her a member again, so this removal starts a new block, this time with
  // no invitation to lift it.
  Ask(Master, "guild/removemember", {{"member_id", ann}, {"reason", 0}});
  Pass(7 * SecondsPerDay + 1);
  EXPECT_EQ(WhyNotJoin(ann), "");

  Int other = 0;
  Server->WithWorld([&](World& world) {
    // Looks for a guild that is open, asks for level 1 and has room, so that only Master's own
    // rank can be the reason for the refusal.
    for (const auto& [id, guild] : world.Guilds)
      if (id != Own && guild.Open && guild.RequiredLevel == 1 && guild.Members.size() < MaxGuildMembers) other = id;
  });
  EXPECT_EQ(WhyNot(Master, "guild/join", {{"guild_id", other}}), "{{SERVER-CANNOT-REMOVE-GUILD-MASTER}}");
  const Json founding = {{"name", "Another One"}, {"desc", ""}, {"is_open", 1}, {"req_level", 1}};
  EXPECT_EQ(WhyNot(Master, "guild/takeover", founding), "{{SERVER-CANNOT-REMOVE-GUILD-MASTER}}");
}

TEST_F(GuildRulesTest, AnInvitationEndsWhenThePlayerJoinsInAnotherWay) {
  const Int ann = Server->CreatePlayer();
  Ask(Master, "player/invitetoguild", {{"player_id", ann}, {"message", ""}});
  const Json sent = Ask(ann, "guild/applicationcreate", {{"guild_id", Own}, {"message", ""}});
  Ask(Master, "guild/applicationhandle", {{"application_id", sent["application_id"]}, {"action", "accept"}});
  ASSERT_EQ(GuildOf(ann), Own);
  Ask(Master, "guild/removemember", {{"member_id", ann}, {"reason", 0}});
  // An invitation that was still open would lift the block, so this refusal shows that joining by
  // application has used it up.
  EXPECT_EQ(WhyNotJoin(ann), "{{SERVER-GUILD-REJOIN}}");
}

TEST_F(GuildRulesTest, RecommendationsAreNoInvitations) {
  const Int ann = Server->CreatePlayer();
  const auto recommended = [&] {
    Int guild = 0;
    Server->WithWorld([&](World& world) {
      for (const Invitation& one : InvitationsOf(world.Players[ann]))
        if (one.Automatic) guild = one.Guild;
    });
    return guild;
  };
  Server->WithWorld([&](World& world) {
    // Membership is kept both in the guild's list and in the player, so both are cleared to leave
    // her without a guild.
    for (auto& [id, guild] : world.Guilds) std::erase(guild.Members, ann);
    world.Players[ann].Guild = 0;
    // One recommendation is for Own and one for the next id, so that a recommendation for another
    // guild is there to be dropped when she joins.
    for (const Int guild : {Own, world.Players[Master].Guild + 1})
      InvitationsOf(world.Players[ann]).push_back({.Id = guild, .Guild = guild, .Automatic = true});
    world.Guilds[Own].Open = false;
  });
  EXPECT_EQ(WhyNotJoin(ann), "{{SERVER-GUILD-CLOSED}}");
  // The recommendation for Own must not count as an invitation already sent. This real one then
  // lets her into the closed guild.
  EXPECT_EQ(Ask(Master, "player/invitetoguild", {{"player_id", ann}, {"message", ""}})["invitation_status"], "");
  EXPECT_NE(recommended(), 0);
  EXPECT_EQ(WhyNotJoin(ann), "");
  EXPECT_EQ(recommended(), 0) << "a member needs no other guild";
}

TEST_F(GuildRulesTest, InvitedBotsAnswer) {
  Int member = 0, master = 0;
  Server->WithWorld([&](World& world) {
    for (const auto& [id, guild] : world.Guilds) {
      // The last guild that fits supplies two different bots: an ordinary member, who is free to
      // move, and the master, who is not.
      if (id == Own || guild.Members.size() <= MaxGuildMembers / 2 || guild.Members.back() == guild.Master) continue;
      member = guild.Members.back();
      master = guild.Master;
    }
  });
  // The member applies as well as being invited, so that the check below can show that joining
  // removes the application.
  Ask(member, "guild/applicationcreate", {{"guild_id", Own}, {"message", ""}});
  for (Int bot : {member, master}) Ask(Master, "player/invitetoguild", {{"player_id", bot}, {"message", ""}});
  // The answer is due after 20 seconds: nothing has happened at 19, and the next second brings the
  // member over.
  Pass(19);
  EXPECT_NE(GuildOf(member), Own);
  Pass(1);
  EXPECT_EQ(GuildOf(member), Own);
  EXPECT_NE(GuildOf(master), Own) << "it leads others";
  Server->WithWorld([&](World& world) { EXPECT_FALSE(HasApplied(world.Guilds[Own], member)); });
  const Json again = Ask(Master, "player/invitetoguild", {{"player_id", master}, {"message", ""}});
  EXPECT_EQ(again["invitation_status"], "") << "the first invitation has been declined";
}

TEST_F(GuildRulesTest, TheLoginNamesTheGuildsTiedToTheOwnOne) {
  std::string academy;
  Server->WithWorld([&](World& world) {
    for (const auto& [id, guild] : world.Guilds)
      if (guild.Division != world.Guilds[Own].Division) academy = std::to_string(id);
  });
  const Json start = {{"utc_offset", 60}, {"player_lang", "en"}};
  // The guilds in the answer are keyed by id as text. The same login is asked before and after the
  // request, so only the request can explain the difference.
  EXPECT_FALSE(Ask(Master, "player/init", start)["guilds"].contains(academy));
  Ask(Master, "guild/academyrequest", {{"guild_id", academy}});
  EXPECT_TRUE(Ask(Master, "player/init", start)["guilds"].contains(academy));
}

TEST_F(GuildRulesTest, AGuildHasTwoDeputies) {
  std::vector<Int> members;
  // The guild has other members from its founding on; the test needs at least three of them
  // besides Master.
  Server->WithWorld([&](World& world) { members = world.Guilds[Own].Members; });
  std::erase(members, Master);
  const auto appoint = [&](std::size_t index) {
    return WhyNot(Master, "guild/makedeputy", {{"member_id", members[index]}});
  };
  // The joined text is empty only if both appointments succeed.
  EXPECT_EQ(appoint(0) + appoint(1), "");
  EXPECT_EQ(appoint(2), "{{T_TOO_MANY_DEPUTIES}}");
  Ask(Master, "guild/demotedeputy", {{"member_id", members[0]}});
  EXPECT_EQ(appoint(2), "");
}

TEST_F(GuildRulesTest, PlayersLeadBeforeBotsAndDeputiesBeforeOthers) {
  const Int cid = Server->CreatePlayer(), ann = Server->CreatePlayer(), ben = Server->CreatePlayer();
  for (Int player : {cid, ann, ben}) EXPECT_EQ(WhyNotJoin(player), "");
  Ask(Master, "guild/makedeputy", {{"member_id", ben}});
  Pass(SecondsPerDay);
  // After a day only these two are heard from again. So cid, who joined before ann, is passed over
  // when ben leaves.
  for (Int player : {ann, ben}) Ask(player, "player/void", {});
  // The heir of the first round is the leaver of the second: ben follows Master as deputy, then
  // ann follows ben, ahead of cid and the bots.
  for (const auto& [leaver, heir] : {std::pair(Master, ben), {ben, ann}}) {
    Ask(leaver, "guild/removemember", {{"member_id", leaver}, {"reason", 0}});
    Server->WithWorld([&, next = heir](World& world) {
      EXPECT_EQ(world.Guilds[Own].Master, next);
      EXPECT_TRUE(world.Guilds[Own].Deputies.empty()) << "the master is no deputy";
    });
  }
}

TEST_F(GuildRulesTest, ANewGuildReplacesOneThatEverybodyHasLeft) {
  const Int ann = Server->CreatePlayer(), ben = Server->CreatePlayer();
  EXPECT_EQ(WhyNotJoin(ann), "");
  std::vector<Int> members;
  Server->WithWorld([&](World& world) {
    // A copy, because the guild's own list shrinks while the members leave one by one below.
    members = world.Guilds[Own].Members;
    world.Players[ben].Gems = GuildCost;
    for (auto& [id, guild] : world.Guilds)
      if (id != Own && id != world.Players[ben].Guild) guild.Members.clear();
  });
  for (Int member : members) Ask(member, "guild/removemember", {{"member_id", member}, {"reason", 0}});
  const Json founding = {{"name", "Pine Cones"}, {"desc", ""}, {"is_open", 1}, {"req_level", 1}};
  EXPECT_EQ(WhyNot(ben, "guild/takeover", founding), "") << "nobody uses the name";
  EXPECT_EQ(GuildOf(ben), Own);
  // No time has passed since ann left, yet she is not blocked: the new guild has the old id but
  // does not inherit her leaving.
  EXPECT_EQ(WhyNotJoin(ann), "") << "the guild that she has left was another one";
}

TEST_F(GuildRulesTest, BotsAcceptNobodyWhoHasAppliedToAPlayer) {
  const Int ann = Server->CreatePlayer(), home = GuildOf(ann);
  const auto apply = [&] { Ask(ann, "guild/applicationcreate", {{"guild_id", Own}, {"message", ""}}); };
  apply();
  // Master leaves while the application is open, which hands the guild to a bot.
  Ask(Master, "guild/removemember", {{"member_id", Master}, {"reason", 0}});
  Pass(30);
  EXPECT_EQ(GuildOf(ann), home) << "bots lead the guild now";
  // Ask would throw if the first application were still open, so this step also shows that it is
  // gone.
  apply();
  // The time passes in one leap, far beyond the moment when the answer was due.
  Pass(2 * SecondsPerDay);
  EXPECT_EQ(GuildOf(ann), Own) << "they accept her, however late";
}

TEST_F(GuildRulesTest, BotsAnswerApplications) {
  const Int ann = Server->CreatePlayer();
  Int first = 0, second = 0, full = 0;
  Server->WithWorld([&](World& world) {
    // The first two guilds that fit become first and second, and each later one overwrites full:
    // of A, B, C and D, full ends as D. It is then filled up with Master's id repeated, as only
    // the length of the list matters.
    for (auto& [id, guild] : world.Guilds) {
      if (id == Own || id == world.Players[ann].Guild) continue;
      (first == 0 ? first : second == 0 ? second : full) = id;
      guild.RequiredLevel = 1;
    }
    while (world.Guilds[full].Members.size() < MaxGuildMembers) world.Guilds[full].Members.push_back(Master);
  });
  const auto apply = [&](Int guild) {
    return WhyNot(ann, "guild/applicationcreate", {{"guild_id", guild}, {"message", ""}});
  };
  const auto hasApplied = [&](Int guild) {
    bool found = false;
    Server->WithWorld([&](World& world) { found = HasApplied(world.Guilds[guild], ann); });
    return found;
  };
  // A full guild still takes the application; the refusal comes later, as the bots' answer.
  EXPECT_EQ(apply(full), "");
  EXPECT_EQ(apply(full), "{{SERVER-GUILD-APPLIED}}");
  Pass(30);
  EXPECT_FALSE(hasApplied(full)) << "declined";
  EXPECT_NE(GuildOf(ann), full);

  EXPECT_EQ(apply(first), "");
  Pass(10);
  EXPECT_TRUE(hasApplied(first));
  EXPECT_EQ(apply(second), "");
  // Now 25 seconds have passed for the first application and 15 for the second. The first is
  // accepted, and joining withdraws the other.
  Pass(15);
  EXPECT_EQ(GuildOf(ann), first);
  EXPECT_FALSE(hasApplied(second)) << "no longer wanted";
}

}  // namespace
}  // namespace Server::Tests
