#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "framework/net/NetworkEvents.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Label;
}

namespace Halvik {
class InertProgressBarBase;
class MultiSwitch;
}  // namespace Halvik

namespace Zemlo {

// The finished start-up steps, in their order.
enum class LoadingStage {
  Began,
  Initialized,
  PlatformStarted,
  Configured,
  AssetsInstalled,
  StaticDataDownloaded,
  PlayerCreated,
  LoggedIn,
};

// Shows how far the start-up has come, or why the server has refused it, and repeats a refused start-up. While the disk
// is too full for a new player, it says so. A lost connection is left to the network client and the overlays.
class LoadingStatus : public ListeningTo<Component, GameStateEventData, ErrorEventData> {
 public:
  void Reach(LoadingStage stage);  // an earlier stage than the current one is ignored
  void Retry();

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(ErrorEventData& error) override;

 protected:
  void OnEnable() override;

 private:
  friend struct LoadingStatusType;
  enum class State { Loading, Refused };

  void Show(State state);
  void ShowReason(const std::string& reason, bool canRetry);
  void ShowRefusal(const std::string& reason);
  Sequence RetryWhenStalled();

  Ref<MultiSwitch> _switch;  // indexed by State
  Ref<InertProgressBarBase> _progress;
  Ref<Label> _refusal;
  Ref<SceneObject> _retryButton;
  float _retrySeconds = 10;

  LoadingStage _stage = LoadingStage::Began;
  bool _isLoggedIn = false;  // then no error refuses the start-up
  SequenceHandle _retrying;
};

}  // namespace Zemlo
