/*
 * Manages one game server connection on top of WebSocket: it opens it, holds messages back until
 * it is open, and turns received frames into parsed responses. Connection events arrive on the
 * main thread and frames on the socket thread. Each frame takes its place in a queue before it is
 * parsed, either right there or on a pool thread, and whichever thread finishes one hands over the
 * completed frames at the front. The closed flag is shared by these threads and stops both sending
 * and delivery.
 */
#include "framework/net/WebSocketClient.h"

#include <map>

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/net/ConnectionDebugger.h"
#include "framework/net/NetworkAddress.h"

namespace Halvik {

std::int32_t ClientCounter::GetNextId() {
  static std::atomic<std::int32_t> last{0};
  return ++last;
}

// ID is declared before _logger and so is initialized first, which lets the logger's prefix use
// it, as in "WSC_3".
WebSocketClient::WebSocketClient(std::string serverUrl, const std::shared_ptr<ILogger>& logger,
                                 std::shared_ptr<IBackgroundWorker> backgroundWorker,
                                 std::shared_ptr<DataParser> parser, const WebClientConfig& config,
                                 OnDataReceived onDataReceived)
    : ID(ClientCounter::GetNextId()),
      _serverUrl(std::move(serverUrl)),
      _config(config),
      _logger(logger->GetWrapper("WSC_" + std::to_string(ID))),
      _backgroundWorker(std::move(backgroundWorker)),
      _parser(std::move(parser)),
      _onDataReceived(std::move(onDataReceived)) {}

bool WebSocketClient::IsConnected() const {
  return _webSocket && _webSocket->GetState() == WebSocket::State::Open;
}

// The client must be owned by a shared_ptr, or the socket gets an empty listener and no event
// arrives. While a socket exists, another call is ignored and its callbacks are discarded.
void WebSocketClient::Connect(std::function<void()> onOpenOnce, std::function<void()> onCloseOnce,
                              std::function<void()> onErrorOnce) {
  _deviceChanged = false;
  if (_webSocket) {
    _logger->Info(
        Format("skipping connect request, state: {0}, is opened: {1}", NameOf(_webSocket->GetState()), IsConnected()));
    return;
  }
  _onOpenOnce = std::move(onOpenOnce);
  _onCloseOnce = std::move(onCloseOnce);
  _onErrorOnce = std::move(onErrorOnce);
  _logger->Info("starting connection");
  try {
    // Ends up in the catch block below, so the caller learns of it through onErrorOnce, as with an
    // invalid URL.
    if (!IsSafeForSecrets(_serverUrl)) throw std::runtime_error("the login token may not be sent unencrypted");
    constexpr int silence =
        WebClientConfig::PING_FREQUENCY_SECONDS + WebClientConfig::PING_CLOSE_AFTER_NO_MESSAGE_SECONDS;
    // The socket pings after half its idle timeout. The ping interval holds only if both constants
    // are equal: 15 and 15 seconds, say, would give a timeout of 30 and a ping after 15.
    static_assert(silence == 2 * WebClientConfig::PING_FREQUENCY_SECONDS, "the socket pings halfway");
    WebSocketSettings settings{.Url = _serverUrl,
                               .ConnectTimeout = std::chrono::seconds(_config.ConnectionTimeoutSec),
                               .UpgradeTimeout = std::chrono::seconds(_config.TimeoutSec),
                               .IdleTimeout = std::chrono::seconds(silence)};
    if (_config.LoggingOptions.LogToHalvikFile) {
      settings.Log =
          std::make_shared<HalvikLogFileOutput>(Services::Core()->Logger, _config.LoggingOptions.GetLogLevel());
    }
    _webSocket = std::make_unique<WebSocket>(settings, weak_from_this(), _backgroundWorker->Dispatcher());
  } catch (const std::exception& error) {
    // Report asynchronously, like any other connection failure.
    _backgroundWorker->Dispatcher()->TryExecuteOnMainThreadAsync(
        [self = shared_from_this(), reason = std::string(error.what())] { self->OnError(reason); });
  }
}

// Kept for the latency line in OnOpen() and for the report in OnError().
void WebSocketClient::OnUpgradeResponse(const UpgradeResponse& response) {
  _statusCode = response.StatusCode;
  _lastUpgrade = response;
}

void WebSocketClient::OnOpen() {
  _logger->Info("on open");
  _logger->Info(Format("latency: {0}", _lastUpgrade.Latency.count()));
  // The state is already Open, so whatever this callback sends goes out ahead of the queued
  // messages. If it closes the client instead, Forget() has emptied the queue before the loop
  // starts.
  if (auto onOpen = std::exchange(_onOpenOnce, nullptr)) onOpen();
  for (const std::string& bytes : std::exchange(_sendQueue, {})) {
    if (IsConnected()) SendNow(bytes);
  }
}

// Unlike OnError(), this leaves _isClosed unset, so the client may connect again. The callback is
// moved out before Forget() clears it and runs last, when the old socket is gone and Connect() is
// no longer skipped.
void WebSocketClient::OnClosed(std::uint16_t code, const std::string& reason) {
  _logger->Info(Format("on closed - code: {0} message: {1}", code, reason));
  auto onClose = std::move(_onCloseOnce);
  Forget();
  if (onClose) onClose();
}

void WebSocketClient::OnError(const std::string& reason) {
  std::string report = Format("error info:\nlast status code (can be from previous): {0}\n", _statusCode);
  report += "last headers (can be from previous\n";
  std::map<std::string, std::string> headers;
  // Collects repeated headers under one name, so two Set-Cookie values appear as two indented
  // lines below a single heading.
  for (const auto& [name, value] : _lastUpgrade.Headers) headers[name] += "    " + value + "\n";
  for (const auto& [name, values] : headers) report += name + "\n" + values;
  report += "last request uri: " + _serverUrl + "\n";
  _logger->Info("on error - reason: " + reason + "\n" + report);
  // Must be taken before Close(), which clears all callbacks.
  auto onError = std::move(_onErrorOnce);
  Close();
  if (onError) onError();
}

// The flag is never reset. It also drops frames that are still being parsed. The owner's callbacks
// are discarded without being called.
void WebSocketClient::Close() {
  _isClosed = true;
  if (_webSocket) {
    _logger->Info(Format("closing connection, current state: {0}", NameOf(_webSocket->GetState())));
  } else {
    _logger->Info("not closing, web socket is null");
  }
  Forget();
}

// Destroying the socket starts its closing handshake and silences its state events. This is also
// called from within such an event, whose task keeps the channel and this client alive until it
// returns.
void WebSocketClient::Forget() {
  _sendQueue.clear();
  _webSocket = nullptr;
  _onOpenOnce = _onCloseOnce = _onErrorOnce = nullptr;
}

// True means accepted, not delivered. Messages sent before Connect() are queued too and go out in
// OnOpen().
bool WebSocketClient::Send(const WebSocketMessage& message) {
  if (_isClosed) {
    _logger->Warning("cannot send message, socket is closed");
    return false;
  }
  if (!IsConnected()) {
    _logger->Info(Format("client is not connected, will send message later, current state: {0}",
                         _webSocket ? NameOf(_webSocket->GetState()) : ""));
    _sendQueue.push_back(message.Bytes);
    return true;
  }
  SendNow(message.Bytes);
  return true;
}

// Requires a socket, which callers ensure with IsConnected(). Masking and truncation affect the
// log line, not the bytes sent.
void WebSocketClient::SendNow(const std::string& bytes) {
  std::string line = "sending binary message to " + _serverUrl + ": " +
                     ForLog(bytes, _config.LoggingOptions.TruncateSendMessageLength);
  _logger->Info(line);
  ConnectionDebugger::Log(line);
  _webSocket->Send(bytes);
}

void WebSocketClient::OnText(std::string message) {
  // Searches the raw text so that the flag is set before the response is handed on. The match is
  // exact: a space after the colon would prevent it.
  if (message.find("\"status\":\"device_changed\"") != message.npos) _deviceChanged = true;
  Receive(std::move(message), Frame::Text);
}

void WebSocketClient::OnBinary(std::string bytes) {
  Receive(std::move(bytes), Frame::Binary);
}

void WebSocketClient::Receive(std::string frame, Frame kind) {
  if (_isClosed) {
    _logger->Info("should not receive data, socket is closed");
    return;
  }
  auto request = std::make_shared<ParseRequest>();
  // Enqueued on the socket thread before any parsing, which fixes the delivery order.
  _parseRequests.Enqueue(request);
  // Parsing a typical response is faster than waking another thread.
  if (frame.size() <= SmallFrame) {
    // A frame of 16,384 bytes is still parsed here, and one of 16,385 goes to the pool.
    Parse(*request, frame, kind);
    return;
  }
  // Holds the client and the request until parsing is done, even if the owner lets go of the
  // client.
  auto parse = [self = shared_from_this(), request, frame = std::move(frame), kind](IDispatcher&, IThreadRun&) {
    self->Parse(*request, frame, kind);
  };
  const bool isText = kind == Frame::Text;
  _backgroundWorker->TryExecuteOnBackgroundThread(
      std::move(parse), Format("[WSC_{0}] {1} response parsing", ID, isText ? "message" : "binary"),
      isText ? MessageParsingTimeoutMs.load() : 0);
}

// Exceptions are caught so that the request is marked finished in any case; otherwise it would
// block every frame behind it. Its null response is skipped on delivery.
void WebSocketClient::Parse(ParseRequest& request, std::string_view frame, Frame kind) {
  try {
    LogReceived(frame, kind);
    request.Response = _parser->Parse(frame);
  } catch (...) {
    _logger->Exception(std::current_exception());
  }
  // Set after Response, because another thread may deliver the frame as soon as it sees the flag.
  request.IsFinished = true;
  DeliverParsedFrames();
}

// If a small frame B finishes before a large frame A that arrived earlier, B's thread finds A
// unfinished at the front and delivers nothing. A's thread later delivers A and then B. The
// callback runs under the lock, so it must not feed frames back into this client.
void WebSocketClient::DeliverParsedFrames() {
  // The lock preserves delivery order when two threads finish at the same time.
  std::scoped_lock guard(_deliveryLock);
  while (auto next = _parseRequests.TryDequeueIf([](const auto& request) { return request->IsFinished.load(); })) {
    if ((*next)->Response && !_isClosed) _onDataReceived(std::move((*next)->Response));
  }
}

// A frame can hold several messages. Each is shortened separately, so a long one does not hide
// those after it.
void WebSocketClient::LogReceived(std::string_view frame, Frame kind) const {
  std::string text;
  std::vector<std::string_view> messages = SplitMessages(frame, DataParser::SEPARATOR);
  for (std::string_view message : messages) {
    if (!text.empty()) text += '\n';
    text += ForLog(message, _config.LoggingOptions.TruncateReceiveMessageLength);
  }
  std::string summary =
      kind == Frame::Text
          ? Format("received text data (length: {0} count: {1})", Utf8::Utf16Length(frame), messages.size())
          : Format("received binary data (length: {0} count: {1})", frame.size(), messages.size());
  ConnectionDebugger::Log(summary);
  _logger->Info(summary + ": " + text);
}

// A negative limit means no limit. With a limit of 5, "abcdefgh" becomes "abcde…".
std::string WebSocketClient::ForLog(std::string_view message, std::int32_t maxLength) const {
  const WebClientLoggingOptions& options = _config.LoggingOptions;
  bool isForDevelopers = DeviceInfo::IsEngineEditor() || !DeviceInfo::IsProdBuild();
  bool isWhole = isForDevelopers && (options.IgnoreTruncateInEditor || options.IgnoreTruncateInDevBuilds);
  if (isWhole || maxLength < 0) return MaskSecrets(message);
  std::string_view kept = Utf8::Utf16Prefix(message, static_cast<std::size_t>(maxLength));
  return MaskSecrets(kept) + (kept.size() < message.size() ? "…" : "");
}

}  // namespace Halvik
