/*
 * Runs static data through simulated game starts and server patches, then checks the installed
 * files, the loaded entries and the stored timestamp. Start replaces the services and the data but
 * leaves the folder and Preferences alone, so a second call behaves like a restart of the game.
 * Save carries a patch to both files and memory, while ApplyAbTest changes memory until the next
 * load. Tests that watch events tick Core before they compare.
 */
#include <thread>

#include "framework/staticdata/MergeData.h"
#include "framework/staticdata/StaticDataInstaller.h"
#include "tests/framework/staticdata/StaticDataFixture.h"

namespace Halvik {

class StorageTest : public StaticDataTest, public Tracked {
 protected:
  void Open(const std::string& version, bool isProdBuild = true) {
    Sequences::Clear();  // drop the previous run's unfinished work
    Data = std::make_shared<HatData>();
    Services::SetServiceLocator(nullptr);
    Core = ServiceLocator::Create({.FileStorage = Storage,
                                   .ApplicationController = Application,
                                   .GameVersion = version,
                                   .Device = {.IsProdBuild = isProdBuild},
                                   .Clock = Clock});
    // The new Core knows nothing of the runner registered by the fixture's constructor, so the
    // same runner is registered again.
    AddRunner();
    Static = Data::Storage::Create(Data);
  }
  // Simulates a game start: creates the services, then installs and loads the static data.
  bool Start(const std::string& version, bool isProdBuild = true) {
    Open(version, isProdBuild);
    const Promise<> installed = Static->Initialize();
    Await(installed);
    // Loading goes ahead even when the installation was rejected, so that tests can see which
    // configuration survives a failure. The result reports the installation alone.
    Await(Data->LoadAsync());
    return installed.IsResolved();
  }
  std::string NameOf(std::uint64_t id) {
    auto hat = Data->Hats->Get(id);
    return hat ? hat->Name.Value() : "none";
  }

  std::shared_ptr<HatData> Data;
  std::shared_ptr<Data::Storage> Static;
};

// In the header, 2 is the number of index columns between key and JSON, here quality and tag, and
// 3 is the number of entries.
constexpr std::string_view ShippedHats =
    "|2|3\n7,1,TOP,{\"n\":\"Top hat\"}\n8,1,BOW,{\"n\":\"Bowler\"}\n9,2,CAP,{\"n\":\"Cap\"}";

TEST_F(StorageTest, InstallsShippedDataOncePerVersion) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5\ntitle,\"Hats\"");
  ASSERT_TRUE(Start("1.0"));
  EXPECT_EQ(NameOf(7), "Top hat");
  EXPECT_EQ(Data->Settings->Limit.Value(), 5);

  // The total stays 3 because the patch replaces hat 7 and leaves 8 and 9 in place.
  Static->Save("###STATICDATA###1766\n+hats|2|3\n7,1,TOP,{\"n\":\"Changed\"}");
  Ship("hats", "7,1,TOP,{\"n\":\"New\"}");
  ASSERT_TRUE(Start("1.0"));
  EXPECT_EQ(NameOf(7), "Changed") << "the same version installs nothing";
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 1766);

  ASSERT_TRUE(Start("1.1"));
  EXPECT_EQ(NameOf(7), "New");
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 0) << "so that the server is asked for everything";
}

TEST_F(StorageTest, AFailedInstallationNeverCountsAsDone) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));

  const std::string listing = Folder / "package/included_static_data.txt";
  // The last listing names one file that exists and one that does not, so the installation fails
  // part way. Each pass starts 1.1 again: had a failure recorded that version as installed, the
  // next start would find nothing to do and succeed.
  for (std::string_view broken : {"", "\n \n", "halvik/static_data/hats.txt\nhalvik/static_data/missing.txt"}) {
    Write(listing, broken);
    EXPECT_FALSE(Start("1.1")) << broken;
    EXPECT_EQ(NameOf(7), "Top hat") << "the old configuration is still there";
    EXPECT_FALSE(std::filesystem::exists(Folder / "halvik/static_data.new"));
  }
  Write(listing, "halvik/static_data/hats.txt");
  EXPECT_TRUE(Start("1.1"));
}

