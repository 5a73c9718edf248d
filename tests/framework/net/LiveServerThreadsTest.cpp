/*
 * Plays real clients and a real server against each other in one process, over local WebSocket
 * connections. The fixture writes a little static data, starts the server and enters Ann; tests
 * enter more players as needed. A request goes out through Ask, which runs frames until its
 * promise settles, and the results are then read from the player's Live data. WithWorld reaches
 * into the server's own state, and Faults makes the server stall, refuse or cut connections.
 */
#include <fstream>
#include <random>
#include <set>

#include "server/GameServer.h"
#include "server/features/chat/Chats.h"
#include "server/game/World.h"
#include "tests/framework/net/NetFixture.h"

namespace Halvik {
namespace {

using namespace std::chrono_literals;

// The server clock returns this times a billion, 1.8e18, which still fits into std::int64_t.
// Battle start times are compared with it unscaled.
constexpr std::int64_t Noon = 1'800'000'000;

// Real clients against a real server with a frozen clock.
struct LiveServerThreads : NetTest {
  // The content has to be on disk before the server is constructed. Each stream is a temporary, so
  // its file is flushed and closed at the end of its own statement. A failed ASSERT inside Enter
  // leaves only Enter, not this constructor.
  LiveServerThreads() {
    std::filesystem::create_directories(Folder / "content/halvik/static_data");
    std::ofstream(Folder / "content/halvik/static_data/static_gamesettings.txt") << "hello,\"world\"\n";
    std::ofstream(Folder / "content/halvik/static_data/staticdata_sent_ts.txt") << "77\n";
    Server::Options options{.Content = Folder / "content", .Developer = true};
    options.Clock = [] { return Noon * 1'000'000'000; };
    Game = std::make_unique<Server::GameServer>(options);
    Enter(Ann);
  }

  // Creates an account over the new connection and then loads the player with it. The reply to
  // createplayer is merged into Live before its promise settles, so the token can be read from
  // there right away.
  void Enter(TestPlayer& seat) {
    Connect(seat, "ws://127.0.0.1:" + std::to_string(Game->Port()));
    auto created = seat.Client->Send(Create());
    ASSERT_TRUE(FramesUntilSettled(created));
    ASSERT_EQ(ErrorOf(created), "");
    // Connect's LoggedMessageParams reads seat.Token through a reference. It has to be set before
    // player/init, which would otherwise go out with the default token.
    seat.Token = seat.Live->Login->Token.Value();
    ASSERT_EQ(ErrorOf(Ask(seat, PlainMessage("player/init"))), "");
  }
  static UnLoggedMessage Create() {
    UnLoggedMessage message("createplayer");
    message.Add("lang", "en");
    return message;
  }
  // Uses EXPECT because ASSERT needs a function returning void. A refused request is not a failure
  // here; callers pass the promise to ErrorOf and compare the text.
  template <class TMessage>
  Promise<> Ask(TestPlayer& seat, TMessage message) {
    auto answer = seat.Client->Send(std::move(message));
    EXPECT_TRUE(FramesUntilSettled(answer));
    return answer;
  }

  // Picks a battle that has started by Noon and still has unfinished lines, and hands its id back
  // through the reference so that the caller can look up the score. With several candidates the
  // last one visited wins; with none, battle keeps the caller's value.
  static PlainMessage Roll(const TestPlayer& seat, std::int64_t& battle) {
    for (const auto& [id, log] : seat.Live->Battles->Value()) {
      if (log->Start.Value() <= Noon && log->FinishedLines.Value() < log->Lines.Value()) battle = id;
    }
    PlainMessage roll("battle/move");
    roll.Add("multiplier", 1);
    // ScoreOf reads the fighters under the same key, 9, so the two must change together.
    roll.Add("line", 9);
    roll.Add("battle_id", battle);
    roll.Add("dev_force_move", "Attack");
    roll.AddFlag("is_auto", false);
    return roll;
  }
  static PlainMessage Say(const std::string& text, std::int64_t to) {
    PlainMessage message("chat/addchat");
    message.Add("msg", text);
    message.Add("player2_id", to);
    return message;
  }
  // Looks at what the client has merged, not at the server. Chat is null until some chat data has
  // arrived, which counts as not having the message.
  static bool HasChatMessage(const TestPlayer& seat, std::string_view text) {
    if (!seat.Live->Chat) return false;
    return std::ranges::any_of(seat.Live->Chat->Value(), [&](auto& line) { return line.second->Text.Value() == text; });
  }
  // The battle must already be in the seat's data, because the lookup is dereferenced at once. A
  // missing line or player counts as a score of 0.
  static std::int64_t ScoreOf(const TestPlayer& seat, std::int64_t battle, std::int64_t player) {
    auto fighters = GetOrDefault(GetOrDefault(seat.Live->Battles, battle)->Fighters, 9);
    if (!fighters) return 0;
    for (const auto& fighter : fighters->Value()) {
      if (fighter->Id.Value() == player) return fighter->Score.Value();
    }
    return 0;
  }

  // Declared before the players so that it is destroyed after them: each seat stops its client
  // while the server is still running.
  std::unique_ptr<Server::GameServer> Game;
  TestPlayer Ann, Ben;
};

TEST_F(LiveServerThreads, ARollIsSeenByBothPlayersAndPaidOnce) {
  Enter(Ben);
  const std::int64_t ann = Ann.Live->Player->Id.Value();
  Game->WithWorld([&](Server::World& world) {  // into the same guild
    auto& mover = world.Players[Ben.Live->Player->Id.Value()];
    // Has to come before the guild is reassigned, since mover.Guild still names the old guild
    // here.
    std::erase(world.Guilds[mover.Guild].Members, mover.Id);
    mover.Guild = Ann.Live->Player->Guild.Value();
    world.Guilds[mover.Guild].Members.push_back(mover.Id);
  });
  // The guild was changed directly in the world and Ben's first player/init ran in the old one, so
  // he loads his data again.
  ASSERT_EQ(ErrorOf(Ask(Ben, PlainMessage("player/init"))), "");
  const std::int64_t energy = Ann.Live->Player->Energy.Value();
  std::int64_t battle = 0;
  ASSERT_EQ(ErrorOf(Ask(Ann, Roll(Ann, battle))), "");
  EXPECT_EQ(Ann.Live->Player->Energy.Value(), energy - 1);
  // Without this check the comparison below could hold as 0 == 0, with nothing having reached Ben.
  EXPECT_GT(ScoreOf(Ann, battle, ann), 0);
  // Ann's score came with her own answer, but Ben made no request, so his copy arrives at some
  // later frame.
  EXPECT_TRUE(FramesUntil([&] { return ScoreOf(Ben, battle, ann) == ScoreOf(Ann, battle, ann); }));
}

TEST_F(LiveServerThreads, APrivateMessageReachesOnlyItsRecipient) {
  TestPlayer eve;
  Enter(Ben);
  Enter(eve);
  ASSERT_EQ(ErrorOf(Ask(Ann, Say("Cześć 👋", Ben.Live->Player->Id.Value()))), "");
  ASSERT_TRUE(FramesUntil([&] { return HasChatMessage(Ben, "Cześć 👋"); }));
  // A full round trip after Ben has the text gives a stray copy for eve the chance to arrive
  // before the check.
  ASSERT_EQ(ErrorOf(Ask(eve, PlainMessage("player/void"))), "");
  EXPECT_FALSE(HasChatMessage(eve, "Cześć 👋"));
}

TEST_F(LiveServerThreads, StaticDataIsSavedBeforeThePromiseResolves) {
  struct Storage : IStaticDataStorage {
    Promise<> Initialize() override { return Promise<>::Resolved(); }
    void Save(std::string_view data) override { Saved = data; }
    void ApplyAbTest(std::string_view) override {}
    std::string Saved;
  };
  auto storage = std::make_shared<Storage>();
  Core->AddService<IStaticDataStorage>(storage);
  UnLoggedMessage request("getstaticdata");
  request.Add("ts", 1);
  auto answer = Ann.Client->Send(request);
  std::string atAnswer;
  // Copies the data inside the callback. Reading storage after the wait would also accept a save
  // that came later in the same frame as the promise.
  answer.Then([&] { atAnswer = storage->Saved; });
  ASSERT_TRUE(FramesUntilSettled(answer));
  // 77 is the content of staticdata_sent_ts.txt from the fixture, while the request above reported
  // 1.
  EXPECT_TRUE(atAnswer.starts_with("###STATICDATA###77\n")) << atAnswer;
  EXPECT_NE(atAnswer.find("hello,\"world\""), std::string::npos);
  EXPECT_EQ(Ann.Live->StaticDataTs.Value(), 77);
}

TEST_F(LiveServerThreads, HandlesMaintenanceAndASecondDevice) {
  Game->Faults.StartMaintenance(600s);
  ASSERT_TRUE(FramesUntil([&] { return std::ranges::count(Events.Lines, "State: GameStateMaintenance") == 1; }));
  EXPECT_EQ(Ann.Live->MaintenanceOn.Value(), 600);
  // Tells announced maintenance apart from an unreachable server, which also sets MaintenanceOn
  // but with this flag raised.
  EXPECT_FALSE(Ann.Live->MaintenanceOn.IsServerDown);
  Game->Faults.EndMaintenance();

  Enter(Ben);
  // From here on Ben acts as Ann's second device: his next player/init carries her token, and the
  // server is expected to drop her connection.
  Ben.Token = Ann.Token;
  ASSERT_EQ(ErrorOf(Ask(Ben, PlainMessage("player/init"))), "");
  ASSERT_TRUE(FramesUntil([&] { return !Ann.Client->IsConnectionCreated(); }));
  EXPECT_EQ(ErrorOf(Ask(Ann, PlainMessage("player/shopbuy", true))), "communication stopped");
  Core->Tick();
  EXPECT_FALSE(Events.IsBlocked);
  // Restore is the hook from which a client may reconnect. If it ran here, the two devices could
  // go on pushing each other out.
  EXPECT_EQ(std::ranges::count(Events.Lines, "restore"), 0);
  EXPECT_TRUE(Ben.Client->IsConnected());
}

TEST_F(LiveServerThreads, RecoversFromATimeoutAndServerDowntime) {
  // PlainMessage("player/void") goes out as the task "logged/player/void", so the fault needs the
  // prefixed name.
  Game->Faults.NeverAnswer("logged/player/void");
  auto lost = Ann.Client->Send(PlainMessage("player/void"));
  for (int frame = 0; frame < 100; ++frame) Core->Tick();
  // Just beyond the usual limit of 12 seconds. The frames before it let the request get under way
  // first.
  Clock->Step(12.1);
  ASSERT_TRUE(FramesUntil([&] { return std::ranges::count(Events.Lines, "full restart") == 1; }));
  Game->Faults.RefuseUpgrades(502);
  // "full restart" is only recorded by the fixture, so the test does the game's part and recreates
  // the client itself. That rejects the lost request at once, without waiting for a frame.
  Ann.Client->RecreateClient("restart");
  EXPECT_EQ(ErrorOf(lost), "recreating connection");
  ASSERT_TRUE(FramesUntil([&] { return Ann.Live->MaintenanceOn.IsServerDown; }));
  Game->Faults.RefuseUpgrades(0);
  // Moves past the half second that the client keeps between two connections.
  Clock->Step(1);
  Ann.Client->RecreateClient("again");
  EXPECT_EQ(ErrorOf(Ask(Ann, PlainMessage("player/void"))), "");
}

TEST_F(LiveServerThreads, VerifiesTheServerCertificate) {
  const std::string key = Folder / "key.pem", certificate = Folder / "certificate.pem";
  ASSERT_EQ(std::system(("openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2 -subj "
                         "/CN=test -addext subjectAltName=IP:127.0.0.1 -keyout " +
                         key + " -out " + certificate + " 2>/dev/null")
                            .c_str()),
            0);
  Server::GameServer secure({.Certificate = certificate, .PrivateKey = key});
  struct Listener final : IWebSocketListener {
    void OnUpgradeResponse(const UpgradeResponse&) override {}
    void OnOpen() override { Received = "open"; }
    void OnClosed(std::uint16_t, const std::string&) override { Received = "closed"; }
    void OnError(const std::string& reason) override { Received = reason; }
    void OnText(std::string) override {}
    void OnBinary(std::string) override {}
    std::string Received;
  };
  const std::string port = std::to_string(secure.Port());
  struct Case {
    std::string Host;
    std::string Trusted;
    bool IsFine;
  };
  // In the second case the certificate is trusted, yet it does not name the host localhost, so the
  // handshake has to fail.
  for (const Case& with :
       {Case{"127.0.0.1", certificate, true}, Case{"localhost", certificate, false}, Case{"127.0.0.1", "", false}}) {
    // Each case gets a new listener, as a result left from the previous case would end the wait
    // immediately.
    auto listener = std::make_shared<Listener>();
    WebSocketSettings settings{.Url = "wss://" + with.Host + ":" + port, .TrustedCertificates = with.Trusted};
    WebSocket socket(settings, listener, Core->Dispatcher);
    ASSERT_TRUE(FramesUntil([&] { return !listener->Received.empty(); }));
    EXPECT_TRUE(listener->Received.starts_with(with.IsFine ? "open" : "TLS handshake failed")) << listener->Received;
  }
}

// Cuts the connection a thousand times at random moments while the player keeps sending requests.
TEST_F(LiveServerThreads, DisconnectsNeverSilentlyLoseOrDuplicateRequests) {
  constexpr int Cuts = 1000;
  Enter(Ben);
  const std::int64_t ann = Ann.Live->Player->Id.Value(), ben = Ben.Live->Player->Id.Value();
  Ben.Client->StopClient("only Ann plays");

  // Settled counts calls of either callback and must end at 1. Received counts the different
  // messages on the server that carry this word.
  struct Word {
    Promise<> Answer;
    int Settled = 0;
    int Received = 0;
  };
  // The callbacks keep references to the words, so each is allocated on its own and stays in place
  // when the vector grows.
  std::vector<std::unique_ptr<Word>> words;
  Ann.OnRestore = [&] { Ann.Client->RecreateClient("lost"); };
  // Puts the word's index into its text, so the first one is "word 0". listen uses that number to
  // find the entry again.
  auto say = [&] {
    auto& word = *words.emplace_back(std::make_unique<Word>());
    word.Answer = Ann.Client->Send(Say("word " + std::to_string(words.size() - 1), ben));
    word.Answer.Then([&word] { ++word.Settled; });
    word.Answer.Catch([&word] { ++word.Settled; });
  };
  // The server keeps only the newest hundred messages.
  std::set<std::string> seen;
  auto listen = [&] {
    Game->WithWorld([&](Server::World& world) {
      // The conversation is read from the player with the smaller id, whichever of the two that
      // is.
      Server::Player& owner = world.Players.at(std::min(ann, ben));
      for (const auto& [channel, messages] : owner.State<Server::ChatHistoryState>().Channels) {
        for (const auto& [key, message] : messages.items()) {
          std::string text = message["msg"];
          // The key decides what is new: a message met again by a later call is skipped, while a
          // second delivery has another key and raises Received to 2. "word 17" gives index 17.
          if (text.starts_with("word ") && seen.insert(key).second) ++words[std::stoul(text.substr(5))]->Received;
        }
      }
    });
  };

  // Advance the clock only to reconnect, so that no request times out on a slow machine.
  auto isConnected = [&] {
    // FramesUntil calls this before each frame, so ten calls without a connection add up to the
    // half second needed before the next one.
    if (!Ann.Client->IsConnected()) Clock->Step(0.05);
    return Ann.Client->IsConnected();
  };
  // Each attempt says a new word, and only "communication stopped" leads to another try. The
  // assertions leave just this lambda, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
  auto sayUntilAnswered = [&] {
    do {  // the last cut may not have been noticed yet
      ASSERT_TRUE(FramesUntil(isConnected));
      say();
      ASSERT_TRUE(FramesUntilSettled(words.back()->Answer));
    } while (ErrorOf(words.back()->Answer) == "communication stopped");
    ASSERT_EQ(ErrorOf(words.back()->Answer), "");
  };

  // The fixed seed repeats the same choices on each run, though thread timing still varies.
  std::minstd_rand random(7);
  for (int cuts = 0; cuts < Cuts; ++cuts) {
    if (cuts % 40 == 0) {
      ASSERT_NO_FATAL_FAILURE(sayUntilAnswered());
    }
    for (unsigned frame = random() % 12; frame > 0; --frame) {
      if (random() % 3 == 0) say();
      Core->Tick();
      std::this_thread::sleep_for(std::chrono::microseconds(random() % 300));
    }
    Game->Faults.CutConnections();
    // Ten cuts bring about 18 words, from 5.5 frames on average with a word in one of three. That
    // is well below the hundred messages kept, so words are counted before they drop out.
    if (cuts % 10 == 0) listen();
    // Sometimes cut again before the client has reconnected.
    if (random() % 4 == 0) continue;
    ASSERT_TRUE(FramesUntil(isConnected));
  }

  ASSERT_NO_FATAL_FAILURE(sayUntilAnswered());
  // Brings Ann's data up to date after the last cut, for the comparison with a fresh client below.
  ASSERT_EQ(ErrorOf(Ask(Ann, PlainMessage("player/init"))), "");
  listen();
  int answered = 0;
  for (std::size_t at = 0; at < words.size(); ++at) {
    const Word& word = *words[at];
    EXPECT_EQ(word.Settled, 1) << "word " << at;
    // A rejected word may have been received or not, because a cut can hit before the request
    // arrives or after it was handled. Only a second delivery is wrong.
    EXPECT_LE(word.Received, 1) << "word " << at << " was delivered twice";
    if (word.Answer.IsResolved()) {
      ++answered;
      EXPECT_EQ(word.Received, 1) << "word " << at << " was acknowledged but not delivered";
    }
  }
  // sayUntilAnswered alone yields 26 answers: 25 in the loop, at cuts 0, 40 and so on up to 960,
  // and one after it.
  EXPECT_GT(answered, 20);
  // At least one word must have been rejected, or the cuts would have tested nothing.
  EXPECT_LT(answered, static_cast<int>(words.size()));

  // Loads the same account from nothing, to compare with the data Ann built up from many merges
  // and reconnects.
  TestPlayer fresh;
  Connect(fresh, "ws://127.0.0.1:" + std::to_string(Game->Port()));
  fresh.Token = Ann.Token;
  ASSERT_EQ(ErrorOf(Ask(fresh, PlainMessage("player/init"))), "");
  EXPECT_EQ(ToJson(Ann.Live->Player), ToJson(fresh.Live->Player));
  auto withoutMarks = [](std::string json) {  // merged elements carry "del":0
    // The searched text is 8 characters long, so {"del":0,"id":3} becomes {"id":3}.
    for (std::size_t at; (at = json.find("\"del\":0,")) != json.npos;) json.erase(at, 8);
    return json;
  };
  // A plain comparison keeps two long JSON texts out of the failure output.
  EXPECT_TRUE(withoutMarks(ToJson(Ann.Live->Battles)) == ToJson(fresh.Live->Battles));
}

}  // namespace
}  // namespace Halvik
