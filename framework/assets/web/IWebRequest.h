#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/base/Promise.h"

namespace Halvik {

struct WebRequestConfig {
  std::string Url;
  std::int32_t TimeoutSeconds = 0;  // without progress, per attempt
  std::int32_t Retries = 0;
  std::int32_t RetriesDelayMS = 0;
  std::function<void(std::int32_t retry)> OnRetry;  // counts from 1
  std::string FilePath;                             // relative to the data folder
  std::int64_t FileSize = 0;                        // 0: unknown; a longer answer is refused
};

class WebRequestException : public std::runtime_error {
 public:
  WebRequestException(bool isImportant, std::int64_t statusCode, std::string cause);

  const bool IsImportant;         // the server answered with an error status
  const std::int64_t StatusCode;  // 0 if there was no answer
  const std::string Cause;
};

// The file was downloaded, but there is no room for it. Further attempts would only cost the player's data.
class UnsavedFileException : public WebRequestException {
 public:
  UnsavedFileException(std::int64_t statusCode, std::string cause)
      : WebRequestException(false, statusCode, std::move(cause)) {}
};

// Downloads one file into the data folder. Each object serves one download. Main thread only.
class IWebRequest {
 public:
  virtual ~IWebRequest() = default;

  // Resolves once the whole file is at FilePath. Rejects with a WebRequestException when all attempts have failed, and
  // with an UnsavedFileException as soon as the file cannot be saved.
  virtual Promise<> Get(WebRequestConfig config) = 0;
};

}  // namespace Halvik