TEST_F(StorageTest, AnInterruptedInstallationRestarts) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5");
  ASSERT_TRUE(Start("1.0"));
  Ship("hats", "7,1,TOP,{\"n\":\"New\"}");
  Open("1.1");
  // No frame runs after this call, so the installation stays unfinished. The installed file must
  // still be the old one, and the next Start drops the pending work and installs 1.1 from the
  // beginning.
  EXPECT_TRUE(Static->Initialize().IsPending());  // the player closes the game after the first of two files
  EXPECT_EQ(Stored("hats"), ShippedHats);
  ASSERT_TRUE(Start("1.1"));
  EXPECT_EQ(NameOf(7), "New");
  EXPECT_EQ(Data->Settings->Limit.Value(), 5);
}

TEST_F(StorageTest, WhatAKilledInstallationLeftIsRemoved) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  // Version 1.0 is already installed, so the next start has nothing to install and must still
  // remove this folder.
  Write(Folder / "halvik/static_data.new/halvik/static_data/hats.txt", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  EXPECT_FALSE(std::filesystem::exists(Folder / "halvik/static_data.new"));
}

TEST_F(StorageTest, CleanupForcesAReinstall) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  // The version passed to the next Start is unchanged, so only the cleanup can cause the new
  // installation.
  Static->Cleanup();
  EXPECT_EQ(Stored("hats"), "");
  ASSERT_TRUE(Start("1.0"));
  EXPECT_EQ(NameOf(7), "Top hat");
}

TEST_F(StorageTest, AMissingFileIsInstalledAgain) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  // The recorded version still matches; the absence of the file alone has to trigger the
  // installation.
  ASSERT_TRUE(Storage->RemoveFile("halvik/static_data/hats.txt"));
  ASSERT_TRUE(Start("1.0"));
  EXPECT_EQ(NameOf(7), "Top hat");
}

TEST_F(StorageTest, AWholeGroupReplacesTheStoredOne) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5");
  ASSERT_TRUE(Start("1.0"));
  // The hats block brings two entries and a total of 2, so it is the complete group and hat 8
  // disappears. With a total of 3, one entry would be merged into the stored ones instead.
  Static->Save(
      "###STATICDATA###5\n+hats|2|2\n7,1,TOP,{\"n\":\"New\"}\n9,2,CAP,{\"n\":\"Cap\"}\n+hat_settings\nlimit,6");
  // The first pass checks what Save did in memory. The Start at its end reloads everything, so the
  // second pass checks what reached the files.
  for (const char* when : {"at once", "after a restart"}) {
    EXPECT_EQ(NameOf(7) + "," + NameOf(8), "New,none") << when;
    EXPECT_EQ(Data->Settings->Limit.Value(), 6) << when;
    EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 5) << when;
    ASSERT_TRUE(Start("1.0"));
  }
}

TEST_F(StorageTest, LogsWhyInstallationCannotStart) {
  const auto said = [&] {
    // Takes out what was logged earlier, so that the returned text holds only the messages of this
    // installation.
    Logged();
    EXPECT_TRUE(Data::StaticDataInstaller::Install(LoggerFor("TEST")).IsRejected());
    return Logged();
  };
  EXPECT_NE(said().find("[TEST] Installation could not start: listing is empty"), std::string::npos);
  Ship("hats", ShippedHats);
  // The promise is still rejected, but this time without a log message.
  Core->RemoveService<ICoroutineRunner>();
  EXPECT_EQ(said(), "") << "without a runner nothing begins";
}

TEST_F(StorageTest, LoadingYieldsAfterASlowGroup) {
  // Half a second in one group uses up the time allowed for a frame, so loading pauses before the
  // next group.
  struct SlowHats : Hats {
    using Hats::Hats;
    void Load() override { std::this_thread::sleep_for(std::chrono::milliseconds(500)); }
  };
  struct SlowData : HatData {
    Groups CacheEntries() override { return {std::make_shared<SlowHats>("slow"), Hats, Settings}; }
  } data;
  // The argument lists groups to leave out, which is why Settings ends with a load count of 0. The
  // call itself runs up to the first pause, so Hats is still unloaded when it returns.
  const Promise<> loaded = data.LoadAsync({"hat_settings"});
  EXPECT_EQ(data.Hats->LoadCount(), 0);
  Await(loaded);
  EXPECT_EQ(data.Hats->LoadCount(), 1);
  EXPECT_EQ(data.Settings->LoadCount(), 0);
  // The report names types, not groups: "SlowHats" stands for the group "slow". Its rows follow
  // the order of CacheEntries.
  EXPECT_EQ(data.ParsingTimes(),
            "LOADING total: 0 [ms]\n\nSlowHats => count: 0 time: 0 [ms]\nHats => count: 1 time: 0 [ms]\n"
            "HatSettings => count: 0 time: 0 [ms]\n"
            "\nPARSING total: 0 [ms]\n\nSlowHats => count: 0 time: 0 [ms]\nHats => count: 0 time: 0 [ms]\n"
            "HatSettings => count: 0 time: 0 [ms]\n");
}

