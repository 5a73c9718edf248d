/*
 * Declares the component that switches between play and whatever blocks it. Six kinds of events
 * reach it, and the flags below carry what earlier events reported over to later ones. A single
 * Trouble value names the problem on display, while waiting to retry and showing a toast are
 * separate sequences.
 */
#pragma once

#include <optional>
#include <string>

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/EventData.h"

namespace Halvik {
// Declarations are enough for the Ref members; code that calls into these types needs their
// headers.
class GenericTimerBehaviour;
class MultiSwitch;
}  // namespace Halvik

namespace Wavecrest {

// The main screen after login. Shows whatever blocks play (loading, lost connection, maintenance) and resumes
// automatically afterwards.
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
  // Holds one problem at a time; None is the starting value.
  enum class Trouble { None, Loading, ConnectionLost, Maintenance, UpdateRequired };

  void Begin();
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

  Ref<SceneObject> _play;
  Ref<MultiSwitch> _trouble;
  Ref<TextSetter> _lostText;
  Ref<GenericTimerBehaviour> _maintenanceTimer;
  Ref<SceneObject> _toast;
  Ref<TextSetter> _toastText;

  Trouble _shown = Trouble::None;
  bool _hasPlayer = false;           // the views need a player to read from
  bool _isClosed = false;            // the server last reported maintenance
  // Compare it with the device clock, not with server times such as
  // RollController::Place::LineEnd.
  std::int64_t _maintenanceEnd = 0;  // device time
  // One handle per sequence, so a retry and a toast can be tracked independently.
  SequenceHandle _trying;
  SequenceHandle _toasting;
};

}  // namespace Wavecrest
