/*
 * Checks how the model keeps data about people: player info, guild members, histories, invitations
 * and chat. The first group of tests sends overlapping frames to show which source wins when
 * player info and guild records disagree, and which values a later frame may replace. The chat
 * tests use ChatTest::Shown to print messages with the ones folded into them, and channel lookups
 * to show that the index follows updates, deletions and clears. Many expectations compare a whole
 * ordered string, so a change in sorting fails them as well as a missing record.
 */
#include "game/model/chat/Chat.h"
#include "game/model/chat/ChatConfig.h"
#include "game/model/guilds/GuildRecruitment.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/guilds/GuildsHistory.h"
#include "game/model/player/PlayersHistory.h"
#include "game/model/player/PlayersInfo.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

struct PeopleTest : ModelTest {};

TEST_F(PeopleTest, OnlineStatusFollowsLastActivity) {
  Receive(R"({"pinfo":{"7":{"lts":1000,"name":"Dummy 2"},"8":{}}})");
  const auto info = Live->PlayersInfo->GetPlayer(7);
  info->SetOnlineTimestamp(1500);
  // Server data can raise the last activity but not lower it: 1200 is ignored after 1500, while
  // 1700 below is taken. A direct SetOnlineTimestamp call does replace the value, even downwards
  // from 1700 to 1600.
  Receive(R"({"pinfo":{"7":{"lts":1200}}})");
  EXPECT_EQ(info->LastTimestamp(), 1500);
  // The window is exclusive at its end: 1559 - 1500 is 59, below 60, and one second later the
  // player counts as offline.
  EXPECT_TRUE(info->IsOnline(1559, 60));
  EXPECT_FALSE(info->IsOnline(1560, 60));
  Receive(R"({"pinfo":{"7":{"lts":1700}}})");
  EXPECT_EQ(info->LastTimestamp(), 1700);
  info->SetOnlineTimestamp(1600);
  EXPECT_EQ(info->LastTimestamp(), 1600);
  EXPECT_EQ(info->Name(), "Dummy 2");
  // Player 8 came without an activity time and so is not online.
  EXPECT_FALSE(Live->PlayersInfo->GetPlayer(8)->IsOnline(1700, 60));
  EXPECT_EQ(Live->PlayersInfo->GetPlayer(9), nullptr);
}

TEST_F(PeopleTest, StaleRecordDoesNotLowerLastActivity) {
  Receive(R"({"pinfo":{"7":{"lts":1000}},"guilds":{"5":{"members":{"7":{"lts":1000}}}}})");
  // Player info and guild members keep separate records, so the older time is sent to both.
  Receive(R"({"pinfo":{"7":{"lts":900}},"guilds":{"5":{"members":{"7":{"lts":900}}}}})");
  EXPECT_EQ(Live->PlayersInfo->GetPlayer(7)->LastTimestamp(), 1000);
  EXPECT_EQ(Live->Guilds->FindGuildMember(7)->LastTimestamp(), 1000);
}

TEST_F(PeopleTest, MembersOfOtherGuildsFollowThePlayersData) {
  Receive(R"({"player":{"id":1,"guild":5},"pinfo":{"7":{"name":"Ola","guild":6}},
              "guilds":{"5":{"members":{"8":{"name":"Ben"}}},"6":{"members":{"7":{"name":"Ola","lvl":3}}}}})");
  // Player 7 is in guild 6, not the player's own guild 5, so the new name and level reach the
  // member record. Member 8 is in guild 5 and keeps its own data.
  Receive(R"({"pinfo":{"7":{"name":"Ala","lvl":4},"8":{"name":"Late","guild":5}}})");
  EXPECT_EQ(Live->Guilds->FindGuildMember(7)->Name(), "Ala");
  EXPECT_EQ(Live->Guilds->FindGuildMember(7)->Level.Value(), 4);
  EXPECT_EQ(Live->Guilds->FindGuildMember(8)->Name(), "Ben") << "the own guild has records of its own";
  // Moving to guild 9 takes the member out of guild 6. Guild 9 has no member list here, so the
  // search finds nobody.
  Receive(R"({"pinfo":{"7":{"guild":9}}})");
  EXPECT_EQ(Live->Guilds->FindGuildMember(7), nullptr);
}

