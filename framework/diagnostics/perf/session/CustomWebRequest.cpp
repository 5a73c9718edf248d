/*
 * Sends one GET or POST and turns the response into a promise of its body. Send picks the
 * transport: the HttpClient service, or a blocking call on a pool thread whose result is handed
 * back to the main thread. Both paths end in SettleWithResponse, so callers see the same kinds of
 * error from either.
 */
#include "framework/diagnostics/perf/session/CustomWebRequest.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "framework/core/FindService.h"

namespace Halvik::PerformanceMonitoring {

namespace {

// These statuses blame the content, so repeating the request cannot help. Another failure, such as
// 500, becomes a plain runtime_error, which Sender does not take as a reason to drop the session.
bool IsContentRefused(const HttpResponse& response) {
  return response.StatusCode == 400 || response.StatusCode == 413 || response.StatusCode == 422;
}

void SettleWithResponse(const Promise<std::string>& promise, const HttpResponse& response) {
  if (response.IsSuccess()) {
    promise.Resolve(response.Body);
  } else if (IsContentRefused(response)) {
    promise.Reject(std::make_exception_ptr(RefusedContentException(response.Error)));
  } else {
    promise.Reject(std::make_exception_ptr(std::runtime_error(response.Error)));
  }
}

void SendFromPoolThread(HttpRequest request, const Promise<std::string>& promise) {
  const std::string name =
      Format("performance webclient {0} request: {1}", request.IsPost ? "post" : "get", request.Url);
  // Only the main thread may touch a promise, so it takes this one out again.
  const auto held = std::make_shared<std::optional<Promise<std::string>>>(promise);
  // The job shares the holder, not the promise itself. The main thread empties the holder with
  // std::exchange, so the pool thread's copy of the pointer has no promise left to release.
  const auto send = [request = std::move(request), held](IDispatcher& dispatcher, IThreadRun& run) {
    run.NetworkRequestWait();
    const HttpResponse response = HttpClient::SendAndWait(request);
    run.NetworkRequestResume();
    dispatcher.TryExecuteOnMainThreadAsync(
        [held, response] { SettleWithResponse(*std::exchange(*held, {}), response); });
  };
  // No job will run in this case, so the promise is settled here or its handlers would wait
  // forever.
  if (!Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(send, name)) {
    SettleWithResponse(promise, {.Error = "the application is quitting"});
  }
}

}  // namespace

Promise<std::string> CustomWebRequest::Get() const {
  return Send({.Url = Url});
}

Promise<std::string> CustomWebRequest::Post(std::vector<std::pair<std::string, std::string>> form) const {
  return Send({.Url = Url, .Form = std::move(form), .IsPost = true});
}

Promise<std::string> CustomWebRequest::Send(HttpRequest request) const {
  Promise<std::string> promise;
  // A missing HttpClient service is not an error: the request then takes the pool thread path, as
  // it does for WebClient.
  auto* client = _api == ApiType::EngineWebRequest ? FindService<HttpClient>() : nullptr;
  if (client == nullptr) {
    SendFromPoolThread(std::move(request), promise);
  } else {
    client->Send(std::move(request)).Response.Then([promise](const HttpResponse& response) {
      SettleWithResponse(promise, response);
    });
  }
  return promise;
}

}  // namespace Halvik::PerformanceMonitoring
