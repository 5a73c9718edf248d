/*
 * Runs WebSocket connections on one shared socket thread and reports their progress to a listener.
 * The main thread posts opening, sending and closing to a Connection, which moves through name
 * lookup, TCP, optional TLS and the HTTP upgrade, then keeps a read loop and a write queue going.
 * State events travel back through the EventChannel to the main thread, while messages go to the
 * listener straight from the socket thread. When BackgroundWork is stepped, both kinds are posted
 * as arrivals instead and the timeouts are left out. Destroying a WebSocket silences its state
 * events first and closes the connection afterwards.
 */
#include "framework/net/WebSocket.h"

#include <atomic>
#include <deque>
#include <stdexcept>
#include <thread>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "engine/app/DeviceFacts.h"
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/stepping/BackgroundWork.h"
#include "engine/stepping/DeviceClock.h"
#include "engine/stepping/SocketTraffic.h"
#include "framework/net/NetworkAddress.h"
#include "framework/net/Transport.h"

namespace Halvik {

ENUM_AS(WebSocketStateNames, WebSocket::State, Connecting, Open, Closed);

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

constexpr auto ClosingTimeout = std::chrono::seconds(1);  // for the server's answer to a close, which nobody waits for

// All sockets share one thread. The context is never destroyed, because that would block on pending DNS lookups.
class SocketThread {
 public:
  // The first call starts the thread, and the static's destructor stops it at exit.
  static asio::io_context& Context() {
    static SocketThread thread;
    return thread._context;
  }

 private:
  // The work guard keeps run() from returning while no connection has anything pending. The
  // OpenSSL call belongs inside this constructor: exit handlers run in reverse order, and this
  // object's destructor is registered after the constructor returns, so the thread is joined
  // before OpenSSL cleans up.
  SocketThread() : _context(*new asio::io_context(1)), _work(_context.get_executor()) {
    OPENSSL_init_ssl(0, nullptr);  // ensures OpenSSL is cleaned up after this thread ends
    _thread = std::thread([this] { _context.run(); });
  }
  // Stopping abandons handlers that have not run yet, so the join does not wait for open
  // connections.
  ~SocketThread() {
    _context.stop();
    _thread.join();
  }

  asio::io_context& _context;
  asio::executor_work_guard<asio::io_context::executor_type> _work;
  std::thread _thread;
};

}  // namespace

// Delivers events to the listener. Main thread events stop when the WebSocket is destroyed.
class WebSocket::EventChannel : public std::enable_shared_from_this<EventChannel> {
 public:
  EventChannel(std::weak_ptr<IWebSocketListener> listener, std::shared_ptr<IDispatcher> dispatcher)
      : _listener(std::move(listener)), _dispatcher(std::move(dispatcher)) {}

  // Called on the socket thread. The new state and the callback are applied in one task, so
  // GetState() already matches the event when the listener runs.
  template <class F>
  void Notify(State state, F notice) {
    auto deliver = [self = shared_from_this(), state, notice = std::move(notice)] {
      if (self->_isDetached) return;
      self->Now = state;
      if (auto listener = self->_listener.lock()) notice(*listener);
    };
    if (BackgroundWork::IsStepped()) {
      BackgroundWork::PostArrival(std::move(deliver));
    } else {
      _dispatcher->TryExecuteOnMainThreadAsync(std::move(deliver));
    }
    // Marked after the final notice has been handed over, not before.
    if (state == State::Closed) Traffic->IsClosed = true;
  }
  // Without stepping, this runs the listener directly and does not look at _isDetached, which
  // belongs to the main thread. A message can therefore still reach a living listener after the
  // WebSocket is gone.
  template <class F>
  void NotifyOnSocketThread(F notice) {
    if (BackgroundWork::IsStepped()) {
      BackgroundWork::PostArrival([self = shared_from_this(), notice = std::move(notice)]() mutable {
        if (auto listener = self->_listener.lock(); listener && !self->_isDetached) notice(*listener);
      });
    } else if (auto listener = _listener.lock()) {
      notice(*listener);
    }
    ++Traffic->Received;
  }
  // Notices that are already queued check the flag when they run, so they turn into no-ops.
  void Detach() {
    _isDetached = true;
    Traffic->IsClosed = true;
    Now = State::Closed;
  }

  // Touched by the main thread only.
  State Now = State::Connecting;

  const std::shared_ptr<SocketTraffic> Traffic = SocketTraffic::Create();
  std::atomic<bool> IsReceiving{false};
  // Raised on the main thread by WebSocket::Send and lowered on the socket thread when a write
  // completes, hence atomic.
  std::atomic<std::int32_t> Unsent{0};

 private:
  const std::weak_ptr<IWebSocketListener> _listener;
  const std::shared_ptr<IDispatcher> _dispatcher;
  bool _isDetached = false;
};