TEST_F(StorageTest, DevelopmentBuildsReinstallRebuiltContent) {
  Ship("hats", ShippedHats);
  const std::string listing = Folder / "package/included_static_data.txt";
  auto built = std::filesystem::last_write_time(listing);
  for (const bool isProdBuild : {true, false}) {
    ASSERT_TRUE(Start("1.0", isProdBuild));
    Ship("hats", isProdBuild ? "7,1,TOP,{\"n\":\"First\"}" : "7,1,TOP,{\"n\":\"Second\"}");
    // Files written within one test can be too close in time to tell apart, so the listing is
    // moved on by a full hour.
    built += std::chrono::hours(1);
    std::filesystem::last_write_time(listing, built);
    ASSERT_TRUE(Start("1.0", isProdBuild));
    // With the version unchanged, a production build ignores the newer listing and keeps "Top
    // hat", while a development build takes over the content shipped last.
    EXPECT_EQ(NameOf(7), isProdBuild ? "Top hat" : "Second");
  }
}

TEST_F(StorageTest, PublishesInstallationProgress) {
  struct Screen : IEventListener<Data::StaticDataInstallationProgress>, Tracked {
    void OnEvent(Data::StaticDataInstallationProgress& arg) override {
      Seen += std::to_string(arg.Completed) + "/" + std::to_string(arg.Total) + " ";
    }
    std::string Seen;
  } screen;
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5");
  Core->EventsHub->Subscribe<Data::StaticDataInstallationProgress>(&screen);
  const Promise<> installed = Data::StaticDataInstaller::Install(LoggerFor("TEST"));
  EXPECT_TRUE(installed.IsPending()) << "one file a frame";
  Await(installed);
  // Await ticks Core before it steps the frame, so an event raised in the last step is still
  // waiting and needs one more tick.
  Core->Tick();
  EXPECT_EQ(screen.Seen, "0/2 1/2 2/2 ");
}

TEST_F(StorageTest, ServerChangesUpdateFilesAndLoadedEntries) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5\ndefault,{\"n\":\"Beret\"}");
  ASSERT_TRUE(Start("1.0"));
  // These pointers are taken before the patch. Code that holds an entry must see new values
  // through it, so the patch has to update the existing objects instead of replacing them.
  auto held = Data->Hats->Get(7);
  auto beret = Data->Settings->Default.Value();
  // Mixes what a frame may contain: CRLF line ends, a space after a group name, a group without a
  // type in HatData, a line without a comma, a group name that is a path, and a settings value
  // given as JSON inside a quoted string.
  Static->Save(
      "###STATICDATA###1766\r\n+hats|2|3\r\n10,2,FEZ,{\"n\":\"Fez\"}\r\n7,3,TOP,{\"n\":\"Tall hat\"}\r\n8,del\r\n"
      "+unknown_group \r\n1,{}\r\nno "
      "comma\r\n1,[]\r\n+../up\r\n1,{}\r\n+hat_settings\r\ndefault,\"{\\\"n\\\":\\\"Cloche\\\"}\"\r\n");
  EXPECT_EQ(held->Name.Value(), "Tall hat");
  EXPECT_EQ(NameOf(8), "none");
  EXPECT_EQ(beret->Name.Value(), "Cloche");
  // The file is merged in key order, so 10 moves behind 9 although it came first. Hat 8 stays as a
  // "del" line that the total does not count: 7, 9 and 10 make 3.
  EXPECT_EQ(Stored("hats"),
            "|2|3\n7,3,TOP,{\"n\":\"Tall hat\"}\n8,del\n9,2,CAP,{\"n\":\"Cap\"}\n10,2,FEZ,{\"n\":\"Fez\"}");
  // Lines of a group with no type are stored as they came, including two with the same key; only
  // the line ends are normalized.
  EXPECT_EQ(Stored("unknown_group"), "1,{}\nno comma\n1,[]");
  EXPECT_EQ(Stored("staticdata_sent_ts"), "1766");
  EXPECT_FALSE(std::filesystem::exists(Folder / "halvik/up.txt"));
}

