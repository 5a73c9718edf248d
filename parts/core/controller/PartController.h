#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Promise.h"
#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"
#include "framework/net/ServerAnswer.h"
#include "parts/core/model/ModelAdapter.h"

namespace Halvik {
class ICoroutineRunner;
class ILocalization;
}  // namespace Halvik

namespace Parts {

// Base class for feature controllers. Must be placed under the PartsContainer, which supplies the game data before the
// first frame.
class PartControllerBase : public Component {
 public:
  ModelAdapter* Model() const { return _model.Get(); }
  void Setup(ModelAdapter& modelAdapter) { _model = &modelAdapter; }

 protected:
  ILogger& Log() const;  // WheelController logs as "WHEEL_CONTROLLER"
  ICoroutineRunner* CoroutineRunner() const;
  ILocalization& Localization() const;

  // Server time, or device time until the server time is known.
  std::int64_t GetCurrentTimestamp() const;
  std::int64_t GetCurrentTimestampMilliseconds() const;

  // Runs a developer command. The server rejects it for regular players.
  Promise<ServerAnswer> ExecuteServerCommand(const std::string& command) const;

 private:
  Ref<ModelAdapter> _model;
  mutable std::shared_ptr<ILogger> _logger;
};

// A controller with typed access to the live and static data. The accessors return null if the game does not implement
// the given interfaces.
template <class TGameplayModel, class TStaticModel>
class PartController : public PartControllerBase {
 protected:
  TGameplayModel* GameplayModel() const { return dynamic_cast<TGameplayModel*>(&Model()->Gameplay()); }
  TStaticModel* StaticModel() const { return dynamic_cast<TStaticModel*>(&Model()->StaticData()); }
};

// Connects a game's screens to a feature's events.
template <class TController>
class PartEventsConnector : public Component {
 public:
  Ref<TController> Controller;

 protected:
  virtual void Setup(TController& controller) = 0;
  void Start() override { Setup(*Controller); }
};

}  // namespace Parts
