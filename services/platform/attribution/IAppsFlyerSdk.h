#pragma once

#include <map>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"

namespace Halvik::AppsFlyer {

class AppsFlyerListener;

using Values = std::map<std::string, std::string>;

struct DeepLinkResult {
  std::string Status;  // "FOUND", "NOT_FOUND" or "ERROR"
  std::optional<Values> Link;
};

// The platform's attribution package. Main thread only. Before Start, events have no effect.
class IAppsFlyerSdk : public ICustomService {
 public:
  virtual void Initialize(const std::string& key, const std::string& appId, AppsFlyerListener& listener) = 0;
  virtual void Start() = 0;
  virtual bool IsInitialized() const = 0;

  virtual std::string GetAttributionId() const = 0;  // identifies this installation
  virtual void SetCustomerUserId(const std::string& id) = 0;
  virtual void SendEvent(const std::string& name, const Values& values) = 0;
  virtual void DebugLog(const std::string& callback, const std::string& text) = 0;

  WeakEvent<DeepLinkResult> DeepLinkReceived;
};

}  // namespace Halvik::AppsFlyer
