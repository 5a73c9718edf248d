/*
 * Gives network tests a real server to connect to and a dispatcher whose queue the test empties
 * itself. Peer's accept thread hands each connection to a thread of its own, which answers plain
 * requests in a loop or passes an accepted upgrade to OnSocket for the whole session.
 * HandDispatcher takes actions from any thread and runs them on the thread that calls RunUntil.
 * Peer's callbacks run on connection threads, so set them before a client connects, and keep what
 * they capture alive until those threads are joined.
 */
#pragma once

#include <functional>
#include <list>
#include <sstream>
#include <thread>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// A test server on a free loopback port, with one blocking thread per connection.
class Peer {
 public:
  using Request = boost::beast::http::request<boost::beast::http::string_body>;
  using Response = boost::beast::http::response<boost::beast::http::string_body>;
  using Socket = boost::beast::websocket::stream<boost::asio::ip::tcp::socket>;

  // Handles plain HTTP requests and refused upgrades.
  std::function<void(const Request&, Response&)> OnHttp = [](const Request&, Response&) {};
  // Handles a whole WebSocket session. The socket closes when it returns or throws.
  std::function<void(Socket&)> OnSocket;
  std::function<bool(const Request&)> AcceptsUpgrade = [](const Request&) { return true; };
  // If set, the response's last bytes follow one at a time, this far apart.
  std::chrono::milliseconds BytePause{0};

  // Port 0 makes the system pick a free port, which is then read back from the acceptor. This
  // relies on _io, _acceptor and _port being declared in that order.
  Peer() : _acceptor(_io, {boost::asio::ip::address_v4::loopback(), 0}), _port(_acceptor.local_endpoint().port()) {
    _threads.emplace_back([this] { Accept(); });
  }
  ~Peer() { Stop(); }

  // No callback runs after this returns.
  void Stop() {
    // Lets the destructor run after an explicit Stop without joining or closing anything twice.
    if (_isEnding.exchange(true)) return;
    ::shutdown(_acceptor.native_handle(), SHUT_RDWR);
    // Once running, the accept thread is the one that adds to both lists. With it joined first,
    // they can be walked without a lock. It is at the front because the constructor starts it
    // before any connection exists.
    _threads.front().join();
    _threads.pop_front();
    // Wakes threads that are blocked reading or writing, which would otherwise never finish. The
    // descriptors are closed only after the joins.
    for (int connection : _connections) ::shutdown(connection, SHUT_RDWR);
    for (std::thread& thread : _threads) thread.join();
    for (int connection : _connections) ::close(connection);
  }

  // Blocks until Stop, to simulate a response that never arrives.
  void HoldOn() const {
    while (!_isEnding) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

  std::string Url(std::string_view scheme, std::string_view path = "/") const {
    return std::string(scheme) + "://127.0.0.1:" + std::to_string(_port) + std::string(path);
  }

 private:
  // Ends when accept fails, which Stop brings about by shutting down the listening socket.
  void Accept() {
    boost::system::error_code error;
    while (true) {
      boost::asio::ip::tcp::socket socket(_io);
      _acceptor.accept(socket, error);
      if (error) return;
      // The duplicate stays valid after the connection's thread closes its own socket, so Stop
      // cannot hit a descriptor number that has been reused.
      _connections.push_back(::dup(socket.native_handle()));
      _threads.emplace_back([this, socket = std::make_shared<decltype(socket)>(std::move(socket))] {
        try {
          Serve(*socket);
        } catch (const boost::system::system_error&) {  // the client disconnected
        }
      });
    }
  }
  void WriteSlowly(boost::asio::ip::tcp::socket& socket, const Response& response) const {
    const std::string text = (std::ostringstream() << response).str();
    constexpr std::size_t SlowBytes = 6;
    // Would wrap around for a text under six bytes, but the status line alone is longer. Of 100
    // bytes, 94 go out at once and six follow singly, each after a pause.
    const std::size_t start = text.size() - SlowBytes;
    boost::asio::write(socket, boost::asio::buffer(text.data(), start));
    // Checking for the end here keeps Stop from waiting for all the remaining pauses.
    for (std::size_t at = start; at < text.size() && !_isEnding; ++at) {
      std::this_thread::sleep_for(BytePause);
      boost::asio::write(socket, boost::asio::buffer(&text[at], 1));
    }
  }
  void Serve(boost::asio::ip::tcp::socket& socket) {
    // Outlives each request, because a read may already take in the start of the next one.
    boost::beast::flat_buffer buffer;
    while (true) {
      Request request;
      boost::beast::http::read(socket, buffer, request);
      if (boost::beast::websocket::is_upgrade(request) && AcceptsUpgrade(request)) {
        // The connection now belongs to the upgraded stream, so this function has to return rather
        // than read another request from the old socket.
        Socket upgraded(std::move(socket));
        boost::beast::websocket::permessage_deflate deflate;
        deflate.server_enable = true;
        upgraded.set_option(deflate);
        upgraded.accept(request);
        return OnSocket(upgraded);
      }
      Response response(boost::beast::http::status::ok, request.version());
      OnHttp(request, response);
      response.keep_alive(request.keep_alive());
      // Has to follow OnHttp, as it derives the content length from the body set there.
      response.prepare_payload();
      if (BytePause.count() > 0) {
        WriteSlowly(socket, response);
      } else {
        boost::beast::http::write(socket, response);
      }
    }
  }

  std::atomic<bool> _isEnding{false};
  boost::asio::io_context _io;
  boost::asio::ip::tcp::acceptor _acceptor;
  const std::uint16_t _port;
  std::list<std::thread> _threads;
  std::vector<int> _connections;
};

// A dispatcher that the test runs manually.
class HandDispatcher : public IDispatcher {
 public:
  bool IsAppShuttingDown() const override { return false; }
  // Queues even when called on the test's own thread, so no action runs outside RunUntil.
  bool TryExecuteOnMainThread(std::function<void()> action) override { return TryExecuteOnMainThreadAsync(action); }
  bool TryExecuteOnMainThreadAsync(std::function<void()> action) override {
    std::scoped_lock guard(_lock);
    _queued.push_back(std::move(action));
    return true;
  }

  // Runs queued actions until the condition holds. Returns false on timeout.
  template <class F>
  bool RunUntil(F condition) {
    // The condition is checked first, so if it already holds, queued actions stay where they are.
    for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60); !condition();) {
      std::vector<std::function<void()>> batch;
      {
        // Actions run after the lock is released, so one of them can queue another without a
        // deadlock. The new one waits for the next pass.
        std::scoped_lock guard(_lock);
        batch.swap(_queued);
      }
      for (auto& action : batch) action();
      if (std::chrono::steady_clock::now() > end) return false;
      if (batch.empty()) std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
  }

 private:
  std::mutex _lock;
  std::vector<std::function<void()>> _queued;
};

}  // namespace Halvik
