#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// One part of a multipart form. An empty name, file name or type is left out.
struct HttpPart {
  std::string Name;
  std::string Content;
  std::string FileName;
  std::string ContentType;
};

struct HttpRequest {
  std::string Url;  // http:// or https://
  std::vector<std::pair<std::string, std::string>> Headers;

  // What is sent; at most one of these. With any of them, or when asked for, the request is a POST, else a GET.
  std::vector<std::pair<std::string, std::string>> Form;  // the order is kept, keys may repeat
  std::vector<HttpPart> Parts;
  std::string Body;
  bool IsPost = false;

  // The answer goes there in place of into memory. The file appears when it is whole, or not at all.
  std::filesystem::path SaveAs;

  std::chrono::milliseconds Timeout{30'000};  // of one attempt
  std::int32_t Retries = 0;                   // further attempts after a failure
  std::chrono::milliseconds RetryDelay{1'000};
  std::function<void(const std::string& error)> OnRetry;  // on the thread that transfers

  std::string TrustedCertificates;  // a PEM file in the place of the system's
};

enum class HttpResult {
  Success,
  ConnectionError,      // no answer
  ProtocolError,        // the server answered with an error status
  DataProcessingError,  // an answer that could not be read or kept
  Cancelled,
};

std::string_view NameOf(HttpResult result);

struct HttpResponse {
  HttpResult Result = HttpResult::ConnectionError;
  std::int32_t StatusCode = 0;
  std::string Body;   // also that of an error status
  std::string Error;  // for the log; empty on success

  bool IsSuccess() const { return Result == HttpResult::Success; }
};

// A request under way. Dropping it changes nothing.
class HttpCall {
 public:
  // Always resolves, with what went wrong in its result.
  Promise<HttpResponse> Response;

  void Cancel() const;

 private:
  friend class HttpClient;
  std::weak_ptr<struct HttpTransfer> _transfer;
};

// Requests beside the game's socket: files, pictures, forms. Transfers run on a thread of the client's own.
class HttpClient : public ICustomService {
 public:
  explicit HttpClient(std::shared_ptr<IDispatcher> dispatcher);
  ~HttpClient() override;  // cancels what is under way

  // Main thread; the promise settles there too.
  HttpCall Send(HttpRequest request);

  // Waits for the answer: for threads of the pool.
  static HttpResponse SendAndWait(const HttpRequest& request);

 private:
  class Transfers;
  struct Waiting;
  std::shared_ptr<IDispatcher> _dispatcher;
  std::shared_ptr<Waiting> _waiting;
  std::unique_ptr<Transfers> _transfers;
};

}  // namespace Halvik
