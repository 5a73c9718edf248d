/*
 * Gives plain and TLS connections one stream type, so that the HTTP and WebSocket code is compiled
 * once. Exactly one of the two pointers is set, and each operation forwards to that stream.
 * Callers' buffers become vectors and their handlers become std::function before the call reaches
 * it. A moved-from transport has neither stream and must not be used.
 */
#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include <boost/asio/ssl/context.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

namespace Server {

// A TCP connection with or without TLS. It hides the types of buffers and handlers, because the protocols above it
// would otherwise be compiled for each kind of connection.
class Transport {
 public:
  using Error = boost::system::error_code;
  using Socket = boost::asio::ip::tcp::socket;
  using executor_type = boost::beast::tcp_stream::executor_type;

  explicit Transport(Socket socket) : _plain(std::make_unique<Plain>(std::move(socket))) {}
  Transport(Socket socket, boost::asio::ssl::context& tls) : _tls(std::make_unique<Tls>(std::move(socket), tls)) {}

  bool IsSecure() const { return _tls != nullptr; }
  // Only for TLS: without it the pointer is null, so check IsSecure first.
  void Handshake(std::function<void(Error)> done) {
    _tls->async_handshake(boost::asio::ssl::stream_base::server, std::move(done));
  }

  // The interface of an asynchronous stream.
  executor_type get_executor() { return next_layer().get_executor(); }
  // Lets Beast's get_lowest_layer reach the TCP stream, where callers set deadlines and close the
  // socket.
  boost::beast::tcp_stream& next_layer() { return _tls ? _tls->next_layer() : *_plain; }
  const boost::beast::tcp_stream& next_layer() const { return _tls ? _tls->next_layer() : *_plain; }

  template <class Buffers, class Handler>
  auto async_read_some(const Buffers& buffers, Handler&& handler) {
    // async_initiate turns the caller's completion token into a real handler and passes it to the
    // lambda. The lambda keeps this, so the transport must stay in place until the operation ends.
    return boost::asio::async_initiate<Handler, void(Error, std::size_t)>(
        [this](auto own, auto list) { Read(std::move(list), Share<std::size_t>(std::move(own))); }, handler,
        ListOf<boost::asio::mutable_buffer>(buffers));
  }
  template <class Buffers, class Handler>
  auto async_write_some(const Buffers& buffers, Handler&& handler) {
    return boost::asio::async_initiate<Handler, void(Error, std::size_t)>(
        [this](auto own, auto list) { Write(std::move(list), Share<std::size_t>(std::move(own))); }, handler,
        ListOf<boost::asio::const_buffer>(buffers));
  }
  template <class Handler>
  friend void async_teardown(boost::beast::role_type role, Transport& transport, Handler&& handler) {
    transport.Shutdown(role, Share(std::forward<Handler>(handler)));
  }

 private:
  using Plain = boost::beast::tcp_stream;
  using Tls = boost::beast::ssl_stream<boost::beast::tcp_stream>;

  // Handlers can only be moved, but std::function needs a copyable one.
  template <class... Results, class Handler>
  static std::function<void(Error, Results...)> Share(Handler&& handler) {
    using Own = std::decay_t<Handler>;
    // Copies of the function share one handler, and calling moves it out, so only one call in
    // total is allowed.
    return [shared = std::make_shared<Own>(std::forward<Handler>(handler))](Error error, Results... results) {
      Own own(std::move(*shared));
      own(error, results...);
    };
  }
  template <class Buffer, class Buffers>
  static std::vector<Buffer> ListOf(const Buffers& buffers) {
    // Copies the buffer descriptors, not the bytes; the caller's memory must live until
    // completion.
    return {boost::asio::buffer_sequence_begin(buffers), boost::asio::buffer_sequence_end(buffers)};
  }

  void Read(std::vector<boost::asio::mutable_buffer> buffers, std::function<void(Error, std::size_t)> done) {
    _tls ? _tls->async_read_some(buffers, std::move(done)) : _plain->async_read_some(buffers, std::move(done));
  }
  void Write(std::vector<boost::asio::const_buffer> buffers, std::function<void(Error, std::size_t)> done) {
    _tls ? _tls->async_write_some(buffers, std::move(done)) : _plain->async_write_some(buffers, std::move(done));
  }
  void Shutdown(boost::beast::role_type role, std::function<void(Error)> done) {
    using boost::beast::websocket::async_teardown;
    _tls ? async_teardown(role, *_tls, std::move(done)) : async_teardown(role, *_plain, std::move(done));
  }

  std::unique_ptr<Plain> _plain;
  std::unique_ptr<Tls> _tls;
};

}  // namespace Server
