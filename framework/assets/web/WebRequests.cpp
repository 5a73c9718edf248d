/*
 * Carries one download from request to saved file. Get keeps the settings and starts Attempt,
 * whose answer arrives in OnResponse; a good answer goes to Store on a background thread, and the
 * outcome is posted back to the main thread, where the promise is settled. OnFailed closes the
 * loop by calling Attempt again until the retries are used up, while OnUnsaved ends the download
 * at once. Pending callbacks hold a shared pointer to the object, so it lives until they have run.
 */
#include "framework/assets/web/WebRequests.h"

#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "framework/assets/catalogue/AssetNameRules.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/Crypto.h"
#include "framework/net/HttpClient.h"

namespace Halvik {

namespace {
// In bytes: 64 * 1,048,576 = 67,108,864. Limits the answer when the config gives no file size.
constexpr std::int64_t LargestUnlistedFile = 64 << 20;
}

// what() tells only the flag, so code that reports the reason has to read Cause.
WebRequestException::WebRequestException(bool isImportant, std::int64_t statusCode, std::string cause)
    : std::runtime_error(Format("IsImportant: {0}", isImportant)),
      IsImportant(isImportant),
      StatusCode(statusCode),
      Cause(std::move(cause)) {}

std::shared_ptr<IWebRequest> FileDownload::Create(AssetsConfig::WebRequestApiType type) {
  using Type = AssetsConfig::WebRequestApiType;
  switch (type) {
    case Type::EngineWebRequest:
      return std::make_shared<EngineWebSimpleRequest>();
    case Type::WebClient:
      return std::make_shared<WebClientSimpleRequest>();
    case Type::RestClient:
      return std::make_shared<RestClientWebRequest>();
    case Type::WebClientToFile:
      return std::make_shared<WebClientToFileRequest>();
    case Type::EngineWebRequestToFile:
      return std::make_shared<EngineWebToFileRequest>();
  }
  return nullptr;
}

Promise<> FileDownload::Get(WebRequestConfig config) {
  ServiceLocator& core = *Services::Core();
  _config = std::move(config);
  _storage = core.FileStorage;
  // Attempt reads _config and _storage, so both are set first. It may reject the promise before
  // Get returns.
  Attempt();
  return _promise;
}

void FileDownload::Attempt() {
  HttpRequest request{.Url = _config.Url,
                      .MaxResponseSize = _config.FileSize > 0 ? _config.FileSize : LargestUnlistedFile,
                      .Timeout = std::chrono::seconds(_config.TimeoutSeconds),
                      .MayTakeLong = true};
  try {
    if (_target == Target::TemporaryFile) request.SaveAs = _storage->GetAbsolutePath(TemporaryPath());
  } catch (const std::invalid_argument&) {
    // Ends without a retry, since each attempt would ask for the same path.
    const WebRequestException error(false, 0, "cannot find absolute path for " + TemporaryPath());
    _promise.Reject(std::make_exception_ptr(error));
    return;
  }
  const HttpCall call = HttpClient::Shared().Send(std::move(request));
  call.Response.Then([self = shared_from_this()](HttpResponse& response) { self->OnResponse(std::move(response)); });
}

void FileDownload::OnResponse(HttpResponse response) {
  if (response.Result == HttpResult::Cancelled) {  // the services are shutting down
    _promise.Reject(std::make_exception_ptr(WebRequestException(false, 0, response.Error)));
    return;
  }
  if (response.Result == HttpResult::StorageError) {
    OnUnsaved({response.StatusCode, response.Error});
    return;
  }
  if (!response.IsSuccess()) {
    OnFailed({response.Result == HttpResult::ProtocolError, response.StatusCode, response.Error});
    return;
  }
  // Hashing and saving a large file would hold up the main thread, so only the result goes back
  // there.
  auto store = [self = shared_from_this(), response = std::move(response)](IDispatcher& dispatcher,
                                                                           IThreadRun&) mutable {
    std::function<void()> end = [self] { self->_promise.Resolve(); };
    try {
      self->Store(std::move(response.Body), response.StatusCode);
    } catch (const UnsavedFileException& error) {
      end = [self, error] { self->OnUnsaved(error); };
    } catch (const std::exception& cause) {
      end = [self, error = WebRequestException(false, response.StatusCode, cause.what())] { self->OnFailed(error); };
    }
    dispatcher.TryExecuteOnMainThreadAsync(std::move(end));
  };
  Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(std::move(store),
                                                                   "downloading asset: " + _config.Url);
}

// Runs on a background thread. Throws an UnsavedFileException if the content is right but cannot be saved.
void FileDownload::Store(std::string body, std::int64_t statusCode) const {
  // A temporary file that cannot be read counts as empty and so as a failed attempt.
  if (_target == Target::TemporaryFile) body = ReadFile(_storage->GetAbsolutePath(TemporaryPath())).value_or("");
  if (body.empty()) throw std::runtime_error("the file is empty");
  if (const auto name = AssetNameRules::Split(_config.FilePath)) {
    const std::string hash = Crypto::GenerateMd5(body);
    if (!AssetNameRules::IsSameHash(hash, name->Hash)) throw std::runtime_error("unexpected digest " + hash);
  }
  const bool isStored = _target == Target::TemporaryFile ? _storage->MoveFile(TemporaryPath(), _config.FilePath, true)
                                                         : SaveFile(*_storage, _config.FilePath, body);
  // Thrown only after the content checks, so it means that the content was right.
  if (!isStored) throw UnsavedFileException(statusCode, "cannot save " + _config.FilePath);
}

// Clears the final name too, so no older copy stays there after a failure.
void FileDownload::RemoveFiles() const {
  _storage->RemoveFile(TemporaryPath());
  _storage->RemoveFile(_config.FilePath);
}

void FileDownload::OnUnsaved(const UnsavedFileException& error) {
  RemoveFiles();
  _promise.Reject(std::make_exception_ptr(error));
}

void FileDownload::OnFailed(const WebRequestException& error) {
  RemoveFiles();
  const ServiceLocator& core = *Services::Core();
  // With Retries = 3 and ExtraRetries = 1, the failure at _retries = 4 gives 4 - 1 >= 3 and is
  // final, after five attempts.
  if (_retries - _retryRule.ExtraRetries >= _config.Retries || core.Dispatcher->IsAppShuttingDown()) {
    _promise.Reject(std::make_exception_ptr(error));
    return;
  }
  ++_retries;
  if (_config.OnRetry) _config.OnRetry(_retries);
  ICoroutineRunner* runner = core.CoroutineRunner();
  // Without a runner the pause is skipped. The cast comes before the division to keep fractions:
  // 1500 ms becomes 1.5 s.
  if (_retryRule.IsDelayed && runner != nullptr) {
    runner->ScheduleWithSecondsRealtime([self = shared_from_this()] { self->Attempt(); },
                                        static_cast<float>(_config.RetriesDelayMS) / 1000);
  } else {
    Attempt();
  }
}

}  // namespace Halvik
