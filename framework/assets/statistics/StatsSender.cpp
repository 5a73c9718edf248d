#include "framework/assets/statistics/StatsSender.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/net/HttpClient.h"

namespace Halvik {

using SendingState = SendingStatus::StateType;
ENUM(SendingState, Waiting, Sending, Sent);

TYPE(SendingStatus, void) {
  Member("Id", &SendingStatus::Id);
  Member("State", &SendingStatus::State);
  Member("IsLateLoad", &SendingStatus::IsLateLoad);
  Member("SessionId", &SendingStatus::SessionId);
}

namespace {

const std::string StoredStatsTag = "data";
constexpr std::string_view UnknownServerUrl = "<missing>";  // the game's answer before it has chosen a server

}  // namespace

std::shared_ptr<StatsSender> StatsSender::Start(std::shared_ptr<ILogger> logger, GetStatsServerUrl serverUrl,
                                                const AssetsStatsConfig& config) {
  auto sender = std::make_shared<StatsSender>(std::move(logger), std::move(serverUrl), config);
  if (ICoroutineRunner* runner = Services::Core()->CoroutineRunner()) runner->Run(KeepSending(sender));
  return sender;
}

StatsSender::StatsSender(std::shared_ptr<ILogger> logger, GetStatsServerUrl serverUrl, AssetsStatsConfig config)
    : _logger(std::move(logger)), _serverUrl(std::move(serverUrl)), _config(std::move(config)) {
  ServiceLocator& core = *Services::Core();
  // Subscribed before the store is created, so that the last records reach it before it writes its file.
  if (core.ApplicationController) core.ApplicationController->AddOnApplicationQuit({this, &StatsSender::OnQuit});
  _storedData = JsonFileLocalDataStorage::Create(core, "halvik.assets.stats", "assets_stats.json");
  for (SendingStatus status : _storedData->Load<std::vector<SendingStatus>>(StoredStatsTag)) {
    status.State = SendingState::Waiting;
    Add(status);
  }
  _isChanged = false;
}

void StatsSender::Add(const SendingStatus& status) {
  const std::scoped_lock guard(_lock);
  if (!_known.emplace(status.Id, status.SessionId).second) return;
  _data.push_back({status});
  _isChanged = true;
}

void StatsSender::Save() {
  std::vector<SendingStatus> stored;
  {
    const std::scoped_lock guard(_lock);
    if (!std::exchange(_isChanged, false)) return;
    for (const Record& record : _data) {
      if (record.IsStored) stored.push_back(record.Status);
    }
  }
  _storedData->Save(StoredStatsTag, stored);
}

void StatsSender::OnQuit() {
  _isRunning = false;
  Save();
}

Sequence StatsSender::KeepSending(std::shared_ptr<StatsSender> self) {
  const std::int32_t delay = std::max(self->_config.SendingDelaySec, 1);
  co_await Seconds(delay);
  while (self->_isRunning) {
    const std::string url = self->UploadUrl();
    const Batch batch = url.empty() ? Batch() : self->TakeBatch();
    if (batch.Early.empty() && batch.Late.empty()) {
      co_await Seconds(delay);
    } else {
      co_await self->Send(url, batch);
    }
    co_await Seconds(delay);
  }
}

std::string StatsSender::UploadUrl() const {
  const std::string server = _serverUrl ? _serverUrl() : "";
  if (server.empty() || server == UnknownServerUrl) return {};
  return server + (server.ends_with('/') || _config.API.starts_with('/') ? "" : "/") + _config.API;
}

StatsSender::Batch StatsSender::TakeBatch() {
  const std::scoped_lock guard(_lock);
  Batch batch;
  for (std::size_t index = 0; index < _data.size(); ++index) {
    SendingStatus& status = _data[index].Status;
    std::vector<std::size_t>& list = status.IsLateLoad ? batch.Late : batch.Early;
    if (status.State != SendingState::Waiting || std::ssize(list) >= _config.MaxDataToSend) continue;
    status.State = SendingState::Sending;
    list.push_back(index);
  }
  return batch;
}

Sequence StatsSender::Send(std::string url, Batch batch) {
  HttpRequest request{.Url = url, .Form = {{"token", _config.Token}}};
  {
    const std::scoped_lock guard(_lock);
    for (const auto index : batch.Early)
      request.Form.emplace_back("FilesFirst", std::to_string(_data[index].Status.Id));
    for (const auto index : batch.Late) request.Form.emplace_back("FilesOther", std::to_string(_data[index].Status.Id));
  }
  const HttpCall call = HttpClient::Shared().Send(std::move(request));
  _logger->Info(Format("sending to: {0}\nearly: {1}\nlate: {2}", url, batch.Early.size(), batch.Late.size()));

  const HttpResponse response = co_await call.Response;
  // Without an answer the records stay stored, and the next run sends them.
  if (response.Result == HttpResult::ConnectionError || response.Result == HttpResult::Cancelled) co_return;
  MarkSent(batch);
  if (!response.IsSuccess()) {
    _logger->Warning(Format("cannot send assets stats, code: {0}", response.StatusCode),
                     {response.Error, response.Body});
  }
}

void StatsSender::MarkSent(const Batch& batch) {
  const std::scoped_lock guard(_lock);
  std::set<std::uint64_t> sentIds;
  for (const auto* list : {&batch.Early, &batch.Late}) {
    for (const std::size_t index : *list) {
      _data[index].Status.State = SendingState::Sent;
      sentIds.insert(_data[index].Status.Id);
    }
  }
  for (Record& record : _data) {
    if (sentIds.contains(record.Status.Id)) record.IsStored = false;
  }
  _isChanged = true;
}

}  // namespace Halvik
