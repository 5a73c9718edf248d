/*
 * Sends game requests one at a time over a replaceable connection and settles each with its
 * answer. Send queues a message, SendNext passes the front one to the connection, and
 * OnNetworkResponse matches the merged answer, settles the promise and sends the next. Tick drives
 * the warehouse, delayed connection creation and timeouts. Stopping or recreating the connection
 * rejects the whole queue. The queue, _inFlight and _isSending must change together: the message
 * in flight stays at the front of the queue until it is answered or rejected.
 */
#include "framework/net/GameNetworkClient.h"

#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/ConnectionDebugger.h"
#include "framework/net/HttpClient.h"
#include "framework/net/InternetReachability.h"
#include "framework/net/NetworkEvents.h"

namespace Halvik {

namespace {

constexpr double GraceSeconds = 2;  // added to a request's timeout

double NowMs() {
  return Services::Core()->TimestampGenerator->GetMillisecondsFromStartupDouble();
}

template <class TEvent, class... TArgs>
void Raise(TArgs&&... args) {
  Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(std::forward<TArgs>(args)...));
}

void Run(std::function<void()>& callbackOnce) {
  // Emptied before the call, so the callback runs once and may itself store a new one.
  if (auto callback = std::exchange(callbackOnce, nullptr)) callback();
}

}  // namespace

GameNetworkClient::GameNetworkClient(std::shared_ptr<const ConnectionSettings> settings,
                                     std::function<void()> gameRestart)
    : _settings(settings ? std::move(settings) : std::make_shared<ConnectionSettings>()),
      _gameRestart(std::move(gameRestart)),
      _warehouse(std::make_shared<GameDataWarehouse>()),
      _gameStateChanges([this] { StopCommunication(); }),
      _keepAlive(*this, *this) {
  _keepAlive.Enabled = false;
  // Stays null in production and PTR builds, hence the checks wherever it is used.
  if (!DeviceInfo::IsProdBuild() && !DeviceInfo::IsPTR()) _devTools = std::make_shared<WebSocketsDevTools>();
}

GameNetworkClient::~GameNetworkClient() = default;

// Must run before any request, since it sets the logger and the setup. The object has to be owned
// by a shared_ptr already, because it registers itself through shared_from_this.
void GameNetworkClient::Initialize(const std::shared_ptr<ILogger>& logger, NetworkClientSetup setup) {
  _logger = logger->GetWrapper("NET_CLIENT");
  _setup = std::move(setup);
  _warehouse->Initialize(
      logger, [this](const NetworkResponseArrived& arrived) { OnNetworkResponse(arrived); }, _setup.Data.BeforeMerge,
      _setup.Data.Root);
  _networkSettings = std::make_shared<class NetworkSettings>(_settings, _setup.ServerTypeProvider);

  ServiceLocator& core = *Services::Core();
  core.AddService<INetworkClient>(shared_from_this());
  core.AddService<IConnectionStatus>(shared_from_this());
  core.AddService<INetworkSettingsProvider>(_networkSettings);
  if (_devTools) core.AddService<WebSocketsDevTools>(_devTools);
  HttpClient::Shared();  // other services look it up
  if (core.ApplicationController) {
    core.ApplicationController->AddOnApplicationQuit({this, &GameNetworkClient::OnApplicationQuit});
    core.ApplicationController->AddOnApplicationPause({this, &GameNetworkClient::OnApplicationPause});
  }
  if (_setup.CreateConnectionInstantly) RecreateClient("initialization", {}, {}, {});
  core.AddTicker(shared_from_this());
}

// Requests.

