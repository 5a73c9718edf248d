/*
 * Sends real requests from HttpClient to a small local server and checks what arrives on both
 * sides. Each test sets Server.OnHttp first, then sends through Ask, which runs the Dispatcher
 * until the response is there, or keeps the HttpCall to cancel or watch it. Responses reach the
 * test only while the Dispatcher runs, except with SendAndWait, which blocks instead. The handlers
 * run on another thread, which is why their counters are atomic. The last test replaces real time
 * and background threads by stepped ones.
 */
#include <fstream>

#include <boost/beast/zlib/deflate_stream.hpp>
#include <gtest/gtest.h>

#include "engine/app/DeviceFacts.h"
#include "engine/stepping/BackgroundWork.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/core/device/DeviceInfo.h"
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
  // Declared last and so destroyed first: open requests end while the Dispatcher and the Server
  // still exist.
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
  // A form turns the request into a POST. Repeated keys keep their order, an empty value stays as
  // "a=", and the space, "&" and the two UTF-8 bytes of the letter are percent-encoded.
  Ask({.Url = Server.Url("http", "/f"), .Form = {{"k", "1 &"}, {"k", "ż"}, {"a", ""}}});
  EXPECT_EQ(seen, "POST /f k=1%20%26&k=%C5%BC&a=");
  Ask({.Url = Server.Url("http", "/p?q=%20"), .IsPost = true});
  EXPECT_EQ(seen, "POST /p?q=%20 ");
  // The explicit length of 4 is needed because the text starts with a zero byte, at which a plain
  // literal would end. Binary parts must arrive with that byte.
  Ask({.Url = Server.Url("http"), .Parts = {{.Name = "token", .Content = "t"}, {.Content = std::string("\0png", 4)}}});
  EXPECT_NE(seen.find("form-data; name=\"token\"\r\n\r\nt\r\n"), std::string::npos) << seen;
  EXPECT_NE(seen.find(std::string("\0png", 4)), std::string::npos);
  EXPECT_EQ(HttpClient::SendAndWait({.Url = Server.Url("http"), .Headers = {{"X-Key", "8"}}}).Body, "8");

  Server.OnHttp = [](const Peer::Request& request, Peer::Response& response) {
    response.body() = std::string(request["Authorization"]);
  };
  // The value is the Base64 form of "ann:a:b". A password may contain a colon, as only the first
  // one separates it from the name. The next request shows that the login is not remembered.
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .UserName = "ann", .Password = "a:b"}).Body, "Basic YW5uOmE6Yg==");
  EXPECT_EQ(Ask({.Url = Server.Url("http")}).Body, "");
}

TEST_F(HttpClientThreads, DistinguishesErrorKinds) {
  Server.OnHttp = [](const Peer::Request&, Peer::Response& response) {
    response.result(404);
    response.body() = "no such thing";
  };
  HttpResponse refused = Ask({.Url = Server.Url("http")});
  // A status such as 404 still delivers the code and the body. A connection that cannot be opened
  // and an address type that is not supported share ConnectionError, while a target file that
  // cannot be created gives StorageError.
  EXPECT_EQ(refused.Result, HttpResult::ProtocolError);
  EXPECT_EQ(refused.StatusCode, 404);
  EXPECT_EQ(refused.Body, "no such thing");
  EXPECT_EQ(refused.Error, "HTTP status 404");
  EXPECT_EQ(Ask({.Url = "http://127.0.0.1:1/"}).Result, HttpResult::ConnectionError);
  EXPECT_EQ(Ask({.Url = "file:///etc/hostname"}).Result, HttpResult::ConnectionError);
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .SaveAs = "/proc/none/file"}).Result, HttpResult::StorageError);
}

TEST_F(HttpClientThreads, NeverRepeatsAFormForARedirect) {
  std::atomic<int> repeated{0};
  Server.OnHttp = [&](const Peer::Request& request, Peer::Response& response) {
    if (request.target() == "/new") {
      ++repeated;
      return;
    }
    // 307 asks the client to repeat the same method and body at the new address. The GET does so
    // and raises repeated to 1. Each POST, even one without a body, stops at the 307 instead, so a
    // password is not passed on to a place the caller did not name.
    response.result(307);
    response.set("Location", "/new");
  };
  EXPECT_TRUE(Ask({.Url = Server.Url("http")}).IsSuccess());
  EXPECT_EQ(repeated, 1);
  for (const HttpRequest& post : {HttpRequest{.Url = Server.Url("http"), .Form = {{"password", "x"}}},
                                  HttpRequest{.Url = Server.Url("http"), .Parts = {{.Name = "token", .Content = "x"}}},
                                  HttpRequest{.Url = Server.Url("http"), .IsPost = true}}) {
    const HttpResponse response = Ask(post);
    EXPECT_EQ(response.Result, HttpResult::ProtocolError);
    EXPECT_EQ(response.StatusCode, 307);
  }
  EXPECT_EQ(repeated, 1);
}