TEST_F(PeopleTest, HistoryIsGroupedBySeason) {
  Receive(R"({"player_history":{"7":[{"s":3,"g":1},{"s":5},{"s":3,"g":2,"v":[1,2,3,4,5,null]},{"s":4}]}})");
  const auto history = Live->PlayersHistory->GetPlayerHistory(7);
  const auto& seasons = history->GetHistoryBySeason();
  ASSERT_EQ(seasons.size(), 3u);
  // Seasons run from newest to oldest, 5, 4, 3, and entries within a season keep their order in
  // the frame. The two entries for season 3 therefore share the last group, with guild 2 second.
  EXPECT_EQ(seasons[0][0]->Season.Value(), 5);
  EXPECT_EQ(seasons[2][1]->GuildId.Value(), 2);
  // The v array is read by position: the fifth value fills Tanks, and a null in sixth place reads
  // as false.
  EXPECT_EQ(seasons[2][1]->Data->Tanks, 5);
  EXPECT_FALSE(seasons[2][1]->Data->SeasonPassWon);
  // A new history list replaces the old one instead of adding to it, leaving one season and not
  // four.
  Receive(R"({"player_history":{"7":[{"s":6}]}})");
  EXPECT_EQ(history->GetHistoryBySeason().size(), 1u);

  Receive(R"({"player_history":{"7":[{"v":[1,2,3,4,5,true,7,8,9,10,11,12,13,14,15,16]}]}})");
  // The sixteenth value has no field to go to and is dropped, so fifteen are written back.
  EXPECT_EQ(ToJson(history->Get(0)->Data), "[1,2,3,4,5,true,7,8,9,10,11,12,13,14,15]");
  Receive(R"({"player_history":{"7":[{"v":5}]}})");
  EXPECT_EQ(history->Get(0)->Data->RisingStarsTournamentWon, 15) << "a non-array value is ignored";
}

TEST_F(PeopleTest, SortsMembersConsistently) {
  Receive(R"({"guilds":{"5":{"members":{"1":{"lvl":5,"lvlup_ts":200},"2":{"lvl":5,"lvlup_ts":100},"3":{"lvl":7},
              "4":{"lvl":9,"is_tut":true},"-5":{"lvl":8},"6":{},"7":{"lvl":5}}}}})");
  const GuildMembers& members = *Live->Guilds->GetGuild(5)->Members;
  // Higher levels come first, and equal levels are ordered by earlier level-up time. Members 7, 2
  // and 1 are all level 5 with times absent, 100 and 200.
  EXPECT_EQ(IdsOf(members.GetMembers(false)), "4 -5 3 7 2 1 6");
  // With true, tutorial members and negative ids move behind the others regardless of level, so -5
  // at level 8 and 4 at level 9 come last.
  EXPECT_EQ(IdsOf(members.GetMembers(true)), "3 7 2 1 6 -5 4");
  EXPECT_EQ(members.GetTheBestMember(true, 4)->Id, 3);
  EXPECT_EQ(Live->Guilds->FindGuildMember(-5)->Level.Value(), 8);
  EXPECT_EQ(Live->Guilds->FindGuildMember(0), nullptr);

  Receive(R"({"guilds":{"6":{"open":0,"members":{"1":{},"-2":{}}}}})");
  // The second argument names a member to pass over. Member 1 would sort ahead of -2 here, yet -2
  // is returned.
  EXPECT_EQ(Live->Guilds->GetGuild(6)->Members->GetTheBestMember(true, 1)->Id, -2);
  EXPECT_EQ(Live->Guilds->GetGuild(6)->GuildType(), GuildType::Close);
  EXPECT_EQ(Live->Guilds->GetGuild(5)->GuildType(), GuildType::Open);

  // Marked members survive only if the next update for their guild mentions them. Guild 6 then
  // receives just member 1, so -2 disappears.
  Live->Guilds->MarkAllGuildMembersDirty();
  Receive(R"({"guilds":{"6":{"members":{"1":{"lvl":2}}}}})");
  EXPECT_EQ(Live->Guilds->GetGuild(6)->GetMembersCsv(), "1");
}

