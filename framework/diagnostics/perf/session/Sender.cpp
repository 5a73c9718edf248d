/*
 * Uploads the oldest finished session to the diagnostics server and removes it once the server has
 * accepted it. SendData takes the data from ISession, marks the upload as running and posts it;
 * the reply or the error then reaches Finish, which clears that mark and reports the outcome.
 * While the mark is set, further calls to SendData are turned down. IsServerAlive is independent
 * of this state.
 */
#include "framework/diagnostics/perf/session/Sender.h"

#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "framework/core/FindService.h"
#include "framework/core/util/Exceptions.h"
#include "framework/net/ConnectionSettings.h"

namespace Halvik::PerformanceMonitoring {

namespace {

// Returns an empty string if there is no address.
std::string ResolveAddress(const std::string& address) {
  // An address containing "://" is complete and is used as it stands. A relative one is appended
  // to the base with no slash added, so one of the two must supply it.
  if (address.empty() || address.find("://") != std::string::npos) return address;
  auto* network = FindService<INetworkSettingsProvider>();
  const std::string base = network != nullptr ? network->GetHttpUrl() : "";
  return base.empty() ? "" : base + address;
}

// An exception_ptr does not reveal its type, so the error is thrown again to be caught by type.
bool IsRefusedContent(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const RefusedContentException&) {
    return true;
  } catch (...) {
    return false;
  }
}

}  // namespace

Sender::Sender(std::shared_ptr<ISession> session, std::shared_ptr<ILogger> logger,
               std::shared_ptr<const PerformanceMonitorSettings> settings)
    : _session(std::move(session)), _logger(std::move(logger)), _settings(std::move(settings)) {}

bool Sender::SendData(OnFinish onFinish) {
  if (_sendingId) {
    _logger->Warning("already sending, neglecting");
    return false;
  }
  const std::optional<SessionUpload> upload = _session->TryGetDataToSend();
  if (!upload) return false;
  const std::string url = ResolveAddress(_settings->ServerUrl);
  if (url.empty()) {
    _logger->Warning("missing server settings");
    return false;
  }

  // Set only after every check has passed, so a call that returns false leaves no upload marked as
  // running. It must also precede the request, because the handlers below need the id and the
  // callback.
  _sendingId = upload->SessionId;
  _onFinish = std::move(onFinish);
  std::vector<std::pair<std::string, std::string>> form = {{"main", upload->Main}};
  if (!upload->Extra.empty()) form.emplace_back("extra", upload->Extra);
  _logger->Info(Format("sending session data, id: {0}", upload->SessionId));
  // The full content is logged only in builds that are neither production nor PTR.
  if (!DeviceInfo::IsProdBuild() && !DeviceInfo::IsPTR()) {
    _logger->Info("main=" + upload->Main + "\nextra=" + upload->Extra);
  }
  CustomWebRequest(url, _settings->Api)
      .Post(std::move(form))
      .Then(this, [this](const std::string& reply) { Finish(IsAccepted(reply)); })
      .Catch(this, [this](std::exception_ptr error) {
        _logger->Info(MessageOf(error));
        // It would hold up all later sessions.
        if (_sendingId && IsRefusedContent(error)) _session->TryRemoveSessionData(*_sendingId);
        Finish(false);
      });
  return true;
}

// A successful HTTP status is not enough: the body must be a JSON object whose "status" is "ok".
// If the key is absent, operator[] yields an empty string, so a reply of {} counts as a failure.
bool Sender::IsAccepted(const std::string& reply) const {
  _logger->Info(reply);
  std::optional<std::map<std::string, std::string>> fields;
  std::string error;
  FromJson(reply, fields, [&](JsonFault fault, std::string_view) { error = fault.Message; });
  if (!error.empty()) {
    _logger->Warning("cannot send data", {error});
  } else if (!fields) {
    _logger->Warning("unknown response");
  } else if (const std::string& status = (*fields)["status"]; status != "ok") {
    _logger->Warning("failed status", {status});
  } else {
    return true;
  }
  return false;
}

// Both members are emptied before the callback runs, so the callback may start the next upload
// with SendData. Clearing them afterwards would make that call fail as already sending, or wipe
// its state.
void Sender::Finish(bool success) {
  const std::optional<std::int64_t> id = std::exchange(_sendingId, {});
  const OnFinish onFinish = std::exchange(_onFinish, nullptr);
  if (id && (success || _settings->RemoveDataOnEveryNetworkError)) _session->TryRemoveSessionData(*id);
  if (onFinish) onFinish(success);
}

// Any successful response counts as alive, whatever its body says.
void Sender::IsServerAlive(OnFinish isAlive) {
  CustomWebRequest(ResolveAddress(_settings->PingUrl), _settings->Api)
      .Get()
      .Then([isAlive](const std::string&) { isAlive(true); })
      .Catch([isAlive](std::exception_ptr) { isAlive(false); });
}

}  // namespace Halvik::PerformanceMonitoring