Promise<ServerAnswer> GameNetworkClient::Send(std::shared_ptr<NetworkMessage> message) {
  // Server pushes carry id 0, so an answer to such a request could not be told from a push.
  if (message->Id == 0) {
    _logger->Error("cannot send message with req_id=0");
    return Promise<ServerAnswer>::Rejected("cannot send message with req_id=0");
  }
  // No new connection will be made, so the request would block input forever.
  if (_isTakenOver) return Promise<ServerAnswer>::Rejected(std::make_exception_ptr(CommunicationStoppedException()));

  if (dynamic_cast<UnLoggedMessage*>(message.get()) != nullptr) {
    if (_setup.UnLoggedMessageParams) _setup.UnLoggedMessageParams(*message);
  } else if (dynamic_cast<LoggedMessage*>(message.get()) != nullptr) {
    if (_setup.LoggedMessageParams) _setup.LoggedMessageParams(*message);
  }
  std::string name = message->GetFullMessageName();
  _logger->Info(Format("schedule message to send (client id: {0}): {1}", ConnectionIdText(), name));
  // Parameters are added before the message is queued; SendNext builds the text to send from it
  // later.
  if (_setup.AnalyticsParameters) _setup.AnalyticsParameters->AddToMessage(*message);

  ScheduledMessage scheduled{std::move(message), {}, nullptr};
  if (auto* monitor = FindService<INetworkMonitor>()) {
    // The monitor gets a name without slashes: "user/login" becomes "user_login". The log above
    // has the original.
    std::ranges::replace(name, '/', '_');
    scheduled.Stat = monitor->BeginNetwork(name);
  }
  _queue.push_back(scheduled);
  if (std::string reason = BlockingReason(); !reason.empty()) BlockUserInput(true, reason);
  // A message that finds others in the queue is sent when those before it are answered. If there
  // is no connection, it waits until OnConnectionOpen calls SendNext.
  if (_queue.size() == 1) SendNext();
  return scheduled.Answer;
}

void GameNetworkClient::SendNext() {
  if (_queue.empty() || _isSending) return;
  if (!IsConnected()) {
    if (_settings->WebClientConfig.SendMessageError) StopAndRestart("sending next with message error enabled");
    return;
  }
  // Stays true after a successful send, until the answer arrives or the queue is rejected. This is
  // what keeps a second request from being sent meanwhile.
  _isSending = true;
  ScheduledMessage& next = _queue.front();
  if (!_connection->Send(next.Message->Get())) {
    StopAndRestart("failed to send a message");
    return;
  }

  _keepAlive.Cancel();
  Raise<NetworkStatusEvent>(NetworkStatusEvent::StatusType::Connected);
  AddResponseListener(next);
}

void GameNetworkClient::AddResponseListener(const ScheduledMessage& sent) {
  // The connection id is stored because an answer counts only while the same connection is
  // current.
  _inFlight = {.Scheduled = sent, .WebClientId = ConnectionId(), .Start = NowMs()};
  _inFlight->TimeoutSeconds = sent.Message->TimeoutSeconds.value_or(_settings->WebClientConfig.TimeoutSec);
  _logger->Info("adding response waiting data: " + DebugText(*_inFlight));
}