TEST_F(PeopleTest, BannerEditsLastUntilTheNextUpdate) {
  Receive(R"({"guilds":{"5":{"banner":[1,2]},"6":{"banner":[3]}}})");
  GuildBannerLook& banner = *Live->Guilds->GetGuild(5)->Banner;
  EXPECT_FALSE(banner.ChangeElement(-1, 9));
  // Writing past the end fills the gap with zeros: [1,2] with 9 at index 4 becomes 1_2_0_0_9. A
  // negative index is refused, and reading past the end gives 0.
  EXPECT_TRUE(banner.ChangeElement(4, 9));
  EXPECT_EQ(banner.GetKey(), "1_2_0_0_9");
  EXPECT_EQ(banner.GetElement(5), 0);
  banner.Copy(*Live->Guilds->GetGuild(6)->Banner);
  EXPECT_EQ(banner.GetKey(), "3");
  EXPECT_TRUE(GuildBannerLookExtension::IsSame(banner, Live->Guilds->GetGuild(6)->Banner.get()));
  // The server's list replaces local edits entirely, and the reference to the banner stays valid.
  Receive(R"({"guilds":{"5":{"banner":[1,3]}}})");
  EXPECT_EQ(banner.GetKey(), "1_3");
}

TEST_F(PeopleTest, ParsesApplicationsInvitationsAndHistory) {
  Receive(R"({"guild_applications":{"1":{"ts":5},"2":{},"3":{"ts":9}},"guilds_left":[{"id":4,"ts":1000}],
              "new_invitation":{"invitation_id":3,"from_user":{"id":8},"is_auto":1},"application_id":0,
              "guild_history":{"5":{"trophies":[{"sid":1,"t":"Global"},{"t":"Galactic"}],"top3":[{"pl":7}]}}})");
  // Despite the method's name the newest comes first: times 9 and 5, then the entry without one.
  EXPECT_EQ(IdsOf(Live->GuildApplicationList->GetInChronologicalOrder()), "3 1 2");
  // The block lasts 604800 seconds, seven days, and its last second still counts.
  EXPECT_NE(Live->GuildsLeft->GetBlockedInfo(4, 1000 + 604800), nullptr);
  EXPECT_EQ(Live->GuildsLeft->GetBlockedInfo(4, 1000 + 604801), nullptr);
  EXPECT_FALSE(Live->GuildApplicationStatus.HasBeenSent());
  EXPECT_EQ(Live->GuildsHistory->Get(5)->Trophies->Get(0)->Type.Value(), GuildHistoryTrophyType::Global);
  // A type name that is not recognized falls back to Season.
  EXPECT_EQ(Live->GuildsHistory->Get(5)->Trophies->Get(1)->Type.Value(), GuildHistoryTrophyType::Season);

  const auto invitation = Live->NewGuildInvitation;
  EXPECT_TRUE(invitation->IsAuto());
  invitation->Seen = true;
  // The invitation object is reused, so a new invitation id must clear the local Seen mark, and
  // the missing is_auto must not keep the old value.
  Receive(R"({"new_invitation":{"invitation_id":4,"from_user":{"id":9}}})");
  EXPECT_FALSE(invitation->Seen);
  EXPECT_FALSE(invitation->IsAuto());
  EXPECT_EQ(invitation->Sender->Id, 9);
}

// --- chat

struct ChatTest : ModelTest {
  static bool Any(const ChatEntry&) { return true; }
  // Prints each shown message's key with the keys folded into it in brackets, so "2(1)" is message
  // 2 carrying message 1.
  std::string Shown(std::int32_t count) {
    std::string text;
    for (const auto& entry : Live->Chat->Get(count, Any)) {
      text += entry->InternalKey() + "(";
      for (const auto& folded : entry->GroupedMessages) text += folded->InternalKey();
      text += ")";
    }
    return text;
  }
};

