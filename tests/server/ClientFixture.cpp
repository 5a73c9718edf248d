/*
 * Connects tests to a running server over the loopback address, by WebSocket for the game and by
 * plain HTTP for single requests. Received frames are split into messages and kept in Pushes until
 * a test asks for them, so nothing is lost while waiting for something else. Ask builds on this:
 * it sends a numbered request and waits for the message with the same number. All calls block the
 * calling thread.
 */
#include "tests/server/ClientFixture.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include "server/net/Connection.h"

namespace Server::Tests {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;

namespace {

asio::ip::tcp::endpoint Loopback(std::uint16_t port) {
  return {asio::ip::address_v4::loopback(), port};
}

// Opens a connection for this one request. The payload is prepared last, because that sets the
// length header from the body.
std::pair<int, std::string> Exchange(std::uint16_t port, http::request<http::string_body> request) {
  asio::io_context io;
  beast::tcp_stream stream(io);
  stream.connect(Loopback(port));
  request.set(http::field::host, "127.0.0.1");
  request.prepare_payload();
  http::write(stream, request);
  beast::flat_buffer buffer;
  http::response<http::string_body> answer;
  http::read(stream, buffer, answer);
  return {answer.result_int(), answer.body()};
}

}  // namespace

struct Client::Socket {
  asio::io_context Io;
  websocket::stream<beast::tcp_stream> Stream{Io};
};

Client::Client(std::uint16_t port) : _socket(new Socket) {
  auto& stream = _socket->Stream;
  beast::get_lowest_layer(stream).connect(Loopback(port));
  websocket::permessage_deflate deflate;
  deflate.client_enable = true;
  // Compression is agreed in the handshake, so the option must be set before it.
  stream.set_option(deflate);
  websocket::response_type response;
  boost::system::error_code error;
  stream.handshake(response, "127.0.0.1", "/", error);
  // Throws the HTTP status as text, which lets a test tell why the server refused.
  if (error) throw std::runtime_error(std::to_string(response.result_int()));
}

// Defined here because Socket is complete only in this file.
Client::~Client() = default;

void Client::SendRaw(const std::string& frame, bool binary) {
  _socket->Stream.binary(binary);
  _socket->Stream.write(asio::buffer(frame));
}

std::string Client::ReadRaw() {
  beast::flat_buffer buffer;
  // The time limit of a Beast stream works for asynchronous calls only, hence async_read even
  // though this waits. After two minutes the result is a timeout.
  boost::system::error_code result = asio::error::would_block;
  beast::get_lowest_layer(_socket->Stream).expires_after(std::chrono::minutes(2));
  _socket->Stream.async_read(buffer, [&](boost::system::error_code error, std::size_t) { result = error; });
  // A context that has run out of work stays stopped, so without this the second read would return
  // at once.
  _socket->Io.restart();
  _socket->Io.run();
  if (result) throw boost::system::system_error(result);
  return beast::buffers_to_string(buffer.data());
}

// Reads and discards frames until reading fails. A timeout means the server kept the connection
// open.
bool Client::IsClosedByServer() {
  try {
    while (true) ReadRaw();
  } catch (const boost::system::system_error& end) {
    return end.code() != beast::error::timeout;
  }
}

void Client::Receive() {
  std::string frame = ReadRaw();
  std::string_view left = frame;
  while (!left.empty()) {
    // The last message needs no separator after it. Both limits keep the cuts inside the frame
    // when none is found.
    auto end = std::min(left.find(MessageSeparator), left.size());
    auto message = left.substr(0, end);
    if (message.starts_with("###"))
      StaticData.emplace_back(message);
    else
      Pushes.push_back(Json::parse(message));
    left.remove_prefix(std::min(end + MessageSeparator.size(), left.size()));
  }
}

// Searches from the oldest message and reads more only when none fits. Messages passed over stay
// in order for later calls; the one found is removed.
Json Client::Until(const std::function<bool(const Json&)>& wanted) {
  for (std::size_t at = 0;; ++at) {
    while (at >= Pushes.size()) Receive();
    if (!wanted(Pushes[at])) continue;
    Json found = Pushes[at];
    Pushes.erase(Pushes.begin() + static_cast<std::ptrdiff_t>(at));
    return found;
  }
}

Json Client::Ask(const std::string& task, Json parameters) {
  Json request = {{"req_id", ++_lastRequest}, {"platform", "android"}, {"version", "1.0"}, {"task", task}};
  if (!Token.empty()) request["token"] = Token;
  // Added last, so a test can replace the defaults, such as the version.
  request.update(parameters);
  SendRaw(request.dump());
  return Until([&](const Json& message) { return message.value("req_id", Int{0}) == _lastRequest; });
}

Json Client::Login() {
  return Login(Ask("unlogged/createplayer", {{"lang", "en"}})["login"]["token"].get<std::string>());
}

Json Client::Login(const std::string& token) {
  // Set before asking, because Ask puts it into the request. Calling this again with the same
  // token fetches the player's newest state.
  Token = token;
  Json state = Ask("logged/player/init", {{"utc_offset", 60}, {"player_lang", "en"}});
  Id = state["player"]["id"];
  return state;
}

std::pair<int, std::string> Get(std::uint16_t port, const std::string& path) {
  // 11 stands for HTTP/1.1.
  return Exchange(port, {http::verb::get, path, 11});
}

std::pair<int, std::string> Post(std::uint16_t port, const std::string& path, const std::string& form,
                                 const std::string& type) {
  http::request<http::string_body> request{http::verb::post, path, 11, form};
  request.set(http::field::content_type, type);
  return Exchange(port, request);
}

}  // namespace Server::Tests
