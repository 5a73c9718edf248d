/*
 * Serves HTTP and WebSocket clients from one event loop and passes their requests and frames to a
 * listener. An accepted socket becomes an HttpSession, which answers requests until one asks for
 * an upgrade; then its stream moves into a WebSocketSession. Sessions have no owner but their
 * pending handlers, each holding a shared pointer, so a session with nothing pending disappears
 * and its socket closes. They share the fault plan, which can drop, damage, delay or repeat
 * outgoing messages. Nothing here takes a lock, so other threads must enter through Post or Stop.
 */
#include "server/net/SocketServer.h"

#include <deque>
#include <optional>
#include <sstream>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include "server/net/Transport.h"

namespace Server {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using boost::system::error_code;
using SteadyClock = std::chrono::steady_clock;
using std::chrono::seconds;

constexpr std::size_t MaxFrameSize = 256 * 1024;
constexpr std::size_t MaxUploadSize = 4 * 1024 * 1024;
constexpr std::size_t MaxBacklogSize = 64 * 1024 * 1024;

// Truncates the text or overwrites some of it. The result stays valid UTF-8, because otherwise the peer would drop the
// connection instead of receiving a damaged frame.
void Damage(std::string& messages, Random& random) {
  // An empty text has no index to draw from.
  if (messages.empty()) return;
  auto randomIndex = [&] { return static_cast<std::size_t>(random.Between(0, static_cast<Int>(messages.size()) - 1)); };
  auto isAscii = [&](std::size_t at) { return static_cast<unsigned char>(messages[at]) < 0x80; };
  // Cutting at an ASCII byte never splits a character. In "aé" (61 C3 A9) only index 0 qualifies,
  // and a cut there leaves nothing, hence the second check for empty text below.
  if (std::size_t cut = randomIndex(); random.Chance(0.5) && isAscii(cut)) messages.resize(cut);
  for (Int left = messages.empty() ? 0 : random.Between(1, 5); left > 0; --left)
    if (std::size_t at = randomIndex(); isAscii(at)) messages[at] = static_cast<char>(random.Between(' ', '~'));
}

// Copied into each session, but it holds references: listener, fault plan and options must outlive
// the event loop's sessions.
struct SessionContext {
  IConnectionListener& Listener;
  FaultPlan& Faults;
  const Server::Options& Options;

  // In stepped mode time comes from the Clock option, in nanoseconds, so delays pass only as that
  // clock advances.
  SteadyClock::time_point Now() const {
    return Options.IsStepped ? SteadyClock::time_point(std::chrono::nanoseconds(Options.Clock())) : SteadyClock::now();
  }
};

// At most one read and one write are pending at a time. The listener gets a plain reference, which
// the pending read keeps valid until OnClose returns.
class WebSocketSession final : public IConnection, public std::enable_shared_from_this<WebSocketSession> {
 public:
  WebSocketSession(Transport stream, SessionContext context)
      : _socket(std::move(stream)), _delayTimer(_socket.get_executor()), _context(context) {}

  void Begin(const http::request<http::string_body>& upgrade) {
    // Removes the deadline left over from the HTTP session, which would otherwise cut a healthy
    // connection. The WebSocket layer has its own timeouts and pings, left off in stepped mode
    // because they follow real time.
    beast::get_lowest_layer(_socket).expires_never();
    auto times = websocket::stream_base::timeout::suggested(beast::role_type::server);
    times.keep_alive_pings = true;
    if (!_context.Options.IsStepped) _socket.set_option(times);
    _traffic.PeerPort = beast::get_lowest_layer(_socket).socket().remote_endpoint(_ignored).port();
    websocket::permessage_deflate deflate;
    deflate.server_enable = true;
    deflate.compLevel = 6;
    deflate.msg_size_threshold = 256;
    _socket.set_option(deflate);
    _socket.read_message_max(MaxFrameSize);
    _socket.async_accept(upgrade, [self = shared_from_this()](error_code error) {
      // A failed handshake never reaches the listener, so OnClose comes only after OnOpen. Reading
      // starts after OnOpen, so no frame can precede it.
      if (error) return;
      self->_context.Listener.OnOpen(*self);
      self->Read();
    });
  }

