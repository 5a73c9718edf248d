/*
 * Drives one WebSocket connection from creation to its end, standing between the network client
 * and the socket. The constructor starts connecting at once, either directly or after an HTTP
 * request, and received responses go straight to the warehouse. When the socket reports an end,
 * one callback is chosen and run, while Close discards them all silently. Developer settings can
 * hold a message back until Tick sends it or answers it locally.
 */
#include "framework/net/ConnectionHandler.h"

#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/HttpClient.h"

namespace Halvik {

ConnectionHandler::ConnectionHandler(const std::shared_ptr<ILogger>& logger, INetworkSettingsProvider& settings,
                                     Callbacks callbacks, std::shared_ptr<DataParser> parser,
                                     const WebClientConfig& config, std::shared_ptr<GameDataWarehouse> warehouse)
    : _logger(logger), _callbacks(std::move(callbacks)), _parser(std::move(parser)), _warehouse(std::move(warehouse)) {
  // Captures the warehouse itself rather than this handler, so storing a response needs nothing
  // from the handler.
  auto store = [warehouse = _warehouse](std::shared_ptr<NetworkResponse> response) {
    warehouse->OnNetworkDataReceived(std::move(response));
  };
  _webSocketClient = std::make_shared<WebSocketClient>(
      settings.GetWebSocketsUrl(), _logger, Services::Core()->BackgroundWorker, _parser, config, std::move(store));
  if (settings.SendRequestBeforeEstablishingConnection()) {
    PingThenConnect(settings.GetHttpUrl() + "ping/");
  } else {
    Connect();
  }
}

void ConnectionHandler::PingThenConnect(const std::string& url) {
  auto* http = Services::Core()->GetService<HttpClient>();
  if (http == nullptr) {
    Connect();
    return;
  }
  // The result only affects the log: a failed request is followed by Connect just like a
  // successful one.
  http->Send({.Url = url}).Response.Then(this, [this, url](HttpResponse& response) {
    _logger->Info(Format("get request ({0}) result: {1}", url, NameOf(response.Result)));
    if (!response.IsSuccess()) _logger->Error(response.Error);
    Connect();
  });
}

void ConnectionHandler::Connect() {
  if (!_webSocketClient) return;  // closed meanwhile
  _webSocketClient->Connect([this] { OnOpen(); }, [this] { OnEnd(&Callbacks::Close); },
                            [this] { OnEnd(&Callbacks::Error); });
}

void ConnectionHandler::OnOpen() {
  _logger->Info(Format("connection created (id:{0})", Id()));
  if (auto onOpen = std::exchange(_callbacks.Open, nullptr)) onOpen();
}

// Picks one callback for the end. Status 502 turns Error, but not Close, into ServerDown, and a
// device change overrides both: an error with status 502 after a device change reports
// DeviceChanged.
void ConnectionHandler::OnEnd(std::function<void()> Callbacks::* usual) {
  auto chosen = usual;
  if (usual == &Callbacks::Error && _webSocketClient->StatusCode() == HTTP_SERVER_DOWN) chosen = &Callbacks::ServerDown;
  if (_webSocketClient->DeviceChanged()) chosen = &Callbacks::DeviceChanged;
  // Taken out before Close, which empties _callbacks. No member may be used once the notice has
  // run.
  auto notice = std::move(_callbacks.*chosen);
  Close();
  if (notice) notice();  // may destroy this handler
}

void ConnectionHandler::Close() {
  _callbacks = {};
  // The exchange makes a second call harmless, such as the one from the destructor after OnEnd.
  if (auto client = std::exchange(_webSocketClient, nullptr)) client->Close();
}

bool ConnectionHandler::IsBusy() const {
  return _webSocketClient &&
         (_webSocketClient->IsUploading() || _webSocketClient->IsDownloading() || _webSocketClient->IsParsingData());
}

void ConnectionHandler::SetMessageParsingTimeout(std::int32_t milliseconds) {
  if (_webSocketClient) _webSocketClient->MessageParsingTimeoutMs = milliseconds;
}

bool ConnectionHandler::Send(const WebSocketMessage& message) {
  if (!IsConnected()) {
    _logger->Info("cannot send, client is not connected");
    return false;
  }
  if (_delayMilliseconds <= 0 && !_alwaysEmptyResponse) return _webSocketClient->Send(message);
  if (_delayMilliseconds > 0) _logger->Info(Format("DEV TOOLS: delay send by {0} [ms]", _delayMilliseconds));
  // With a delay of 300, a message passed at 1000 ms is due at 1300. With no delay but empty
  // responses on, it is due at the next Tick. True here means accepted, not sent.
  _delayed = {Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble() + _delayMilliseconds, message};
  return true;
}

void ConnectionHandler::Tick() {
  if (!_delayed || Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble() < _delayed->At) return;
  const WebSocketMessage message = std::exchange(_delayed, std::nullopt)->Message;
  // The setting is read when the message falls due, so switching it during the delay still takes
  // effect.
  if (!_alwaysEmptyResponse) {
    if (_webSocketClient) _webSocketClient->Send(message);
    return;
  }
  _logger->Info("DEV TOOLS: preparing empty response");
  // For request 7 this parses {"req_id":7} and queues it like a real response, so the request is
  // answered along the usual path.
  _warehouse->OnNetworkDataReceived(_parser->Parse("{\"req_id\":" + std::to_string(message.ReqId) + "}"));
}

}  // namespace Halvik
