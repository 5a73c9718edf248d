/*
 * Drives a PerformanceMonitor by hand and compares the JSON its Session stores with exact text.
 * Most tests call Start, which builds the Session and the monitor on top of it, let time and
 * frames go by with Pass, and read the outcome through Stored. Tests about older sessions write
 * their files with Put, and Send carries an upload through to its callback. Settings is shared
 * with the running monitor, so the upload options can still be changed after Start. The two
 * PerformanceMath tests need no monitor and check the arithmetic alone.
 */
#include <thread>

#include "engine/app/DeviceFacts.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/diagnostics/perf/Benchmark.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"
#include "framework/diagnostics/perf/PerformanceMonitor.h"
#include "framework/diagnostics/perf/recorders/EngineProfilerRecorder.h"
#include "tests/framework/core/CoreFixture.h"
#include "tests/framework/net/Peer.h"

namespace Halvik::PerformanceMonitoring {

namespace {

class PerformanceMonitorThreads : public CoreTest {
 protected:
  // Members are destroyed only after this body, so Store and Monitor still exist while Core shuts
  // down. Simulated is static and would otherwise carry a pretended network into the next test.
  ~PerformanceMonitorThreads() override {
    Core->Shutdown();
    DeviceFacts::Simulated.reset();
  }

  // Surplus session folders are removed during this call, so a test about them must Put them
  // first. Monitor and Store are null until it has run, and Stored, Send and a Pass with frames
  // all dereference them.
  PerformanceMonitor& Start() {
    Store = std::make_shared<Session>(*Core, Settings->MaxSessionsToKeep);
    Monitor = std::make_shared<PerformanceMonitor>(*Core, Settings, Store);
    Core->AddService<IPerformanceMonitor>(Monitor);
    Monitor->Initialize();
    return *Monitor;
  }
  // Ticks all frames first and then moves the clock once, so 25 frames and 500 ms give 50 frames
  // per second. The extra half microsecond keeps a sum of fractions from ending just below a whole
  // millisecond, where cutting it to an integer would lose one.
  void Pass(int milliseconds, int frames = 0) {
    for (int frame = 0; frame < frames; ++frame) Monitor->Tick();
    Clock->Step(milliseconds / 1000.0 + 5e-7);
  }
  // Flushes first so that values still held by the Session reach the file. "none" means that no
  // file exists, unlike "{}", which is a file without values. The number in the path is the id of
  // the running session.
  std::string Stored(const std::string& file) {
    Store->Flush();
    const std::string path = "halvik/perf/monitor/1700000000/" + file + ".json";
    std::exception_ptr error;
    return Storage->FileExists(path) ? *LoadFile(*Storage, path, error) : "none";
  }
  void Put(const std::string& path, const std::string& text) {
    SaveFile(*Storage, "halvik/perf/monitor/" + path, text);
  }
  bool Has(const std::string& session) { return Storage->DirectoryExists("halvik/perf/monitor/" + session); }
  // Starts an upload and ticks Core until the callback has reported. The second SendData must be
  // refused because the first is still under way. HasFailure ends the loop after a failed
  // expectation, since a refused first call might never report and the test would hang.
  bool Send() {
    std::optional<bool> result;
    EXPECT_TRUE(Monitor->SendData([&](bool success) { result = success; }));
    EXPECT_FALSE(Monitor->SendData({}));
    while (!result && !HasFailure()) {
      Core->Tick();
      std::this_thread::yield();
    }
    return result.value_or(false);
  }

