#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Promise.h"
#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"
#include "parts/core/model/ModelAdapter.h"

namespace Halvik {
class ICoroutineRunner;
class ILocalization;
class INetworkClient;
}  // namespace Halvik

namespace Parts {

// What every feature needs. It sits below the PartsContainer, which gives it the game's data before its first frame.
class PartControllerBase : public Component {
 public:
  ModelAdapter* Model() const { return _model.Get(); }
  void Setup(ModelAdapter& modelAdapter) { _model = &modelAdapter; }

 protected:
  INetworkClient& Network() const;
  ILogger& Log() const;  // WheelController writes as "WHEEL_CONTROLLER"
  ICoroutineRunner* CoroutineRunner() const;
  ILocalization& Localization() const;

  // By the server's clock; by the device's until that is known.
  std::int64_t GetCurrentTimestamp() const;
  std::int64_t GetCurrentTimestampMilliseconds() const;

  // A developer's command; the server refuses it to players.
  Promise<> ExecuteServerCommand(const std::string& command) const;

 private:
  Ref<ModelAdapter> _model;
  mutable std::shared_ptr<ILogger> _logger;
};

// A feature names the contracts through which it sees the game's data and configuration. None when the game does not
// fulfil them.
template <class TGameplayModel, class TStaticModel>
class PartController : public PartControllerBase {
 protected:
  TGameplayModel* GameplayModel() const { return dynamic_cast<TGameplayModel*>(&Model()->Gameplay()); }
  TStaticModel* StaticModel() const { return dynamic_cast<TStaticModel*>(&Model()->StaticData()); }
};

// Lets the screens of a game listen to a feature.
template <class TController>
class PartEventsConnector : public Component {
 public:
  Ref<TController> Controller;

 protected:
  virtual void Setup(TController& controller) = 0;
  void Start() override { Setup(*Controller); }
};

}  // namespace Parts
