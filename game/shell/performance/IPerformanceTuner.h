/*
 * Declares how loading times reach the phone's telemetry: a Start call returns a handle, which the
 * matching Stop call needs to end the measurement. Groups and recordings share one handle type, so
 * the compiler does not notice if one is passed to the other's Stop.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Event.h"
#include "framework/core/ICustomService.h"

namespace Zemlo {

// Says where in the game a time was measured. Omitted fields keep their defaults, so {.InPanel =
// panel} is enough for a group.
struct TunerAnnotation {
  enum class Scene { Invalid, AssetsScenesMain, AssetsScenesDev, AssetsScenesTestHeroesrendertest };
  enum class Stage { Invalid, None, Analytics, Network, Instantiate, Enable };
  enum class Panel { Invalid, None, Loading, Battle };

  Scene InScene = Scene::AssetsScenesMain;
  Stage InStage = Stage::None;
  Panel InPanel = Panel::None;
};

// Left empty, as for single recordings, it reports Unknown for both.
struct LoadingTimeMetadata {
  enum class State { Unknown, FirstRun, ColdStart, WarmStart, HotStart, InterLevel };
  enum class Connectivity { Unknown, Wifi, CellularNetwork };

  State LoadingState = State::Unknown;
  Connectivity NetworkConnectivity = Connectivity::Unknown;
};

// The phone's service for loading-time telemetry. A desktop has none.
class IPerformanceTuner : public ICustomService {
 public:
  using Handle = std::uint64_t;

  virtual std::string Start() = 0;  // returns the result code
  virtual Handle StartLoadingGroup(const LoadingTimeMetadata& metadata, const TunerAnnotation& annotation) = 0;
  virtual void StopLoadingGroup(Handle group) = 0;
  virtual Handle StartRecordingLoadingTime(const LoadingTimeMetadata& metadata, const TunerAnnotation& annotation) = 0;
  virtual void StopRecordingLoadingTime(Handle record) = 0;

  Event<std::string> Uploaded;  // carries the name of the request
  Event<std::string> FidelityParamsReceived;
};

}  // namespace Zemlo