void GameNetworkClient::OnNetworkResponse(const NetworkResponseArrived& arrived) {
  if (arrived.ReqId == 0) {
    _logger->Info("message with no req_id");
    return;
  }
  // An answer may still be in the warehouse queue when its connection is replaced. Comparing both
  // ids keeps it from settling a request of the new connection.
  if (!_inFlight || _inFlight->Scheduled.Message->Id != arrived.ReqId || _inFlight->WebClientId != ConnectionId()) {
    _logger->Info(Format("waiting message NOT FOUND \"req_id\":{0}", arrived.ReqId));
    return;
  }
  RequestData request = std::move(*_inFlight);
  _inFlight.reset();
  // Sent at 1000 ms, arrived at 1180 and handled at 1196 gives 180 ms of network time and 16 ms of
  // processing.
  const double network = arrived.Timestamp - request.Start;
  if (auto& stat = request.Scheduled.Stat) {
    stat->SetDuration(static_cast<std::int64_t>(network));
    stat->SetResponseSize(static_cast<std::int64_t>(arrived.RawData.size()));
    stat->End();
  }
  _logger->Info(Format("waiting message found: \"req_id\":{0} network: {1} [ms] processing: {2} [ms]", arrived.ReqId,
                       network, NowMs() - arrived.Timestamp));

  // The answered request is at the front, as only that one is ever sent. It is removed before the
  // blocking reason is determined, so that only the remaining requests can keep input blocked.
  _queue.pop_front();
  std::string reason = BlockingReason();
  BlockUserInput(!reason.empty(), reason.empty() ? "no more blocking messages" : reason);
  if (arrived.Success) {
    // Filled in before the promise is resolved, so continuations can read the raw answer from the
    // message.
    request.Scheduled.Message->RawData = arrived.RawData;
    request.Scheduled.Message->UpdateNumber = arrived.UpdateNumber;
    request.Scheduled.Answer.Resolve(ServerAnswer(arrived.UpdateNumber));
  } else {
    request.Scheduled.Answer.Reject(std::make_exception_ptr(FailedRequestException()));
  }
  // Messages sent by the continuations above were only queued.
  _isSending = false;
  _keepAlive.Start();
  // Continues with the next message, including one that a continuation has just queued.
  SendNext();
}

// Timeouts.

void GameNetworkClient::Tick() {
  // Runs before the timeout check, so an answer that is already queued can settle its request
  // before the request is judged overdue.
  _warehouse->Tick();
  const double now = NowMs();
  if (_pendingCreation && now >= _pendingCreation->At) {
    // Cleared before the creation starts, so the same entry is not used again.
    PendingCreation creation = *std::exchange(_pendingCreation, std::nullopt);
    CreateConnection(creation.Reason, creation.SendReloadEvent);
  }
  _keepAlive.Tick();
  if (!_connection) return;
  _connection->Tick();
  if (_connection->IsBusy()) {
    // Do not time out while a long message is being transferred or parsed, or in the following frame.
    _frameCheckDelay = std::max(_frameCheckDelay, 2);
  } else if (--_frameCheckDelay <= 0) {
    CheckTimeout(now);
  }
}

void GameNetworkClient::CheckTimeout(double now) {
  _frameCheckDelay = 0;
  if (!_inFlight) return;
  // The delay is counted from the moment input was blocked, not from the sending, and the request
  // is marked as waiting at most once.
  if (auto* monitor = FindService<INetworkMonitor>(); monitor && _inputBlockedAt && !_inFlight->WaitingStatusUpdated) {
    std::int32_t delay = monitor->GetWaitingForServerResponseDelayMS();
    if (delay > 0 && now - *_inputBlockedAt >= delay) {
      if (_inFlight->Scheduled.Stat) _inFlight->Scheduled.Stat->SetWaiting();
      _inFlight->WaitingStatusUpdated = true;
    }
  }
  // With a timeout of 10 seconds the request is given up after more than 12.
  if ((now - _inFlight->Start) / 1000 > _inFlight->TimeoutSeconds + GraceSeconds) NotifyMissingResponse();
}

// Needs a request in flight, which is also the front of the queue. It reports the problem, forgets
// the waiting request and asks for a game restart, but leaves the queue and _isSending alone;
// RejectQueue resets both when the connection is stopped or recreated.
void GameNetworkClient::NotifyMissingResponse() {
  const RequestData& request = *_inFlight;
  // Built now because the reference points into _inFlight, which is cleared below.
  const std::string details = Format("{0}\ntime: {1} [s]", DebugText(request), (NowMs() - request.Start) / 1000);
  const std::string log = ConnectionDebugger::GetLog();
  const bool isConnected = IsConnected();
  // The request stays queued until the restart. Take its measurement so that it ends only once.
  auto stat = std::exchange(_queue.front().Stat, nullptr);
  std::string error;
  if (!IsInternetReachable()) {
    error = "network: no internet connection";
    const std::string warning = "internet not reachable\n" + details;
    _logger->Warning(warning, {log});
    ConnectionDebugger::Log(warning);
  } else {
    error = isConnected ? "network: response not received" : "network: communication problem";
    _logger->Warning("waiting too long for response",
                     {details, log, isConnected ? "socket connected: True" : "socket connected: False"});
    ConnectionDebugger::Log(error + " => " + details);
    // A missing response is recorded only if both the internet and the socket were up. Otherwise
    // the measurement is invalidated, since it says nothing about the server.
    if (stat && isConnected) {
      stat->NoResponse();
      stat->End();
      stat = nullptr;
    }
  }
  if (stat) stat->Invalidate();
  ClearWaitingRequest();
  Raise<ErrorEventData>(error);
  if (_gameRestart) _gameRestart();
}

