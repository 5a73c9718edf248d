/*
 * Tests how the world is saved: a snapshot followed by a journal of changes. Current is the world
 * in memory, Store commits it, and Reload reads the file with a second store, so a test sees only
 * what has really been written. The fixture commits a small world first, and each test starts from
 * that file.
 */
#include <fstream>

#include <gtest/gtest.h>

#include "server/game/WorldStore.h"
#include "tests/support/TemporaryFolder.h"

namespace Server::Tests {

namespace {

// A state known only to these tests, attached below to a player, a guild and the world.
struct PetState {
  std::map<Int, std::string> Names;
  std::optional<Int> Favorite;

  SAVED_FIELDS(PetState, Names, Favorite)
};

class WorldStoreTest : public testing::Test {
 protected:
  static constexpr Int Human = 1, Bot = 2;

  WorldStoreTest() {
    // Besides the id, the login is all that sets the human apart from the bot.
    Current.Players[Human] = {.Id = Human, .Logins = {"digest"}};
    Current.Players[Bot] = {.Id = Bot};
    Current.Guilds[7] = {.Id = 7};
    Current.Battles[9] = {.Id = 9, .Lines = {{{.Player = Human}, {.Player = Bot}}}};
    Store.Commit(Current);
  }

  World Reload() const { return WorldStore(File).Load().value(); }
  std::uintmax_t FileSize() const { return std::filesystem::file_size(File); }

  void CommitGems(Int gems) {
    Current.Players[Human].Gems = gems;
    ASSERT_TRUE(Store.Commit(Current));
  }

  const TemporaryFolder Folder;
  // File needs Folder and Store needs File, so the order of these members matters.
  const std::filesystem::path File = Folder / "world.json";
  WorldStore Store{File};
  World Current;
};

TEST_F(WorldStoreTest, EveryKindOfChangeIsReloaded) {
  // The changes build on each other: each is committed alone and the whole world compared, so a
  // failure points to the one that was not recorded.
  const std::vector<std::function<void()>> changes = {
      [&] { Current.Players[Current.NextPlayer++].Name = "New"; },
      [&] { Current.Players[Human].Shields = 2; },
      [&] { Current.Players[Human].State<PetState>() = {{{3, "Rex"}}, 3}; },
      [&] { Current.Players[Bot].Guild = 7; },
      [&] { Current.Guilds[7].State<PetState>().Names[4] = "Mascot"; },
      [&] { Current.State<PetState>().Favorite = 4; },
      [&] { Current.State<PetState>().Favorite.reset(); },
      [&] { Current.Battles[9].Lines[0][0].Score = 40; },
      [&] { Current.Battles[9].Results = {1}; },
      [&] { Current.Battles = {{10, {.Id = 10}}}; },
      [&] { Current.Season.Fixtures.push_back({.Battle = Current.NextId++}); },
      [&] { ++Current.NextGuild; },
  };
  for (std::size_t at = 0; at < changes.size(); ++at) {
    changes[at]();
    ASSERT_TRUE(Store.Commit(Current));
    ASSERT_EQ(Save(Reload()), Save(Current)) << "change " << at;
  }
  EXPECT_EQ(Reload().Players[Human].State<PetState>().Names[3], "Rex");
}

TEST_F(WorldStoreTest, BotActivityWaitsForTheNextSnapshot) {
  const auto size = FileSize();
  Current.Players[Human].LastSeen = Current.Players[Bot].LastSeen = Current.Battles[9].PlayedTo = 100;
  Current.Players[Bot].ShieldsBroken = 1;
  // The bot's score may wait, whereas the human's, at index 0 of the same line, is written at once
  // in the test above.
  Current.Battles[9].Lines[0][1].Score = 40;
  ASSERT_TRUE(Store.Commit(Current));
  EXPECT_EQ(FileSize(), size);
  ASSERT_TRUE(Store.WriteSnapshot(Current));
  EXPECT_EQ(Save(Reload()), Save(Current));
}

TEST_F(WorldStoreTest, IncompleteLastRecordIsDropped) {
  CommitGems(1);
  CommitGems(2);
  // Cuts into the record with 2 gems, so the one with 1 gem is the last complete record.
  std::filesystem::resize_file(File, FileSize() - 10);
  Store = WorldStore(File);
  Current = Store.Load().value();
  EXPECT_EQ(Current.Players[Human].Gems, 1);
  CommitGems(3);
  EXPECT_EQ(Reload().Players[Human].Gems, 3) << "a new record must not be appended to the incomplete one";
}

TEST_F(WorldStoreTest, LongJournalIsReplacedByASnapshot) {
  constexpr std::size_t Limit = 2000;
  const auto snapshotSize = FileSize();
  Store = WorldStore(File, Limit);
  for (Int gems = 1; gems <= 30; ++gems) CommitGems(gems);
  // Thirty records may not pile up: the file stays below the snapshot plus 4000 bytes.
  EXPECT_LT(FileSize(), snapshotSize + 2 * Limit);
  EXPECT_EQ(Reload().Players[Human].Gems, 30);
}

TEST_F(WorldStoreTest, UnusableFileIsReportedWithItsPath) {
  // The third case has a broken record with another one after it. Unlike an incomplete last
  // record, this is an error.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"Seed":1,"Players":[]})", "another version"},
      {"not JSON", "parse error"},
      {"{\"Format\":2}\n{\"NextId\":\n{\"NextId\":5}\n", "parse error"},
      {R"({"Format":2,"States":{"PetState":{"Names":5}}})", "type must be array"},
  };
  for (auto [content, reason] : cases) {
    // The temporary stream is closed at the end of the statement, so the content is complete
    // before Reload opens the file.
    std::ofstream(File) << content;
    try {
      Reload();
      ADD_FAILURE() << "loaded " << content;
    } catch (const std::runtime_error& error) {
      EXPECT_PRED_FORMAT2(testing::IsSubstring, reason, error.what());
      EXPECT_PRED_FORMAT2(testing::IsSubstring, File.string(), error.what());
    }
  }
}

}  // namespace

}  // namespace Server::Tests
