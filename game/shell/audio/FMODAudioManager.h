#pragma once

#include <string>

#include "framework/audio/FMODAudioManager.h"
#include "game/shell/audio/FMODAudioSettings.h"

namespace Halvik {
class PanelsManagerBase;
}

namespace Zemlo {

// Makes the music and an ambient track follow the panel that was opened last, and the audio parameters the one on top.
class FMODAudioManager : public Halvik::FMODAudioManager {
 public:
  void PlayAmbient(AudioEventId event, const Object* context = nullptr);
  void StopCurrentAmbient();

 protected:
  void Awake() override;
  void Start() override;
  const FMODAudioSettings& Settings() const override { return _settings; }

 private:
  friend struct FMODAudioManagerType;

  void OnPanelOpened(GamePanelBase& panel);
  void OnPanelClosed(GamePanelBase& panel);
  void SetupPanelsParameters(const GamePanelBase& panel);

  std::string _settingsPath;
  Ref<PanelsManagerBase> _panelsManager;
  Ref<ResettableStudioEventEmitter> _ambientEmitter;

  FMODAudioSettings _settings;
  AudioEventId _currentAmbient;
};

}  // namespace Zemlo