TEST_F(StorageTest, AFailedWriteStillAppliesTheWholeFrameInMemory) {
  struct Listener : IEventListener<HatSettings>, Tracked {
    void OnEvent(HatSettings&) override { ++Count; }
    int Count = 0;
  } listener;
  EXPECT_FALSE(Start("1.0")) << "nothing is installed";
  // Delivers events left over from the start before the listener subscribes, so that Count covers
  // the patch alone.
  Core->Tick();
  Core->EventsHub->Subscribe<HatSettings>(&listener);
  const std::string frame = "###STATICDATA###5\n+hats|2|1\n7,1,TOP,{\"n\":\"Top hat\"}\n+hat_settings\nlimit,6";

  Write(PathOf("hats") + "/obstacle", "");  // a directory in the place of the file
  Static->Save(frame);
  Core->Tick();
  EXPECT_EQ(NameOf(7), "Top hat");
  EXPECT_EQ(Data->Settings->Limit.Value(), 6);
  EXPECT_EQ(listener.Count, 1);
  // One group that cannot be written holds back the timestamp of the whole frame, although both
  // groups were applied in memory. Recording 5 would mean that hats is never sent again.
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 0) << "so that the server is asked again";
  EXPECT_EQ(Stored("staticdata_sent_ts"), "");

  std::filesystem::remove_all(PathOf("hats"));
  // The same frame is accepted again once the path is free, and only now is its timestamp stored.
  Static->Save(frame);
  EXPECT_EQ(Stored("staticdata_sent_ts"), "5");
}

TEST_F(StorageTest, ABareHeaderKeepsTheStoredColumns) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  Static->Save("###STATICDATA###5\n+hat_settings\n+hats\n9,2,CAP,{\"n\":\"Hood\"}");
  // The bare header gives neither columns nor total. The stored 2 is kept, since the lines still
  // have two index columns, while the old total is dropped.
  EXPECT_TRUE(Stored("hats").starts_with("|2\n7,"));
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 5) << "a group without entries is no failure";
  ASSERT_TRUE(Start("1.0"));
  EXPECT_EQ(NameOf(9), "Hood");
}

TEST_F(StorageTest, ACountMismatchForcesAReinstall) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  // Replacing hat 7 leaves 3 entries where the frame claims 9. The patch is not written, and
  // clearing the recorded version makes the next start of 1.0 install again.
  Static->Save("###STATICDATA###5\n+hats|2|9\n7,1,TOP,{\"n\":\"Wrong\"}");
  EXPECT_EQ(Stored("hats"), ShippedHats);
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 0);
  EXPECT_EQ(Preferences::GetText(Data::InstalledVersionKey), "");
  ASSERT_TRUE(Start("1.0"));
  EXPECT_EQ(NameOf(7), "Top hat");
}

TEST_F(StorageTest, CountsStoredEntriesNotLoadedOnes) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5");
  ASSERT_TRUE(Start("1.0"));
  // The fez exists only in memory: 4 hats are loaded while 3 are stored. Deleting hat 8 leaves 2
  // stored and 3 loaded, so the total of 2 is right only when stored entries are counted.
  Static->ApplyAbTest("+hats\n10,1,FEZ,{\"n\":\"A test's fez\"}");
  Static->Save("###STATICDATA###5\n+hats|2|2\n8,del\n+hat_settings|0|1\nlimit,6");
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 5);
  Open("1.0");  // the patch arrives before the first load
  // Nothing is loaded yet, so the total must come from the file: hats 7 and 9 plus the returning 8
  // make 3.
  Static->Save("###STATICDATA###6\n+hats|2|3\n8,1,BOW,{\"n\":\"Back\"}");
  Await(Data->LoadAsync());
  EXPECT_EQ(NameOf(8) + NameOf(9) + NameOf(10), "BackCapnone");
  EXPECT_EQ(Data->CurrentStaticDataTimestamp(), 6);
}

