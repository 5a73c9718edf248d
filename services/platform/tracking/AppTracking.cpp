#include "services/platform/tracking/AppTracking.h"

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"

namespace Halvik {

ENUM(AuthorizationStatus, NotDetermined, Restricted, Denied, Authorized);

void AppTrackingListener::UserAuthorizationStatus(const std::string& status) {
  std::int32_t number = 0;
  if (!ReadTextForm(status, number)) {
    Services::Log()->Warning("cannot parse app tracking status: " + status);
    return;
  }
  Services::Log()->Info(Format("app tracking status: {0} (string: {1})", number, status));
  if (const auto callback = std::exchange(_callback, nullptr)) callback(number);
}

void AppTrackingFactory::Create() {
  Services::Core()->AddService<IAppTracking>(std::make_shared<AppTracking>());
}

void AppTracking::RequestTracking(std::function<void(AuthorizationStatus)> onFinish) {
  _logger->Info(Format("requesting info, current: {0}", _status));
  if (_status != AuthorizationStatus::NotDetermined) {
    _logger->Info(Format("returning right away with {0}", _status));
    if (onFinish) onFinish(_status);
    return;
  }
  _waiting.push_back(std::move(onFinish));
  if (DeviceInfo::Platform() != Platform::IOS || DeviceInfo::IsEngineEditor()) {
    ApplyStatus(AuthorizationStatus::Authorized);
  } else if (_waiting.size() == 1) {
    AskPlayer();
  }
}

void AppTracking::AskPlayer() {
  auto* prompt = FindService<ITrackingPrompt>();
  if (prompt == nullptr) {
    ApplyStatus(AuthorizationStatus::NotDetermined);
    return;
  }
  if (!_listener) {
    _logger->Info("creating listener");
    SceneObject& object = SceneObject::Create("Halvik_AppTrackingListener");
    object.KeepAlive();
    _listener = &object.AddComponent<AppTrackingListener>();
  }
  _listener->Setup([self = Ref(this)](std::int32_t status) {
    if (self) self->ApplyStatus(static_cast<AuthorizationStatus>(status));
  });
  prompt->RequestAuthorization(*_listener);
}

void AppTracking::ApplyStatus(AuthorizationStatus status) {
  _status = status;
  _logger->Info(Format("app tracking info updated: {0} (int: {1})", status, static_cast<int>(status)));
  for (const auto& onFinish : std::exchange(_waiting, {})) {
    if (onFinish) onFinish(status);
  }
}

}  // namespace Halvik
