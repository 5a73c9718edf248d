#include <fstream>

#include "engine/app/DeviceFacts.h"
#include "engine/stepping/BackgroundWork.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/net/HttpClient.h"
#include "tests/framework/net/Peer.h"
#include "tests/support/TemporaryFolder.h"

namespace Halvik {
namespace {

using namespace std::chrono_literals;

struct HttpClientThreads : testing::Test {
  HttpResponse Ask(HttpRequest request) {
    HttpCall call = Client->Send(std::move(request));
    EXPECT_TRUE(Dispatcher->RunUntil([&] { return !call.Response.IsPending(); }));
    return call.Response.Get();
  }

  const TemporaryFolder Folder;
  std::shared_ptr<HandDispatcher> Dispatcher = std::make_shared<HandDispatcher>();
  Peer Server;
  std::unique_ptr<HttpClient> Client = std::make_unique<HttpClient>(Dispatcher);
};

TEST_F(HttpClientThreads, SendsHeadersFormsAndMultipartBodies) {
  std::string seen;
  Server.OnHttp = [&](const Peer::Request& request, Peer::Response& response) {
    seen = std::string(request.method_string()) + " " + std::string(request.target()) + " " + request.body();
    response.body() = std::string(request["X-Key"]);
  };
  EXPECT_EQ(Ask({.Url = Server.Url("http", "/a?b=c"), .Headers = {{"X-Key", "7"}}}).Body, "7");
  EXPECT_EQ(seen, "GET /a?b=c ");
  Ask({.Url = Server.Url("http", "/f"), .Form = {{"k", "1 &"}, {"k", "ż"}, {"a", ""}}});
  EXPECT_EQ(seen, "POST /f k=1%20%26&k=%C5%BC&a=");
  Ask({.Url = Server.Url("http", "/p?q=%20"), .IsPost = true});
  EXPECT_EQ(seen, "POST /p?q=%20 ");
  Ask({.Url = Server.Url("http"), .Parts = {{.Name = "token", .Content = "t"}, {.Content = std::string("\0png", 4)}}});
  EXPECT_NE(seen.find("form-data; name=\"token\"\r\n\r\nt\r\n"), std::string::npos) << seen;
  EXPECT_NE(seen.find(std::string("\0png", 4)), std::string::npos);
  EXPECT_EQ(HttpClient::SendAndWait({.Url = Server.Url("http"), .Headers = {{"X-Key", "8"}}}).Body, "8");

  Server.OnHttp = [](const Peer::Request& request, Peer::Response& response) {
    response.body() = std::string(request["Authorization"]);
  };
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .UserName = "ann", .Password = "a:b"}).Body, "Basic YW5uOmE6Yg==");
  EXPECT_EQ(Ask({.Url = Server.Url("http")}).Body, "");
}

TEST_F(HttpClientThreads, DistinguishesErrorKinds) {
  Server.OnHttp = [](const Peer::Request&, Peer::Response& response) {
    response.result(404);
    response.body() = "no such thing";
  };
  HttpResponse refused = Ask({.Url = Server.Url("http")});
  EXPECT_EQ(refused.Result, HttpResult::ProtocolError);
  EXPECT_EQ(refused.StatusCode, 404);
  EXPECT_EQ(refused.Body, "no such thing");
  EXPECT_EQ(refused.Error, "HTTP status 404");
  EXPECT_EQ(Ask({.Url = "http://127.0.0.1:1/"}).Result, HttpResult::ConnectionError);
  EXPECT_EQ(Ask({.Url = "file:///etc/hostname"}).Result, HttpResult::ConnectionError);
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .SaveAs = "/proc/none/file"}).Result, HttpResult::DataProcessingError);
}

TEST_F(HttpClientThreads, RetriesTheRequestedNumberOfTimes) {
  std::atomic<int> asked{0};
  std::atomic<int> retries{0};
  Server.OnHttp = [&](const Peer::Request&, Peer::Response& response) { response.result(++asked < 3 ? 503 : 200); };
  HttpRequest request{.Url = Server.Url("http"), .Retries = 2, .RetryDelay = 1ms};
  request.OnRetry = [&](const std::string& error) { retries += error == "HTTP status 503"; };
  EXPECT_TRUE(Ask(request).IsSuccess());
  EXPECT_EQ(retries, 2);
  asked = -5;
  EXPECT_EQ(HttpClient::SendAndWait(request).StatusCode, 503);
  EXPECT_EQ(asked, -2);
}

TEST_F(HttpClientThreads, SavesOnlyCompleteFiles) {
  std::string content(500'000, 'x');
  Server.OnHttp = [&](const Peer::Request& request, Peer::Response& response) {
    if (request.target() == "/bad") response.result(500);
    response.body() = content;
  };
  auto file = Folder / "deep/file.bin";
  EXPECT_FALSE(Ask({.Url = Server.Url("http", "/bad"), .SaveAs = file}).IsSuccess());
  EXPECT_TRUE(std::filesystem::is_empty(Folder / "deep"));
  HttpResponse saved = Ask({.Url = Server.Url("http"), .SaveAs = file});
  EXPECT_TRUE(saved.IsSuccess()) << saved.Error;
  EXPECT_EQ(saved.Body, "");
  EXPECT_EQ(std::filesystem::file_size(file), content.size());
}

TEST_F(HttpClientThreads, CancelsOnRequestAndOnDestruction) {
  Server.OnHttp = [this](const Peer::Request&, Peer::Response&) { Server.HoldOn(); };
  HttpCall cancelled = Client->Send({.Url = Server.Url("http"), .SaveAs = Folder / "a"});
  HttpCall left = Client->Send({.Url = Server.Url("http")});
  cancelled.Cancel();
  EXPECT_TRUE(Dispatcher->RunUntil([&] { return !cancelled.Response.IsPending(); }));
  EXPECT_EQ(cancelled.Response.Get().Result, HttpResult::Cancelled);
  EXPECT_TRUE(std::filesystem::is_empty(Folder.Path()));
  EXPECT_TRUE(left.Response.IsPending());
  Client = nullptr;
  EXPECT_EQ(left.Response.Get().Result, HttpResult::Cancelled);
}

TEST_F(HttpClientThreads, TimesOut) {
  Server.OnHttp = [this](const Peer::Request&, Peer::Response&) { Server.HoldOn(); };
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .Timeout = 30ms}).Result, HttpResult::ConnectionError);
}

TEST_F(HttpClientThreads, SteppedRequestsRunBetweenFramesAndRetryOnTheSteppedClock) {
  std::atomic<int> asked{0};
  Server.OnHttp = [&](const Peer::Request&, Peer::Response& response) { response.result(++asked < 2 ? 503 : 200); };
  BackgroundWork::StartStepping();
  DeviceClock::StepTo(0s);
  DeviceFacts::Simulated = SimulatedNetwork{.HttpLatency = 1s};
  HttpCall call = Client->Send({.Url = Server.Url("http"), .Retries = 1, .RetryDelay = 1h});
  for (const auto& [time, expected] : {std::pair{0s, 0}, {1s, 1}, {3601s, 1}, {3602s, 2}}) {
    DeviceClock::StepTo(time);
    BackgroundWork::RunReadyWork();
    EXPECT_EQ(asked, expected) << time.count();
  }
  BackgroundWork::StopStepping();
  DeviceClock::UseRealTime();
  DeviceFacts::Simulated.reset();
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return !call.Response.IsPending(); }));
  EXPECT_TRUE(call.Response.Get().IsSuccess());
}

}  // namespace
}  // namespace Halvik