TEST_F(StorageTest, ValidatesTotalsAgainstLoadableEntries) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5");
  // A header without a total is not checked. The key x is no number, so that line adds nothing and
  // 3 entries face a total of 4. A total of 0 is refused for hats but accepted for hat_settings.
  const std::pair<std::string, bool> cases[] = {{"+hats|2|3", true},         {"+hats|2|0", false},
                                                {"+hats|2", true},           {"+hats|2|4\nx,1,BAD,{}", false},
                                                {"+hat_settings|0|0", true}, {"+hat_settings|0|2", false}};
  for (const auto& [block, isRight] : cases) {
    // Forgetting the version makes Start install again, which also resets the timestamp to 0.
    // Without this, the 5 from one accepted case would still be there in the next.
    Preferences::DeleteAll();
    ASSERT_TRUE(Start("1.0"));
    Static->Save("###STATICDATA###5\n" + block);
    EXPECT_EQ(Data->CurrentStaticDataTimestamp() == 5, isRight) << block;
  }
}

TEST_F(StorageTest, PublishesMergesAndCountErrors) {
  struct Listener : IEventListener<Hats>, IEventListener<Data::StaticDataCountError>, Tracked {
    void OnEvent(Hats&) override { Received += "hats "; }
    void OnEvent(Data::StaticDataCountError& error) override {
      Received += Format("{0} {1}/{2} ", error.Group, error.Local, error.Remote);
    }
    std::string Received;
  } listener;
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  Core->Tick();
  Core->EventsHub->Subscribe<Hats>(&listener);
  Core->EventsHub->Subscribe<Data::StaticDataCountError>(&listener);
  Static->ApplyAbTest("+hats\n9,del");
  Core->Tick();
  EXPECT_EQ(std::exchange(listener.Received, ""), "hats ");
  Static->Save("###STATICDATA###5\n+hats\n7,del");
  Static->Save("###STATICDATA###6\n+hats|2|9");
  Core->Tick();
  // The first "hats" is the merge of frame 5; "hats 2/9" is the count error of frame 6, which
  // publishes no merge. Local is 2 because the file lost only hat 7; the A/B test removed hat 9
  // from memory alone.
  EXPECT_EQ(listener.Received, "hats hats 2/9 ");
}

TEST_F(StorageTest, RejectsMalformedFrames) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  // A frame needs a header with a timestamp. The last two would delete hat 7 if they were applied.
  for (std::string_view text : {"", "\n\r\n", "###STATICDATA###\n+hats\n7,del", "+hats\n7,del"}) Static->Save(text);
  EXPECT_EQ(NameOf(7), "Top hat");
  EXPECT_EQ(Stored("hats"), ShippedHats);
}

TEST_F(StorageTest, AbTestValuesLastUntilTheNextLoad) {
  Ship("hats", ShippedHats);
  Ship("hat_settings", "limit,5");
  ASSERT_TRUE(Start("1.0"));
  // Unlike Save, this accepts a header without a timestamp, and a group that HatData lacks does
  // not stop the others from being applied.
  Static->ApplyAbTest("###STATICDATA_AB###\n+hat_settings\nlimit,9\n+hats|2|3\n7,1,TOP,{\"n\":\"Test\"}\n+none\n1,{}");
  EXPECT_EQ(NameOf(7) + std::to_string(Data->Settings->Limit.Value()), "Test9");
  Await(Data->LoadAsync());
  EXPECT_EQ(NameOf(7) + std::to_string(Data->Settings->Limit.Value()), "Top hat5");
}

TEST_F(StorageTest, StoresPatchesThatArriveAfterQuit) {
  Ship("hats", ShippedHats);
  ASSERT_TRUE(Start("1.0"));
  EXPECT_TRUE(Data::Storage::ParsingTimes().starts_with("LOADING total: "));
  Application->Quit();
  Static->Save("###STATICDATA###5\n+hats|2|3\n7,1,TOP,{\"n\":\"Late\"}");
  // After Quit the loaded entries no longer change, but the patch still reaches the file, where
  // the next load can find it.
  EXPECT_EQ(NameOf(7), "Top hat");
  EXPECT_TRUE(Stored("hats").find("Late") != std::string::npos);
  EXPECT_EQ(Data::Storage::ParsingTimes(), "<service_not_found>");
}

}  // namespace Halvik