// Used on the socket thread and kept alive by its pending operations.
class WebSocket::Connection final : public std::enable_shared_from_this<Connection> {
 public:
  // A null tls selects a plain connection. All I/O objects use the one-thread context, so handlers
  // never overlap and the fields below need no lock.
  Connection(const WebSocketSettings& settings, NetworkAddress address, std::shared_ptr<EventChannel> channel,
             asio::ssl::context* tls)
      : _settings(settings),
        _address(std::move(address)),
        _channel(std::move(channel)),
        _resolver(SocketThread::Context()),
        _deadline(SocketThread::Context()),
        _socket(SocketThread::Context(), tls) {}

  void Open() {
    if (BackgroundWork::IsStepped() && DeviceFacts::Network() == NetworkKind::None) {
      End("network is unreachable");
      return;
    }
    Log(LogLevel::Information, "connecting");
    // One deadline spans lookup, TCP and TLS. It is not restarted between these steps, and
    // Upgrade() cancels it.
    _deadline.expires_after(_settings.ConnectTimeout);
    // Cancelling the timer completes this wait with an error, which is how a timely connection
    // avoids the timeout.
    _deadline.async_wait([self = shared_from_this()](error_code error) {
      if (!error && !BackgroundWork::IsStepped()) self->End("connection timed out");
    });
    _resolver.async_resolve(_address.Host, _address.Port,
                            [self = shared_from_this()](error_code error, tcp::resolver::results_type found) {
                              if (self->HasFailed(error, "host not found")) return;
                              self->Connect(found);
                            });
  }

  // The message being written stays at the front of the queue, so a size of 1 after the push means
  // that no write is running. With two quick sends, the first starts Write() and the second makes
  // the size 2; the first write's handler then picks it up. Beast allows one write at a time.
  // Messages sent before the upgrade wait for its handler.
  void Send(std::string bytes) {
    if (_hasEnded) return;
    _unsent.push_back(std::move(bytes));
    if (_isOpen && _unsent.size() == 1) Write();
  }

  // Setting _hasEnded first keeps a close requested by the owner from being reported as a closure
  // or an error. The read loop continues during the closing handshake, until the socket is
  // dropped.
  void Close() {
    if (_hasEnded) return;
    _hasEnded = true;
    if (!_isOpen) return Drop();
    _socket.async_close(websocket::close_code::normal, [self = shared_from_this()](error_code) { self->Drop(); });
    _deadline.expires_after(ClosingTimeout);
    // Whichever comes first, the server's answer or this timer, drops the socket. Drop() may run
    // twice.
    _deadline.async_wait([self = shared_from_this()](error_code error) {
      if (!error) self->Drop();
    });
  }

 private:
  void Connect(const tcp::resolver::results_type& found) {
    // Tries the resolved addresses in turn until one accepts.
    beast::get_lowest_layer(_socket).async_connect(
        found, [self = shared_from_this()](error_code error, const tcp::endpoint& peer) {
          if (self->HasFailed(error, "not connected")) return;
          self->Log(LogLevel::Information, "connected to " + peer.address().to_string());
          error_code ignored;
          // Sends small messages at once instead of holding them back to be merged. A failure is
          // ignored because the connection works without it.
          beast::get_lowest_layer(self->_socket).socket().set_option(tcp::no_delay(true), ignored);
          self->Encrypt();
        });
  }

  void Encrypt() {
    if (Transport::Tls* secure = _socket.next_layer().Secure()) {
      auto& tls = *secure;
      // The certificate chain alone would also pass for a different host, so the name is checked
      // as well.
      tls.set_verify_callback(asio::ssl::host_name_verification(_address.Host));
      error_code isAddress;
      // The error is set when the host does not parse as an IP address. A name such as
      // "example.com" therefore gets SNI, and a numeric address does not.
      asio::ip::make_address(_address.Host, isAddress);
      if (isAddress) SSL_set_tlsext_host_name(tls.native_handle(), _address.Host.c_str());  // SNI takes host names only
      tls.async_handshake(asio::ssl::stream_base::client, [self = shared_from_this()](error_code error) {
        if (self->HasFailed(error, "TLS handshake failed")) return;
        SSL* session = self->_socket.next_layer().Secure()->native_handle();
        self->Log(LogLevel::Information,
                  std::string("encrypted with ") + SSL_get_version(session) + " " + SSL_get_cipher_name(session));
        self->Upgrade();
      });
    } else {
      Upgrade();
    }
  }

