#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/net/HttpClient.h"

namespace Halvik::PerformanceMonitoring {

enum class ApiType {
  WebClient,         // blocks a pool thread
  EngineWebRequest,  // uses the HttpClient service
};

// The server refused the content itself, as malformed or too large. Sending it again is useless.
struct RefusedContentException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One request to the diagnostics server. Its promise settles on the main thread, with the body of the response or with
// the transport's error.
class CustomWebRequest {
 public:
  CustomWebRequest(std::string url, ApiType api) : Url(std::move(url)), _api(api) {}

  const std::string Url;

  Promise<std::string> Get() const;
  Promise<std::string> Post(std::vector<std::pair<std::string, std::string>> form) const;

 private:
  Promise<std::string> Send(HttpRequest request) const;

  const ApiType _api;
};

}  // namespace Halvik::PerformanceMonitoring