void GameNetworkClient::ClearWaitingRequest() {
  _logger->Info("clearing on responses");
  _inFlight.reset();
}

std::string GameNetworkClient::DebugText(const RequestData& request) const {
  return Format("client_id: WSC_{0} (current: {1}) \"req_id\"={2}: {3}", request.WebClientId, ConnectionIdText(),
                request.Scheduled.Message->Id, request.Scheduled.Message->GetFullMessageName());
}

// The connection.

void GameNetworkClient::RecreateClient(const std::string& reason, std::function<void()> onConnectionCreatedOnce,
                                       std::function<void()> onServerDownOnce, std::function<void()> onDeviceChanged) {
  if (std::exchange(_pendingCreation, std::nullopt)) {
    _logger->Info("connection recreating already in progress, skipping previous one");
  }
  if (_connection) {
    _logger->Info(Format("closing connection: {0}", ConnectionId()));
    // The closed handler stays in place with id 0 and not connected until it is replaced. Its
    // callbacks are gone, so closing it here does not come back as an error.
    _connection->Close();
  }
  // Set these before rejecting the queue, whose handlers may send on the next connection.
  _onConnectionCreatedOnce = std::move(onConnectionCreatedOnce);
  _onServerDownOnce = std::move(onServerDownOnce);
  _onDeviceChanged = std::move(onDeviceChanged);
  _isTakenOver = false;
  const int recreation = ++_recreations;
  const bool hasRejected = RejectQueue<RecreatingConnectionException>();
  // If this call has number 4 and a handler's nested call makes it 5, this one gives up and leaves
  // the nested call's callbacks and schedule in force.
  if (recreation != _recreations) return;  // a rejection handler called RecreateClient again
  Raise<WebSocketClientRecreateEventData>();
  std::string blocking = BlockingReason();
  BlockUserInput(!blocking.empty(), blocking.empty() ? "recreate client" : blocking);
  if (_applicationIsClosing) {
    _logger->Info("app is closing, no connection will be created");
    return;
  }

  _logger->Info("will create new connection, reason: " + reason);
  const double now = NowMs();
  // Both a creation and a stop start the waiting period. If the last one was at 5000 ms and it is
  // now 5200, the wait is the reconnect delay less 200 ms. Without an earlier one the connection
  // is created at once.
  const double wait = _lastCreationOrStop ? *_lastCreationOrStop + RECONNECT_DELAY_MILLISECONDS - now : 0;
  if (wait <= 0) {
    CreateConnection(reason, hasRejected);
    return;
  }
  _logger->Info(Format("scheduling connection creating in: {0} [s]", wait / 1000));
  // The rejection result is kept too, so the reload event is raised when the delayed creation
  // takes place.
  _pendingCreation = {now + wait, reason, hasRejected};
}