  void Upgrade() {
    // From here on, Beast's own handshake and idle timeouts take over.
    _deadline.cancel();
    // Compression is negotiated in the upgrade request, so these options must be set before the
    // handshake starts.
    websocket::permessage_deflate deflate;
    deflate.client_enable = true;
    deflate.compLevel = _settings.CompressionLevel;
    deflate.client_max_window_bits = deflate.server_max_window_bits = _settings.CompressionWindowBits;
    deflate.msg_size_threshold = _settings.MinCompressedSize;
    _socket.set_option(deflate);
    if (!BackgroundWork::IsStepped())
      _socket.set_option(websocket::stream_base::timeout{.handshake_timeout = _settings.UpgradeTimeout,
                                                         .idle_timeout = _settings.IdleTimeout,
                                                         .keep_alive_pings = true});
    _socket.read_message_max(_settings.MaxMessageSize);
    _socket.binary(true);
    // Captures a plain pointer because the stream belongs to this object; a shared one would form
    // a cycle and keep the connection alive forever.
    _socket.control_callback([this](websocket::frame_type kind, beast::string_view) {
      if (kind == websocket::frame_type::ping) Log(LogLevel::Information, "ping received");
      if (kind == websocket::frame_type::pong) Log(LogLevel::Information, "pong received");
    });

    _response.result(0);  // stays 0 if there is no response
    _upgradeStart = DeviceClock::Steady();
    _socket.async_handshake(
        _response, _address.HostHeader, _address.Target, [self = shared_from_this()](error_code error) {
          // Reported before the error check, so that a refused upgrade, for example with status
          // 403, still delivers its status and headers ahead of OnError.
          self->NotifyUpgradeResponse();
          if (self->HasFailed(error, "upgrade failed")) return;
          self->_isOpen = true;
          self->Log(LogLevel::Information, "open");
          self->_channel->Notify(State::Open, [](IWebSocketListener& listener) { listener.OnOpen(); });
          self->_channel->Traffic->LocalPort = self->LocalPort();
          self->Read();
          if (!self->_unsent.empty()) self->Write();
        });
  }

  std::uint16_t LocalPort() {
    error_code ignored;
    return beast::get_lowest_layer(_socket).socket().local_endpoint(ignored).port();
  }

  // Skipped when the owner has closed the connection or no response arrived. Repeated header names
  // stay separate entries, in contrast to a map.
  void NotifyUpgradeResponse() {
    if (_hasEnded || _response.result_int() == 0) return;
    UpgradeResponse response{.StatusCode = static_cast<std::int32_t>(_response.result_int())};
    response.Latency = std::chrono::duration_cast<std::chrono::milliseconds>(DeviceClock::Steady() - _upgradeStart);
    for (const auto& field : _response) response.Headers.emplace_back(field.name_string(), field.value());
    _channel->Notify(State::Connecting,
                     [response](IWebSocketListener& listener) { listener.OnUpgradeResponse(response); });
  }

  // Reads piece by piece so that IsReceiving can be true between pieces. A message that takes
  // three reads leaves it true, true and then false, and is delivered after the third.
  void Read() {
    _socket.async_read_some(_readBuffer, 0, [self = shared_from_this()](error_code error, std::size_t) {
      if (error) return self->OnReadError(error);
      self->_channel->IsReceiving = !self->_socket.is_message_done();
      if (self->_socket.is_message_done()) self->Deliver();
      self->Read();
    });
  }

  void Deliver() {
    // A flat buffer is contiguous, so the whole message can be copied from one pointer. It is
    // emptied afterwards because the next message is appended to the same buffer.
    std::string message(static_cast<const char*>(_readBuffer.data().data()), _readBuffer.size());
    _readBuffer.consume(_readBuffer.size());
    bool isText = _socket.got_text();
    _channel->NotifyOnSocketThread([isText, message = std::move(message)](IWebSocketListener& listener) mutable {
      isText ? listener.OnText(std::move(message)) : listener.OnBinary(std::move(message));
    });
  }

  // Ends the read loop. A close frame leads to OnClosed with the server's code, and any other
  // error to OnError. Neither is reported if the connection had already ended.
  void OnReadError(error_code error) {
    _channel->IsReceiving = false;
    if (error != websocket::error::closed) {
      void(HasFailed(error, "connection lost"));
      return;
    }
    if (std::exchange(_hasEnded, true)) return;
    auto reason = _socket.reason();
    Log(reason.code == websocket::close_code::normal ? LogLevel::Information : LogLevel::Warning,
        Format("closed by the server: {0} {1}", reason.code, reason.reason.c_str()));
    _channel->Notify(State::Closed, [code = reason.code, text = std::string(reason.reason.c_str())](
                                        IWebSocketListener& listener) { listener.OnClosed(code, text); });
  }