  void Send(std::string messages) override {
    auto& plan = _context.Faults;
    if (plan.DropFrames > 0) {
      --plan.DropFrames;
      return;
    }
    // Each counter covers that many calls of Send: with DamageFrames at 2, the next two calls that
    // are not dropped are damaged.
    if (plan.DamageFrames > 0 && plan.DamageFrames--) Damage(messages, plan.Damage);
    if (plan.AlteredFrames > 0 && plan.AlteredFrames--) plan.Alter(messages);
    // Both copies count towards the backlog. Outside stepped mode they may leave joined in one
    // frame.
    int times = plan.RepeatFrames > 0 && plan.RepeatFrames-- ? 2 : 1;
    for (; times > 0; --times) {
      _backlog += messages.size();
      _queue.push_back({_context.Now() + plan.Delay, messages});
    }
    // Counts bytes still queued, not the frame being written. Cutting makes the pending read fail,
    // which reports OnClose later from the event loop rather than inside Send.
    if (_backlog > MaxBacklogSize) {  // the client has stopped reading
      Cut();
      return;
    }
    Write();
  }

  void Close() override {
    // Queued messages still go out first, including delayed ones, because Write closes only once
    // the queue is empty.
    _closing = true;
    Write();
  }

  void Cut() override { beast::get_lowest_layer(_socket).socket().close(_ignored); }
  void SendDue() override { Write(); }

  ConnectionTraffic Traffic() const override {
    ConnectionTraffic traffic = _traffic;
    traffic.IsBusy = _writing || !beast::get_lowest_layer(_socket).socket().is_open();
    return traffic;
  }

 private:
  struct Frame {
    SteadyClock::time_point NotBefore;
    std::string Messages;
  };

  void Read() {
    _socket.async_read(_readBuffer, [self = shared_from_this()](error_code error, std::size_t) {
      // Any failure, including a normal close, ends the reading here, so OnClose comes once.
      if (error) {
        self->_context.Listener.OnClose(*self);
        return;
      }
      ++self->_traffic.Received;
      if (!self->_socket.got_binary()) {  // game clients send only binary frames
        self->Close();
      } else {
        auto bytes = self->_readBuffer.data();
        // The frame points into the read buffer, so the listener must copy whatever it keeps
        // beyond this call.
        self->_context.Listener.OnFrame(*self, {static_cast<const char*>(bytes.data()), bytes.size()});
      }
      self->_readBuffer.consume(self->_readBuffer.size());
      // Reading continues even after Close, since the failing read is what brings OnClose.
      self->Read();
    });
  }

  // Sends the next frame if nothing is under way, and calls itself again when that is done.
  // _writing also covers the wait for a delayed message and the closing handshake, because the
  // stream allows one write at a time.
  void Write() {
    if (_writing) return;
    if (_queue.empty()) {
      if (_closing) Finish();
      return;
    }
    // Only the front message is checked, which keeps the order: after a delay is lowered, newer
    // messages still wait behind the older one.
    const bool isDue = _queue.front().NotBefore <= _context.Now();
    // No timer runs in stepped mode; SendDue has to call again once the clock has advanced.
    if (!isDue && _context.Options.IsStepped) return;
    _writing = true;
    if (!isDue) {
      _delayTimer.expires_at(_queue.front().NotBefore);
      _delayTimer.async_wait([self = shared_from_this()](error_code) {
        self->_writing = false;
        self->Write();
      });
      return;
    }
    // A member, because the bytes must stay in place until the asynchronous write completes.
    _outgoing = TakeDue();
    ++_traffic.Sent;
    _socket.text(true);
    _socket.async_write(asio::buffer(_outgoing), [self = shared_from_this()](error_code error, std::size_t) {
      self->_writing = false;
      if (!error) self->Write();
    });
  }

