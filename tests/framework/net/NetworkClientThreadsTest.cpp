/*
 * Runs the real client against a scripted server and checks the order, pairing, timing and failure
 * of requests. ScriptedServer records each request and passes it to Answer on another thread; the
 * frames it returns reach Live, the promises and the events while the test runs frames. Answer is
 * called without a lock, so tests set it before Start. What depends on the network is awaited with
 * FramesUntil, and time limits are crossed by stepping Clock.
 */
#include "framework/net/ConnectionDebugger.h"
#include "tests/framework/net/NetFixture.h"
#include "tests/framework/net/Peer.h"

namespace Halvik {
namespace {

using namespace std::chrono_literals;
using Texts = std::vector<std::string>;

// A server that answers through a function. Each returned string is sent as one frame.
struct ScriptedServer : Peer {
  // By default the request's id is sent back, which is enough to resolve its promise. An empty
  // list leaves the request unanswered, and the text "close" ends the connection instead of being
  // sent.
  std::function<Texts(const std::string& request, int reqId)> Answer = [](auto&, int reqId) {
    return Texts{"{\"req_id\":" + std::to_string(reqId) + "}"};
  };
  // Guards Requests, which the server side appends to while the test reads it.
  std::mutex Lock;
  Texts Requests;
  std::atomic<int> Connections{0};

  ScriptedServer() {
    OnSocket = [this](Socket& socket) {
      ++Connections;
      // Ends when Answer returns "close", or when read throws because the connection is gone.
      while (true) {
        boost::beast::flat_buffer buffer;
        socket.read(buffer);
        std::string request = boost::beast::buffers_to_string(buffer.data());
        {
          std::scoped_lock guard(Lock);
          // Recorded before Answer runs, so Count() already includes a request whose answer is
          // held back.
          Requests.push_back(request);
        }
        socket.text(true);
        // The id is read from behind the first colon, so it must be the first field of the
        // request. stoi stops at the comma after the number.
        for (const std::string& frame : Answer(request, std::stoi(request.substr(request.find(':') + 1)))) {
          if (frame == "close") return socket.close(boost::beast::websocket::close_code::normal);
          socket.write(boost::asio::buffer(frame));
        }
      }
    };
  }
  ~ScriptedServer() { Stop(); }  // stop before the members above are destroyed

  int Count() {
    std::scoped_lock guard(Lock);
    return static_cast<int>(Requests.size());
  }
};

struct NetworkClientThreads : NetTest {
  void Start(IDataUpdateListener<SampleRoot>* listener = nullptr) {
    Connect(Own, Server.Url("ws"), listener);
    ASSERT_TRUE(FramesUntil([&] { return Client->IsConnected(); }));
  }
  Promise<> Ask(std::string_view name, bool isBlocking = false) { return Client->Send(PlainMessage(name, isBlocking)); }

