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

inline constexpr std::int64_t LargestPictureFile = 16 << 20;  // for HttpRequest::MaxResponseSize

struct HttpRequest {
  std::string Url;  // http:// or https://
  std::vector<std::pair<std::string, std::string>> Headers;
  std::string UserName;  // for basic authentication; not sent if empty
  std::string Password;

  // The request body; set at most one. The method is POST if one is set or IsPost is true, otherwise GET.
  std::vector<std::pair<std::string, std::string>> Form;  // the order is kept, keys may repeat
  std::vector<HttpPart> Parts;
  std::string Body;
  bool IsPost = false;

  // Set for a password or a player's token. The request fails if its URL is not safe for them (see IsSafeForSecrets).
  bool HasSecrets = false;

  // If set, the response is saved to this file instead of memory. The file appears only when complete.
  std::filesystem::path SaveAs;
  // In bytes, decompressed. A longer response fails, so that no server can fill the memory or the disk.
  std::int64_t MaxResponseSize = 1 << 20;

  std::chrono::milliseconds Timeout{30'000};  // per attempt
  // For files: Timeout limits only the time without progress, so that a slow connection can finish.
  bool MayTakeLong = false;
  std::int32_t Retries = 0;  // further attempts after a failure
  std::chrono::milliseconds RetryDelay{1'000};
  std::function<void(const std::string& error)> OnRetry;  // called on the transfer thread

  std::string TrustedCertificates;  // a PEM file that replaces the system's CA certificates
};

enum class HttpResult {
  Success,
  ConnectionError,      // no response
  ProtocolError,        // the server answered with an error status
  DataProcessingError,  // the response could not be decoded, or is too long
  StorageError,         // the response could not be saved
  Cancelled,
};

struct HttpResponse {
  HttpResult Result = HttpResult::ConnectionError;
  std::int32_t StatusCode = 0;
  std::string Body;   // also set for error statuses
  std::string Error;  // for the log; empty on success

  bool IsSuccess() const { return Result == HttpResult::Success; }
};

// A handle to a running request. Destroying it does not cancel the request.
class HttpCall {
 public:
  // Always resolves; errors are reported in the response.
  Promise<HttpResponse> Response;

  void Cancel() const;

 private:
  friend class HttpClient;
  std::weak_ptr<struct HttpTransfer> _transfer;
};

// An HTTP client for files, images and forms. Transfers run on its own thread. A redirect is followed only for GET, and
// never from an encrypted to an unencrypted connection.
class HttpClient : public ICustomService {
 public:
  explicit HttpClient(std::shared_ptr<IDispatcher> dispatcher);
  ~HttpClient() override;  // cancels pending requests

  // Returns the service, creating it on first use. Main thread only.
  static HttpClient& Shared();

  // Main thread only. The promise also settles on the main thread.
  HttpCall Send(HttpRequest request);

  std::size_t PendingCount() const;  // main thread only

  // Blocks until the response arrives. For background threads.
  static HttpResponse SendAndWait(const HttpRequest& request);

 private:
  class Transfers;
  struct Waiting;
  std::shared_ptr<IDispatcher> _dispatcher;
  std::shared_ptr<Waiting> _waiting;
  std::unique_ptr<Transfers> _transfers;
};

}  // namespace Halvik
