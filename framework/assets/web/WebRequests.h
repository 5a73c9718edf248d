#pragma once

#include <memory>
#include <string_view>

#include "framework/assets/AssetsConfig.h"
#include "framework/assets/web/IWebRequest.h"

namespace Halvik {

class IFileStorage;
struct HttpResponse;

// A download through the shared HttpClient. The file appears under its name only after its content has matched the
// digest in that name; a mismatch counts as a failed attempt. Must be owned by a std::shared_ptr.
class FileDownload : public IWebRequest, public std::enable_shared_from_this<FileDownload> {
 public:
  // Returns null for an unknown type.
  static std::shared_ptr<IWebRequest> Create(AssetsConfig::WebRequestApiType type);

  Promise<> Get(WebRequestConfig config) override;

 protected:
  enum class Target { Memory, TemporaryFile };
  struct RetryRule {
    std::int32_t ExtraRetries = 0;  // beyond WebRequestConfig::Retries
    bool IsDelayed = false;
  };

  FileDownload(Target target, RetryRule retryRule) : _target(target), _retryRule(retryRule) {}

 private:
  void Attempt();
  void OnResponse(HttpResponse response);
  void Store(std::string body, std::int64_t statusCode) const;
  void RemoveFiles() const;
  void OnUnsaved(const UnsavedFileException& error);
  void OnFailed(const WebRequestException& error);
  std::string TemporaryPath() const { return _config.FilePath + ".tmp"; }

  const Target _target;
  const RetryRule _retryRule;
  WebRequestConfig _config;
  std::shared_ptr<IFileStorage> _storage;
  Promise<> _promise;
  std::int32_t _retries = 0;
};

// Makes up to Retries + 2 attempts, without a pause.
class EngineWebRequest : public FileDownload {
 protected:
  explicit EngineWebRequest(Target target) : FileDownload(target, {.ExtraRetries = 1}) {}
};
struct EngineWebSimpleRequest final : EngineWebRequest {
  EngineWebSimpleRequest() : EngineWebRequest(Target::Memory) {}
};
struct EngineWebToFileRequest final : EngineWebRequest {
  EngineWebToFileRequest() : EngineWebRequest(Target::TemporaryFile) {}
};

// Makes up to Retries + 2 attempts, RetriesDelayMS apart.
class WebClientRequest : public FileDownload {
 protected:
  explicit WebClientRequest(Target target) : FileDownload(target, {.ExtraRetries = 1, .IsDelayed = true}) {}
};
struct WebClientSimpleRequest final : WebClientRequest {
  WebClientSimpleRequest() : WebClientRequest(Target::Memory) {}
};
struct WebClientToFileRequest final : WebClientRequest {
  WebClientToFileRequest() : WebClientRequest(Target::TemporaryFile) {}
};

// Makes up to Retries + 1 attempts, RetriesDelayMS apart.
struct RestClientWebRequest final : FileDownload {
  RestClientWebRequest() : FileDownload(Target::TemporaryFile, {.IsDelayed = true}) {}
};

}  // namespace Halvik