  // Joins all queued messages that are due into one frame.
  std::string TakeDue() {
    std::string frame;
    for (auto now = _context.Now(); !_queue.empty() && _queue.front().NotBefore <= now; _queue.pop_front()) {
      // Stepped mode keeps messages in separate frames. Three due messages a, b and c become three
      // frames there, but one frame with two separators otherwise.
      if (!frame.empty() && _context.Options.IsStepped) break;
      if (!frame.empty()) frame += MessageSeparator;
      frame += _queue.front().Messages;
    }
    _backlog = 0;
    for (auto& left : _queue) _backlog += left.Messages.size();
    return frame;
  }

  void Finish() {
    // Never reset, so later calls of Write return at once and nothing is written after the close.
    _writing = true;
    _socket.async_close(websocket::close_code::normal, [self = shared_from_this()](error_code) {});
  }

  websocket::stream<Transport> _socket;
  asio::steady_timer _delayTimer;
  SessionContext _context;
  beast::flat_buffer _readBuffer;
  std::deque<Frame> _queue;
  std::size_t _backlog = 0;
  std::string _outgoing;
  ConnectionTraffic _traffic;
  bool _writing = false;
  bool _closing = false;
  error_code _ignored;
};

// Every connection starts as HTTP. An upgrade request hands it over to a WebSocketSession.
class HttpSession : public std::enable_shared_from_this<HttpSession> {
 public:
  HttpSession(Transport stream, SessionContext context) : _stream(std::move(stream)), _context(context) {}

  void Begin() {
    if (_stream.IsSecure()) {
      beast::get_lowest_layer(_stream).expires_after(seconds(10));
      _stream.Handshake([self = shared_from_this()](error_code error) {
        if (!error) self->Read();
      });
    } else {
      Read();
    }
  }

 private:
  void Read() {
    // A parser handles a single message, so every request on a kept-alive connection needs a new
    // one.
    _parser.emplace();
    // A larger body makes the read fail, and the connection drops without an answer.
    _parser->body_limit(MaxUploadSize);
    if (!_context.Options.IsStepped) beast::get_lowest_layer(_stream).expires_after(seconds(30));
    http::async_read(_stream, _buffer, *_parser, [self = shared_from_this()](error_code error, std::size_t) {
      if (!error) self->Answer(self->_parser->release());
    });
  }

  void Answer(http::request<http::string_body> request) {
    if (websocket::is_upgrade(request)) {
      if (int status = _context.Faults.UpgradeStatus)
        Reply(request, {status, "text/plain", "Upgrade refused"});
      else
        std::make_shared<WebSocketSession>(std::move(_stream), _context)->Begin(request);
      return;
    }
    auto target = std::string_view(request.target().data(), request.target().size());
    Reply(request, _context.Listener.OnHttp({std::string(request.method_string()),
                                             std::string(target.substr(0, target.find('?'))),
                                             std::string(request[http::field::content_type]), request.body()}));
  }

  void Reply(const http::request<http::string_body>& request, HttpResponse answer) {
    http::response<http::string_body> reply(static_cast<http::status>(answer.Status), request.version(),
                                            std::move(answer.Body));
    reply.set(http::field::content_type, answer.Type);
    reply.keep_alive(request.keep_alive());
    // Sets Content-Length from the whole body, so it must precede the faults. For 1000 bytes, a
    // truncated or stalled download still announces 1000 but sends 500.
    reply.prepare_payload();
    std::string& body = reply.body();
    if (answer.Fault == DownloadFault::Truncated || answer.Fault == DownloadFault::Stalled) {
      body.resize(body.size() / 2);
      // Truncated closes the connection after the half. Stalled keeps it open by waiting for
      // another request.
      reply.keep_alive(answer.Fault == DownloadFault::Stalled);
    } else if (answer.Fault == DownloadFault::Corrupted && !body.empty()) {
      body[body.size() / 2] ^= 1;
    }
    // Writing text instead of the response saves a fifth of this file's compile time.
    std::ostringstream text;
    text << reply;
    // The handler holds the text until the write ends. If this was the last answer, no new read
    // starts and the session's end closes the connection.
    auto bytes = std::make_shared<const std::string>(std::move(text).str());
    asio::async_write(_stream, asio::buffer(*bytes),
                      [self = shared_from_this(), bytes, isLast = !reply.keep_alive()](error_code error, std::size_t) {
                        if (!error && !isLast) self->Read();
                      });
  }