  std::shared_ptr<PerformanceMonitorSettings> Settings = std::make_shared<PerformanceMonitorSettings>();
  std::shared_ptr<Session> Store;
  std::shared_ptr<PerformanceMonitor> Monitor;
};

TEST(PerformanceMath, AnOverflowKeepsTheAverageAndAPositiveCount) {
  Statistic statistic;
  // The sum of these values does not fit into 64 bits. The average must then stay at the largest
  // value instead of turning negative, and the count restarts at 1 instead of reaching 3.
  for (const std::int64_t value : {INT64_MAX, INT64_MAX, std::int64_t{1}}) MathHelper::MinMaxAvg(value, statistic);
  EXPECT_EQ(statistic.Avg, INT64_MAX);
  EXPECT_EQ(statistic.Count, 1);
}

TEST(PerformanceMath, GeneratorsConvertSamples) {
  // One number serves both generators: 40,000,000 bytes / 1024 is 39,062.5, cut to 39,062, while
  // as nanoseconds per frame it means 25 frames per second.
  EngineCounter counter{.Read = [] { return 40'000'000; }, .IsInBytes = true, .Capacity = 2};
  counter.TakeSample();
  EXPECT_EQ(KilobytesValueGenerator().GetValue(counter), 39'062);
  // With one of two samples taken the mean is 20,000,000 ns, hence 50. Once both places are filled
  // it is 40,000,000 ns, hence 25, and the third sample does not change that.
  EXPECT_EQ(FpsValueGenerator().GetValue(counter), 50) << "the missing sample counts as 0";
  counter.TakeSample();
  counter.TakeSample();
  EXPECT_EQ(FpsValueGenerator().GetValue(counter), 25);
}

TEST_F(PerformanceMonitorThreads, DurationsAccumulateWithoutPausedOrInvalidatedTime) {
  Start();
  for (const int milliseconds : {0, 5, 3}) {
    const auto stat = Monitor->BeginDuration("screen_show", "home");
    Pass(milliseconds);
    // The second spent paused must not show up in the result, although the measurement stays open
    // across it.
    Application->NotifyApplicationPaused(true);
    Pass(1000);
    Application->NotifyApplicationPaused(false);
    stat->End();
  }
  const auto dropped = Monitor->BeginDuration("screen_show", "home");
  Pass(500);
  dropped->Invalidate();
  dropped->End();
  // The three shows add up to 0 + 5 + 3 = 8 ms, and 8 / 3 is cut to 2. The show of 0 ms counts in
  // avg and cnt but does not become the minimum. The invalidated 500 ms leave no trace, even
  // though End is called afterwards.
  EXPECT_EQ(Stored("screen_show/home"), R"({"min":3,"max":5,"avg":2,"cnt":3})");
}

TEST_F(PerformanceMonitorThreads, NamesCannotLeaveTheSessionFolder) {
  Start();
  // Group and name become the folder and file name of the stored JSON, so an empty text, a space,
  // a slash or a line break yields no measurement at all. Callers therefore have to expect a null
  // pointer.
  for (const char* name : {"", "battle line", "../up", "a/b", "a\n"}) {
    EXPECT_EQ(Monitor->BeginDuration("group", name), nullptr) << name;
    EXPECT_EQ(Monitor->BeginFPS(name, "name"), nullptr) << name;
  }
}

TEST_F(PerformanceMonitorThreads, TheFrameRateIsWeightedByTimeAndOnlyRealMemoryIsReported) {
  Settings->EnabledRecorders = 1 | 64 | 128;
  Start();
  for (const auto& [milliseconds, frames] : {std::pair(500, 25), std::pair(1000, 20)}) {
    Pass(milliseconds, frames);
    Monitor->CollectSessionData();
  }
  // The rates are 25 / 0.5 s = 50 and 20 / 1 s = 20. Weighted by time the average is 45 frames /
  // 1.5 s = 30; a plain mean of the two would give 35.
  EXPECT_EQ(Stored("session/fps"), R"({"min":20,"max":50,"avg":30,"cnt":2})");
  EXPECT_EQ(Stored("session/mem_gc_used"), "{}");
  RecorderData before, after;
  ASSERT_TRUE(Monitor->GetSystemMemoryData(before));
  // Filling the 64 MiB with a nonzero byte makes the process really occupy the pages. The check
  // asks for only half of that growth, which leaves room for memory released elsewhere in the
  // meantime.
  const std::vector<char> ballast(64 << 20, 'x');
  [[maybe_unused]] const char* volatile visible = ballast.data();  // keeps the compiler from removing it
  Monitor->CollectSessionData();
  Monitor->GetSystemMemoryData(after);
  EXPECT_GT(*after.Last - *before.Last, 32 << 10);
}

TEST_F(PerformanceMonitorThreads, RequestsAreRecordedByKindOfNetwork) {
  DeviceFacts::Simulated = SimulatedNetwork{.Kind = NetworkKind::Carrier};
  Start();
  const auto answer = [&](std::int64_t duration, std::int64_t size, const std::function<void(INetworkStat&)>& before) {
    const auto stat = Monitor->BeginNetwork("logged_nop");
    before(*stat);
    stat->SetDuration(duration);
    stat->SetResponseSize(size);
    stat->End();
  };
  // Ends before the 5 s and the Tick below, so the simulated carrier network has not been noticed
  // yet and the request is filed as unreachable.
  answer(7, 7, [](INetworkStat&) {});
  Pass(5000);
  Monitor->Tick();
  const auto dropped = Monitor->BeginNetwork("logged_nop");
  dropped->SetWaiting();
  dropped->Invalidate();
  answer(100, 2000, [](INetworkStat&) {});
  answer(300, 1000, [](INetworkStat& stat) { stat.SetWaiting(); });
  // Losing focus between begin and end discards the request. Had it counted, the mean duration
  // below would be 9400 / 3 = 3133 instead of 200.
  answer(9000, 9000, [&](INetworkStat&) { Application->NotifyApplicationFocused(false); });
  const auto lost = Monitor->BeginNetwork("logged_nop");
  lost->NoResponse();
  lost->End();
  EXPECT_EQ(Stored("network_unreachable/logged_nop"), R"({"min":7,"max":0,"avg":7,"cnt":1})");
  // Network files reuse the four usual keys: min is the mean duration, (100 + 300) / 2 = 200, max
  // the number of requests that waited, avg the mean size, (2000 + 1000) / 2 = 1500, and cnt the
  // number of requests.
  EXPECT_EQ(Stored("network_mobile/logged_nop"), R"({"min":200,"max":1,"avg":1500,"cnt":2})");
  EXPECT_EQ(Stored("network_mobileunresponsive/logged_nop"), R"({"min":1,"max":1,"avg":1,"cnt":1})");
}

TEST_F(PerformanceMonitorThreads, AFlowsTotalLeavesOutStepsThatWaitForThePlayer) {
  Start();
  // Starting a second flow under the same key replaces the first, whose End then stores nothing.
  const auto replaced = Monitor->StartFlow("shop", "old");
  const auto flow = Monitor->StartFlow("shop", FlowSteps{"booting", 100, "start", "total"});
  replaced->End();
  Pass(20);
  // The false keeps this step out of the total, which becomes 100 + 20 + 3 = 123. Its own 3000 ms
  // are still stored under its name.
  flow->NextStep("asking", false);
  Pass(3000);
  flow->NextStep("loading");
  Pass(3);
  EXPECT_EQ(Monitor->GetFlow("shop"), flow);
  flow->End();
  EXPECT_EQ(Monitor->GetFlow("shop"), nullptr);
  EXPECT_EQ(Stored("shop/old"), "none");
  EXPECT_EQ(Stored("shop/-duration__asking"), R"({"min":3000,"max":3000,"avg":3000,"cnt":1})");
  EXPECT_EQ(Stored("shop/total"), R"({"min":123,"max":123,"avg":123,"cnt":1})");
}

TEST_F(PerformanceMonitorThreads, OnlyTheNewestSessionsAreKept) {
  for (const char* session : {"100", "200", "300", "400", "500", "notes"})
    Put(std::string(session) + "/_device.json", "{}");
  Start();
  std::string left;
  for (const char* session : {"100", "200", "300", "400", "500", "notes"})
    left += Has(session) ? std::string(session) + " " : "";
  // The oldest numbered folders go first. "notes" is no session id, so it is neither counted nor
  // removed, and the running session refuses removal as well.
  EXPECT_EQ(left, "300 400 500 notes ");
  EXPECT_FALSE(Store->TryRemoveSessionData(1'700'000'000));
}

TEST_F(PerformanceMonitorThreads, DamagedFilesDoNotBlockTheUpload) {
  // Session 100 has a device file that is cut off and session 200 has none. Neither can be sent,
  // so both folders are deleted and the search moves on to 300, where only the broken file is left
  // out.
  Put("100/_device.json", "{\"version\":");
  Put("200/session/fps.json", "{}");
  Put("300/_device.json", R"({"version":"1.2","user_id":null})");
  Put("300/session/fps.json", R"({"avg":30})");
  Put("300/startup_flow/booting.json", R"({"cnt":1})");
  Put("300/startup_flow/broken.json", "{\"cnt\"");
  Start();
  const std::optional<SessionUpload> upload = Store->TryGetDataToSend();
  ASSERT_TRUE(upload);
  EXPECT_EQ(upload->SessionId, 300);
  EXPECT_NE(upload->Main.find(R"("session":{"fps":{"avg":30}})"), std::string::npos) << upload->Main;
  EXPECT_NE(upload->Main.find(R"("user_id":null)"), std::string::npos) << upload->Main;
  EXPECT_EQ(upload->Extra, R"([{"cnt":1,"n":"booting","t":"startup_flow"}])");
  EXPECT_FALSE(Has("100") || Has("200"));
}

TEST_F(PerformanceMonitorThreads, ASessionIsRemovedOnlyOnceTheServerHasAcceptedIt) {
  Peer server;
  // Atomic because the server calls the handler on a thread of its own while the test changes the
  // answer.
  std::atomic<const char*> reply;
  std::atomic<int> status = 200;
  server.OnHttp = [&](const Peer::Request& request, Peer::Response& response) {
    EXPECT_TRUE(request.body().starts_with("main="));
    EXPECT_EQ(request.body().find("extra="), std::string::npos);
    response.body() = reply;
    response.result(status);
  };
  Core->AddService(std::make_shared<HttpClient>(Core->Dispatcher));
  Settings->RemoveDataOnEveryNetworkError = false;
  Start();
  for (const ApiType api : {ApiType::WebClient, ApiType::EngineWebRequest}) {
    Put("100/_device.json", "{}");
    Settings->Api = api;
    Settings->ServerUrl = "";
    EXPECT_FALSE(Monitor->SendData({}));
    Settings->ServerUrl = "http://127.0.0.1:1/";
    EXPECT_FALSE(Send());
    Settings->ServerUrl = server.Url("http");
    // These answers arrive with status 200, so the body alone decides: anything but an "ok" status
    // leaves the session in place for another try.
    for (const char* refusal : {R"({"status":"error"})", "<html>", "null", "{}"}) {
      reply = refusal;
      EXPECT_FALSE(Send()) << refusal;
    }
    status = 503;
    EXPECT_FALSE(Send());
    EXPECT_TRUE(Has("100"));
    // 413 says that the body is too large. Sending the same data again could not succeed, so this
    // refusal deletes the session, whereas 503 keeps it.
    status = 413;
    EXPECT_FALSE(Send());
    EXPECT_FALSE(Has("100")) << "it would hold up the later ones";

    Put("100/_device.json", "{}");
    status = 200;
    reply = R"({"status":"ok"})";
    EXPECT_TRUE(Send());
    EXPECT_FALSE(Has("100"));
    EXPECT_FALSE(Monitor->SendData({}));
  }
}

TEST_F(PerformanceMonitorThreads, ABenchmarkRunsOnceAndReports) {
  const auto benchmark = Start().BeginBenchmark("dice");
  Pass(500, 25);
  benchmark->End();
  // Discards the earlier log lines, so the search below can only find the message caused by
  // starting a finished benchmark.
  Logged();
  benchmark->Start();
  EXPECT_NE(Logged().find("cannot start benchmark dice, current state: Finished"), std::string::npos);
  BenchmarkData data = *benchmark->Data();
  data.Battery = {BatteryStatus::Full, BatteryStatus::Discharging, 0.8f, 0.75f};
  const std::string report = data.ToString();
  EXPECT_TRUE(report.starts_with("BENCHMARK name: dice \n\nduration: 500 [ms]\nFPS avg: 50 [f/s]\n")) << report;
  // The two spaces enclose an empty place: a memory difference without a value is printed as
  // nothing, not as 0.
  EXPECT_NE(report.find("System used diff:  [kB]"), std::string::npos) << report;
  EXPECT_TRUE(report.ends_with("at Start: 80.0%\nBattery Level at End: 75.0%\nBattery Level Change: -5.0%\n"))
      << report;
}

}  // namespace

}  // namespace Halvik::PerformanceMonitoring