TEST_F(ChatTest, GroupsJoinAndLeaveMessages) {
  Receive(R"({"chat":{"_5":{"t":"Special","t2":"PlayerJoined"},"_4":{"t":"Special","t2":"PlayerJoined"},
              "_3":{"msg":"hi","p":7},"_2":{"t":"Special","t2":"PlayerLeft"},
              "_1":{"t":"Special","t2":"PlayerKickedForInactivity"}}})");
  EXPECT_EQ(Shown(5), "1()2()3()4()5()");
  Set("group_chat_messages,true");
  // Neighbouring join and leave messages fold into the newest of their run. Message 3 is ordinary
  // text and splits them into 1 to 2 and 4 to 5.
  EXPECT_EQ(Shown(5), "2(1)3()5(4)");
  EXPECT_EQ(Shown(1), "5()");  // earlier grouping is reset
  // The index counts entries after folding: 2, 3 and 5 are shown, so index 2 is message 5.
  EXPECT_EQ(Live->Chat->GetMessage(2, Any)->InternalKey(), "5");
  EXPECT_EQ(Live->Chat->GetLastMessage([](const ChatEntry& entry) { return entry.SenderId.IsSent(); })->InternalKey(),
            "3");
  // Messages 3, 4 and 5 come after 2, but 3 was sent by player 7 and is not unread for that
  // player.
  EXPECT_EQ(Live->Chat->GetUnreadMessagesCount(2, Any, 7), 2);
  EXPECT_EQ(Live->Chat->GetUnreadMessagesCount(2, Any, 8), 3);
  Receive(R"({"chat":{"_5":{"del":1},"_6":{"msg":"new"}}})");
  EXPECT_EQ(Shown(2), "4()6()");
}

TEST_F(ChatTest, IndexesMessagesByChannel) {
  using enum ChatChannel::Kinds;
  const auto in = [&](const ChatChannel& channel) {
    std::string keys;
    for (const auto& entry : Live->Chat->Of(channel).All()) keys += entry->InternalKey() + " ";
    return keys;
  };
  // Zero and false count as absent, so message 3 stays in the own guild's channel. Messages 6 and
  // 7 share one private channel in either direction, and message 10 carries both tk and rsh but is
  // filed under the event.
  Receive(R"({"chat":{"_5":{"msg":"guild"},"_3":{"g2":0,"rsh":0,"ic":false},"_4":{"g2":12,"p":1},"_6":{"p":7,"p2":8},
              "_7":{"p":8,"p2":7},"_8":{"p":7,"p2":9},"_9":{"tk":40},"_10":{"tk":40,"rsh":5},"_11":{"ic":true}}})");
  EXPECT_EQ(in({MyGuild}), "3 5 ");
  EXPECT_EQ(in({OtherGuild, 12}), "4 ");
  EXPECT_EQ(in({OtherGuild, 13}), "");
  EXPECT_EQ(in(ChatChannel::Between(8, 7)), "6 7 ");
  EXPECT_EQ(in({Tournament, 40}), "9 ");
  EXPECT_EQ(in({Event, 5}), "10 ");
  EXPECT_EQ(in({Collectibles}), "11 ");

  // Updates change the index, whatever they bring.
  Receive(R"({"chat":{"_12":{"msg":"new"},"_1":{"msg":"older page"},"_5":{"like":"7"}}})");
  // Keys sort as numbers, so 12 follows 5, and an update that brings just a like leaves message 5
  // in its channel.
  EXPECT_EQ(in({MyGuild}), "1 3 5 12 ");
  // Setting g2 moves message 5 to the other guild's channel, so it must leave the old index entry
  // as well as enter the new one.
  Receive(R"({"chat":{"_5":{"g2":12},"_12":{"del":1},"_13":{"g2":12}}})");
  EXPECT_EQ(in({MyGuild}), "1 3 ");
  EXPECT_EQ(in({OtherGuild, 12}), "4 5 13 ");
  Live->Chat->Clear();
  EXPECT_EQ(in({MyGuild}), "");
  Receive(R"({"chat":{"_2":{}}})");
  EXPECT_EQ(in({MyGuild}), "2 ");
}