TEST_F(HttpClientThreads, RefusesToSendSecretsUnencrypted) {
  // Takes effect by existing: it marks the process as a production build until the end of the
  // test. Unencrypted secrets are then refused with an error of their own, but the local test
  // server is still accepted.
  const DeviceInfo production(false, {.IsProdBuild = true});
  const HttpResponse response = Ask({.Url = "http://192.0.2.1/", .Form = {{"password", "x"}}, .HasSecrets = true});
  EXPECT_EQ(response.Error, "passwords and tokens may not be sent unencrypted");
  EXPECT_TRUE(Ask({.Url = Server.Url("http"), .Form = {{"password", "x"}}, .HasSecrets = true}).IsSuccess());
}

TEST_F(HttpClientThreads, LimitsTheDecompressedSize) {
  namespace zlib = boost::beast::zlib;
  // 16 MiB of zeros shrink to less than 50,000 bytes, so a limit on the received bytes alone would
  // let them through. What counts is the size after unpacking.
  const std::string zeros(16 << 20, '\0');
  std::string packed(1 << 20, '\0');
  zlib::z_params stream;
  stream.next_in = zeros.data();
  stream.avail_in = zeros.size();
  stream.next_out = packed.data();
  stream.avail_out = packed.size();
  boost::system::error_code ignored;
  zlib::deflate_stream().write(stream, zlib::Flush::finish, ignored);
  packed.resize(stream.total_out);
  ASSERT_LT(packed.size(), 50'000u);
  Server.OnHttp = [&](const Peer::Request&, Peer::Response& response) {
    response.set("Content-Encoding", "deflate");
    response.body() = packed;
  };
  // A body of exactly the limit is allowed. Without a limit in the request, 1 MiB applies, both in
  // memory and when saving to a file.
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .MaxResponseSize = 16 << 20}).Body, zeros);
  for (const std::string& file : {std::string(), Folder / "file"}) {
    const HttpResponse response = Ask({.Url = Server.Url("http"), .SaveAs = file});
    EXPECT_EQ(response.Result, HttpResult::DataProcessingError);
    EXPECT_EQ(response.Error, "the response has more than 1048576 bytes");
    EXPECT_LE(response.Body.size(), 1u << 20);
  }
  // The file that was begun before the limit was reached has to be gone again.
  EXPECT_TRUE(std::filesystem::is_empty(Folder.Path()));
}

TEST_F(HttpClientThreads, RetriesTheRequestedNumberOfTimes) {
  std::atomic<int> asked{0};
  std::atomic<int> retries{0};
  // Answers 503 until the third request. Two retries after the first attempt are just enough: 503,
  // 503, 200.
  Server.OnHttp = [&](const Peer::Request&, Peer::Response& response) { response.result(++asked < 3 ? 503 : 200); };
  HttpRequest request{.Url = Server.Url("http"), .Retries = 2, .RetryDelay = 1ms};
  request.OnRetry = [&](const std::string& error) { retries += error == "HTTP status 503"; };
  EXPECT_TRUE(Ask(request).IsSuccess());
  EXPECT_EQ(retries, 2);
  // Starting at -5, three attempts count up to -2 and all get 503. This shows that the client
  // gives up after the second retry and returns the last response.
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
  // The folder is created even for a failed download, but the error page must not be left in it as
  // the file.
  EXPECT_TRUE(std::filesystem::is_empty(Folder / "deep"));
  HttpResponse saved = Ask({.Url = Server.Url("http"), .SaveAs = file});
  EXPECT_TRUE(saved.IsSuccess()) << saved.Error;
  // The content went to the file, so Body stays empty on success.
  EXPECT_EQ(saved.Body, "");
  EXPECT_EQ(std::filesystem::file_size(file), content.size());
}

