#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"
#include "services/platform/IAppTracking.h"

namespace Halvik {

// Receives the answer to the system's tracking prompt.
class AppTrackingListener : public Component {
 public:
  void Setup(std::function<void(std::int32_t status)> callback) { _callback = std::move(callback); }
  // `status` is the number of an AuthorizationStatus. Only the first valid answer is passed on.
  void UserAuthorizationStatus(const std::string& status);

 private:
  std::function<void(std::int32_t)> _callback;
};

// The tracking prompt of iOS.
class ITrackingPrompt : public ICustomService {
 public:
  // Asks the player, unless the system remembers an earlier answer, and reports to the listener.
  virtual void RequestAuthorization(AppTrackingListener& listener) = 0;
};

// Only iOS asks for consent; elsewhere the first request is authorized at once.
class AppTracking : public IAppTracking, public Tracked {
 public:
  AuthorizationStatus Status() const override { return _status; }
  void RequestTracking(std::function<void(AuthorizationStatus status)> onFinish) override;

 private:
  void AskPlayer();
  void ApplyStatus(AuthorizationStatus status);

  const std::shared_ptr<ILogger> _logger = LoggerFor("APP_TRACKING");
  AuthorizationStatus _status = AuthorizationStatus::NotDetermined;
  std::vector<std::function<void(AuthorizationStatus)>> _waiting;
  Ref<AppTrackingListener> _listener;
};

struct AppTrackingFactory {
  // Registers the IAppTracking service.
  static void Create();
};

}  // namespace Halvik
