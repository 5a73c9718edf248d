/*
 * Runs the WebSocket client against a Peer over loopback and checks what its listener is told
 * about messages, upgrades, idle connections, failures and destruction. The client gets a
 * HandDispatcher, whose queue moves only while a test is inside RunUntil, and the recorder turns
 * each event into a line of text to compare. The server's handlers run on Peer's threads at the
 * same time, so what they share with a test is either atomic or read only after an event that must
 * come later.
 */
#include <gtest/gtest.h>

#include "framework/net/WebSocket.h"
#include "tests/framework/net/Peer.h"

namespace Halvik {
namespace {

using namespace std::chrono_literals;
namespace beast = boost::beast;

// Records a socket's events.
struct SocketRecorder final : IWebSocketListener {
  void OnUpgradeResponse(const UpgradeResponse& response) override {
    Add("upgrade " + std::to_string(response.StatusCode));
    Headers = response.Headers;
  }
  void OnOpen() override { Add("open"); }
  void OnClosed(std::uint16_t code, const std::string& reason) override {
    Add("closed " + std::to_string(code) + " " + reason);
    HasEnded = true;
  }
  void OnError(const std::string& reason) override {
    Add("error");
    Error = reason;
    HasEnded = true;
  }
  void OnText(std::string message) override { Add("text " + message); }
  void OnBinary(std::string bytes) override { Add("binary " + bytes); }

  void Add(std::string line) {
    std::scoped_lock guard(Lock);
    Lines.push_back(std::move(line));
  }
  bool Has(const std::string& line) {
    std::scoped_lock guard(Lock);
    return std::ranges::find(Lines, line) != Lines.end();
  }

  std::mutex Lock;
  std::vector<std::string> Lines;
  std::vector<std::pair<std::string, std::string>> Headers;
  std::string Error;
  // Set by a close as well as an error, so a wait for it ends either way. The test then looks at
  // Lines or Error to see which one came.
  bool HasEnded = false;
};

struct WebSocketThreads : testing::Test {
  std::unique_ptr<WebSocket> Connect(WebSocketSettings settings = {}) {
    // An empty address stands for the fixture's own server, so a test cannot pass one through to
    // the client.
    if (settings.Url.empty()) settings.Url = Server.Url("ws", "/game?x=1");
    return std::make_unique<WebSocket>(settings, Recorder, Dispatcher);
  }

  std::shared_ptr<HandDispatcher> Dispatcher = std::make_shared<HandDispatcher>();
  std::shared_ptr<SocketRecorder> Recorder = std::make_shared<SocketRecorder>();
  // Declared last and so destroyed first: its threads are joined while the recorder and the
  // dispatcher still exist.
  Peer Server;
};

// Blocks until a whole message has arrived, with its fragments joined. The buffer is new each time
// because read appends to what is already there.
std::string Read(Peer::Socket& socket) {
  beast::flat_buffer buffer;
  socket.read(buffer);
  return beast::buffers_to_string(buffer.data());
}

TEST_F(WebSocketThreads, CarriesMessagesOfAnySizeBothWaysInOrder) {
  std::string large(300'000, 'x');
  // Varies every seventh character so that a lost or swapped piece changes the text. Position 28,
  // for example, gets 'a' + 28 % 23, which is 'f'.
  for (std::size_t at = 0; at < large.size(); at += 7) large[at] = static_cast<char>('a' + at % 23);
  Server.OnSocket = [&](Peer::Socket& socket) {
    EXPECT_EQ(Read(socket), "first");
    EXPECT_TRUE(socket.got_binary());
    std::string second = Read(socket);
    socket.text(true);
    // Lets the large reply go out in several frames, which the client has to join into one text
    // event.
    socket.auto_fragment(true);
    socket.write(boost::asio::buffer(second));
    socket.binary(true);
    socket.write(boost::asio::buffer(std::string("bytes")));
    socket.close({beast::websocket::close_code::going_away, "bye"});
  };
  auto socket = Connect();
  EXPECT_EQ(socket->GetState(), WebSocket::State::Connecting);
  // Both messages are sent before the test has let any event through, so the client has to keep
  // them, in order, until the connection is open.
  socket->Send("first");
  socket->Send(large);
  EXPECT_TRUE(socket->IsSending());
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return Recorder->HasEnded; }));
  // The upgrade, the opening, one text, one binary message and the close. More lines would mean
  // that the large message was reported in pieces.
  ASSERT_EQ(Recorder->Lines.size(), 5u);
  EXPECT_TRUE(Recorder->Has("text " + large));
  EXPECT_TRUE(Recorder->Has("binary bytes"));
  EXPECT_TRUE(Recorder->Has("upgrade 101"));
  EXPECT_EQ(Recorder->Lines.back(), "closed 1001 bye");
  EXPECT_EQ(socket->GetState(), WebSocket::State::Closed);
  EXPECT_FALSE(socket->IsSending());
}