TEST_F(HttpClientThreads, CancelsOnRequestAndOnDestruction) {
  // Holds the requests without an answer, so both are still open when they are cancelled.
  Server.OnHttp = [this](const Peer::Request&, Peer::Response&) { Server.HoldOn(); };
  HttpCall cancelled = Client->Send({.Url = Server.Url("http"), .SaveAs = Folder / "a"});
  HttpCall left = Client->Send({.Url = Server.Url("http")});
  cancelled.Cancel();
  EXPECT_TRUE(Dispatcher->RunUntil([&] { return !cancelled.Response.IsPending(); }));
  EXPECT_EQ(cancelled.Response.Get().Result, HttpResult::Cancelled);
  EXPECT_TRUE(std::filesystem::is_empty(Folder.Path()));
  EXPECT_TRUE(left.Response.IsPending());
  // Destroying the client completes the open request at once. Its result can be read without
  // running the Dispatcher again, so nobody is left waiting for a promise.
  Client = nullptr;
  EXPECT_EQ(left.Response.Get().Result, HttpResult::Cancelled);
}

TEST_F(HttpClientThreads, TimesOut) {
  Server.OnHttp = [this](const Peer::Request&, Peer::Response&) { Server.HoldOn(); };
  EXPECT_EQ(Ask({.Url = Server.Url("http"), .Timeout = 30ms}).Result, HttpResult::ConnectionError);
}

TEST_F(HttpClientThreads, ASlowFileArrivesButASilentServerTimesOut) {
  Server.OnHttp = [this](const Peer::Request& request, Peer::Response& response) {
    if (request.target() == "/silent") Server.HoldOn();
    response.body() = "a whole file";
  };
  // At 250 ms a byte, the 12 bytes of the body alone take about 3 s, well over the Timeout of 1 s.
  // With MayTakeLong the limit applies to the silence between bytes and the file arrives; without
  // it the whole request is limited and fails.
  Server.BytePause = 250ms;
  const auto send = [&](std::string_view path, bool mayTakeLong) {
    // Keeps only the promise. Letting go of the rest of the HttpCall does not cancel the request.
    return Client->Send({.Url = Server.Url("http", path), .Timeout = 1s, .MayTakeLong = mayTakeLong}).Response;
  };
  const Promise<HttpResponse> file = send("/", true);
  const Promise<HttpResponse> form = send("/", false);
  const Promise<HttpResponse> silent = send("/silent", true);
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return !file.IsPending() && !form.IsPending() && !silent.IsPending(); }));
  EXPECT_EQ(file.Get().Body, "a whole file");
  EXPECT_EQ(form.Get().Result, HttpResult::ConnectionError);
  EXPECT_EQ(silent.Get().Result, HttpResult::ConnectionError);
}

TEST_F(HttpClientThreads, SteppedRequestsRunBetweenFramesAndRetryOnTheSteppedClock) {
  std::atomic<int> asked{0};
  Server.OnHttp = [&](const Peer::Request&, Peer::Response& response) { response.result(++asked < 2 ? 503 : 200); };
  // From here on background work runs only inside RunReadyWork and time moves only through StepTo,
  // so the count can be checked after each step without waiting an hour.
  BackgroundWork::StartStepping();
  DeviceClock::StepTo(0s);
  DeviceFacts::Simulated = SimulatedNetwork{.HttpLatency = 1s};
  HttpCall call = Client->Send({.Url = Server.Url("http"), .Retries = 1, .RetryDelay = 1h});
  // The latency of 1 s puts the first request at 1 s. It gets 503, and the delay of one hour ends
  // at 3601 s. The retry then has to pass the latency too and reaches the server at 3602 s.
  for (const auto& [time, expected] : {std::pair{0s, 0}, {1s, 1}, {3601s, 1}, {3602s, 2}}) {
    DeviceClock::StepTo(time);
    BackgroundWork::RunReadyWork();
    EXPECT_EQ(asked, expected) << time.count();
  }
  // These three settings are static and the fixture does not reset them, so the test must undo
  // them itself or later tests would run on a stopped clock.
  BackgroundWork::StopStepping();
  DeviceClock::UseRealTime();
  DeviceFacts::Simulated.reset();
  ASSERT_TRUE(Dispatcher->RunUntil([&] { return !call.Response.IsPending(); }));
  EXPECT_TRUE(call.Response.Get().IsSuccess());
}

}  // namespace
}  // namespace Halvik