void GameNetworkClient::CreateConnection(const std::string& reason, bool sendReloadEvent) {
  _lastCreationOrStop = NowMs();
  if (sendReloadEvent) {
    _logger->Info("Recreating game due to the recreated client");
    Raise<NetworkReloadGameRequestEventData>();
  }
  ConnectionHandler::Callbacks callbacks{.Open = [this] { OnConnectionOpen(); },
                                         .Close = [this] { OnConnectionClose(); },
                                         .Error = [this] { OnMessageFailure(); },
                                         .ServerDown = [this] { OnServerDown(); },
                                         .DeviceChanged = [this] { OnDeviceChanged(); }};
  // The handler starts connecting in its constructor. Each connection gets its own parser, while
  // the warehouse is shared, so the live data outlives the connection.
  _connection = std::make_unique<ConnectionHandler>(_logger, *_networkSettings, std::move(callbacks),
                                                    std::make_shared<DataParser>(_logger, _setup.Data.Read),
                                                    _settings->WebClientConfig, _warehouse);
  // The setting belongs to the socket client, so the remembered value has to be applied to each
  // new connection.
  _connection->SetMessageParsingTimeout(_messageParsingTimeout);
  if (_devTools) _devTools->SetConnection(_connection.get());
  _logger->Info(Format("recreating connection (id: {0}) reason: {1}", ConnectionId(), reason));
  _isSending = false;
}

void GameNetworkClient::OnConnectionOpen() {
  _logger->Info("connection open");
  // Runs before the queue is resumed. A message sent by the callback goes behind those already
  // waiting.
  Run(_onConnectionCreatedOnce);
  // A successful connection ends the assumed maintenance, so a later outage starts a full period
  // again.
  _forcedMaintenanceEnd.reset();
  _keepAlive.Start();
  Raise<NetworkStatusEvent>(NetworkStatusEvent::StatusType::Connected);
  SendNext();
}

void GameNetworkClient::OnServerDown() {
  _logger->Info("message failure, server down");
  const std::int64_t now = Connection::Model::ServerTimestamp::GetLocalTimestamp();
  // Repeated attempts during one outage keep the same end. If the first failure sets the full
  // period, another one 20 seconds later reports 20 seconds less. Once the end has passed, a new
  // period begins.
  if (!_forcedMaintenanceEnd || now >= *_forcedMaintenanceEnd) {
    _forcedMaintenanceEnd = now + SERVER_DOWN_MAINTENANCE_SECONDS;
  }
  auto& maintenance = Data()->MaintenanceOn;
  maintenance.Update(*_forcedMaintenanceEnd - now);
  maintenance.IsServerDown = true;
  Raise<Connection::Model::MaintenanceOn>(maintenance);

  BlockUserInput(false, "error");
  Raise<NetworkStatusEvent>(NetworkStatusEvent::StatusType::ServerDown);
  // Has to run before StopCommunication, which discards this callback.
  Run(_onServerDownOnce);
  StopCommunication();
}

void GameNetworkClient::OnDeviceChanged() {
  // Copied because a rejection handler run by StopCommunication may call RecreateClient, which
  // replaces the member.
  auto onDeviceChanged = _onDeviceChanged;
  // Set before the stop, so that requests sent by rejection handlers are refused at once instead
  // of being queued.
  _isTakenOver = true;
  StopCommunication();
  if (onDeviceChanged) {
    onDeviceChanged();
    return;
  }
  Raise<ErrorEventData>("network: the account is in use on another device");
}

void GameNetworkClient::StopAndRestart(const std::string& reason) {
  _logger->Info("StopAndRestart reason: " + reason);
  BlockUserInput(false, "error");
  Raise<NetworkStatusEvent>(NetworkStatusEvent::StatusType::Error);
  StopCommunication();
  _logger->Info("calling restart");
  // Called last, when the old connection is gone and the queue has been rejected, so the restart
  // may set up a new connection.
  if (_setup.Restart) _setup.Restart();
}

void GameNetworkClient::StopClient(const std::string& reason) {
  _logger->Info("stopping communication: " + reason);
  StopCommunication();
}

