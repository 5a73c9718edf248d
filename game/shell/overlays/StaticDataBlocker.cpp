/*
 * Turns a blocking switch on when a download of static data begins, and off when that download
 * ends or a login, restore or reload starts. Game state events drive the switch, while panel
 * events decide whether it may go on at all. Blocking becomes possible when a Loading panel closes
 * and impossible again when one opens.
 */
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// Blocks the screen while static data is downloaded during play, but never over the loading screen.
class StaticDataBlocker : public Component, public IEventListener<GameStateEventData> {
 public:
  void OnEvent(GameStateEventData& event) override {
    // The setting is read with each event, so after it is turned off the next event of any kind
    // releases the block.
    if (!IsSettingOn(&StaticGameSettings::StaticDataRuntimeUpdate) || EndsDownload(event)) {
      _blocker = false;
    } else if (event.Is<GameStateStaticDataDownloading>() && _blockingEnabled) {
      _blocker = true;
    }
  }

 private:
  friend struct StaticDataBlockerType;

  static bool EndsDownload(const GameStateEventData& event) {
    return event.Is<GameStateStaticDataDownloaded>() || event.Is<GameStateStaticDataDownloadFailed>() ||
           event.Is<GameStatePlayerLoggedIn>() || event.Is<GameStateBackgroundRestoreStarted>() ||
           event.Is<GameStateSoftReloadStarted>() || event.Is<GameStateHardReloadStarted>();
  }

  void Awake() override { GameServices::Subscribe<GameStateEventData>(this); }
  void Start() override {
    PanelsManager* panels = PanelsManager::Instance();
    // Without a manager the permission stays false, and no download ever blocks.
    if (panels == nullptr) return;
    panels->PanelOpenedEvent().Subscribe(this, &StaticDataBlocker::OnPanelOpened);
    panels->PanelClosedEvent().Subscribe(this, &StaticDataBlocker::OnPanelClosed);
  }
  void OnPanelOpened(GamePanelBase& panel) {
    // Bars new blocks only. One that is already on lasts until OnEvent ends it.
    if (panel.Type() == PanelType::Loading) _blockingEnabled = false;
  }
  void OnPanelClosed(GamePanelBase& panel) {
    if (panel.Type() == PanelType::Loading) _blockingEnabled = true;
  }

  BoolMultiSwitchProperty _blocker;
  bool _blockingEnabled = false;
};

TYPE(StaticDataBlocker, Component) {
  Field("_blocker", &StaticDataBlocker::_blocker);
}

}  // namespace Zemlo
