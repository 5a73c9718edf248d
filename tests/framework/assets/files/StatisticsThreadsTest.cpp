/*
 * Checks how loaded files are recorded, stored on disk and uploaded to a server that runs inside
 * the test. Add makes a record, frames write it to the store, and passing time starts an upload
 * whose answer removes the batch; Received then reads what the server has counted. Config is set
 * before StartRun creates the statistics, while Url may change during a run, since it is asked for
 * through a function.
 */
#include "framework/assets/statistics/BundleLoadStatistics.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/net/HttpClient.h"
#include "server/GameServer.h"
#include "tests/framework/assets/files/AssetFilesTest.h"

namespace Halvik {
namespace {

class LoadStatisticsThreadsTest : public AssetFilesTest {
 protected:
  // Also simulates a restart: the previous run stops and only the data folder remains.
  void StartRun() {
    if (Stats) {
      // The frames let the last records reach the file. The ticker has to go before Stats is
      // replaced, because it is identified by the old object's address.
      Frame();
      Frame();
      Sequences::StopAll(Runner);
      Core->RemoveTicker(Stats.get());
    }
    Stats = BundleLoadStatistics::Create([this] { return Url; }, Config);
  }
  void Add(std::uint64_t id) { Stats->AddLoadedGraphic({id, "file.png"}); }
  void Pass(int seconds) {
    for (int frame = 0; frame < seconds * 4; ++frame) Frame(0.25);
  }
  // Lets time pass until an upload starts. Returns its log line.
  std::string NextUpload() {
    std::string log;
    EXPECT_TRUE(FramesUntil([&] {
      Frame(0.25);
      log = Logged();
      return log.find("sending to: ") != log.npos;
    }));
    return log;
  }
  int StoredCount() {
    // Two frames give the records time to be written. Each one is counted by its SessionId, and a
    // file that cannot be read counts as 0.
    Frame();
    Frame();
    return CountOf("SessionId", ReadFile(Folder / "halvik/assets_stats.json").value_or(""));
  }
  bool AwaitEmptyStore() {
    return FramesUntil([&] { return StoredCount() == 0; });
  }
  nlohmann::json Received() {
    return nlohmann::json::parse(HttpClient::SendAndWait({.Url = ServerUrl + "/client/file-stats/"}).Body);
  }

  // The order matters: members are initialized as declared, and ServerUrl needs the server's port.
  Server::GameServer Server{{}};
  const std::string ServerUrl = "http://127.0.0.1:" + std::to_string(Server.Port());
  std::string Url = ServerUrl;
  AssetsStatsConfig Config{.EnableStatsCollecting = true};
  std::shared_ptr<BundleLoadStatistics> Stats;
};

TEST_F(LoadStatisticsThreadsTest, RecordsNothingWhenOff) {
  Config.EnableStatsCollecting = false;
  StartRun();
  Add(1);
  Pass(20);
  EXPECT_EQ(StoredCount(), 0);
  EXPECT_EQ(CountOf("sending to", Logged()), 0);
}

TEST_F(LoadStatisticsThreadsTest, SendsEachFileOncePerRunInBatches) {
  Config.MaxDataToSend = 2;
  StartRun();
  std::jthread([&] {
    // The repeated 2 and the 0 are not recorded, which leaves 1, 2, 3 and the late 4. The
    // temporary thread has joined before the time turns late.
    for (const std::uint64_t id : {1, 2, 2, 0, 3}) Add(id);
  });
  Stats->SetTimeLate(true);
  Add(4);
  EXPECT_EQ(StoredCount(), 4);
  // The limit of 2 applies to early and late records separately, so the first batch has 2 + 1
  // records and the second the remaining early one.
  EXPECT_EQ(CountOf("/client/file-stats/\nearly: 2\nlate: 1", NextUpload()), 1);
  EXPECT_EQ(CountOf("early: 1\nlate: 0", NextUpload()), 1);
  ASSERT_TRUE(AwaitEmptyStore());
  EXPECT_EQ(Received(), R"({"early": {"1": 1, "2": 1, "3": 1}, "late": {"4": 1}})"_json);
  Add(1);
  EXPECT_EQ(StoredCount(), 0);
}

TEST_F(LoadStatisticsThreadsTest, TimeBecomesLateAfterFiveMinutesInTheForeground) {
  Url = "<missing>";
  StartRun();
  Pass(299);
  Application->NotifyApplicationPaused(true);
  Pass(5);
  Application->NotifyApplicationPaused(false);
  // Still without focus, so these five seconds do not count either. The two frames after the first
  // record bring 299.5 to 300, which makes the second record late.
  Pass(5);
  Application->NotifyApplicationFocused(true);
  Pass(1);  // without the two skipped frames: 299.5 seconds
  Add(1);
  Frame(0.25);
  Frame(0.25);
  Add(2);
  Pass(20);

  Url = ServerUrl;  // the records have waited for it
  NextUpload();
  ASSERT_TRUE(AwaitEmptyStore());
  EXPECT_EQ(Received(), R"({"early": {"1": 1}, "late": {"2": 1}})"_json);
}

TEST_F(LoadStatisticsThreadsTest, AnUnansweredBatchIsSentByTheNextRun) {
  // No server answers here, so the batches end without a reply and their records stay in the
  // store.
  Url = "http://127.0.0.1:1";
  StartRun();
  Add(1);
  NextUpload();
  Add(2);
  NextUpload();  // so the first has ended
  Add(3);

  Url = ServerUrl;
  StartRun();
  Add(1);
  NextUpload();
  ASSERT_TRUE(AwaitEmptyStore());
  // File 1 was recorded in both runs, as the once-per-run rule starts afresh with each run.
  EXPECT_EQ(Received()["early"], R"({"1": 2, "2": 1, "3": 1})"_json);
}

TEST_F(LoadStatisticsThreadsTest, RecordsOfTheLastFrameAreStoredOnQuit) {
  StartRun();
  Add(1);
  Application->Quit();
  EXPECT_EQ(CountOf("SessionId", ReadFile(Folder / "halvik/assets_stats.json").value_or("")), 1);
}

TEST_F(LoadStatisticsThreadsTest, ARefusedBatchIsDropped) {
  // The server answers this path with 404. Unlike silence, a refusal removes the batch from the
  // store.
  Config.API = "nowhere/";
  StartRun();
  Add(1);
  NextUpload();
  ASSERT_TRUE(AwaitEmptyStore());
  EXPECT_EQ(CountOf("cannot send assets stats, code: 404", Logged()), 1);
}

}  // namespace
}  // namespace Halvik