// Drops the connection and any scheduled creation, then rejects the queue. No new connection is
// made until RecreateClient is called.
void GameNetworkClient::StopCommunication() {
  _logger->Info("stopping communication");
  _keepAlive.Cancel();
  _pendingCreation.reset();
  // The tools hold a plain pointer to the handler, so it is withdrawn before the handler is
  // destroyed.
  if (_devTools) _devTools->SetConnection(nullptr);
  // The destructor closes the socket without a callback. This may happen inside the handler's own
  // notice, which is why OnEnd touches nothing afterwards.
  _connection = nullptr;
  _onConnectionCreatedOnce = _onServerDownOnce = nullptr;
  _lastCreationOrStop = NowMs();
  const bool wasBlocking = !BlockingReason().empty();
  // With an empty queue nobody lost a request, so no reload is requested.
  if (!RejectQueue<CommunicationStoppedException>()) return;
  // Input is released only if the rejected requests had blocked it and no rejection handler has
  // queued a new blocking one.
  if (wasBlocking && BlockingReason().empty()) BlockUserInput(false, "communication stopped");
  _logger->Info("Recreating game due to the cancelled request when restarting communication");
  Raise<NetworkReloadGameRequestEventData>();
}

// Rejects every queued request with TException and returns whether there were any. The waiting
// request is cleared first, so a late answer finds nothing to settle.
template <class TException>
bool GameNetworkClient::RejectQueue() {
  ClearWaitingRequest();
  // Take the whole queue first, so that messages sent by rejection handlers wait for the next connection.
  auto rejected = std::exchange(_queue, {});
  // A handler's new message may be the only one in the emptied queue, which makes Send call
  // SendNext; this flag makes that call return at once.
  _isSending = true;
  for (ScheduledMessage& message : rejected) {
    // Null if there was no monitor or if NotifyMissingResponse has already taken the measurement.
    if (message.Stat) message.Stat->Invalidate();
    message.Answer.Reject(std::make_exception_ptr(TException()));
  }
  _isSending = false;
  return !rejected.empty();
}

void GameNetworkClient::SetMessageParsingTimeout(std::int32_t milliseconds) {
  // Remembered for connections created later; the current one, if there is one, gets it at once.
  _messageParsingTimeout = milliseconds;
  if (_connection) _connection->SetMessageParsingTimeout(milliseconds);
}

// Input blocking and application events.

void GameNetworkClient::BlockUserInput(bool block, const std::string& reason) {
  // Repeated blocking keeps the time of the first, so the waiting delay covers the whole blocked
  // period. The event is raised on every call, even if the state stays the same.
  if (!block) {
    _inputBlockedAt.reset();
  } else if (!_inputBlockedAt) {
    _inputBlockedAt = NowMs();
  }
  Raise<MessageEventData>(block, reason);
}

std::string GameNetworkClient::BlockingReason() const {
  // Searches from the back: with A blocking, B not and C blocking, the reason is C. Callers take
  // an empty string as "nothing blocks".
  auto last = std::find_if(_queue.rbegin(), _queue.rend(), [](auto& queued) { return queued.Message->IsBlocking; });
  return last == _queue.rend() ? "" : last->Message->GetFullMessageName();
}

void GameNetworkClient::OnApplicationPause(bool isPaused) {
  // Set on both pausing and resuming. Of the idle ticks that follow, four lower the counter to 1
  // without checking and the fifth checks for a timeout, which gives waiting answers time to be
  // processed.
  _frameCheckDelay = 5;
  if (!isPaused) return;
  if (_settings->StopCommunicationOnPause) StopCommunication();
  // Time spent in the background must not count as waiting with blocked input.
  _inputBlockedAt.reset();
}

void GameNetworkClient::OnApplicationQuit() {
  // Set before the stop, so that a rejection handler calling RecreateClient does not open another
  // connection.
  _applicationIsClosing = true;
  StopCommunication();
}

std::shared_ptr<GameNetworkClient> ConnectionClientFactory::Create(std::function<void()> restartTheGame) {
  // Get returns null if the settings are missing. The client then runs on defaults without
  // servers, and its addresses are empty.
  return std::make_shared<GameNetworkClient>(ConnectionSettings::Get(), std::move(restartTheGame));
}

}  // namespace Halvik