TEST_F(WebSocketThreads, RequestsCompressionWithoutOriginOrProtocolHeaders) {
  // Filled on the server's thread, but read only after the client has ended, which takes the
  // response sent after the last write here.
  std::map<std::string, std::string> asked;
  Server.AcceptsUpgrade = [&](const Peer::Request& request) {
    for (const auto& field : request) asked[std::string(field.name_string())] = std::string(field.value());
    asked["target"] = std::string(request.target());
    // Sends the request on to OnHttp, which turns it into a 502. The client must report that
    // status and its headers before the error.
    return false;
  };
  Server.OnHttp = [](const Peer::Request&, Peer::Response& response) {
    response.result(502);
    response.set("Retry-After", "9");
  };
  auto socket = Connect();
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return Recorder->HasEnded; }));
  EXPECT_EQ(Recorder->Lines, (std::vector<std::string>{"upgrade 502", "error"}));
  EXPECT_TRUE(std::ranges::count(Recorder->Headers, std::pair<std::string, std::string>("Retry-After", "9")));
  EXPECT_EQ(asked["target"], "/game?x=1");
  EXPECT_TRUE(asked["Sec-WebSocket-Extensions"].starts_with("permessage-deflate")) << asked["Sec-WebSocket-Extensions"];
  // Matches the client's and the server's form of this parameter, so neither side may be asked to
  // drop its compression history between messages.
  EXPECT_EQ(asked["Sec-WebSocket-Extensions"].find("no_context_takeover"), std::string::npos);
  EXPECT_FALSE(asked.contains("Origin"));
  EXPECT_FALSE(asked.contains("Sec-WebSocket-Protocol"));
}

TEST_F(WebSocketThreads, PingsAnIdleConnectionAndDropsADeadOne) {
  // Shared instead of captured by reference, because the peer's thread can still be held in the
  // callback when the test body ends.
  auto pings = std::make_shared<std::atomic<int>>(0);
  Server.OnSocket = [this, pings](Peer::Socket& socket) {
    socket.control_callback([this, pings](beast::websocket::frame_type, beast::string_view) {
      // The thread that reads also sends the pongs, so blocking it here leaves the second ping
      // unanswered until the server stops.
      if (++*pings > 1) Server.HoldOn();  // the first one is answered
    });
    beast::flat_buffer buffer;
    // No message is expected. Control frames are handled only while a read is in progress.
    socket.read(buffer);
  };
  auto socket = Connect({.IdleTimeout = 6s});  // allows for a slow pong on a busy machine
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return Recorder->HasEnded; }));
  // A third ping would mean that the client kept trying after a missing pong.
  EXPECT_EQ(*pings, 2);
  EXPECT_EQ(Recorder->Lines.back(), "error");
}

TEST_F(WebSocketThreads, ReportsWhyConnectingFailed) {
  struct Case {
    std::string Url;
    std::chrono::milliseconds Patience;
    std::string Error;
  };
  // The first address refuses the connection long before its 30 s are over. The second starts a
  // TLS handshake that the plain peer never answers, so the 200 ms limit has to end it.
  for (const Case& with :
       {Case{"ws://127.0.0.1:1/", 30s, "not connected"}, Case{Server.Url("wss"), 200ms, "connection timed out"}}) {
    // A used recorder already has HasEnded set, which would end the next wait at once.
    Recorder = std::make_shared<SocketRecorder>();
    auto socket = Connect({.Url = with.Url, .ConnectTimeout = with.Patience});
    ASSERT_TRUE(Dispatcher->RunUntil([&] { return Recorder->HasEnded; }));
    EXPECT_TRUE(Recorder->Error.starts_with(with.Error)) << Recorder->Error;
  }
  for (const char* url : {"", "http://127.0.0.1", "ws://", "<null>"}) {
    // An empty address would be replaced by Connect, so "?" takes its place as one that cannot be
    // parsed. Bad addresses throw from the constructor instead of raising an error event.
    EXPECT_THROW(Connect({.Url = *url == 0 ? "?" : url}), std::invalid_argument) << url;
  }
}

TEST_F(WebSocketThreads, TimesOutWaitingForTheUpgrade) {
  Server.AcceptsUpgrade = [this](const Peer::Request&) {
    // Keeps the response back until the server stops, so only the client's 50 ms limit can end the
    // wait.
    Server.HoldOn();
    return false;
  };
  auto socket = Connect({.UpgradeTimeout = 50ms});
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return Recorder->HasEnded; }));
  EXPECT_TRUE(Recorder->Error.starts_with("upgrade failed")) << Recorder->Error;
}

TEST_F(WebSocketThreads, RaisesNoEventsAfterDestruction) {
  std::atomic<int> closed{0};
  Server.OnSocket = [&](Peer::Socket& socket) {
    beast::flat_buffer buffer;
    boost::system::error_code error;
    // Taking the error as an argument keeps the read from throwing when the client closes, so the
    // close code can still be stored.
    socket.read(buffer, error);
    closed = socket.reason().code;
  };
  auto socket = Connect();
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return socket->GetState() == WebSocket::State::Open; }));
  socket = nullptr;
  // Keeps running queued actions after the client is gone. A late event would be recorded here and
  // break the last comparison, which expects no "closed" line.
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return closed != 0; }));
  EXPECT_EQ(closed, 1000);
  EXPECT_EQ(Recorder->Lines, (std::vector<std::string>{"upgrade 101", "open"}));
}

}  // namespace
}  // namespace Halvik
