#pragma once

#include <optional>
#include <string>

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/settings/EventData.h"

namespace Halvik {
class GenericTimerBehaviour;
class MultiSwitch;
}  // namespace Halvik

namespace Wavecrest {

// The first screen: what a player has and does, as soon as he is logged in. It says what keeps him from playing, and
// goes on by itself when that is over.
class LivePage : public Component,
                 public IEventListener<GameStateEventData>,
                 public IEventListener<RefreshDataEventData>,
                 public IEventListener<NetworkStatusEvent>,
                 public IEventListener<ErrorEventData>,
                 public IEventListener<Connection::Model::MaintenanceOn>,
                 public IEventListener<Connection::Model::MaintenanceUpcoming> {
 public:
  void OnEvent(GameStateEventData& event) override;
  void OnEvent(RefreshDataEventData&) override { ResumePlay(); }
  void OnEvent(NetworkStatusEvent& event) override;
  void OnEvent(ErrorEventData& error) override;
  void OnEvent(Connection::Model::MaintenanceOn& maintenance) override;
  void OnEvent(Connection::Model::MaintenanceUpcoming& maintenance) override;

 protected:
  void Awake() override;

 private:
  friend struct LivePageType;
  enum class Trouble { None, Loading, ConnectionLost, Maintenance, UpdateRequired };

  void OnDataCleared();
  void OnConnectionLost();
  void ResumePlay();
  void ShowPlay();
  void Show(Trouble trouble);
  void ShowLost(const std::string& reason);
  void TryAgain();
  void TryLater();
  Sequence WaitAndTry();
  void Toast(const std::string& text);
  Sequence ShowToast();
  void OpenGallery();
  void CloseGallery();

  Ref<SceneObject> _play;
  Ref<MultiSwitch> _trouble;
  Ref<TextSetter> _lostText;
  Ref<GenericTimerBehaviour> _maintenanceTimer;
  Ref<SceneObject> _toast;
  Ref<TextSetter> _toastText;

  Trouble _shown = Trouble::None;
  bool _hasPlayer = false;           // without one the views have nothing to read
  bool _isClosed = false;            // for maintenance, by the last word of the server
  std::int64_t _maintenanceEnd = 0;  // by the device's clock
  SequenceHandle _trying;
  SequenceHandle _toasting;
  Ref<SceneObject> _gallery;
};

}  // namespace Wavecrest