TEST_F(ChatTest, TracksLikesPinsAndTranslations) {
  Receive(
      R"({"chat":{"__1700000000123456789":{"like":"4,,0,x,9"}},"translated_chat":{"_1700000000123456789":{"msg":"a"}},
              "chat_pinned":{"_1":{"pin":5}}})");
  const auto entry = Live->Chat->GetLastMessage(Any);
  EXPECT_EQ(entry->TimestampSeconds, 1'700'000'000);
  // Empty, zero and non-numeric parts of the like list are skipped, leaving players 4 and 9.
  EXPECT_EQ(entry->LikesPlayersList(), (std::vector<std::int64_t>{4, 9}));
  EXPECT_TRUE(entry->IsPlayerAlreadyLiked(9));
  entry->SetLiked(9, false);
  EXPECT_EQ(entry->LikesCounts(), 1);
  EXPECT_FALSE(entry->IsPlayerAlreadyLiked(9));
  entry->SetLiked(9, true);
  EXPECT_EQ(entry->Likes.Value(), "4,9");
  Receive(R"({"chat":{"__1700000000123456789":{"like":"4,5,6"}}})");
  EXPECT_EQ(entry->LikesCounts(), 3);
  // The translation was sent with one leading underscore and the message with two, yet they are
  // matched.
  EXPECT_EQ(Live->TranslatedChat->GetTranslated(entry.get())->Message.Value(), "a");
  EXPECT_EQ(Live->TranslatedChat->GetTranslated(nullptr), nullptr);

  EXPECT_EQ(Live->ChatPinnedMessage->Get()->InternalKey(), "1");
  // At most one pin is held: a new one replaces the old, and a pin value of 0 removes it.
  Receive(R"({"chat_pinned":{"_2":{"pin":6}}})");
  EXPECT_EQ(Live->ChatPinnedMessage->Get()->InternalKey(), "2");
  EXPECT_EQ(Live->ChatPinnedMessage->Value().size(), 1u);
  Receive(R"({"chat_pinned":{"_2":{"pin":0}}})");
  EXPECT_EQ(Live->ChatPinnedMessage->Get(), nullptr);
}

TEST_F(ChatTest, ParsesShareMessages) {
  ChatEntry entry;
  entry.Message.Update("7,2,3,Ann");
  const auto crit = entry.GetCritShareInfoMessage();
  EXPECT_EQ(Format("{0} {1} {2} {3} {4}", crit.BattleId, crit.LineIndex, crit.ShieldsCount, crit.SharedName,
                   crit.OtherGuildId),
            "7 2 3 Ann 0");
  // A part that is not a number becomes 0, and so does the negative line index below. A missing
  // last part, as in the message above, also gives guild 0.
  entry.Message.Update("7,x,Ann,5");
  const auto line = entry.GetLineShareInfoMessage();
  EXPECT_EQ(Format("{0} {1} {2} {3}", line.BattleId, line.LineIndex, line.SharedName, line.OtherGuildId), "7 0 Ann 5");
  EXPECT_EQ(entry.GetPlayerInfoMessage(), 7);
  entry.Message.Update("7,-5,Ann,5");
  EXPECT_EQ(entry.GetLineShareInfoMessage().LineIndex, 0);
  EXPECT_EQ(ChatEntry().GetDeckInfoMessage(), 0u);

  const TournamentChatConfig tournament(42);
  EXPECT_EQ(tournament.Key(), "cross_guild_42");
  EXPECT_EQ(ChatConfigExtensions::GuildId(&tournament), 42);
  const MyChatConfig mine;
  EXPECT_EQ(ChatConfigExtensions::GuildId(&mine), 0);
  const NationalTournamentChatConfig national(1);
  // An empty optional is distinct from the 0 that the own guild's chat returns.
  EXPECT_EQ(ChatConfigExtensions::GuildId(&national), std::nullopt);
}

}  // namespace
}  // namespace Zemlo