  Transport _stream;
  SessionContext _context;
  beast::flat_buffer _buffer;
  std::optional<http::request_parser<http::string_body>> _parser;
};

}  // namespace

struct SocketServer::Sockets {
  // Declared before the acceptor, which is built on it. The hint 1 means that one thread runs the
  // loop.
  asio::io_context Io{1};
  std::optional<asio::ssl::context> Tls;
  asio::ip::tcp::acceptor Acceptor{Io};
  SessionContext Context;

  void Accept() {
    Acceptor.async_accept([this](error_code error, asio::ip::tcp::socket socket) {
      // The acceptor was closed. After other errors accepting goes on, so one failed connection
      // does not stop the server.
      if (error == asio::error::operation_aborted) return;
      if (!error) {
        socket.set_option(asio::ip::tcp::no_delay(true), error);
        Transport stream = Tls ? Transport(std::move(socket), *Tls) : Transport(std::move(socket));
        std::make_shared<HttpSession>(std::move(stream), Context)->Begin();
      }
      Accept();
    });
  }

  void Repeat(std::shared_ptr<asio::steady_timer> timer, std::chrono::milliseconds interval,
              std::function<void()> action) {
    timer->expires_after(interval);
    timer->async_wait([=, this](error_code error) {
      if (error) return;
      action();
      // Rearmed after the action, so runs never overlap and the action's duration adds to the
      // interval: 100 ms with an action of 30 ms repeats about every 130 ms.
      Repeat(timer, interval, action);
    });
  }
};

SocketServer::SocketServer(const Options& options, IConnectionListener& listener, FaultPlan& faults)
    : _sockets(new Sockets{.Context = {listener, faults, options}}) {
  if (!options.Certificate.empty()) {
    auto& tls = _sockets->Tls.emplace(asio::ssl::context::tls_server);
    tls.use_certificate_chain_file(options.Certificate.string());
    tls.use_private_key_file(options.PrivateKey.string(), asio::ssl::context::pem);
  }
  // Loopback only, so other machines cannot connect.
  asio::ip::tcp::endpoint endpoint(asio::ip::address_v4::loopback(), options.Port);
  _sockets->Acceptor.open(endpoint.protocol());
  _sockets->Acceptor.set_option(asio::socket_base::reuse_address(true));
  error_code error;
  _sockets->Acceptor.bind(endpoint, error);
  if (error) throw std::runtime_error("port " + std::to_string(options.Port) + ": " + error.message());
  _sockets->Acceptor.listen();
  _sockets->Accept();
}

SocketServer::~SocketServer() = default;

std::uint16_t SocketServer::Port() const {
  // Asks the socket, because the port option may be 0 and the system then picks the number.
  return _sockets->Acceptor.local_endpoint().port();
}

void SocketServer::Every(std::chrono::milliseconds interval, std::function<void()> action) {
  _sockets->Repeat(std::make_shared<asio::steady_timer>(_sockets->Io), interval, std::move(action));
}

void SocketServer::Run() {
  _sockets->Io.run();
}

void SocketServer::Stop() {
  // Makes Run return without waiting for open connections or pending handlers.
  _sockets->Io.stop();
}

void SocketServer::Post(std::function<void()> action) {
  asio::post(_sockets->Io, std::move(action));
}

}  // namespace Server
