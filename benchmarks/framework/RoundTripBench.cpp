/*
 * Times 300 request and answer exchanges through the game's network client against the same
 * exchanges over a plain WebSocket stream. A small server in this process answers both, with one
 * thread for each of the two connections. Answers to the client are awaited by ticking the core,
 * whereas the plain stream simply blocks. The teardown closes both connections while the server
 * still exists, since its destructor joins threads that leave their loop only on a socket error.
 */
#include <thread>

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "benchmarks/Bench.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/GameNetworkClient.h"

namespace Halvik {
namespace {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using Socket = websocket::stream<asio::ip::tcp::socket>;

class BenchPurse : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Energy;
};
class BenchState : public Connection::Model::Root {
 public:
  std::shared_ptr<BenchPurse> Player;
};
TYPE(BenchPurse, Bridge) {
  Member("id", &BenchPurse::Id);
  Member("en", &BenchPurse::Energy);
}
TYPE(BenchState, Connection::Model::Root) {
  Member("player", &BenchState::Player);
}

// Must run before accept or handshake, because the two sides agree on the compression extension
// there. Messages below 256 bytes go out uncompressed.
void UseCompression(Socket& socket) {
  websocket::permessage_deflate deflate;
  deflate.server_enable = deflate.client_enable = true;
  deflate.msg_size_threshold = 256;
  socket.set_option(deflate);
}

// Replies to every request with a dice roll response, using one thread per connection.
class Server {
 public:
  Server() : _acceptor(_io, {asio::ip::address_v4::loopback(), 0}), Port(_acceptor.local_endpoint().port()) {
    // The threads start in the body, when the acceptor and its io_context already exist. As
    // _threads is declared after both, it is joined before they are destroyed.
    for (std::jthread& thread : _threads) thread = std::jthread([this] { Serve(); });
  }

 private:
  void Serve() {
    asio::ip::tcp::socket accepted(_io);
    _acceptor.accept(accepted);
    accepted.set_option(asio::ip::tcp::no_delay(true));
    Socket socket(std::move(accepted));
    UseCompression(socket);
    boost::system::error_code error;
    socket.accept(error);
    socket.text(true);
    while (!error) {
      boost::beast::flat_buffer buffer;
      if (socket.read(buffer, error); error) return;
      std::string request = boost::beast::buffers_to_string(buffer.data());
      // Echoes the text between the first colon and the first comma: a request that begins with
      // {"req_id":7, is answered with req_id 7. The id must therefore be the first member of the
      // request.
      std::size_t id = request.find(':') + 1;
      std::string answer = "{\"req_id\":" + request.substr(id, request.find(',') - id) +
                           R"(,"ts":1700000000,"player":{"id":1,"en":47,"en_ts":1700000000,"xp":5},"battle_log":{"11":)"
                           R"({"fighters":{"0":[{"id":1,"nm":"Ann","tm":1,"ow":1,"sc":30}]}}},"move":{"slots":)"
                           R"(["Attack","Attack","Attack"],"type":"Attack","val":30}})";
      socket.write(asio::buffer(answer), error);
    }
  }

  asio::io_context _io;
  asio::ip::tcp::acceptor _acceptor;
  // A thread accepts one connection, serves it and ends, so a third connection would find nobody
  // to accept it.
  std::jthread _threads[2];

 public:
  const std::uint16_t Port;
};

// Time from sending a request until its promise settles, compared with a bare exchange of the same frames.
BENCH(RoundTrip, "round-trip") {
  constexpr int Requests = 300;
  Server server;

  asio::io_context io;
  Socket bare(io);
  bare.next_layer().connect({asio::ip::address_v4::loopback(), server.Port});
  bare.next_layer().set_option(asio::ip::tcp::no_delay(true));
  UseCompression(bare);
  bare.handshake("127.0.0.1", "/");
  bare.binary(true);

  auto core = ServiceLocator::Create({});
  auto settings = std::make_shared<ConnectionSettings>();
  settings->Servers = {{"dev", "ws://127.0.0.1:" + std::to_string(server.Port), ""}};
  auto client = std::make_shared<GameNetworkClient>(settings, nullptr);
  NetworkClientSetup setup;
  setup.Data = LiveData::Of(std::make_shared<BenchState>());
  setup.ServerTypeProvider = [] { return "dev"; };
  client->Initialize(core->Logger, std::move(setup));
  while (!client->IsConnected()) core->Tick();

  auto ours = [&] {
    for (int request = 0; request < Requests; ++request) {
      auto answer = client->Send(LoggedMessage("battle/move"));
      while (answer.IsPending()) core->Tick();
    }
  };
  auto theirs = [&] {
    for (int request = 0; request < Requests; ++request) {
      // The message is a temporary that lives until the end of this statement, which is enough
      // because write blocks until the bytes are sent.
      bare.write(asio::buffer(LoggedMessage("battle/move").Get().Bytes));
      boost::beast::flat_buffer buffer;
      bare.read(buffer);
      Bench::Use(buffer);
    }
  };
  Bench::Compare(name, ours, {{"bare-exchange", theirs}});

  client->StopClient("measured");
  bare.close(websocket::close_code::normal);
  client = nullptr;
  Services::SetServiceLocator(nullptr);
}

}  // namespace
}  // namespace Halvik