  // Declared before Own, so the client is stopped before the server goes away.
  ScriptedServer Server;
  TestPlayer Own;
  // References to the members of Own, so they also show the client that a later Connect puts
  // there.
  std::shared_ptr<SampleRoot>& Live = Own.Live;
  std::shared_ptr<GameNetworkClient>& Client = Own.Client;
};

TEST_F(NetworkClientThreads, MergesThenResolvesThenPublishes) {
  struct Listener final : IDataUpdateListener<SampleRoot> {
    explicit Listener(EventRecorder& events) : Events(events) {}
    void OnDataUpdate(SampleRoot& update, SampleRoot& live) override {
      if (!update.Player) return;
      // live.Player is still null if the listener runs ahead of the merge, which the expected
      // "before" proves.
      Events.Add("listener " + std::to_string(update.Player->Gems.Value()) + (live.Player ? " late" : " before"));
    }
    EventRecorder& Events;
  } listener(Events);
  // One frame with two messages, of which only the first carries the request's id.
  Server.Answer = [](auto&, int reqId) {
    std::string answer = "{\"req_id\":" + std::to_string(reqId) + ",\"player\":{\"gems\":5}}";
    return Texts{answer + std::string(DataParser::SEPARATOR) + "{\"ts\":1}"};
  };
  Start(&listener);
  auto message = std::make_shared<PlainMessage>("player/void");
  auto answer = Client->Send(message);
  answer.Then([&] { Events.Add("promise " + std::to_string(Live->Player->Gems.Value())); });
  ASSERT_TRUE(FramesUntil([&] { return Events.Lines.size() == 3; }));
  EXPECT_EQ(Events.Take(), (Texts{"listener 5 before", "promise 5", "hub 5"}));
  // Calls Answer again with the same id to rebuild the whole frame. RawData must hold just the
  // first of its two parts.
  EXPECT_EQ(message->RawData + std::string(DataParser::SEPARATOR) + "{\"ts\":1}", Server.Answer("", message->Id)[0]);
  EXPECT_EQ(message->UpdateNumber, 1) << "not the number of the following message";
  // Both parts of the frame count as updates, while the request keeps number 1, that of its own
  // part.
  EXPECT_EQ(Live->UpdateNumber(), 2);
}

TEST_F(NetworkClientThreads, KeepsOneRequestInFlightAndBlocksInputForBlockingOnes) {
  std::atomic<bool> mayAnswer{false};
  // The capture copies the default Answer before the assignment replaces it, so the new function
  // can delay the old one. The flag is atomic because the server waits for it on another thread.
  Server.Answer = [&, answer = Server.Answer](auto& request, int reqId) {
    while (!mayAnswer) std::this_thread::sleep_for(1ms);
    return answer(request, reqId);
  };
  Start();
  auto first = Ask("a");
  auto second = Ask("b", true);
  auto third = Ask("c");
  // Input is blocked although "b" is still queued behind "a": blocking starts with Send, not with
  // transmission.
  ASSERT_TRUE(FramesUntil([&] { return Server.Count() == 1 && Events.IsBlocked; }));
  EXPECT_EQ(Client->WaitingForRequestsCount(), 1);
  // The request in flight still counts as scheduled, hence 3 here and 1 above.
  EXPECT_EQ(Client->ScheduledMessagesCount(), 3);
  mayAnswer = true;
  ASSERT_TRUE(FramesUntilSettled(third));
  EXPECT_TRUE(first.IsResolved() && second.IsResolved() && third.IsResolved());
  Core->Tick();
  EXPECT_FALSE(Events.IsBlocked);
  ASSERT_EQ(Server.Count(), 3);
  EXPECT_NE(Server.Requests[1].find("\"task\":\"logged/b\""), std::string::npos);
}

TEST_F(NetworkClientThreads, FailsARequestThatTheServerRefuses) {
  Server.Answer = [](const std::string& request, int reqId) {
    // Both kinds reject the promise with the same text and differ only in the event: "ymsg" shows
    // an error, while "error" puts the game into a critical state.
    std::string kind = request.find("soft") != request.npos ? "ymsg" : "error";
    return Texts{"{\"req_id\":" + std::to_string(reqId) + ",\"" + kind + "\":\"no\"}"};
  };
  Start();
  auto soft = Ask("soft");
  auto hard = Ask("hard");
  ASSERT_TRUE(FramesUntilSettled(hard));
  EXPECT_EQ(ErrorOf(soft), "failed request");
  EXPECT_EQ(ErrorOf(hard), "failed request");
  Core->Tick();
  EXPECT_EQ(Events.Take(), (Texts{"error no", "State: GameStateCritical Error: no"}));
}

TEST_F(NetworkClientThreads, AListenerExceptionFailsOnlyItsOwnRequest) {
  struct Listener final : IDataUpdateListener<SampleRoot> {
    void OnDataUpdate(SampleRoot& update, SampleRoot&) override {
      // Player can be used without a check because each answer below carries one.
      if (update.Player->Gems.Value() == 1) throw std::runtime_error("no such battle");
    }
  } listener;
  // The counter lives in the lambda, so the first answer has 1 gem and makes the listener throw,
  // and the second has 2.
  Server.Answer = [gems = 0](auto&, int reqId) mutable {
    std::string id = std::to_string(reqId);
    return Texts{"{\"req_id\":" + id + ",\"player\":{\"gems\":" + std::to_string(++gems) + "}}"};
  };
  Start(&listener);
  auto failed = Ask("a");
  auto next = Ask("b");
  ASSERT_TRUE(FramesUntilSettled(next));
  EXPECT_EQ(ErrorOf(failed), "failed request");
  EXPECT_TRUE(next.IsResolved());
  EXPECT_EQ(Live->Player->Gems.Value(), 2);
}

TEST_F(NetworkClientThreads, AppliesFramesAndStaticDataInArrivalOrder) {
  struct Storage : IStaticDataStorage {
    explicit Storage(NetworkClientThreads& test) : Test(test) {}
    Promise<> Initialize() override { return Promise<>::Resolved(); }
    void Save(std::string_view data) override { Add(data); }
    void ApplyAbTest(std::string_view data) override { Add("AB " + std::string(data)); }
    void Add(std::string_view data) {
      // Adds the gems merged so far, which shows where among the frames the data was handled. Some
      // player data must have been merged by then.
      Test.Events.Add(std::string(data) + " at " + std::to_string(Test.Live->Player->Gems.Value()));
    }
    NetworkClientThreads& Test;
  };
  Core->AddService<IStaticDataStorage>(std::make_shared<Storage>(*this));
  Server.Answer = [](auto&, int reqId) {
    Texts frames;
    for (int gems = 1; gems <= 40; ++gems) {
      // Vary the frame size so that parsing finishes out of order.
      std::string padding(gems % 5 == 0 ? 200'000 : 1, 'x');
      frames.push_back("{\"player\":{\"gems\":" + std::to_string(gems) + "},\"x\":\"" + padding + "\"}");
    }
    std::string separator(DataParser::SEPARATOR);
    // One frame with five parts, the second of them empty. The id comes last, so the promise
    // resolves only after everything before it has been applied.
    frames.push_back("###STATICDATA###9" + separator + separator + "{\"player\":{\"gems\":50}}" + separator +
                     "###STATICDATA_AB###" + separator + "{\"req_id\":" + std::to_string(reqId) + "}");
    return frames;
  };
  struct Listener final : IDataUpdateListener<SampleRoot> {
    void OnDataUpdate(SampleRoot& update, SampleRoot&) override {
      if (update.Player) Seen.push_back(update.Player->Gems.Value());
    }
    std::vector<std::int64_t> Seen;
  } listener;
  Start(&listener);
  ASSERT_TRUE(FramesUntilSettled(Ask("a")));
  // 40 single frames plus the part with 50 gems; the other parts have no player.
  ASSERT_EQ(listener.Seen.size(), 41u);
  EXPECT_TRUE(std::ranges::is_sorted(listener.Seen));
  std::erase_if(Events.Lines, [](auto& line) { return line.starts_with("hub"); });
  // Static data is saved after frame 40 but ahead of the 50 in its own frame, and the AB part
  // after that.
  EXPECT_EQ(Events.Take(), (Texts{"###STATICDATA###9 at 40", "AB ###STATICDATA_AB### at 50"}));
}

TEST_F(NetworkClientThreads, MergesAtMostNineFramesPerTickAndNoneBehindAnAnswer) {
  Start();
  // Builds a parsed response without any network. An id of 0 marks a push, another id an answer.
  auto frame = [](int gems, int reqId = 0) {
    auto response = std::make_shared<NetworkResponse>();
    std::string json = Format(R"({{"player":{{"gems":{0}}},"req_id":{1}}})", gems, reqId);
    response->Messages.push_back({Json::Deserialize<SampleRoot>(json), json});
    return response;
  };
  // A second warehouse works on the same Live object. The connected client has sent nothing, so
  // only the frames given here change it.
  GameDataWarehouse warehouse;
  warehouse.Initialize(Core->Logger, [](auto&) {}, {}, Live);
  for (int gems = 1; gems <= 12; ++gems) warehouse.OnNetworkDataReceived(frame(gems));
  warehouse.Tick();
  EXPECT_EQ(Live->Player->Gems.Value(), 9);
  warehouse.Tick();
  EXPECT_EQ(Live->Player->Gems.Value(), 12);
  // Frame 14 is the answer. The tick stops there although only two of the nine allowed merges are
  // used, and 15 waits for the next one.
  for (int gems = 13; gems <= 15; ++gems) warehouse.OnNetworkDataReceived(frame(gems, gems == 14 ? 7 : 0));
  warehouse.Tick();
  EXPECT_EQ(Live->Player->Gems.Value(), 14) << "listeners could not tell a later push from the answer";
  warehouse.Tick();
  EXPECT_EQ(Live->Player->Gems.Value(), 15);
}

TEST_F(NetworkClientThreads, RestartsTheGameWhenAResponseTimesOut) {
  Server.Answer = [](auto&, int) { return Texts{}; };
  Start();
  auto patient = std::make_shared<PlainMessage>("slow");
  patient->TimeoutSeconds = 30;
  struct Case {
    std::shared_ptr<PlainMessage> Message;
    double Limit;
  };
  // A request that allows 30 seconds is given up only after 32. Stepping by exactly the limit must
  // do nothing, and another 0.01 must trigger the restart.
  for (const Case& with : {Case{std::make_shared<PlainMessage>("usual"), 12}, Case{patient, 32}}) {
    int before = Server.Count();
    auto answer = Client->Send(with.Message);
    // The clock may move only once the request has reached the server. The frames after this let
    // the client notice that it was sent.
    ASSERT_TRUE(FramesUntil([&] { return Server.Count() > before; }));
    for (int frame = 0; frame < 5; ++frame) Core->Tick();
    Clock->Step(with.Limit);
    for (int frame = 0; frame < 5; ++frame) Core->Tick();
    EXPECT_EQ(Events.Take(), Texts{});
    Clock->Step(0.01);
    ASSERT_TRUE(FramesUntil([&] { return Events.Lines.size() == 2; }));
    EXPECT_EQ(Events.Lines[0], "full restart");
    EXPECT_TRUE(Events.Take()[1].starts_with("error network: ")) << "no error was shown to the player";
    // The timeout leaves the promise open; recreating the client is what rejects it.
    EXPECT_TRUE(answer.IsPending());
    Client->RecreateClient("restart");
    EXPECT_EQ(ErrorOf(answer), "recreating connection");
    ASSERT_TRUE(FramesUntil([&] { return Client->IsConnected(); }));
    // Drops what the reconnect recorded, since the next case expects an empty list before its
    // limit.
    Events.Take();
  }
}

TEST_F(NetworkClientThreads, EndsEachRequestMeasurementOnce) {
  struct Stat : INetworkStat {
    Stat(Texts& ends, std::string name) : Ends(ends), Name(std::move(name)) {}
    void SetDuration(std::int64_t) override {}
    void SetResponseSize(std::int64_t) override {}
    void SetWaiting() override {}
    void NoResponse() override {}
    // End and Invalidate both record the name, so a measurement finished twice, by whatever route,
    // would appear twice.
    void End() override { Ends.push_back(Name); }
    void Invalidate() override { Ends.push_back(Name); }
    Texts& Ends;
    std::string Name;
  };
  struct Monitor : INetworkMonitor {
    std::shared_ptr<INetworkStat> BeginNetwork(const std::string& name) override {
      return std::make_shared<Stat>(Ends, name);
    }
    std::int32_t GetWaitingForServerResponseDelayMS() const override { return 0; }
    Texts Ends;
  };
  auto monitor = std::make_shared<Monitor>();
  Core->AddService<INetworkMonitor>(monitor);
  Server.Answer = [answer = Server.Answer](const std::string& request, int reqId) {
    return request.find("answered") == request.npos ? Texts{} : answer(request, reqId);
  };
  Start();
  ASSERT_TRUE(FramesUntilSettled(Ask("answered")));
  Ask("lost");
  Ask("queued");
  // Exceeds the 12 second limit of "lost". "queued" is still waiting behind it, and its
  // measurement has to end as well.
  Clock->Step(13);
  ASSERT_TRUE(FramesUntil([&] { return std::ranges::count(Events.Lines, "full restart") == 1; }));
  Client->RecreateClient("restart");
  EXPECT_EQ(monitor->Ends, (Texts{"logged_answered", "logged_lost", "logged_queued"}));
}

TEST_F(NetworkClientThreads, ALostConnectionRejectsTheQueueAndResynchronizes) {
  Server.Answer = [](auto&, int) { return Texts{"close"}; };
  Start();
  Promise<> again;
  auto first = Ask("a", true);
  // Sends a new request while the queue is being rejected. It must not be swept away with the old
  // ones.
  first.Catch([&] { again = Ask("again"); });
  auto second = Ask("b");
  ASSERT_TRUE(FramesUntilSettled(second));
  EXPECT_EQ(ErrorOf(first), "communication stopped");
  EXPECT_EQ(ErrorOf(second), "communication stopped");
  EXPECT_TRUE(again.IsPending()) << "sent in reply to the failure, it belongs to the next connection";
  Core->Tick();
  EXPECT_EQ(Events.Take(), (Texts{"restore", "reload"}));
  EXPECT_FALSE(Events.IsBlocked);
  // Neither "b" nor "again" was sent: the first was rejected in the queue, and the second waits
  // for a connection that this test does not open.
  EXPECT_EQ(Server.Count(), 1);
}

TEST_F(NetworkClientThreads, WaitsHalfASecondBetweenConnections) {
  Start();
  // The half second runs from the first connection: 0.2 + 0.299 = 0.499 is too early, and another
  // 0.002 makes 0.501.
  Clock->Step(0.2);
  auto waiting = Ask("a");
  Client->RecreateClient("first");
  EXPECT_FALSE(waiting.IsPending());
  Client->RecreateClient("second", [&] { Events.Add("created"); });
  for (int frame = 0; frame < 20; ++frame) Core->Tick();
  Clock->Step(0.299);
  Core->Tick();
  EXPECT_FALSE(Client->IsConnected());
  Clock->Step(0.002);
  ASSERT_TRUE(FramesUntil([&] { return Client->IsConnected(); }));
  ASSERT_TRUE(FramesUntil([&] { return Server.Connections >= 2; }));  // the server counts after the handshake
  // The second RecreateClient takes the place of the first, which was still waiting, so just one
  // connection is added and "created" appears once.
  EXPECT_EQ(Server.Connections, 2);
  EXPECT_EQ(std::ranges::count(Events.Lines, "created"), 1);
}

TEST_F(NetworkClientThreads, ServerDownEntersMaintenance) {
  Server.AcceptsUpgrade = [](auto&) { return false; };
  Server.OnHttp = [](auto&, Peer::Response& response) { response.result(502); };
  // Start cannot be used here, as it waits for a connection that the server refuses.
  Connect(Own, Server.Url("ws"));
  auto waiting = Ask("a", true);
  ASSERT_TRUE(FramesUntilSettled(waiting));
  EXPECT_TRUE(Live->MaintenanceOn.IsServerDown);
  EXPECT_EQ(Live->MaintenanceOn.Value(), 900);
  ASSERT_TRUE(FramesUntil([&] { return Events.Lines.size() == 2; }));
  EXPECT_EQ(Events.Take(), (Texts{"reload", "State: GameStateMaintenance"}));
  EXPECT_FALSE(Events.IsBlocked);

  Clock->Step(100);
  bool isDown = false;
  Client->RecreateClient("again", {}, [&] { isDown = true; });
  ASSERT_TRUE(FramesUntil([&] { return isDown; }));
  // 900 seconds minus the 100 that passed. Another failed attempt must not start the 900 again.
  EXPECT_EQ(Live->MaintenanceOn.Value(), 800) << "the end stays where it was";
}

TEST_F(NetworkClientThreads, ADeviceChangeRejectsAllRequests) {
  Server.Answer = [](auto&, int) { return Texts{"{\"status\":\"device_changed\"}", "close"}; };
  // Otherwise the pause below would itself reject the request, and the device change would go
  // untested.
  Settings->StopCommunicationOnPause = false;
  Start();
  auto first = Ask("a", true);
  Application->NotifyApplicationPaused(true);  // does not unblock input
  Application->NotifyApplicationPaused(false);
  ASSERT_TRUE(FramesUntilSettled(first));
  auto later = Ask("b", true);
  EXPECT_EQ(ErrorOf(later), "communication stopped");
  // Long enough for a waiting reconnect to show itself; none may come until RecreateClient is
  // called.
  Clock->Step(60);
  for (int frame = 0; frame < 20; ++frame) Core->Tick();
  EXPECT_FALSE(Events.IsBlocked);
  EXPECT_FALSE(Client->IsConnectionCreated());
  EXPECT_EQ(std::ranges::count(Events.Lines, "restore"), 0);
  Client->RecreateClient("resumed");
  EXPECT_TRUE(FramesUntil([&] { return Client->IsConnected(); }));
}

TEST_F(NetworkClientThreads, PauseAndRequiredUpdateStopCommunication) {
  Server.Answer = [](const std::string& request, int) {
    return request.find("logged/b") == request.npos ? Texts{} : Texts{"{\"version_required\":\"2.0\"}"};
  };
  Start();
  auto paused = Ask("a");
  Application->NotifyApplicationPaused(true);
  // The pause rejects the request immediately, with no frame in between.
  EXPECT_EQ(ErrorOf(paused), "communication stopped");
  // Passes the half second required between connections.
  Clock->Step(1);
  Client->RecreateClient("resumed");
  ASSERT_TRUE(FramesUntil([&] { return Client->IsConnected(); }));
  Events.Take();
  auto old = Ask("b", true);
  ASSERT_TRUE(FramesUntilSettled(old));
  ASSERT_TRUE(FramesUntil([&] { return Events.Lines.size() == 2; }));
  EXPECT_EQ(Events.Take(), (Texts{"reload", "State: GameStateUpdateRequired Error: 2.0"}));
  EXPECT_FALSE(Events.IsBlocked);
}

TEST_F(NetworkClientThreads, SendsKeepAliveOnlyWhenEnabled) {
  Start();
  for (int frame = 0; frame < 3; ++frame) Core->Tick();
  Clock->Step(15);
  for (int frame = 0; frame < 3; ++frame) Core->Tick();
  EXPECT_EQ(Client->ScheduledMessagesCount(), 0);
  Client->SetKeepAlive(true);
  Clock->Step(15);
  ASSERT_TRUE(FramesUntil([&] { return Server.Count() == 1; }));
  // The keep-alive is an unlogged message. The closing brace in the searched text shows that no
  // token follows the version.
  EXPECT_NE(Server.Requests[0].find("\"version\":\"1.0\",\"task\":\"unlogged/nop\"}"), std::string::npos);
}

TEST_F(NetworkClientThreads, NeverLogsAccountTokens) {
  // The token is sent once in a valid answer and once in broken JSON, which cannot be masked by
  // way of its parsed fields.
  Server.Answer = [this](auto&, int reqId) {
    return Texts{"{\"login\":{\"id\":1,\"token\":\"" + Own.Token + "\"},\"req_id\":" + std::to_string(reqId) + "}",
                 "{\"token\":\"" + Own.Token + "\",broken"};
  };
  Start();
  ASSERT_TRUE(FramesUntilSettled(Ask("player/init")));
  // The broken frame follows the first answer and may still be under way when that promise
  // settles. A second answer arrives behind it.
  ASSERT_TRUE(FramesUntilSettled(Ask("player/void")));
  std::string log = Logged() + ConnectionDebugger::GetLog();
  // Shows that the message was logged at all; without it, the search for the token could succeed
  // on an empty log.
  EXPECT_NE(log.find("\"token\":\"***\""), std::string::npos);
  EXPECT_EQ(log.find(Own.Token), std::string::npos);
}

TEST_F(NetworkClientThreads, TruncatesLongMessagesInPlayerLogs) {
  // Counts characters, not bytes: {"msg":"żżżżżż","to has 19 characters but 25 bytes in UTF-8.
  Settings->WebClientConfig.LoggingOptions.TruncateReceiveMessageLength = 19;
  Server.Answer = [this](auto&, int reqId) {
    return Texts{R"({"msg":"żżżżżż","token":")" + Own.Token + "\",\"req_id\":" + std::to_string(reqId) + "}"};
  };
  Start();
  ASSERT_TRUE(FramesUntilSettled(Ask("player/void")));
  std::string log = Logged();
  EXPECT_NE(log.find("count: 1): {\"msg\":\"żżżżżż\",\"to…\n"), std::string::npos) << log;
  EXPECT_EQ(log.find(Own.Token), std::string::npos);
}

TEST_F(NetworkClientThreads, TheSocketLogsToTheFileOnly) {
  Settings->WebClientConfig.LoggingOptions.ProductionLogLevel = LogLevel::All;
  Server.Answer = [](auto&, int) { return Texts{"close"}; };
  Start();
  Ask("player/void");
  // With an empty scheme the URL starts with "://", and substr(3) leaves the part after it.
  const std::string entry = "[WEB_SOCKET] " + Server.Url("", "").substr(3) + ": ";
  std::string log;
  // The log file is read anew on each frame until the close is in it. The 1000 is the code of the
  // normal close sent by ScriptedServer.
  ASSERT_TRUE(FramesUntil([&] {
    log = Core->LogReader->ReadCurrent().value_or("");
    return log.find(entry + "closed by the server: 1000") != log.npos;
  })) << log;
  EXPECT_NE(log.find(entry + "open"), std::string::npos) << log;
  EXPECT_EQ(Logged().find("[WEB_SOCKET]"), std::string::npos);
}

// Start itself asserts that the connection is made, so afterwards only the logged result of the
// failed ping needs checking.
TEST_F(NetworkClientThreads, ConnectsEvenIfThePingFails) {
  Settings->SendRequestBeforeEstablishingConnection = true;
  Server.OnHttp = [](auto&, Peer::Response& response) { response.result(500); };
  Start();
  EXPECT_NE(Logged().find("get request (" + Server.Url("http", "/ping/") + ") result: ProtocolError"),
            std::string::npos);
}

TEST_F(NetworkClientThreads, DevToolsDelayRequestsAndFakeEmptyResponses) {
  DeviceInfo developers(true, {.IsProdBuild = false});
  Start();
  auto* tools = Core->GetService<WebSocketsDevTools>();
  ASSERT_NE(tools, nullptr);
  // 3000 ms hold the request back: nothing has arrived after 2.9 seconds, and at 3.1 it goes out.
  tools->SetDelayMilliseconds(3000);
  auto slow = Ask("slow");
  Clock->Step(2.9);
  for (int frame = 0; frame < 20; ++frame) Core->Tick();
  EXPECT_EQ(Server.Count(), 0);
  Clock->Step(0.2);
  ASSERT_TRUE(FramesUntilSettled(slow));
  EXPECT_EQ(Server.Count(), 1);

  tools->SetDelayMilliseconds(0);
  tools->SetAlwaysEmptyResponse(true);
  auto answered = Ask("answered here");
  ASSERT_TRUE(FramesUntilSettled(answered));
  EXPECT_TRUE(answered.IsResolved());
  // Still 1, because the client answered this request itself and the server never received it.
  EXPECT_EQ(Server.Count(), 1);
}

}  // namespace
}  // namespace Halvik