  // The buffer refers to the string without copying it, so the string must stay in the queue until
  // the handler runs. Appending to a deque does not move its elements, so Send() may add more
  // meanwhile.
  void Write() {
    _socket.async_write(asio::buffer(_unsent.front()), [self = shared_from_this()](error_code error, std::size_t) {
      self->_unsent.pop_front();
      --self->_channel->Unsent;
      if (error) {
        void(self->HasFailed(error, "connection lost"));
        return;
      }
      if (!self->_unsent.empty()) self->Write();
    });
  }

  // Also returns true if the connection has already ended, so that the caller stops.
  bool HasFailed(error_code error, std::string_view what) {
    if (error) End(std::string(what) + ": " + error.message());
    return _hasEnded;
  }

  // The first cause wins. After a timeout, the dropped socket makes the pending connect fail too,
  // and that second call does nothing, so the listener gets one final event.
  void End(const std::string& reason) {
    if (std::exchange(_hasEnded, true)) return;
    Log(LogLevel::Error, reason);
    _channel->Notify(State::Closed, [reason](IWebSocketListener& listener) { listener.OnError(reason); });
    Drop();
  }

  void Log(LogLevel level, std::string_view entry) const {
    if (!_settings.Log || !_settings.Log->IsKept(level)) return;
    auto write = [log = _settings.Log, level, line = _address.HostHeader + ": " + std::string(entry)] {
      log->Write(level, line);
    };
    if (BackgroundWork::IsStepped()) {
      BackgroundWork::PostArrival(std::move(write));
    } else {
      write();
    }
  }

  // Pending operations complete with an error and release their references, which lets the
  // connection be destroyed.
  void Drop() {
    _deadline.cancel();
    _resolver.cancel();
    beast::get_lowest_layer(_socket).close();
  }

  const WebSocketSettings _settings;
  const NetworkAddress _address;
  const std::shared_ptr<EventChannel> _channel;
  tcp::resolver _resolver;
  asio::steady_timer _deadline;
  websocket::stream<Transport> _socket;
  // A member because the handshake fills it asynchronously and needs it to outlive the call.
  websocket::response_type _response;
  std::chrono::steady_clock::time_point _upgradeStart;
  beast::flat_buffer _readBuffer;
  std::deque<std::string> _unsent;
  bool _isOpen = false;
  // Set once, by either side's close or by a failure. No state event is sent after that.
  bool _hasEnded = false;
};

// The listener is held weakly, so it can own the WebSocket without a cycle.
WebSocket::WebSocket(const WebSocketSettings& settings, std::weak_ptr<IWebSocketListener> listener,
                     std::shared_ptr<IDispatcher> dispatcher)
    : _channel(std::make_shared<EventChannel>(std::move(listener), std::move(dispatcher))) {
  if (!settings.Url.starts_with("ws")) throw std::invalid_argument("not a WebSocket URL: " + settings.Url);
  NetworkAddress address = NetworkAddress::Parse(settings.Url);
  if (address.IsEncrypted) {
    // This context ends with the block, so the connection must take what it needs from it during
    // construction.
    asio::ssl::context tls(asio::ssl::context::tls_client);
    tls.set_options(asio::ssl::context::default_workarounds | asio::ssl::context::no_tlsv1 |
                    asio::ssl::context::no_tlsv1_1);
    tls.set_verify_mode(asio::ssl::verify_peer);
    if (settings.TrustedCertificates.empty()) {
      tls.set_default_verify_paths();
    } else {
      tls.load_verify_file(settings.TrustedCertificates);
    }
    _connection = std::make_shared<Connection>(settings, std::move(address), _channel, &tls);
  } else {
    _connection = std::make_shared<Connection>(settings, std::move(address), _channel, nullptr);
  }
  // Open() cannot run in Connection's constructor, because shared_from_this() works only once
  // make_shared has finished.
  asio::post(SocketThread::Context(), [connection = _connection] { connection->Open(); });
}

// Detaching comes first so that no state event reaches the listener from here on. The posted
// handler takes over the connection, which lives until its closing handshake ends.
WebSocket::~WebSocket() {
  _channel->Detach();
  asio::post(SocketThread::Context(), [connection = std::move(_connection)] { connection->Close(); });
}

WebSocket::State WebSocket::GetState() const {
  return _channel->Now;
}

void WebSocket::Send(std::string bytes) {
  // Counted before posting, so IsSending() can be true as soon as this returns.
  ++_channel->Unsent;
  ++_channel->Traffic->Sent;
  asio::post(SocketThread::Context(),
             [connection = _connection, bytes = std::move(bytes)]() mutable { connection->Send(std::move(bytes)); });
}

bool WebSocket::IsReceiving() const {
  return _channel->IsReceiving && !BackgroundWork::IsStepped();  // stepped messages travel between frames
}

bool WebSocket::IsSending() const {
  return _channel->Unsent > 0 && !BackgroundWork::IsStepped();
}

}  // namespace Halvik
